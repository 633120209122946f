import { html } from '../../core/formats/markup.rules';
import type { NewDocument } from '../../core/records/document.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import type { SaleSettings } from '../../sale/sale-settings.model';
import { withTotals } from '../../sale/totals.rules';
import { findPayment } from '../payments.rules';
import { earlierDocument } from './failure-texts.rules';

/** A sale was sent, and its answer lost: whatever changed since is not in its document. */
export interface EarlierAttempt {
  /** As it was sent. */
  sale: PosSale;
  /** Missing where a station was to make it: stations know themselves what they have made. */
  document?: Partial<NewDocument>;
  /** Its paper was asked for, and has never come. */
  wantsPaper: boolean;
}

/**
 * `issued` has the document of an earlier attempt, `given` is the sale as it would be closed now. Gives the sale with that
 * document and the money that the customer has handed over now. `warning`: what was changed since, or is paid in another way.
 */
export function compareWithDocument(
  issued: PosSale,
  given: PosSale,
  settings: SaleSettings,
): { sale: PosSale; warning: string | null } {
  const now = withTotals(given, settings);
  const others = differences(issued, now);
  const more = hasMore(issued.details, now.details);
  const warning = others.length ? earlierDocument(issued, others, more) : null;
  if (!isSameToPay(issued, now)) return { sale: issued, warning };
  const { total_amount, _total_amount } = issued;
  const paid = withTotals({ ...issued, payments: given.payments }, settings);
  return { sale: { ...paid, total_amount, _total_amount }, warning };
}

/**
 * What the document of a sale says, where `now` says something else, in words that follow "foi emitido". `now` may name no
 * payment: then nobody was asked to pay.
 */
function differences(issued: PosSale, now: PosSale): string[] {
  const instead = (before: string, is: string, wanted: string) =>
    html`${before} <b>${is}</b>` + (is === wanted ? '' : html` em vez de <b>${wanted}</b>`);
  const isTotal = isSameTotal(issued, now);
  const isCustomer =
    isSameId(issued.party_id || 0, now.party_id || 0) &&
    (issued.party_fiscal_number || '') === (now.party_fiscal_number || '');
  const isPayment = !now.payments.length || isPaidAlike(issued, now);
  const areGoods = !hasMore(issued.details, now.details) && !hasMore(now.details, issued.details);
  if (isTotal && isCustomer && isPayment && areGoods) return [];
  return [
    instead(
      'com o total de',
      issued._total_amount ?? '',
      (isTotal ? issued._total_amount : now._total_amount) ?? '',
    ),
    ...(issued.payments.length
      ? [instead('pago por', methodsOf(issued), methodsOf(isPayment ? issued : now))]
      : []),
    ...(isCustomer ? [] : [instead('para', customerOf(issued), customerOf(now))]),
    ...(areGoods ? [] : ['com outros artigos']),
  ];
}

const isSameTotal = (one: PosSale, other: PosSale): boolean =>
  Math.abs(one.total_amount - other.total_amount) < 0.005;

const isPaidAlike = (one: PosSale, other: PosSale): boolean =>
  one.payments.length === other.payments.length &&
  one.payments.every(({ payment_method }) => findPayment(other, payment_method));

/** The customer may hand over another note than he did the first time. */
const isSameToPay = (one: PosSale, other: PosSale): boolean =>
  isSameTotal(one, other) && isPaidAlike(one, other);

const methodsOf = ({ payments }: PosSale) =>
  payments.map(({ _payment_method }) => _payment_method).join(', ');

const customerOf = ({ party_name, party_fiscal_number }: PosSale) =>
  [party_name, party_fiscal_number].filter(Boolean).join(', ');

/** Whatever the kitchen or a shown bill has made of the lines since: of some product there is more. */
function hasMore(than: readonly SaleDetail[], lines: readonly SaleDetail[]): boolean {
  const left = new Map<string, number>();
  const add = ({ code, size, color, base_qty }: SaleDetail, sign: 1 | -1) => {
    const product = [code, size, color].join('|');
    left.set(product, (left.get(product) ?? 0) + sign * base_qty);
  };
  lines.forEach((line) => add(line, 1));
  than.forEach((line) => add(line, -1));
  return [...left.values()].some((units) => units > 1e-9);
}
