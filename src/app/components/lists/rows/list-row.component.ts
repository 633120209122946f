/*
 * Turns a list item and the settings of its list into what one row shows. The item is read through
 * computed signals and stays untouched: its own flags and the list-wide inputs, such as `useBold`
 * and `activeColor`, meet in `classes`, which the host binding puts on the `li`. What the operator
 * does with the row leaves through outputs without a payload, so the parent has to know which item
 * it bound.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { MarkupDirective } from '../../../core/formats/markup.directive';
import type { ListItem } from './list-item';

/** An item row of a list. */
@Component({
  selector: 'li[component-list-row]',
  imports: [IconComponent, MarkupDirective, NgTemplateOutlet],
  templateUrl: './list-row.component.html',
  styleUrl: './list-row.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'classes()' },
})
export class ListRowComponent {
  readonly item = input.required<ListItem>();
  /** Unique in the page: screen readers call the row's button by the texts under this id. */
  readonly rowId = input.required<string>();
  readonly useButton = input(true);
  readonly useDetail = input(true);
  readonly useBold = input(false);
  readonly showColumns = input(false);
  readonly activeColor = input('primary');

  readonly pick = output();
  readonly action = output();
  readonly remove = output();
  readonly preview = output();

  /**
   * An id of 0 or '' counts as none. Rows that `endpointRow` hides lose their id, so they can't be
   * picked either.
   */
  protected readonly canPick = computed(
    () => !!this.item().id && !this.item().disabled && !this.item().isClosed,
  );
  protected readonly image = computed(() => this.item().image || this.item().url);
  /**
   * `??` keeps a 0, which becomes "0"; null and undefined become an empty text.
   */
  protected readonly value = computed(() => String(this.item().value ?? ''));
  protected readonly columns = computed(() => (this.showColumns() ? (this.item().columns ?? []) : []));

  protected readonly classes = computed(() => {
    const item = this.item();
    // The active colour replaces the item's own: an active row with `color` 'danger' gets
    // `is-filled color-primary` by default. Without a colour the entry is falsy, and
    // `filter(Boolean)` drops it.
    const fill = item.active ? this.activeColor() : item.color;
    return [
      'tk-row',
      fill && `is-filled color-${fill}`,
      item.disabled && 'is-disabled',
      this.useButton() && this.canPick() && 'is-button',
      (item.bold || this.useBold()) && 'is-bold',
      item.big && 'is-big',
      item.low && 'is-low',
      item.highlight && 'is-highlight',
      item.isSaved && 'is-saved',
      item.tab && 'is-child',
      item.underlined && 'is-underlined',
      (item.marginTop || item.underlined || item.highlight) && 'is-apart',
      item.align === 'center' && 'is-centered',
    ]
      .filter(Boolean)
      .join(' ');
  });

  /** The active row is filled: coloured texts would be unreadable on it. */
  protected ink(color: string | null | undefined): string {
    return color && !this.item().active ? `ink-${color}` : '';
  }
}
