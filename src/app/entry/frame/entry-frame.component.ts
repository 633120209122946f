import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { LogoComponent } from '../../components/chrome/logo.component';
import { Texts } from '../../core/translations/texts.service';

/** The cobalt column in which every screen before the till stands. Controls for its upper right corner go into `[corner]`. */
@Component({
  selector: 'component-entry-frame',
  imports: [LogoComponent],
  template: `
    <div class="tk-pattern"></div>
    <ng-content select="[corner]" />
    <main>
      <component-logo [useName]="true" />
      <p class="motto">{{ text('COMMON.MOTTO') }}</p>
      <ng-content />
      @if (useFooter()) {
        <footer class="t-tiny">{{ text('COMMON.COPYRIGHT_TEXT', { year }) }}</footer>
      }
    </main>
  `,
  styleUrl: './entry-frame.component.scss',
  host: { class: 'tk-cobalt' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntryFrameComponent {
  readonly useFooter = input(true);
  protected readonly text = inject(Texts).get;
  protected readonly year = new Date().getFullYear();
}
