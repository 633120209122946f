/*
 * Shows the invitation to install the manager app, with a download link for each store that
 * applies. The list of stores is worked out once, when the component is created: a browser gets
 * both, iOS and Android their own, and an entry without an address is filtered out. With none
 * left, the heading above the links goes too and only the text and the button remain. The button
 * just emits `dismiss`; closing is up to whoever opened the component.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { deployment } from '../../core/environment';
import { PlatformService } from '../../core/platform/platform.service';

/** Invites the operator to run the company from a phone. */
@Component({
  selector: 'app-manager-app',
  template: `
    <section class="tk-alert-text tk-paper">
      <h2>Descarregue a APP - Tessaro Manager</h2>
      <p>Faça a Gestão da sua Empresa com maior mobilidade!</p>
      <p>Controle toda a actividade da sua empresa através do seu telemóvel.</p>
      <p>Consulte os Resumos Diários, Mensais e Anuais da sua Empresa!</p>
      @if (stores.length) {
        <p><b>Descarregue a aplicação para o seu smartphone:</b></p>
      }
      @for (store of stores; track store.name) {
        <p>
          - Descarregue para {{ store.name }}
          <a [href]="store.address" target="_blank" rel="noopener">aqui</a>
        </p>
      }
    </section>
    <div class="tk-alert-keys">
      <button type="button" class="tk-key color-primary" (click)="dismiss.emit()">Ok, Compreendi!</button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManagerAppComponent {
  /**
   * Must stay above `stores`: field initialisers run in order, and that one reads the platform.
   */
  private readonly platform = inject(PlatformService);
  readonly dismiss = output();

  /** A phone is shown its own store only; a store without an address in this installation is none. */
  protected readonly stores = [
    {
      name: 'iOS',
      address: deployment.stores?.iosManager,
      isShown: this.platform.isWeb || this.platform.isIos,
    },
    {
      name: 'android',
      address: deployment.stores?.androidManager,
      isShown: this.platform.isWeb || this.platform.isAndroid,
    },
  ].filter((store) => store.isShown && store.address);
}
