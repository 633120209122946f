/*
 * Builds one company's sales of a month as SAF-T XML and returns it as a buffer. saftFile picks
 * the documents, then header, masterFiles and invoice turn stored rows into nested pairs of name
 * and content, and xml writes that tree out at the end. The order of the pairs is the order of the
 * tags, so moving a pair moves it in the file. The master part is drawn from the same documents as
 * the invoices, so the customers, product codes and tax rates that an invoice names have their
 * entry there. The company's tables are only read.
 */
import { TaxCode } from '../../../src/app/core/enums/products.ts';
import { find, type Company } from '../company.ts';
import { round } from '../money.ts';
import type { StoredDocument, StoredLine } from '../tables.ts';
import { atCudOf, INVOICES, Nature, Status } from './documents.ts';

/**
 * A number is written with two decimals, so counts, ids and quantities have to be handed over as
 * strings: 3 would come out as "3.00".
 */
type Content = string | number | Element[];
/** One without content is left out. */
type Element = [name: string, content: Content | undefined];

/**
 * Works in one pass, so the "&" of a replacement isn't escaped again: "A&B" becomes "A&#38;B".
 * Quotes can stay, as texts land between tags and not in attributes.
 */
const escaped = (text: string): string => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * Calls itself for nested elements with two more spaces of indent. Every element ends with its own
 * line break, so a parent's closing tag needs only the indent before it.
 */
const xml = (elements: readonly Element[], indent = ''): string =>
  elements
    .map(([name, content]) => {
      // Only undefined drops a tag. An empty string still writes an empty pair of tags, which is
      // why an empty reason is turned into undefined before it gets here.
      if (content === undefined) return '';
      const inner = Array.isArray(content)
        ? `\n${xml(content, `${indent}  `)}${indent}`
        : escaped(typeof content === 'number' ? content.toFixed(2) : content);
      return `${indent}<${name}>${inner}</${name}>\n`;
    })
    .join('');

const UNKNOWN = 'Desconhecido';
/**
 * Kinds of tax that aren't listed here come out as 'OUT' in tax().
 */
const TAX_CODES: Partial<Record<TaxCode, string>> = {
  [TaxCode.normal]: 'NOR',
  [TaxCode.intermediary]: 'INT',
  [TaxCode.reduced]: 'RED',
  [TaxCode.exempt]: 'ISE',
};

const isCredit = (document: StoredDocument): boolean => document.nature === Nature.credit_note;
const isValid = (document: StoredDocument): boolean => document.status !== Status.annulled;
/**
 * Goes by the rate because that is what a stored line keeps of its tax. The rate must still be in
 * the company's table: without a match the callers fail on reading a property of undefined.
 */
const taxAt = (company: Company, rate: number) => company.tables.taxes.find((tax) => tax.rate === rate)!;

/**
 * Shared by the invoice lines and the tax table, so that both describe a rate in the same way. The
 * callers append the percentage themselves.
 */
const tax = (company: Company, rate: number): Element[] => [
  ['TaxType', 'IVA'],
  ['TaxCountryRegion', 'PT'],
  ['TaxCode', TAX_CODES[taxAt(company, rate).tax_code] ?? 'OUT'],
];

/** What the lines come to without tax, each in cents, so that together they are the document's own sum. */
function netAmounts({ details, is_tax_included, global_discount1, net }: StoredDocument): number[] {
  // Both discounts apply one after the other, and tax is taken out only if the prices include it.
  // Two at 12.30 with 10% line discount and 23% tax included: 24.60 × 0.9 / 1.23 = 18.
  const amountOf = ({ base_qty, line_unit_value, line_discount1, tax_rate }: StoredLine): number =>
    (base_qty * line_unit_value * (1 - line_discount1 / 100) * (1 - global_discount1 / 100)) /
    (is_tax_included ? 1 + tax_rate / 100 : 1);
  // Rounding each line alone could miss the document's net by some cents, so the last line takes
  // what is left. With a net of 10.00 and three equal lines, the amounts are 3.33, 3.33 and 3.34.
  let left = net;
  return details.map((line, index) => {
    const amount = index === details.length - 1 ? left : round(amountOf(line));
    // Rounded at each step, or the binary remainders of the subtractions would end up in the last
    // amount.
    left = round(left - amount);
    return amount;
  });
}

/**
 * Annulled documents are written too, with status 'A' and their amounts. The unit price is the
 * line's net amount divided by its quantity, so discounts are already in it; six decimals keep it
 * close to the amount: 10.00 for 3 gives 3.333333.
 */
function invoice(company: Company, document: StoredDocument): Element {
  const { key, date, time, details } = document;
  const moment = `${date}T${time}`;
  const seller = String(document.salesman ?? document.user);
  const amounts = netAmounts(document);
  // Credit notes alone write this as a reference. An invoice made from an order or a guide has an
  // origin as well, but doesn't show it.
  const origin = find(company, 'documents', document.origin);
  return [
    'Invoice',
    [
      ['InvoiceNo', key],
      ['ATCUD', atCudOf(document)],
      [
        'DocumentStatus',
        [
          ['InvoiceStatus', isValid(document) ? 'N' : 'A'],
          ['InvoiceStatusDate', moment],
          ['Reason', document.reason || undefined],
          ['SourceID', seller],
          ['SourceBilling', 'P'],
        ],
      ],
      ['Hash', document.signed?.hash ?? '0'],
      ['HashControl', document.signed ? '1' : '0'],
      ['Period', String(Number(date.slice(5, 7)))],
      ['InvoiceDate', date],
      ['InvoiceType', find(company, 'document_types', document.type)!.code],
      [
        'SpecialRegimes',
        [
          ['SelfBillingIndicator', '0'],
          ['CashVATSchemeIndicator', '0'],
          ['ThirdPartiesBillingIndicator', '0'],
        ],
      ],
      ['SourceID', seller],
      ['SystemEntryDate', moment],
      ['CustomerID', String(document.party)],
      ...details.map((line, index): Element => {
        // Rates without an exemption give undefined here, and both exemption tags are then left
        // out.
        const { exemption } = taxAt(company, line.tax_rate);
        return [
          'Line',
          [
            ['LineNumber', String(index + 1)],
            ['ProductCode', line.code],
            ['ProductDescription', line.short_description],
            ['Quantity', String(line.base_qty)],
            ['UnitOfMeasure', find(company, 'measure_units', line.measure_unit)?.code ?? 'UNI'],
            ['UnitPrice', String(round(amounts[index]! / line.base_qty, 6))],
            ['TaxPointDate', date],
            ['References', origin && isCredit(document) ? [['Reference', origin.key]] : undefined],
            ['Description', line.short_description],
            [isCredit(document) ? 'DebitAmount' : 'CreditAmount', amounts[index]],
            ['Tax', [...tax(company, line.tax_rate), ['TaxPercentage', line.tax_rate]]],
            ['TaxExemptionReason', exemption?.reason],
            ['TaxExemptionCode', exemption?.code],
          ],
        ];
      }),
      [
        'DocumentTotals',
        [
          ['TaxPayable', round(document.total - document.net)],
          ['NetTotal', document.net],
          ['GrossTotal', document.total],
        ],
      ],
    ],
  ];
}

function header({ identity }: Company, period: string, today: string): Element {
  // The month counts from 1 here but from 0 in Date.UTC, so day 0 there is the last day of this
  // very month: for "2026-11", month 11 is December and its day 0 is 30 November. Leap years come
  // out right by themselves.
  const [year, month] = period.split('-').map(Number) as [number, number];
  return [
    'Header',
    [
      ['AuditFileVersion', '1.04_01'],
      ['CompanyID', identity.registration_number || identity.fiscal_number],
      ['TaxRegistrationNumber', identity.fiscal_number],
      ['TaxAccountingBasis', 'F'],
      ['CompanyName', identity.company_name],
      [
        'CompanyAddress',
        [
          ['AddressDetail', identity.street1],
          ['City', identity.city],
          ['PostalCode', identity.zip_code],
          ['Country', 'PT'],
        ],
      ],
      ['FiscalYear', String(year)],
      ['StartDate', `${period}-01`],
      ['EndDate', `${period}-${new Date(Date.UTC(year, month, 0)).getUTCDate()}`],
      ['CurrencyCode', 'EUR'],
      ['DateCreated', today],
      ['TaxEntity', 'Global'],
      ['ProductCompanyTaxID', identity.fiscal_number],
      ['SoftwareCertificateNumber', String(Number(identity.at_certificate_number_pt))],
      ['ProductID', 'Tessaro/Simulador'],
      ['ProductVersion', '1'],
    ],
  ];
}

/** Whoever and whatever the documents name, each once. */
function masterFiles(company: Company, documents: readonly StoredDocument[]): Element {
  const lines = documents.flatMap(({ details }) => details);
  const customers = [...new Set(documents.map(({ party }) => party))].map((id): Element => {
    // A customer who isn't found still gets an entry, with the general tax number and an unknown
    // name, because the invoices refer to the id.
    const customer = find(company, 'customers', id);
    return [
      'Customer',
      [
        ['CustomerID', String(id)],
        ['AccountID', UNKNOWN],
        ['CustomerTaxID', customer?.fiscal_number || '999999990'],
        ['CompanyName', customer?.customer_name ?? UNKNOWN],
        [
          'BillingAddress',
          [
            ['AddressDetail', UNKNOWN],
            ['City', UNKNOWN],
            ['PostalCode', UNKNOWN],
            ['Country', 'PT'],
          ],
        ],
        ['SelfBillingIndicator', '0'],
      ],
    ];
  });
  // The map keeps one entry for each code. If lines differ in their description, the last one read
  // gives the text.
  const products = [...new Map(lines.map((line) => [line.code, line])).values()].map(
    ({ code, short_description }): Element => [
      'Product',
      [
        ['ProductType', 'P'],
        ['ProductCode', code],
        ['ProductDescription', short_description],
        ['ProductNumberCode', code],
      ],
    ],
  );
  const taxes = [...new Set(lines.map((line) => line.tax_rate))].map((rate): Element => [
    'TaxTableEntry',
    [...tax(company, rate), ['Description', taxAt(company, rate).description], ['TaxPercentage', rate]],
  ]);
  return ['MasterFiles', [...customers, ...products, ['TaxTable', taxes]]];
}

/**
 * The invoices and credit notes of a month ("2026-11") in the tax authority's own format. Gives nothing for a month
 * without any.
 */
export function saftFile(company: Company, period: string, today: string): Buffer | undefined {
  // Annulled documents stay in, since their numbers belong to the series; those in preparation
  // don't. The date is compared as text, so the period must have the form "yyyy-MM".
  const documents = company.tables.documents.filter(
    (document) =>
      [...INVOICES, Nature.credit_note].includes(document.nature) &&
      document.status !== Status.in_preparation &&
      document.date.startsWith(period),
  );
  if (!documents.length) return undefined;
  // Annulled documents don't count here, though they do in NumberOfEntries: an invoice of 100 and
  // an annulled one of 50 give two entries and a credit total of 100.
  const sum = (side: (document: StoredDocument) => boolean): number =>
    round(documents.filter((one) => isValid(one) && side(one)).reduce((all, { net }) => all + net, 0));
  const content = xml(
    [
      header(company, period, today),
      masterFiles(company, documents),
      [
        'SourceDocuments',
        [
          [
            'SalesInvoices',
            [
              ['NumberOfEntries', String(documents.length)],
              ['TotalDebit', sum(isCredit)],
              ['TotalCredit', sum((document) => !isCredit(document))],
              ...documents.map((document) => invoice(company, document)),
            ],
          ],
        ],
      ],
    ],
    '  ',
  );
  // Buffer.from encodes strings as UTF-8 by default, which has to match the encoding declared in
  // the first line of the XML.
  return Buffer.from(
    `<?xml version="1.0" encoding="UTF-8"?>\n<AuditFile xmlns="urn:OECD:StandardAuditFile-Tax:PT_1.04_01">\n${content}</AuditFile>\n`,
  );
}
