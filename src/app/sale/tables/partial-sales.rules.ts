import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { dishIdentity, lineIdentity } from '../lines/line-identity.rules';
import { takenBack, type TakenUnits, takeUnits } from '../lines/line-units.rules';
import { addLine, sumOfEqual } from '../lines/lines.rules';
import { isPending } from '../lines/pending-lines.rules';
import { withNumbersApart } from '../lines/serial-numbers.rules';
import type { SaleSettings } from '../sale-settings.model';
import { withTotals } from '../totals.rules';
import { billsOfStaying } from './shown-bills.rules';

type Lines = readonly SaleDetail[];

/** A part of a sale that is paid by itself: a sale of its own, still without lines, under the same number. */
export function newSalePartial(
  sale: PosSale,
  { guid, partialNumber }: { guid: string; partialNumber: string },
  settings: SaleSettings,
): PosSale {
  return withTotals(
    {
      ...sale,
      id: null,
      guid,
      is_partial: true,
      partial_number: partialNumber,
      details: [],
      payments: [],
      tpa_ticket: null,
      open_charge: null,
      amount_tip: 0,
      is_locked: false,
      updated: null,
      updated_terminal_id: null,
      updated_terminal_name: null,
      updated_fullname: null,
      terminal_id: null,
      terminal_name: null,
    },
    settings,
  );
}

/** Those that are still to be paid of the table with this number, in their order. */
export function partsAmong(sales: readonly PosSale[], number: number | null): PosSale[] {
  const numberOf = ({ partial_number = '' }: PosSale) => parseInt(partial_number.slice(1)) || 0;
  return sales
    .filter((sale) => sale.is_partial && isSameId(sale.number, number))
    .toSorted((a, b) => numberOf(a) - numberOf(b));
}

/** Lines of one unit each; what is left of a fraction stays where the line stood. */
export function splitSaleDetails(lines: Lines): Lines {
  const units: SaleDetail[] = [];
  const rests = lines.flatMap(withNumbersApart).map((line) => {
    let rest = line;
    while (rest.base_qty > 1) {
      const split = takeUnits(rest, 1);
      if (!split.rest) break;
      units.push(split.taken);
      rest = split.rest;
    }
    return rest;
  });
  return [...rests, ...units];
}

/**
 * Deals the units of a sale to so many people that they pay about the same: the dearest first, each to whoever has
 * the least so far. With fewer units than people there are fewer shares.
 */
export function splitAmong(
  sale: PosSale,
  people: number,
  settings: SaleSettings,
  newGuid: () => string,
): PosSale[] {
  const totalled = (details: Lines) => withTotals({ ...sale, details }, settings);
  const units = totalled(splitSaleDetails(sale.details)).details.toSorted(
    (a, b) => (b.line_total_value ?? 0) - (a.line_total_value ?? 0),
  );
  const shares = Array.from({ length: Math.min(people, units.length) }, () => totalled([]));
  for (const unit of units) {
    const least = Math.min(...shares.map((share) => share.total_amount));
    const poorest = shares.findIndex((share) => share.total_amount === least);
    shares[poorest] = totalled([...(shares[poorest]?.details ?? []), unit]);
  }
  const taken = shares.filter((share) => share.details.length > 0);
  return taken.map(({ details }, index) => {
    const partialNumber = `(${index + 1}/${taken.length})`;
    return withTotals(
      { ...newSalePartial(sale, { guid: newGuid(), partialNumber }, settings), details },
      settings,
    );
  });
}

interface AppliedPartial {
  /** The sale without what was paid. */
  sale: PosSale;
  /** Paid lines that the sale does not have any more: tell the operator. */
  unmatched: Lines;
}

/** Takes the lines of a paid part off the sale that it came from. */
export function applySalePartial(sale: PosSale, paid: PosSale, settings: SaleSettings): AppliedPartial {
  const paidLines = sumOfEqual(paid.details.flatMap(withNumbersApart));
  const hashes = new Set(paidLines.map((line) => line.hash));
  const sums = sumOfEqual([...sale.details.flatMap(withNumbersApart), ...paidLines.map(takenBack)]);
  let details: Lines = sums.filter((line) => line.base_qty > 0 || !hashes.has(line.hash));
  let unmatched: Lines = sums.filter((line) => line.base_qty < 0 && hashes.has(line.hash)).map(takenBack);
  for (const whatCounts of [sentAtPrice, sentDish, asSold, productOf])
    unmatched = unmatched.flatMap((line) => {
      const taken = takeAlike(details, line, whatCounts);
      details = taken.details;
      return taken.missing ?? [];
    });
  const table_consults = billsOfStaying(sale, details, paid.details);
  return {
    sale: withTotals({ ...sale, details, ...(table_consults && { table_consults }) }, settings),
    unmatched,
  };
}

function takeAlike(
  details: Lines,
  paid: SaleDetail,
  whatCounts: (line: SaleDetail) => string,
): { details: Lines; missing: SaleDetail | null } {
  const alike = details.filter((line) => line.base_qty > 0 && whatCounts(line) === whatCounts(paid));
  const rests = new Map<SaleDetail, SaleDetail | null>();
  let missing: SaleDetail | null = paid;
  // First what waits for the kitchen: it would cook that for nobody, and what it has cooked is still to be paid.
  for (const line of alike.toSorted((a, b) => Number(isPending(b)) - Number(isPending(a)))) {
    if (!missing) break;
    const { taken, rest }: TakenUnits = takeUnits(missing, line.base_qty);
    missing = rest;
    rests.set(line, takeUnits(line, taken.base_qty).rest);
  }
  return { details: details.flatMap((line) => (rests.has(line) ? (rests.get(line) ?? []) : line)), missing };
}

/** Dishes of the same order, whatever they cost by now. Lines that wait have none. */
const sentDish = (line: SaleDetail): string =>
  line.order ? dishIdentity(lineIdentity(line)) : lineIdentity(line);

/** One of two in the same order may have been discounted: the other one stays at its price. */
const sentAtPrice = (line: SaleDetail): string =>
  [sentDish(line), line.line_unit_value, line.line_discount1 || 0].join();

/** The line may have gone to the kitchen, or on a bill, since it was set aside to be paid: it is the same to pay for. */
function asSold(line: SaleDetail): string {
  return lineIdentity({ ...line, order: false, order_number: '', in_table_consults: false });
}

/** It may also have got a discount since, or a note: left there, it would be charged twice. */
const productOf = ({ code }: SaleDetail): string => (code || '').toUpperCase();

export interface MovedLines {
  from: Lines;
  to: Lines;
}

/** Moves units of a line to another list, where they join an equal line; all of it when it holds no more. */
export function moveUnits({ from, to }: MovedLines, line: SaleDetail, units: number): MovedLines {
  const { taken, rest } = takeUnits(line, units);
  return {
    from: from.flatMap((one) => (one === line ? (rest ?? []) : one)),
    to: addLine(to, taken).details,
  };
}

export function moveLines(lists: MovedLines, lines: readonly SaleDetail[], units = Infinity): MovedLines {
  return lines.reduce((moved, line) => moveUnits(moved, line, units), lists);
}
