/*
 * Builds an offline document with the application's own functions, so tests see what these really
 * make. A sale is completed by `aSale`, valued against the small product list by `valuedSale`,
 * then handed to `buildOfflineDocument` with a numbering, a series, a customer, a moment and the
 * settings. Series and numbering are changed apart: a new `guid` in `series` leaves the numbering
 * with that of the default series, so a test that changes it must give it in both.
 */
import { DocumentNature, SaftDocCategory, TaxCode } from '../app/core/enums';
import type { Customer } from '../app/core/records/customer.model';
import type { DocumentNumberRecord } from '../app/core/records/document-number.model';
import type { OfflineDocument } from '../app/core/records/offline-document.model';
import type { OfflineSeries } from '../app/core/records/offline.model';
import type { LibraryProduct } from '../app/core/records/product.model';
import type { PosSale } from '../app/core/records/sale.model';
import { buildOfflineDocument } from '../app/offline/documents/build-document.rules';
import { valuedSale } from '../app/offline/documents/document-values.rules';
import type { IssueMoment } from '../app/offline/documents/issue-moment.rules';
import { aProduct } from './a-product';
import { aLine, aSale } from './a-sale';
import { aUserRecord } from './a-user-record';
import { saleSettings } from './sale-settings';
import { settingsOf } from './settings-of';

const taxed = (code: string, vat_tax_id: number, vat_tax_rate: number, tax_code: TaxCode, rest = {}) =>
  aProduct(code, { vat_tax_id, vat_tax_rate, tax_code, ...rest });

/** One product for each kind of tax. */
export const PRODUCTS: readonly LibraryProduct[] = [
  taxed('WINE', 1, 23, TaxCode.normal),
  // The normal rate of Madeira.
  taxed('MADEIRA', 6, 22, TaxCode.normal),
  taxed('COFFEE', 2, 13, TaxCode.intermediary),
  taxed('BREAD', 3, 6, TaxCode.reduced),
  taxed('LESSON', 4, 0, TaxCode.exempt, {
    tax_exempt_code: 'M07',
    tax_exempt_description: 'Isento',
    tax_exempt_reason: 'Isento artigo 9.º do CIVA',
  }),
  taxed('RENT', 5, 0, TaxCode.exempt, { tax_exempt_code: 'M26' }),
];
/**
 * An unknown code gives null, where `find` alone would give undefined.
 */
const getProductLibrary = (code: string) => PRODUCTS.find((product) => product.code === code) ?? null;
const products = {
  getProductLibrary,
  getSoldProduct: getProductLibrary,
  // No product is found by its id here, whatever is in the list.
  getProductLibraryById: () => null,
};

export const aSeries = (change: Partial<OfflineSeries> = {}): OfflineSeries => ({
  guid: 'CAFE-1-X1-FR',
  document_nature: DocumentNature.invoice_receipt,
  document_id: 33,
  serie_id: 9,
  document_code: 'FR',
  serie_code: 'X1',
  document_nature_name: 'Factura-Recibo',
  document_nature_code: 'FR',
  at_cud: 'JFCMT7N2',
  saft_doc_category: SaftDocCategory.sales_invoice,
  is_hash_signed: true,
  ...change,
});

/** After the series' 26th document, made at ten on the same day. */
export const aNumbering = (change: Partial<DocumentNumberRecord> = {}): DocumentNumberRecord => ({
  ...aSeries(),
  last_number: 26,
  last_hash: 'signature-of-26',
  last_document_date: '2025-03-14',
  last_document_time: '10:00:00.000',
  is_locked: true,
  ...change,
});

/**
 * Two hours after the last document of `aNumbering`. Lisbon is at UTC in mid-March, so the local
 * time and the instant show the same hour. The three are changed apart: a new `date` does not move
 * `instant`.
 */
export const NOON: IssueMoment = {
  instant: '2025-03-14T12:00:00.000Z',
  date: '2025-03-14',
  time: '12:00:00.000',
};

interface Facts {
  numbering?: Partial<DocumentNumberRecord>;
  series?: Partial<OfflineSeries>;
  customer?: Customer | null;
  now?: Partial<IssueMoment>;
  record?: Parameters<typeof aUserRecord>[0];
}

/** A bottle of wine at 12.30 €, sold at noon; a test names only what matters to it. */
export function anOfflineDocument(
  sale: Partial<PosSale> = {},
  { numbering, series, customer = null, now, record }: Facts = {},
): OfflineDocument {
  // The final customer's id is the 1 that `saleSettings` also has. `record` comes last and can
  // replace it, but reaches only these settings, not those of `saleSettings()` below.
  const settings = settingsOf(
    aUserRecord({
      config_system__final_customer_id: 1,
      config_system__final_customer__fiscal_number: '999999990',
      ...record,
    }),
  );
  // A test's `details` replace the wine line as a whole; nothing is merged into it.
  const offline = aSale({
    is_offline: true,
    document_nature: DocumentNature.invoice_receipt,
    details: [aLine({ code: 'WINE', line_unit_value: 12.3 })],
    ...sale,
  });
  return buildOfflineDocument(
    valuedSale(offline, saleSettings(), settings, products),
    aNumbering(numbering),
    aSeries(series),
    customer,
    { ...NOON, ...now },
    settings,
  );
}
