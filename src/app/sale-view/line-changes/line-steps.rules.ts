import type { SaleDetail } from '../../core/records/sale.model';
import { pendingTwin, withUnits } from '../../sale/lines/line-units.rules';
import { lineIdentity, withIdentity } from '../../sale/lines/line-identity.rules';
import { addLine, changeLine, type ChangedLines, removeLine } from '../../sale/lines/lines.rules';
import { serialNumbersOf } from '../../sale/lines/serial-numbers.rules';

/** One unit more, one less, or the whole line gone. */
export type LineStep = 1 | -1 | 'delete';

/**
 * What a step comes to. The kitchen keeps what it was sent: units taken from a sent line are annulled there at once,
 * and more of it waits on a line beside it, the twin, for the next order.
 */
export type StepResult =
  | { do: 'remove'; line: SaleDetail }
  | { do: 'change'; line: SaleDetail; changed: SaleDetail }
  | { do: 'add'; line: SaleDetail }
  /** The line holds as many units as the kitchen is to drop. */
  | { do: 'annul'; line: SaleDetail }
  /** The units of a menu are one: it is added or deleted as a whole. */
  | { do: 'refuse-menu' }
  /** Each serial number is one unit. */
  | { do: 'refuse-serial-number' }
  /** Several are sold in one line: somebody must say which of them is not. */
  | { do: 'ask-serial-number'; line: SaleDetail }
  /** What waits must be ordered or cleared first, or the kitchen would read both in one ticket. */
  | { do: 'refuse-pending' };

interface Kitchen {
  /** The kitchen has the line that is stepped, at whatever kind of table. */
  isWithKitchen: boolean;
  /** Something else waits to be ordered before the table pays. */
  hasPending: boolean;
}

export function stepLine(
  lines: readonly SaleDetail[],
  line: SaleDetail,
  step: LineStep,
  { isWithKitchen, hasPending }: Kitchen,
): StepResult {
  if (isWithKitchen) {
    if (step === 1) return orderOneMore(lines, line);
    if (hasPending) return { do: 'refuse-pending' };
    return { do: 'annul', line: step === 'delete' ? line : withUnits(line, Math.min(1, line.base_qty)) };
  }
  if (step === 'delete') return { do: 'remove', line };
  const units = line.base_qty + step;
  // A line that comes to nothing goes, from either side: it may take units back.
  if (line.base_qty * units <= 0) return { do: 'remove', line };
  if (line.is_menu) return { do: 'refuse-menu' };
  if (line.use_serial_number && step === 1) return { do: 'refuse-serial-number' };
  if (serialNumbersOf(line).length > 1) return { do: 'ask-serial-number', line };
  const least = -sentUnits(lines, line);
  return { do: 'change', line, changed: withUnits(line, units < 0 ? Math.max(units, least) : units) };
}

/** The lines after a step that asks nobody: neither the operator nor the kitchen. */
export function withStep(lines: readonly SaleDetail[], result: StepResult): ChangedLines | null {
  switch (result.do) {
    case 'remove':
      return { details: removeLine(lines, result.line), line: result.line };
    case 'add':
      return addLine(lines, result.line);
    case 'change':
      return changeLine(lines, result.line, () => result.changed);
    default:
      return null;
  }
}

function orderOneMore(lines: readonly SaleDetail[], sent: SaleDetail): StepResult {
  if (sent.is_menu) return { do: 'refuse-menu' };
  if (sent.use_serial_number) return { do: 'refuse-serial-number' };
  const { hash } = pendingTwin(sent, -1);
  const annulment = lines.find((line) => line.hash === hash && line.base_qty < 0);
  if (annulment) return stepLine(lines, annulment, 1, { isWithKitchen: false, hasPending: true });
  // The customer has not seen this one on a bill yet.
  return { do: 'add', line: withIdentity({ ...pendingTwin(sent, 1), in_table_consults: false }) };
}

/** What the kitchen has of the same: no more than that can be taken back. */
function sentUnits(lines: readonly SaleDetail[], line: SaleDetail): number {
  const identity = lineIdentity({ ...line, order: true });
  return lines.find((one) => one.order && lineIdentity(one) === identity)?.base_qty ?? 0;
}
