/*
 * Works out the money of one document line. The price goes through the line's discount, then the
 * document's, and then loses its tax; quantities sold turn these unit values into totals. The tax
 * of the line is what remains between its given total and its net, not a percentage worked out
 * separately. Which tax applies is settled first, by the company's exemption or else by the
 * product, and a line without a known product is refused.
 */
import { html } from '../../core/formats/markup.rules';
import { roundValue } from '../../core/formats/numbers.rules';
import type { LineTax, OfflineDocumentLine } from '../../core/records/offline-document.model';
import type { LibraryProduct } from '../../core/records/product.model';
import type { SaleDetail } from '../../core/records/sale.model';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import type { SaleSettings } from '../../sale/sale-settings.model';
import { notMadeHere } from '../offline-failure.rules';

/** Whether the company charges VAT at all, and why not. */
export type CompanyExemption = Pick<
  SettingsValues,
  | 'isVatExempt'
  | 'vatTaxExempt'
  | 'vatTaxExemptTaxCode'
  | 'vatTaxExemptExemption'
  | 'vatTaxExemptExemptionCode'
  | 'vatTaxExemptExemptionDescription'
  | 'vatTaxExemptExemptionReason'
>;

interface LineContext {
  settings: Pick<SaleSettings, 'currencyNumDecimals' | 'formats'>;
  company: CompanyExemption;
  /**
   * Null when the terminal does not know the code; the line is then refused by name.
   */
  product: LibraryProduct | null;
  /** Of the whole document, in percent. */
  globalDiscount: number;
}

/**
 * What a line comes to, with and without tax. Everything is worked out from the price and the quantity that were sold:
 * a rounded price or a converted quantity would not add up to the line's total, and the tax would take the difference.
 */
export function withDocumentValues(
  line: SaleDetail,
  { settings, company, product, globalDiscount }: LineContext,
): OfflineDocumentLine {
  if (!product?.id) throw notMadeHere(html`Não foi possível identificar o Produto ${line.code}`);
  // Amounts use the quantity as sold. The conversion rate only changes the quantity that the
  // document shows.
  const { base_qty: sold, line_unit_value: price, line_discount1: lineDiscount = 0, conversion_rate } = line;
  const tax = taxOf(product, company);
  const rate = tax.vat_tax_rate;

  const afterLineDiscount = applyDiscount(price, lineDiscount);
  // The second discount works on what the first one left: 10 less 10 % is 9, and less 5 % is 8.55,
  // not 8.50.
  const discounted = applyDiscount(afterLineDiscount, globalDiscount);
  // With 23 % tax, 8.55 / 1.23 gives 6.9512195122. Ten decimals are kept, as rounding to cents
  // here would grow with the quantity.
  const net = exact(subtractTax(discounted, rate));
  // For 2 pieces at 10 that sell for 8.55 this is 2.90. The line's own discount takes 2.00 of it,
  // and the rest, 0.90, is the document's share.
  const discounts = exact(sold * (price - discounted));
  const lineDiscounts = exact(sold * (price - afterLineDiscount));
  const total = exact(line.line_total_value ?? 0);
  const totalNet = exact(sold * net);
  // Taken as a difference, so that net and tax meet the total: 17.10 - 13.9024390244 =
  // 3.1975609756. A rate or a total of zero has no tax.
  const vat = rate && total ? exact(total - totalNet) : 0;
  // For the unit price on the document only; no total is worked out from it.
  const roundedPrice = roundValue(price, settings.currencyNumDecimals);

  // The tax and the product's data come after the line and replace its own. Two packs of six show
  // a quantity of 12, while their total stays 2 times the price.
  return {
    ...line,
    ...tax,
    code: product.code,
    description: product.description || product.short_description,
    quantity: conversion_rate && conversion_rate !== 1 ? roundValue(sold * conversion_rate, 8) : sold,
    gross_unit_price: roundedPrice,
    _gross_unit_price: settings.formats.renderFormatCurrency(roundedPrice),
    net_unit_price_tax_inc: exact(discounted),
    net_unit_price: net,
    total_gross_amount: exact(sold * price),
    total_discount_amount: discounts,
    total_line_discount: lineDiscounts,
    total_global_discount: exact(discounts - lineDiscounts),
    total_net_amount: totalNet,
    total_amount: total,
    total_taxes_amount: vat,
    total_vat_amount: vat,
  };
}

/** As far as binary numbers can be trusted. */
export const exact = (value: number): number => roundValue(value, 10);

function applyDiscount(value: number, percent: number): number {
  // A negative percentage is ignored and does not raise the price. From 100 % on the price is
  // zero, so it cannot fall below that.
  if (percent <= 0) return value;
  return percent >= 100 ? 0 : value - value * (percent / 100);
}

function subtractTax(value: number, rate: number): number {
  // The price includes the tax, so it is divided and not reduced by the percentage: 12.30 at 23 %
  // is 10.00 net.
  if (rate <= 0) return value;
  if (rate >= 100) throw notMadeHere('Taxa de IVA inválida');
  return value / (1 + rate / 100);
}

function taxOf(product: LibraryProduct, company: CompanyExemption): LineTax {
  // The company's exemption overrules every product. With rate 0 the net equals the price, and the
  // reason for the exemption is the company's.
  if (company.isVatExempt)
    return {
      vat_tax: company.vatTaxExempt,
      vat_tax_rate: 0,
      tax_code: company.vatTaxExemptTaxCode,
      tax_exemption_id: company.vatTaxExemptExemption,
      tax_exempt_code: company.vatTaxExemptExemptionCode,
      tax_exempt_description: company.vatTaxExemptExemptionDescription,
      tax_exempt_reason: company.vatTaxExemptExemptionReason,
    };
  // A product without a rate counts as 0 %, and then its exemption fields tell why no tax is
  // charged.
  return {
    vat_tax: product.vat_tax_id,
    vat_tax_rate: product.vat_tax_rate ?? 0,
    tax_code: product.tax_code,
    tax_exemption_id: product.tax_exemption_id,
    tax_exempt_code: product.tax_exempt_code,
    tax_exempt_description: product.tax_exempt_description,
    tax_exempt_reason: product.tax_exempt_reason,
  };
}
