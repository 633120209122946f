import { ProductType } from '../../core/enums';
import { roundQuantity, roundValue } from '../../core/formats/numbers.rules';
import type {
  DocumentTax,
  DocumentTotals,
  OfflineDocumentLine,
  ValuedSale,
} from '../../core/records/offline-document.model';
import type { LibraryProduct } from '../../core/records/product.model';
import type { PosSale } from '../../core/records/sale.model';
import type { ProductLookup } from '../../sale/lines/extra-products.rules';
import type { SaleSettings } from '../../sale/sale-settings.model';
import { resetSaleDetails } from '../../sale/sale.rules';
import { type CompanyExemption, exact, withDocumentValues } from './document-line-values.rules';
import { notMadeHere } from '../offline-failure.rules';
import { withMenuItemsAsLines } from './menu-items.rules';

/** The terminal's products as the lines of a sale name them. */
export interface SoldProducts extends ProductLookup {
  getSoldProduct(code: string): LibraryProduct | null;
}

/** The sale with all that the cloud service would work out: lines, taxes and totals as its document will have them. */
export function valuedSale(
  sale: PosSale,
  settings: SaleSettings,
  company: CompanyExemption,
  products: SoldProducts,
): ValuedSale {
  if (!sale.is_tax_included && !company.isVatExempt)
    throw notMadeHere(
      'Os preços desta venda não incluem IVA. O seu documento só é emitido com ligação à internet.',
    );
  const document = resetSaleDetails(sale, settings, products);
  const details = withMenuItemsAsLines(document.details, settings.currencyNumDecimals).map((line) =>
    withDocumentValues(line, {
      settings,
      company,
      product: products.getSoldProduct(line.code),
      globalDiscount: document.global_discount1 ?? 0,
    }),
  );
  const totals = totalsOf(details, document.total_amount, settings, products);
  return {
    ...document,
    ...totals,
    details,
    taxes: asCharged(taxesOf(details), document.total_amount, totals),
  };
}

/**
 * The lines may come to half a cent more or less than the customer pays. Where there is one tax only, everybody can see it:
 * its figures stand below those of the document. The tax itself stays as exact as it is: the cloud service works it out once
 * more, and may round half a cent the other way.
 */
function asCharged(
  taxes: DocumentTax[],
  total_amount: number,
  { total_net_amount }: DocumentTotals,
): DocumentTax[] {
  const [only, ...others] = taxes;
  if (!only || others.length || only.total_amount === total_amount) return taxes;
  return [{ ...only, total_amount, total_net_amount }];
}

/** One entry for each tax, the highest rate first. Two taxes may have the same rate. */
function taxesOf(lines: readonly OfflineDocumentLine[]): DocumentTax[] {
  const taxes = new Map<number | undefined, DocumentTax>();
  for (const line of lines) {
    const { vat_tax: tax, vat_tax_rate: tax_rate } = line;
    const { tax_code, tax_exemption_id, tax_exempt_code, tax_exempt_description, tax_exempt_reason } = line;
    const known = taxes.get(tax);
    const total_amount = exact((known?.total_amount ?? 0) + line.total_amount);
    const total_tax_amount = exact((known?.total_tax_amount ?? 0) + line.total_vat_amount);
    taxes.set(tax, {
      ...(known ?? {
        tax,
        tax_rate,
        tax_code,
        tax_exemption_id,
        tax_exempt_code,
        tax_exempt_description,
        tax_exempt_reason,
      }),
      total_amount,
      total_tax_amount,
      total_net_amount: exact(total_amount - total_tax_amount),
    });
  }
  return [...taxes.values()].sort((a, b) => b.tax_rate - a.tax_rate);
}

function totalsOf(
  lines: readonly OfflineDocumentLine[],
  totalAmount: number,
  { currencyNumDecimals, numDecimalsQuantity, formats }: SaleSettings,
  products: SoldProducts,
): DocumentTotals {
  const currency = (value: number) => roundValue(value, currencyNumDecimals);
  const sum = (
    field: 'quantity' | `total_${'gross' | 'vat'}_amount` | `total_${'line' | 'global'}_discount`,
    among = lines,
  ) => among.reduce((all, line) => all + line[field], 0);

  const units = (among: typeof lines) => roundQuantity(exact(sum('quantity', among)), numDecimalsQuantity);
  const isService = ({ code }: OfflineDocumentLine) =>
    products.getSoldProduct(code)?.product_type === ProductType.service;
  const vat = currency(sum('total_vat_amount'));
  // The tax authority adds net and tax up again: each rounded by itself, they could miss the total by a cent.
  const net = currency(totalAmount - vat);
  const lineDiscount = currency(sum('total_line_discount'));
  const globalDiscount = currency(sum('total_global_discount'));
  const discount = currency(lineDiscount + globalDiscount);
  return {
    line_details_count: lines.length,
    lines_total_quantity: units(lines),
    num_rows_with_services: units(lines.filter(isService)),
    total_gross_amount: currency(sum('total_gross_amount')),
    total_global_discount: globalDiscount,
    total_line_discount: lineDiscount,
    total_discount_amount: discount,
    total_net_amount: net,
    total_vat_amount: vat,
    total_taxes_amount: vat,
    _total_taxes_amount: formats.renderFormatCurrency(vat, { decimals: currencyNumDecimals }),
    total_gross_amount_no_vat: currency(net + discount),
  };
}
