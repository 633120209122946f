import { html } from '../../core/formats/markup.rules';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { findPayment } from '../payments.rules';

/**
 * What the document of a sale says, where `now` says something else, in words that follow "foi emitido". `now` may name no
 * payment: then nobody was asked to pay.
 */
export function differences(issued: PosSale, now: PosSale): string[] {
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
export const isSameToPay = (one: PosSale, other: PosSale): boolean =>
  isSameTotal(one, other) && isPaidAlike(one, other);

const methodsOf = ({ payments }: PosSale) =>
  payments.map(({ _payment_method }) => _payment_method).join(', ');

const customerOf = ({ party_name, party_fiscal_number }: PosSale) =>
  [party_name, party_fiscal_number].filter(Boolean).join(', ');

/** Whatever the kitchen or a shown bill has made of the lines since: of some product there is more. */
export function hasMore(than: readonly SaleDetail[], lines: readonly SaleDetail[]): boolean {
  const left = new Map<string, number>();
  const add = ({ code, size, color, base_qty }: SaleDetail, sign: 1 | -1) => {
    const product = [code, size, color].join('|');
    left.set(product, (left.get(product) ?? 0) + sign * base_qty);
  };
  lines.forEach((line) => add(line, 1));
  than.forEach((line) => add(line, -1));
  return [...left.values()].some((units) => units > 1e-9);
}
