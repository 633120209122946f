/*
 * Duplicates documents at a simulated till and looks at what becomes open at the station.
 * `duplicate` fetches one of the restaurant's simplified invoices through the API, moves it to
 * table 3 and hands header and lines to the service. `confirmed` then plays the operator: it
 * agrees to the alert of step 2 and gives back the next one, or undefined when the duplication
 * ends without any.
 */
import { NumpadService } from '../../components/numpad/numpad.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { DocumentNature, SaleDocumentKind } from '../../core/enums/documents';
import { NavService } from '../../core/navigation/nav.service';
import type { DocumentHeader, DocumentLine } from '../../core/records/document.model';
import { Settings } from '../../core/session/settings';
import { DuplicateSaleService } from './duplicate-sale.service';
import { NextSale } from '../../sale/next-sale';
import { SaleService } from '../../sale/sale.service';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const openSales = () => Object.values(tills.control.station().sales.all());

/** Duplicates a document of the restaurant as if it had been one of table 3. */
async function duplicate(
  till: Till,
  change: Partial<DocumentHeader> = {},
  ofLines: Partial<DocumentLine> = {},
): Promise<string | undefined> {
  const { id } = tills.control.world
    .company('FAROIS')!
    .tables.documents.find(({ nature }) => nature === DocumentNature.simplified_invoice)!;
  const reply = await till.get(ApiRoutesService).getDocument(SaleDocumentKind.pos, id, true);
  const header = { ...reply.document!, table_number: 3, ...change };
  const lines = reply.details!.map((line) => ({ ...line, ...ofLines }));
  return confirmed(till, till.get(DuplicateSaleService).duplicate(header, lines));
}

/** The alert that the operator reads once he has agreed. */
async function confirmed(till: Till, duplication: Promise<void>): Promise<string | undefined> {
  // Whether a promise has settled can't be read from outside, so this flag tells the wait below
  // that no further alert is to come.
  let isOver = false;
  const done = duplication.finally(() => (isOver = true));
  await vi.waitFor(() => expect(till.alert).toMatch(/^Passo 2/));
  till.answer();
  // Whichever comes first ends the wait: the duplication is over, or another alert holds it up
  // until it is answered.
  await vi.waitFor(() => expect(isOver || till.alert).toBeTruthy());
  const alert = till.alert;
  till.answer();
  await done;
  return alert;
}

it('opens nothing when the sale would not come to the same', async () => {
  const till = await tills.reception();
  // The lines keep their prices while the header claims 0.01, so the totals differ and the refusal
  // has to come before a sale is stored.
  expect(await duplicate(till, { total_amount_currency: 0.01 })).toBe('Totais das Mesas não Coincidem!');
  expect(openSales()).toEqual([]);
});

it('brings every line back with its discount, at prices that tax is added to or not', async () => {
  const till = await tills.reception();
  vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
  // With 100 % off each line the total is 0 whatever the dishes cost, so the header agrees without
  // the test knowing a price. `false` has to survive as a value of its own and not fall back to
  // that of the empty sale.
  const header = { total_amount_currency: 0, is_tax_included: false };
  expect(await duplicate(till, header, { line_discount1: 100 })).toBeUndefined();
  expect(openSales()).toMatchObject([{ total_amount: 0, is_tax_included: false }]);
});

it('keeps the discount of guests who paid during an outage', async () => {
  const till = await tills.reception();
  vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
  const document = anOfflineDocument({ number: 3, global_discount1: 10 });
  expect(await confirmed(till, till.get(DuplicateSaleService).duplicateOffline(document))).toBeUndefined();
  expect(openSales()).toMatchObject([{ number: 3, total_amount: document.total_amount }]);
});

it('asks for another table when somebody sits there already', async () => {
  const till = await tills.reception();
  // Takes table 3 first, so that the duplicate has to go to the 5 that the numpad answers.
  await till.get(SaleService).newPosSale({ table: till.get(Settings).getRestTable('3'), save: true });
  vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
  vi.spyOn(till.get(NumpadService), 'open').mockResolvedValue({ target_number: '5' });
  expect(await duplicate(till)).toBeUndefined();
  expect(openSales().map(({ number }) => number)).toEqual([3, 5]);
  expect(till.get(NextSale).number()).toBe(5);
});
