import type { Country } from '../../core/records/customer.model';
import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { hasDigitalTableConsult } from './table-consults.rules';

/** How the customer wants to pay, and whom the invoice is to name. The waiter takes it over when he closes the table. */
export type BillAnswers = Pick<
  PosSale,
  | 'digital_table_consult_payment_method'
  | '_digital_table_consult_payment_method'
  | 'digital_table_consult_customer_fiscal_country'
  | 'digital_table_consult_customer_nif'
  | 'digital_table_consult_customer_id'
  | 'digital_table_consult_customer_name'
>;

/** What was answered to an earlier request of the same table is still there. */
export const answersOf = (sale: PosSale, home: Country | null): BillAnswers => ({
  digital_table_consult_payment_method: sale.digital_table_consult_payment_method ?? null,
  _digital_table_consult_payment_method: sale._digital_table_consult_payment_method ?? null,
  digital_table_consult_customer_fiscal_country:
    sale.digital_table_consult_customer_fiscal_country ?? home?.id ?? null,
  digital_table_consult_customer_nif: sale.digital_table_consult_customer_nif ?? '',
  digital_table_consult_customer_id: sale.digital_table_consult_customer_id ?? null,
  digital_table_consult_customer_name: sale.digital_table_consult_customer_name ?? '',
});

/** The stored sale still waits for the answers to this very request. */
export const isRequestOpen = (stored: PosSale | null, request: PosSale): stored is PosSale =>
  stored !== null &&
  hasDigitalTableConsult(stored) &&
  isSameId(stored.digital_table_consult_id, request.digital_table_consult_id);

const FREE_TRIES = 3;
const FIRST_PAUSE = 5000;
const LONGEST_PAUSE = 300_000;

/** How long (ms) whoever has typed so many wrong PINs in a row waits for the next try. */
export const pauseAfter = (failures: number): number =>
  failures < FREE_TRIES ? 0 : Math.min(FIRST_PAUSE * 2 ** (failures - FREE_TRIES), LONGEST_PAUSE);
