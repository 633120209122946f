import { escapeHtml, stripHtmlTags } from '../../core/formats/markup.rules';
import type { ListItem } from '../lists/rows/list-item';
import type { OptionValue, SelectItem, SelectItemDialog } from './select-option';
import { isCurrent, listIdentity } from './select-option.rules';

export interface ItemDates {
  /** "Hoje", "Ontem", "Daqui a 3 Dias" */
  dayLabel: (date: string) => string;
  /** "Sex., 24 de jul. de 2026" */
  shortDate: (date: string) => string;
}

/** The entries of a picker as rows of the list dialog. They come in the order of their groups. */
export function pickerRows(
  items: readonly SelectItem[],
  current: OptionValue | null | undefined,
  { groupBy, groupByType }: SelectItemDialog,
  dates: ItemDates,
): ListItem[] {
  let previous = '';
  return items.flatMap((item) => {
    const row = pickerRow(item, current);
    const field = groupBy ? String((item as Record<string, unknown>)[groupBy] ?? '') : '';
    const group = field && groupByType === 'date' ? dates.dayLabel(field) : field;
    if (!group || group === previous) return [row];
    previous = group;
    const subTitle = groupByType === 'date' ? dates.shortDate(field) : '';
    return [{ type: 'header', title: escapeHtml(group), subTitle }, row];
  });
}

function pickerRow(item: SelectItem, current: OptionValue | null | undefined): ListItem {
  const id = listIdentity(item);
  // A dangerous choice has red text and a red icon on a neutral row, as in the grid of options.
  const danger = item.color === 'danger' ? 'danger' : null;
  const title = escapeHtml(stripHtmlTags(item.title || item.text));
  return {
    id,
    pk: id,
    type: item.type,
    title: item.type === 'header' ? `${title}:` : title,
    titleColor: item.titleColor || danger,
    subTitle: escapeHtml(stripHtmlTags(item.subTitle)),
    subTitleColor: item.subTitleColor,
    // Entries without an id go by their `value`, a code that means nothing to the operator: don't show it.
    value: id === item.value ? '' : item.value,
    valueColor: item.valueColor,
    align: item.align,
    icon: item.icon,
    iconColor: item.iconColor || danger,
    badge: item.badge,
    badgeColor: item.badgeColor || 'primary',
    canDelete: item.canDelete,
    disabled: item.disabled,
    active: item.active || isCurrent(id, current),
  };
}
