import { escapeHtml, stripHtmlTags } from '../../../core/formats/markup.rules';
import { searchable } from '../../../core/utils/texts.rules';
import type { ListItem, ListRow } from '../rows/list-item';

const alwaysShown = (item: ListItem) => item.type === 'header' || item.type === 'button';

/**
 * A search over rows in memory. The texts are made ready once, so that a list of thousands answers within the same key press.
 */
export function searchOver<Item extends ListItem>(items: readonly Item[]): (term: string) => readonly Item[] {
  const texts = items.map((item) =>
    alwaysShown(item)
      ? null
      : searchable(
          [item.title, item.subTitle, item.value, item.id]
            .map((part) => stripHtmlTags(String(part ?? '')))
            .join('\n'),
        ),
  );
  return (term) => {
    const wanted = searchable(term);
    return wanted ? items.filter((_item, index) => texts[index]?.includes(wanted) ?? true) : items;
  };
}

/** Texts are compared by character code: capitals come before small letters. */
export function sortedBy<Item extends ListItem>(
  items: readonly Item[],
  key: string,
  direction = 'asc',
): Item[] {
  const value = (item: Item) => (item as ListRow)[key] as string | number;
  const sign = direction === 'desc' ? -1 : 1;
  return [...items].sort((a, b) => (value(a) < value(b) ? -sign : value(a) > value(b) ? sign : 0));
}

export function withLetterHeaders(items: readonly ListItem[], key: string): ListItem[] {
  let previous = '';
  return items.flatMap((item) => {
    const letter = String((item as ListRow)[key] ?? '').charAt(0);
    if (!letter || letter === previous) return [item];
    previous = letter;
    return [{ type: 'header', title: escapeHtml(letter) }, item];
  });
}
