import { DateTime } from 'luxon';
import { DocumentNature } from '../core/enums';
import type { RestTable, RestZone } from '../core/records/restaurant.model';
import type { PosSale } from '../core/records/sale.model';
import type { SalesmanEntry } from '../core/records/salesman.model';
import type { Settings } from '../core/session/settings';
import { findByField, isSameId } from '../core/utils/values.rules';
import { withTransport } from './delivery/transport.rules';
import { withDocumentInfo } from './document/document-nature.rules';
import { isEmptySale } from './sale.rules';

type NewSaleSettings = Pick<
  Settings,
  | 'finalCustomerId'
  | 'finalFiscalNumber'
  | 'isVatExempt'
  | 'posUseSalesmanAuthentication'
  | 'activeSalesmanId'
  | 'activeSalesman'
  | 'defaultSalesmanId'
  | 'defaultSalesman'
  | 'salesmen'
  | 'defaultWarehouseId'
  | 'defaultWarehouse'
  | 'defaultPriceLineId'
  | 'priceLines'
  | 'useInternalConsumption'
  | 'internalConsumptionId'
  | 'terminalPosDocumentId'
  | 'terminalDocumentSerieId'
  | 'terminalPosDocumentNature'
  | 'getSerieOfflineByNature'
>;

/** The table that a sale is opened at, where tables are billed. */
export interface Seating {
  table: RestTable;
  zone: RestZone;
  seats: number;
  /** The zone counts its guests, so screens show their number. */
  showsSeats: boolean;
}

interface NewSale {
  number: number;
  guid: string;
  now: Date;
  seating: Seating | null;
}

/** An open sale without lines. Null for a table of the staff's own consumption whose salesman nobody knows. */
export function newSale({ number, guid, now, seating }: NewSale, settings: NewSaleSettings): PosSale | null {
  const created = now.toISOString();
  const bare = withDocumentInfo(
    {
      number,
      guid,
      document_nature: DocumentNature.simplified_invoice,
      party_id: settings.finalCustomerId,
      party_name: 'Consumidor Final',
      party_fiscal_number: settings.finalFiscalNumber,
      is_valued: true,
      is_tax_included: !settings.isVatExempt,
      global_discount1: 0,
      details: [],
      payments: [],
      total_amount: 0,
      total_due_amount: 0,
      amount_cash_change: 0,
      auto_print: true,
      finalize: true,
      created,
      is_locked: false,
      ...salesmanOf(settings),
      warehouse: settings.defaultWarehouseId || null,
      _warehouse: settings.defaultWarehouseId ? settings.defaultWarehouse : '',
      price_line: usualPriceLine(settings),
    },
    settings,
  );
  // The terminal's own document may be a guide, which has to say how its goods travel.
  const sale = withTransport(bare, false);
  if (!seating) return sale;

  const { table, zone } = seating;
  const seated: PosSale = {
    ...sale,
    ...(zone.price_line && { price_line: zone.price_line }),
    table: table.id,
    table_description: table.description ?? '',
    table_zone: zone.id,
    _table_zone: zone.description,
    table_number: number,
    table_number_of_seats: seating.seats,
    table_show_number_of_seats: seating.showsSeats,
    table_time: created,
    ...(zone.is_delivery && takenNow(now)),
  };
  if (settings.useInternalConsumption && zone.is_internal_consumption) {
    const salesman = findByField(settings.salesmen, 'value', table.salesman_id);
    return salesman?.text ? consumedBy(seated, salesman, settings) : null;
  }
  if (!zone.is_pre_payment) return seated;
  const separately = zone.pre_payment_print_orders_separately ?? false;
  return { ...seated, is_pre_payment: true, pre_payment_print_orders_separately: separately };
}

/** Of sales whose zone has none of its own. */
export const usualPriceLine = ({
  defaultPriceLineId,
  priceLines,
}: Pick<NewSaleSettings, 'defaultPriceLineId' | 'priceLines'>): number | null =>
  defaultPriceLineId || priceLines[0]?.value || null;

// An empty sale may stand open over night, and wait for the first customer of another day.

/** It has the prices, the warehouse and the document of its day: whoever opens it anew begins another one. */
export function isLeftOverNight(sale: PosSale, now: Date): boolean {
  return isEmptySale(sale) && DateTime.fromISO(sale.created) < DateTime.fromJSDate(now).startOf('day');
}

/** On the screen it takes on other usual prices as soon as the back office has them, unless it had prices of its own. */
export function withUsualPrices(sale: PosSale, former: number | null, price_line: number): PosSale {
  return !sale.details.length && isSameId(sale.price_line, former) ? { ...sale, price_line } : sale;
}

/** The delivery that was proposed the day before gives way to another one with the first line. */
export function withoutPastDelivery(sale: PosSale, now: Date): PosSale {
  const { details, required_delivery_date: date } = sale;
  const today = DateTime.fromJSDate(now).toFormat('yyyy-MM-dd');
  return !details.length && date && date <= today ? { ...sale, required_delivery_date: undefined } : sale;
}

function salesmanOf(settings: NewSaleSettings): Pick<PosSale, 'salesman' | '_salesman'> {
  const [id, name] = settings.posUseSalesmanAuthentication
    ? [settings.activeSalesmanId, settings.activeSalesman]
    : [settings.defaultSalesmanId, settings.defaultSalesman];
  return id ? { salesman: id, _salesman: name } : { salesman: null, _salesman: '' };
}

function consumedBy(sale: PosSale, salesman: SalesmanEntry, settings: NewSaleSettings): PosSale {
  return {
    ...sale,
    is_internal_consumption: true,
    document: settings.internalConsumptionId ?? undefined,
    document_name: 'Consumo Interno',
    document_nature: DocumentNature.internal_document,
    salesman: salesman.value,
    _salesman: salesman.text,
  };
}

function takenNow(now: Date): Partial<PosSale> {
  const day = DateTime.fromJSDate(now).toFormat('yyyy-MM-dd');
  const hour = DateTime.fromJSDate(now).toFormat('HH:mm');
  return {
    is_take_away: true,
    take_away_call_date: day,
    take_away_call_hour: hour,
    take_away_date: day,
    take_away_hour: hour,
  };
}
