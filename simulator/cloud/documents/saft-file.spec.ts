import { DocumentNature } from '../../../src/app/core/enums/documents.ts';
import { round } from '../money.ts';
import { World } from '../world.ts';
import { INVOICES, typeOf, undo } from './documents.ts';
import { saftFile } from './saft-file.ts';

const all = (xml: string, name: string): string[] =>
  [...xml.matchAll(new RegExp(`<${name}>([^]*?)</${name}>`, 'g'))].map(([, content]) => content!);
const only = (xml: string, name: string): string => all(xml, name)[0]!;
const sum = (values: readonly (number | string)[]): number =>
  round(values.reduce<number>((total, value) => total + Number(value), 0));

const world = new World('127.0.0.1');
const company = world.company('MARE')!;
const { documents } = company.tables;

it('tells the tax authority the sums of the month’s documents, of what is annulled nothing', () => {
  const sold = documents.filter(({ nature }) => INVOICES.includes(nature));
  const period = sold.at(-1)!.date.slice(0, 7);
  const ofMonth = sold.filter(({ date }) => date.startsWith(period));
  const [mistake, returned, ...others] = ofMonth;
  undo(company, mistake!, 'Engano');
  const nature = DocumentNature.credit_note;
  const note = { ...returned!, id: 9999, origin: returned!.id, key: 'NC 1', nature };
  documents.push({ ...note, type: typeOf(company, nature).id });

  const file = saftFile(company, period, '2026-01-01')!.toString();
  expect(all(file, 'InvoiceNo')).toEqual([...ofMonth.map(({ key }) => key), 'NC 1']);
  expect(only(file, 'NumberOfEntries')).toBe(String(ofMonth.length + 1));
  expect(Number(only(file, 'TotalDebit'))).toBe(note.net);
  expect(Number(only(file, 'TotalCredit'))).toBe(sum([returned!, ...others].map(({ net }) => net)));
  for (const invoice of all(file, 'Invoice')) {
    const [net, tax, total] = ['NetTotal', 'TaxPayable', 'GrossTotal'].map((name) => only(invoice, name));
    const amounts = all(invoice, only(invoice, 'InvoiceType') === 'NC' ? 'DebitAmount' : 'CreditAmount');
    expect(sum(amounts)).toBe(Number(net));
    expect(sum([net!, tax!])).toBe(Number(total));
  }
  // Whoever reads the file looks the customers and products up in its first part.
  const [masters, sources] = file.split('<SourceDocuments>') as [string, string];
  for (const name of ['CustomerID', 'ProductCode', 'TaxCode'])
    expect(new Set(all(masters, name))).toEqual(new Set(all(sources, name)));
});

it('has no file for a month without documents', () => {
  expect(saftFile(company, '1999-01', '2026-01-01')).toBeUndefined();
});
