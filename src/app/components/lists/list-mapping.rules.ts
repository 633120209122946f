import { escapeHtml } from '../../core/formats/markup.rules';
import type { ListRow } from './list-item';

type Row = Record<string, any>;
/** Where a row of the list takes something from: a key of the endpoint's row, or a function of it. */
export type RowValue<T = any> = string | ((row: any) => T) | null | undefined;

export interface RowMapping {
  title: RowValue;
  subTitle: RowValue;
  id: RowValue;
  icon: RowValue;
  value: RowValue;
  badge: RowValue;
  badgeColor: RowValue;
  image: RowValue;
  url: RowValue;
  columns: RowValue;
  extraKeys: readonly string[];
  useColumns: boolean;
  useItemAction: boolean;
  itemActionIcon: string;
}

const read = (row: Row, from: RowValue) =>
  typeof from === 'function' ? from(row) : from ? row[from] : undefined;

/** `imagePath` turns the picture reference of a record into an address that can be shown. */
export function listRow(row: Row, mapping: RowMapping, imagePath: (reference: string) => string): ListRow {
  // A function composes markup and has escaped what it put in; the plain value of a key is text.
  const markup = (from: RowValue) => {
    const value = read(row, from);
    return typeof from === 'string' && typeof value === 'string' ? escapeHtml(value) : value;
  };
  const picture = (from: RowValue) => {
    const reference = read(row, from);
    return reference ? imagePath(reference) : reference;
  };

  const title = markup(mapping.title || 'description');
  const hidden = typeof title !== 'string' || !title;
  const id = mapping.id === null || mapping.id === undefined ? undefined : read(row, mapping.id || 'id');
  return {
    title,
    hidden,
    subTitle: markup(mapping.subTitle),
    badge: read(row, mapping.badge),
    badgeColor: read(row, mapping.badgeColor),
    value: markup(mapping.value),
    icon: read(row, mapping.icon),
    image: picture(mapping.image),
    url: picture(mapping.url),
    id: hidden ? undefined : id || undefined,
    useColumns: mapping.useColumns,
    columns: (mapping.useColumns && read(row, mapping.columns)) || [],
    ...(mapping.useItemAction && {
      action: true,
      ...(mapping.itemActionIcon && { actionIcon: mapping.itemActionIcon }),
    }),
    ...Object.fromEntries(mapping.extraKeys.map((key) => [key, row[key] ?? ''])),
  };
}
