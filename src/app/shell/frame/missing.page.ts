import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NavService } from '../../core/navigation/nav.service';

/** Says so when a key leads to a screen that this version of the till does not have. */
@Component({
  selector: 'app-missing',
  template: `
    <p>Este ecrã ainda não existe nesta versão.</p>
    <button type="button" class="tk-key is-main color-primary" (click)="navService.gotoHome()">
      Voltar ao Início
    </button>
  `,
  host: { class: 'ion-page tk-page' },
  styles: `
    :host {
      place-content: center;
      justify-items: center;
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MissingPage {
  protected readonly navService = inject(NavService);
}
