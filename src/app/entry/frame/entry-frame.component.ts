import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LogoComponent } from '../../components/chrome/logo.component';

/** The cobalt column in which every screen before the till stands. Controls for its upper right corner go into `[corner]`. */
@Component({
  selector: 'component-entry-frame',
  imports: [LogoComponent, TranslatePipe],
  template: `
    <div class="tk-pattern"></div>
    <ng-content select="[corner]" />
    <main>
      <component-logo [useName]="true" />
      <p class="motto">{{ 'COMMON.MOTTO' | translate }}</p>
      <ng-content />
      @if (useFooter()) {
        <footer class="t-tiny">{{ 'COMMON.COPYRIGHT_TEXT' | translate: { year } }}</footer>
      }
    </main>
  `,
  styleUrl: './entry-frame.component.scss',
  host: { class: 'tk-cobalt' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntryFrameComponent {
  readonly useFooter = input(true);
  protected readonly year = new Date().getFullYear();
}
