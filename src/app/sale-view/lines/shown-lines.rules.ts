import type { SaleDetail } from '../../core/records/sale.model';

interface ShownLine {
  line: SaleDetail;
  /** What the row is known by from one copy of the sale to the next, so that it is not drawn anew. */
  key: string;
  /** Starts a group of lines that went to the kitchen together, or of those that it has not heard of yet. */
  group: string | null;
}

export function shownLines(lines: readonly SaleDetail[], withGroups: boolean): ShownLine[] {
  const seen = new Map<string, number>();
  const isGrouped = withGroups && lines.some((line) => line.order && line.order_group_description);
  return lines.map((line, index) => {
    // A sale in shares holds the same line several times.
    const times = seen.get(line.hash) ?? 0;
    seen.set(line.hash, times + 1);
    const startsGroup = isGrouped && (!index || groupOf(line) !== groupOf(lines[index - 1]!));
    return {
      line,
      key: times ? `${line.hash}#${times}` : line.hash,
      group: startsGroup ? groupOf(line) : null,
    };
  });
}

const groupOf = ({ order, order_group_description }: SaleDetail) =>
  order ? order_group_description || 'Pedidos' : 'Por Pedir';

/** Even, as every other line has another ground. The style sheet of the list says how high a block is. */
const BLOCK = 30;

/** The browser passes over whole blocks that are out of sight, or every touch would cost more in a long sale. */
export function inBlocks(lines: readonly ShownLine[]): ShownLine[][] {
  const count = Math.ceil(lines.length / BLOCK);
  return Array.from({ length: count }, (_, at) => lines.slice(at * BLOCK, (at + 1) * BLOCK));
}

/** The line an arrow key leads to, round and round. */
export function neighbour(
  lines: readonly SaleDetail[],
  selected: string | null | undefined,
  step: 1 | -1,
): SaleDetail | undefined {
  const index = lines.findIndex(({ hash }) => hash === selected);
  return step > 0 ? (lines[index + 1] ?? lines[0]) : lines.at(index < 0 ? -1 : index - 1);
}
