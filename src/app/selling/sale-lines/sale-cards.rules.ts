import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';

/** A summary above the lines. The first one is the readout with the total. */
export interface SaleCard {
  id: 'open-sale-actions' | 'open-take-away-actions' | 'open-party-actions' | 'change-global-discount1';
  text: string;
  isMissing?: boolean;
  subText: string;
  value: string;
}

export interface CardSettings {
  finalCustomerId: number | null;
  finalFiscalNumber: string;
  /** "YYYY-MM-DD" */
  today: string;
  /** "Amanhã" */
  dayLabel(day: string): string;
  /** With the symbol and as many decimals as unit prices need. */
  renderFormatCurrency(value: number): string;
}

export type CustomerKind = 'missing' | 'final' | 'final-with-number' | 'named';

export function customerKind(
  { party_id, party_fiscal_number }: PosSale,
  { finalCustomerId, finalFiscalNumber }: Pick<CardSettings, 'finalCustomerId' | 'finalFiscalNumber'>,
): CustomerKind {
  if (!party_id || party_id <= 0) return 'missing';
  if (!isSameId(party_id, finalCustomerId)) return 'named';
  return party_fiscal_number === finalFiscalNumber ? 'final' : 'final-with-number';
}

/** Which lines of the sale a list shows, and where. */
export interface ListKind {
  /** In place of "Total". */
  title: string;
  /** One of several lists beside each other: it says which. */
  isCompact: boolean;
  /** Only what the kitchen has not heard of. */
  isToOrder: boolean;
  extended: boolean;
}

export function mainCard(
  sale: PosSale,
  list: ListKind,
  { isWeb, billingName, total }: { isWeb: boolean; billingName: string; total: string },
): SaleCard {
  const isInternal = Boolean(sale.is_internal_consumption);
  const priceLine =
    (isInternal || (list.extended && !list.isToOrder)) &&
    (sale.is_valued ? sale._price_line : 'Não Valorizado');
  const seats =
    !list.isCompact &&
    sale.table_show_number_of_seats &&
    `${sale.table_number_of_seats ?? 0}${isWeb ? ' Pax' : ' P'}`;
  return {
    id: 'open-sale-actions',
    text: list.isCompact
      ? `${list.isToOrder && !isInternal ? 'A Pedir' : billingName}:`
      : fullTitle(sale, list.title),
    subText: [priceLine, seats].filter(Boolean).join(' / '),
    value: total,
  };
}

function fullTitle(sale: PosSale, title: string): string {
  if (sale.is_internal_consumption) return sale.table_description ?? '';
  if (!sale.is_valued) return sale.document_name ?? '';
  return (title || 'Total') + (sale.is_tax_included ? '' : ' s/IVA');
}

export function takeAwayCard(sale: PosSale, { today, dayLabel }: CardSettings): SaleCard {
  const { take_away_date: day, take_away_hour: hour } = sale;
  return {
    id: 'open-take-away-actions',
    text: sale.take_away_name || 'Nome ?',
    isMissing: !sale.take_away_name,
    subText: sale.take_away_contact ? `Tel: ${sale.take_away_contact}` : 'Contacto ?',
    value: day && day !== today ? dayLabel(day) : sale.take_away_call_hour && hour ? `às ${hour}` : 'Hora ?',
  };
}

/** Nothing for the final consumer who gave no number. */
export function customerCard(sale: PosSale, settings: CardSettings): SaleCard | null {
  const kind = customerKind(sale, settings);
  if (kind === 'final') return null;
  const isMissing = kind === 'missing';
  return {
    id: 'open-party-actions',
    text: isMissing ? 'Cliente ?' : 'Cliente',
    isMissing,
    subText: isMissing ? '' : (sale.party_name ?? ''),
    value: sale.party_fiscal_number ?? '',
  };
}

export function discountCard(sale: PosSale, { renderFormatCurrency }: CardSettings): SaleCard | null {
  const discount = sale.global_discount1 ?? 0;
  if (!(discount > 0)) return null;
  // What the lines would cost without it; of 100 % nothing is left to tell.
  const amount = discount < 100 ? (discount * sale.total_amount) / (100 - discount) : null;
  return {
    id: 'change-global-discount1',
    text: 'Desconto',
    subText: `Valor: ${amount === null ? '--' : renderFormatCurrency(amount)}`,
    value: `-${sale._global_discount1} %`,
  };
}

/** The customer at the head of the checkout's list. */
export function customerHeading(sale: PosSale, settings: CardSettings): { text: string; color: string } {
  const number = `NIF: ${sale.party_fiscal_number ?? ''}`;
  switch (customerKind(sale, settings)) {
    case 'missing':
      return { text: 'Cliente ?', color: 'danger' };
    case 'final':
      return { text: 'Consumidor Final', color: '' };
    case 'final-with-number':
      return { text: number, color: 'primary' };
    case 'named':
      return { text: `${sale.party_name} - ${number}`, color: 'primary' };
  }
}
