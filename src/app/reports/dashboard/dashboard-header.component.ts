/*
 * Shows a title, an optional subtitle and an optional key with an icon, and emits when that key is
 * pressed. It knows nothing of the reports behind the key: the parent decides whether there is one
 * and what a press leads to.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';

/** The head of a section of figures, with the key that offers its reports. */
@Component({
  selector: 'component-dashboard-header',
  imports: [IconComponent],
  template: `
    <h2 class="t-body t-strong">{{ title() }}</h2>
    @if (subTitle()) {
      <span class="text-muted">{{ subTitle() }}</span>
    }
    @if (useButton()) {
      <button
        type="button"
        class="tk-key is-icon is-clear"
        [attr.aria-label]="'Relatórios: ' + title()"
        (click)="buttonClick.emit()"
      >
        <tk-icon class="ink-primary" [name]="buttonIcon()" aria-hidden="true" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 0 8px;
      min-height: 36px;
      padding: 0 16px;
      background: var(--tk-light);
      color: var(--tk-light-on);
    }
    h2 {
      flex: 1;
      margin: 6px 0;
      text-transform: uppercase;
    }
    button {
      margin-right: -12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardHeaderComponent {
  readonly title = input('');
  readonly subTitle = input('');
  /**
   * Off unless the parent asks for it, so a header without reports shows no dead key.
   */
  readonly useButton = input(false);
  /**
   * The icon is hidden from screen readers, so the key takes its spoken name from the title, after
   * the word 'Relatórios'.
   */
  readonly buttonIcon = input('ellipsis-horizontal-outline');
  /**
   * Carries no value, since the parent knows for which section it drew this header.
   */
  readonly buttonClick = output();
}
