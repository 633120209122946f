import { find, type Company } from '../company.ts';
import type { StoredDocument } from '../tables.ts';
import { INVOICES, Nature, Status } from './documents.ts';
import { round } from '../money.ts';

type Content = string | number | Element[];
type Element = [name: string, content: Content];

const escaped = (text: string): string => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);

const xml = (elements: readonly Element[], indent = ''): string =>
  elements
    .map(([name, content]) =>
      Array.isArray(content)
        ? `${indent}<${name}>\n${xml(content, `${indent}  `)}${indent}</${name}>\n`
        : `${indent}<${name}>${escaped(typeof content === 'number' ? content.toFixed(2) : content)}</${name}>\n`,
    )
    .join('');

function invoice(company: Company, document: StoredDocument): Element {
  const type = find(company, 'document_types', document.type)!;
  const side = document.nature === Nature.credit_note ? 'DebitAmount' : 'CreditAmount';
  return [
    'Invoice',
    [
      ['InvoiceNo', document.key],
      ['DocumentStatus', [['InvoiceStatus', document.status === Status.annulled ? 'A' : 'N']]],
      ['InvoiceDate', document.date],
      ['InvoiceType', type.code],
      ['SystemEntryDate', `${document.date}T${document.time}`],
      ['CustomerID', String(document.party)],
      ...document.details.map((line): Element => {
        const net =
          (line.line_unit_value * (1 - line.line_discount1 / 100) * (1 - document.global_discount1 / 100)) /
          (document.is_tax_included ? 1 + line.tax_rate / 100 : 1);
        return [
          'Line',
          [
            ['LineNumber', String(line.id)],
            ['ProductCode', line.code],
            ['ProductDescription', line.short_description],
            ['Quantity', String(line.base_qty)],
            ['UnitPrice', String(round(net, 4))],
            [side, round(line.base_qty * net)],
            [
              'Tax',
              [
                ['TaxType', 'IVA'],
                ['TaxPercentage', line.tax_rate],
              ],
            ],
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

/** The month's invoicing in the tax authority's own format. Gives nothing for a month without documents. */
export function saftFile(company: Company, year: number, month: number): Buffer | undefined {
  const period = `${year}-${String(month).padStart(2, '0')}`;
  const documents = company.tables.documents.filter(
    (document) =>
      [...INVOICES, Nature.credit_note].includes(document.nature) &&
      document.status !== Status.in_preparation &&
      document.date.startsWith(period),
  );
  if (!documents.length) return undefined;
  const total = (isCredit: boolean): number =>
    round(
      documents
        .filter(
          ({ nature, status }) => (nature === Nature.credit_note) !== isCredit && status !== Status.annulled,
        )
        .reduce((sum, document) => sum + document.net, 0),
    );
  const { identity } = company;
  const parties = [...new Set(documents.map((document) => document.party))];
  const body: Element[] = [
    [
      'Header',
      [
        ['AuditFileVersion', '1.04_01'],
        ['TaxRegistrationNumber', identity.fiscal_number],
        ['CompanyName', identity.company_name],
        ['FiscalYear', String(year)],
        ['StartDate', `${period}-01`],
        ['EndDate', `${period}-${new Date(Date.UTC(year, month, 0)).getUTCDate()}`],
        ['CurrencyCode', 'EUR'],
      ],
    ],
    [
      'MasterFiles',
      parties.map((id): Element => {
        const party = find(company, 'customers', id);
        return [
          'Customer',
          [
            ['CustomerID', String(id)],
            ['CustomerTaxID', party?.fiscal_number ?? ''],
            ['CompanyName', party?.customer_name ?? ''],
          ],
        ];
      }),
    ],
    [
      'SourceDocuments',
      [
        [
          'SalesInvoices',
          [
            ['NumberOfEntries', String(documents.length)],
            ['TotalDebit', total(false)],
            ['TotalCredit', total(true)],
            ...documents.map((document) => invoice(company, document)),
          ],
        ],
      ],
    ],
  ];
  return Buffer.from(
    `<?xml version="1.0" encoding="UTF-8"?>\n<AuditFile xmlns="urn:OECD:StandardAuditFile-Tax:PT_1.04_01">\n${xml(body, '  ')}</AuditFile>\n`,
  );
}
