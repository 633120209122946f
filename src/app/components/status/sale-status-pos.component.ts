import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';

/** How far a long operation has come. */
export interface Status {
  /** May hold line breaks and bold parts. */
  status: string;
  color: string;
  loading: boolean;
  icon: string;
  /** The operator may stop it while it runs. */
  cancel: boolean;
  cancelText: string;
  hideCancelTip: boolean;
  /** false: there is only something left to be read. Whoever touches the screen means what lies below, and closes it. */
  isInTheWay: boolean;
}

/** Decides nothing: whoever runs the operation says what it shows, and closes it. */
@Component({
  selector: 'component-sale-status-pos',
  imports: [IconComponent, MarkupDirective],
  template: `
    @let now = state();
    <div class="status {{ isAlarm() || now.color === 'white' ? '' : 'ink-' + now.color }}" role="status">
      @if (now.icon) {
        <tk-icon [name]="now.icon" aria-hidden="true" />
      }
      @if (now.loading) {
        <span class="tk-spinner is-large"></span>
      }
      <span class="t-title" [markup]="now.status"></span>
    </div>
    @if (now.cancel && now.loading) {
      <button type="button" class="tk-key is-secondary color-danger" (click)="cancelClick.emit(true)">
        <tk-icon name="close-outline" aria-hidden="true" />
        {{ now.cancelText }}
      </button>
    }
    @if (!now.cancel && !now.hideCancelTip) {
      <small class="t-tiny">(Clique fora da janela para fechar)</small>
      @if (!now.loading) {
        <button type="button" class="tk-key is-secondary color-tertiary" (click)="dismiss.emit()">
          <tk-icon name="close-outline" aria-hidden="true" />
          Fechar Aviso
        </button>
      }
    }
  `,
  styles: `
    /* A dialog gives its content the colour of text on the ground. */
    :host(.tk-on-readout) {
      color: var(--tk-readout-text);
    }
    :host(.is-alarm) {
      background: var(--tk-danger);
      color: var(--tk-danger-on);
      --tk-muted: var(--tk-danger-on);
    }
    .status {
      display: grid;
      justify-items: center;
      gap: 20px;
      text-align: center;
    }
    .status > tk-icon {
      font-size: 56px;
    }
    .tk-spinner {
      --tk-spinner: currentColor;
    }
    small {
      color: var(--tk-muted);
      text-align: center;
    }
  `,
  host: { class: 'tk-on-readout', '[class.is-alarm]': 'isAlarm()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleStatusPosComponent {
  readonly state = input.required<Status>();
  readonly cancelClick = output<true>();
  readonly dismiss = output<void>();

  protected readonly isAlarm = computed(() => !this.state().loading && this.state().color === 'danger');
}
