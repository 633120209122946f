/*
 * Draws each filter either as a row of keys or as a single key that opens a dialog with the
 * choices. Both ways end in the same `choose` event, and the chosen value is read from the
 * filter's `model`. The component keeps no choice of its own, so a key shows a new one only when
 * the host passes it back in `filters`.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { Dialogs } from '../../../core/overlays/dialogs.service';
import { isSameId } from '../../../core/utils/values.rules';
import { SegmentComponent } from '../../pickers/segment.component';
import { SelectOptionModalComponent } from '../../pickers/select-option-modal.component';
import { gridDialogClass, gridOptions, pickerTitle } from '../../pickers/select-option.rules';
import type { ListFilter } from '../rows/list-item';

/**
 * The filter is the very object that came in, with its `model` still the old one; `value` is what
 * the host has to put in its place.
 */
export interface FilterChoice {
  filter: ListFilter;
  value: ListFilter['model'];
}

/** The filters of a list: each a row of keys, or one key that opens its choices. */
@Component({
  selector: 'component-list-filters',
  imports: [IconComponent, SegmentComponent],
  template: `
    @for (filter of filters(); track filter.id) {
      @if (useSegment() || filter.segment) {
        <component-segment
          class="whole"
          [segmentId]="filter.id"
          [label]="filter.label || filter.id"
          [items]="filter.options"
          [value]="filter.model ?? ''"
          [scrollable]="useSegment() === 'scrollable'"
          [small]="true"
          (changed)="choose.emit({ filter, value: $event })"
        />
      } @else {
        <button
          type="button"
          class="tk-key is-low color-{{ filter.color || 'tertiary' }}"
          aria-haspopup="dialog"
          (click)="ask(filter)"
        >
          @if (filter.icon) {
            <tk-icon [name]="filter.icon" aria-hidden="true" />
          }
          <span class="tk-cut"
            >Filtrar por: <b>{{ chosenText(filter) }}</b></span
          >
          <tk-icon name="chevron-down-outline" aria-hidden="true" />
        </button>
      }
    }
  `,
  styleUrl: './list-filters.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListFiltersComponent {
  private readonly dialogs = inject(Dialogs);

  readonly filters = input<readonly ListFilter[]>([]);
  /** Every filter is a row of keys, which may scroll sideways. */
  readonly useSegment = input<boolean | 'scrollable'>();
  readonly choose = output<FilterChoice>();

  protected chosenText(filter: ListFilter): string {
    // An empty model skips the search through the options. The key then falls back to the filter's
    // label, as it also does when no option has the model's id or the one found has no text.
    const chosen = filter.model && filter.options.find(({ value }) => isSameId(value, filter.model));
    return (chosen && chosen.text) || filter.label || '';
  }

  protected ask(filter: ListFilter): void {
    // The added first choice carries the empty value and so takes the filter off again. It bears
    // the filter's own label, the same text that the key shows while nothing is chosen.
    const choices = [{ value: '', text: filter.label ?? '' }, ...filter.options];
    // The picker can't answer with an empty value or a boolean, so each choice goes by its number.
    const options = choices.map(({ value, text }, index) => ({
      value: index + 1,
      text,
      active: isSameId(value, filter.model),
    }));
    const title = pickerTitle(`Filtrar por ${filter.label ?? ''}`);
    const dialog = this.dialogs.open(SelectOptionModalComponent, {
      label: title,
      inputs: { title, options: gridOptions(options, null, {}, false) },
      cssClass: gridDialogClass(options.length, {}, false),
      on: {
        optionClick: (number) => {
          // Turns the number back into its choice. With two options the dialog offers 1, 2 and 3:
          // 1 sends the empty value, 3 reads `choices[2]`, the filter's second option. `choices`
          // is the list made when the dialog opened, so the numbers still fit if `filters` changes
          // meanwhile.
          this.choose.emit({ filter, value: choices[Number(number) - 1]!.value });
          void dialog.close();
        },
        // Nothing is emitted here, so the filter stays as it was.
        dismiss: () => void dialog.close(),
      },
    });
  }
}
