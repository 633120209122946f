import type { PosSale } from '../../core/records/sale.model';
import {
  customerKind,
  type CustomerKind,
  customerText,
  type FinalCustomer,
} from '../../sale/document/customer-kind.rules';

/** What the cards and keys around the lines ask the page for. */
export type LinesAction = SaleCard['id'] | 'change-document' | 'change-salesman' | 'change-price-line';

/** A summary above the lines. The first one is the readout with the total. */
interface SaleCard {
  id: 'open-sale-actions' | 'open-take-away-actions' | 'open-party-actions' | 'change-global-discount1';
  text: string;
  isMissing?: boolean;
  subText: string;
  value: string;
}

export interface CardSettings extends FinalCustomer {
  /** "YYYY-MM-DD" */
  today: string;
  /** "Amanhã" */
  dayLabel(day: string): string;
  /** With the symbol and as many decimals as unit prices need. */
  renderFormatCurrency(value: number): string;
}

/** Which lines of the sale a list shows, and where. */
export interface ListKind {
  /** In place of "Total". */
  title: string;
  /** What waits for the kitchen may stand beside what it has. */
  part: 'all' | 'to-order' | 'sent';
  isSimple: boolean;
  extended: boolean;
}

/** One of several lists beside each other: it says which. */
export const isCompact = ({ part, isSimple }: ListKind) => part !== 'all' || isSimple;

export function mainCard(
  sale: PosSale,
  list: ListKind,
  { isWeb, billingName, total }: { isWeb: boolean; billingName: string; total: string },
): SaleCard {
  const isInternal = Boolean(sale.is_internal_consumption);
  const priceLine =
    (isInternal || (list.extended && list.part !== 'to-order')) &&
    (sale.is_valued ? sale._price_line : 'Não Valorizado');
  const seats =
    !isCompact(list) &&
    sale.table_show_number_of_seats &&
    `${sale.table_number_of_seats ?? 0}${isWeb ? ' Pax' : ' P'}`;
  return {
    id: 'open-sale-actions',
    text: isCompact(list)
      ? `${list.part === 'to-order' && !isInternal ? 'A Pedir' : billingName}:`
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

/** The cards between the total and the lines. The simple layout has room for them only above what the kitchen has. */
export function otherCards(sale: PosSale, list: ListKind, settings: CardSettings): SaleCard[] {
  if (list.isSimple && list.part !== 'sent') return [];
  return [
    sale.is_take_away ? takeAwayCard(sale, settings) : null,
    customerCard(sale, settings),
    discountCard(sale, settings),
  ].filter((card) => card !== null);
}

function takeAwayCard(sale: PosSale, { today, dayLabel }: CardSettings): SaleCard {
  const { take_away_call_date: called, take_away_date: day, take_away_hour: hour } = sale;
  // Of an order from another day, the day counts.
  const showsDay = day && called && called !== today;
  return {
    id: 'open-take-away-actions',
    text: sale.take_away_name || 'Nome ?',
    isMissing: !sale.take_away_name,
    subText: sale.take_away_contact ? `Tel: ${sale.take_away_contact}` : 'Contacto ?',
    value: showsDay ? dayLabel(day) : sale.take_away_call_hour && hour ? `às ${hour}` : 'Hora ?',
  };
}

/** Nothing for the final consumer who gave no number. */
function customerCard(sale: PosSale, settings: CardSettings): SaleCard | null {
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

function discountCard(sale: PosSale, { renderFormatCurrency }: CardSettings): SaleCard | null {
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
  const kind = customerKind(sale, settings);
  const number = kind === 'named' ? ` - NIF: ${sale.party_fiscal_number ?? ''}` : '';
  return { text: customerText(sale, settings) + number, color: HEADING_COLORS[kind] };
}

const HEADING_COLORS: Record<CustomerKind, string> = {
  missing: 'danger',
  final: '',
  'final-with-number': 'primary',
  named: 'primary',
};
