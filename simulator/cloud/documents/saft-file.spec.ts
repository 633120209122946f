// @vitest-environment jsdom
import { DocumentNature } from '../../../src/app/core/enums/documents.ts';
import { round } from '../money.ts';
import { World } from '../world.ts';
import { INVOICES, typeOf, undo } from './documents.ts';
import { saftFile } from './saft-file.ts';

/** What each part holds, in the order that the tax authority's schema demands. */
const STRUCTURE: Record<string, string> = {
  AuditFile: 'Header MasterFiles SourceDocuments',
  Header:
    'AuditFileVersion CompanyID TaxRegistrationNumber TaxAccountingBasis CompanyName CompanyAddress FiscalYear StartDate ' +
    'EndDate CurrencyCode DateCreated TaxEntity ProductCompanyTaxID SoftwareCertificateNumber ProductID ProductVersion',
  CompanyAddress: 'AddressDetail City PostalCode Country',
  BillingAddress: 'AddressDetail City PostalCode Country',
  MasterFiles: 'Customer* Product* TaxTable',
  Customer: 'CustomerID AccountID CustomerTaxID CompanyName BillingAddress SelfBillingIndicator',
  Product: 'ProductType ProductCode ProductDescription ProductNumberCode',
  TaxTable: 'TaxTableEntry+',
  TaxTableEntry: 'TaxType TaxCountryRegion TaxCode Description TaxPercentage',
  SourceDocuments: 'SalesInvoices',
  SalesInvoices: 'NumberOfEntries TotalDebit TotalCredit Invoice+',
  Invoice:
    'InvoiceNo ATCUD DocumentStatus Hash HashControl Period InvoiceDate InvoiceType SpecialRegimes SourceID ' +
    'SystemEntryDate CustomerID Line+ DocumentTotals',
  DocumentStatus: 'InvoiceStatus InvoiceStatusDate Reason? SourceID SourceBilling',
  SpecialRegimes: 'SelfBillingIndicator CashVATSchemeIndicator ThirdPartiesBillingIndicator',
  Line:
    'LineNumber ProductCode ProductDescription Quantity UnitOfMeasure UnitPrice TaxPointDate References? Description ' +
    '(DebitAmount|CreditAmount) Tax (TaxExemptionReason TaxExemptionCode)?',
  References: 'Reference',
  Tax: 'TaxType TaxCountryRegion TaxCode TaxPercentage',
  DocumentTotals: 'TaxPayable NetTotal GrossTotal',
};
/**
 * Patterns for the text of elements without children; one that is not named here must merely hold
 * something other than white space. GrossTotal allows no sign, so a negative total fails.
 */
const VALUES: Record<string, RegExp> = {
  InvoiceNo: /^[^ ]+ [^/ ]+\/\d+$/,
  InvoiceDate: /^\d{4}-\d\d-\d\d$/,
  SystemEntryDate: /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/,
  InvoiceType: /^(FT|FS|FR|NC)$/,
  CustomerTaxID: /^\S{1,30}$/,
  GrossTotal: /^\d+\.\d\d$/,
};

/**
 * The lazy match ends each element at its nearest closing tag, and [^] lets it run over line
 * breaks. Only opening tags without attributes are found.
 */
const all = (xml: string, name: string): string[] =>
  [...xml.matchAll(new RegExp(`<${name}>([^]*?)</${name}>`, 'g'))].map(([, content]) => content!);
/**
 * Takes the first match and does not check whether more follow.
 */
const only = (xml: string, name: string): string => all(xml, name)[0]!;
/**
 * Accepts the text of the file as well as numbers, and rounds away what adding fractions leaves
 * behind.
 */
const sum = (values: readonly (number | string)[]): number =>
  round(values.reduce<number>((total, value) => total + Number(value), 0));

/**
 * Shared by the tests below: what the first one annuls and adds is still there for the others.
 */
const world = new World('127.0.0.1');
const company = world.company('MARE')!;
const { documents } = company.tables;

it('tells the tax authority the sums of the month’s documents, of what is annulled nothing', () => {
  const sold = documents.filter(({ nature }) => INVOICES.includes(nature));
  const period = sold.at(-1)!.date.slice(0, 7);
  const ofMonth = sold.filter(({ date }) => date.startsWith(period));
  // The month needs at least two sales, one to annul and one to credit; the rest stay as they are.
  const [mistake, returned, ...others] = ofMonth;
  undo(company, mistake!, 'Engano');
  const nature = DocumentNature.credit_note;
  // A full copy, so its net equals that of the returned sale. It goes straight into the table,
  // without register, and thus moves no stock and settles nothing.
  const note = { ...returned!, id: 9999, origin: returned!.id, key: 'NC 2026A/1', nature };
  documents.push({ ...note, type: typeOf(company, nature).id });

  const file = saftFile(company, period, '2026-01-01')!.toString();
  // The annulled sale is still listed and counted; only the totals leave it out.
  expect(all(file, 'InvoiceNo')).toEqual([...ofMonth.map(({ key }) => key), 'NC 2026A/1']);
  expect(only(file, 'NumberOfEntries')).toBe(String(ofMonth.length + 1));
  // Credit notes stand on the debit side and sales on the credit side, the returned one in full.
  // With nets of 10 annulled, 20 returned and 30 untouched, debit is 20 and credit 50.
  expect(Number(only(file, 'TotalDebit'))).toBe(note.net);
  expect(Number(only(file, 'TotalCredit'))).toBe(sum([returned!, ...others].map(({ net }) => net)));
  // Holds for the annulled sale as well. The amounts of the lines are without tax, as they must
  // add up to NetTotal.
  for (const invoice of all(file, 'Invoice')) {
    const [net, tax, total] = ['NetTotal', 'TaxPayable', 'GrossTotal'].map((name) => only(invoice, name));
    const amounts = all(invoice, only(invoice, 'InvoiceType') === 'NC' ? 'DebitAmount' : 'CreditAmount');
    expect(sum(amounts)).toBe(Number(net));
    expect(sum([net!, tax!])).toBe(Number(total));
  }
  // Whoever reads the file looks the customers and products up in its first part.
  const [masters, sources] = file.split('<SourceDocuments>') as [string, string];
  // Equal sets check both directions: no code in the documents lacks its entry, and no entry goes
  // unused.
  for (const name of ['CustomerID', 'ProductCode', 'TaxCode'])
    expect(new Set(all(masters, name))).toEqual(new Set(all(sources, name)));
});

it('has the structure that the tax authority demands, whatever customers and products are called', () => {
  const sale = documents.findLast(({ nature }) => INVOICES.includes(nature))!;
  // These characters have a meaning in XML, so the file parses properly only if they are escaped.
  sale.details[0]!.short_description = 'Pão & <Queijo> "da Serra"';
  const file = saftFile(company, sale.date.slice(0, 7), '2026-01-01')!.toString();
  const document = new DOMParser().parseFromString(file, 'text/xml');
  for (const { tagName, children, textContent } of document.querySelectorAll('*')) {
    const content = [...children].map((child) => `<${child.tagName}>`).join('');
    // Turns the notation into a pattern over the tags of the children: "Reason? SourceID" becomes
    // "(<Reason>)?(<SourceID>)". An element without an entry gets an empty pattern, so a child
    // inside it fails the test.
    const demanded = (STRUCTURE[tagName] ?? '').replace(/\w+/g, '(<$&>)').replaceAll(' ', '');
    expect(content, tagName).toMatch(new RegExp(`^${demanded}$`));
    if (!children.length) expect(textContent, tagName).toMatch(VALUES[tagName] ?? /\S/);
  }
  // Reading the name back from the parsed file shows that it was escaped, neither cut nor altered.
  const names = [...document.querySelectorAll('ProductDescription')].map((name) => name.textContent);
  expect(names).toContain('Pão & <Queijo> "da Serra"');
});

it('has no file for a month without documents', () => {
  // The result is undefined, not a file with empty parts.
  expect(saftFile(company, '1999-01', '2026-01-01')).toBeUndefined();
});
