import { brokenReply } from '../../../core/http/failure.rules';
import type { ListItem } from '../rows/list-item';

/** A record of a list endpoint, and how it is drawn. */
export interface EndpointRow<Row> {
  record: Row;
  item: ListItem;
}

/** `imagePath` turns the picture reference of a record into an address that can be shown. */
export function endpointRow<Row>(
  record: Row,
  draw: (record: Row) => ListItem,
  imagePath: (reference: string) => string,
): EndpointRow<Row> {
  const item = draw(record);
  const picture = (reference: string | null | undefined) => (reference ? imagePath(reference) : reference);
  // A record without a name can't be told from others, so it can't be picked either.
  const hidden = item.hidden || !(item.title || item.useColumns);
  return {
    record,
    item: {
      ...item,
      hidden,
      id: hidden ? undefined : item.id,
      image: picture(item.image),
      url: picture(item.url),
    },
  };
}

/**
 * Reads a reply whose rows and total may stand under keys of its own. One without rows is a failure, unless it says
 * that there are none: an empty list would tell the operator that his customer or document doesn't exist.
 */
export function readPage<Row>(
  page: unknown,
  rowsKey = 'results',
  totalKey = 'count_total',
): { rows: Row[]; total: number } {
  const reply = (page ?? {}) as Record<string, unknown>;
  const found = reply[rowsKey];
  if (!Array.isArray(found) && reply[totalKey] !== 0) throw brokenReply();
  const rows = Array.isArray(found) ? (found as Row[]) : [];
  return { rows, total: Number(reply[totalKey]) || rows.length };
}
