/*
 * Shows the field's moment as text on a button and lets a dialog change it. Text flows out through
 * `shownMoment`; for the picker, `pickerMoment` puts a "T" between date and time, and
 * `pickedMoment` turns the answer back into the form in which the field keeps it. The dialog
 * reports changes and closing separately, so a value is already in the form before the dialog
 * goes.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { DatesService } from '../../../core/formats/dates.service';
import { Dialogs } from '../../../core/overlays/dialogs.service';
import { DatePickerComponent } from './date-picker.component';
import { FieldContext } from './field-context';
import { pickedMoment, pickerMoment, shownMoment } from './picked-moment.rules';

/** A box with the date, the time or both; a touch opens the picker. */
@Component({
  selector: 'component-date-editor',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      class="tk-field"
      [id]="context.editorId"
      [class.is-wrong]="context.isWrong()"
      [disabled]="!!field().disabled"
      [attr.aria-labelledby]="context.labelId + ' ' + context.editorId"
      [attr.aria-describedby]="context.notesId"
      aria-haspopup="dialog"
      (click)="pick()"
    >
      @if (shown(); as moment) {
        <span>{{ moment }}</span>
      } @else {
        <span class="tk-hint">{{ field().placeholder ?? example() }}</span>
      }
      <tk-icon [name]="field().type === 'time' ? 'time-outline' : 'calendar-outline'" aria-hidden="true" />
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      text-align: left;
    }
    tk-icon {
      font-size: 24px;
      color: var(--tk-muted);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateEditorComponent {
  private readonly dialogs = inject(Dialogs);
  protected readonly context = inject(FieldContext);
  protected readonly field = this.context.field;
  private readonly dates = inject(DatesService);
  /**
   * The functions are called by type, so only the example that is needed gets built. It shows only
   * when the field has neither a value nor a placeholder.
   */
  protected readonly example = computed(() => {
    const examples = {
      date: () => this.dates.getDateExample(),
      time: () => this.dates.getTimeExample(),
      datetime: () => this.dates.getDatetimeExample(),
    };
    return `Ex: ${examples[this.field().type as keyof typeof examples]()}`;
  });
  protected readonly shown = computed(() => shownMoment(this.field().type, this.context.read()));
  /**
   * "2024-05-01 14:30" becomes "2024-05-01T14:30"; an empty value becomes undefined, so the picker
   * starts without one.
   */
  private readonly moment = computed(() => pickerMoment(this.context.read()));

  protected pick(): void {
    const { label = 'Data', type, min, max, required } = this.field();
    const picker = this.dialogs.open(DatePickerComponent, {
      label,
      cssClass: 'modal-numpad',
      backdropDismiss: false,
      inputs: {
        type,
        min: pickerMoment(min),
        max: pickerMoment(max),
        value: this.moment(),
        canClear: !required,
      },
      on: {
        // Runs for each change while the dialog is open. A null comes from clearing and brings
        // back the field's default. The value must be in place before `settle`, which checks it
        // and tells the host.
        picked: (moment) => {
          if (moment) this.context.edit(pickedMoment(type, moment));
          else this.context.empty();
          this.context.settle();
        },
        dismiss: () => void picker.close(),
      },
    });
  }
}
