/*
 * Drives a till that sells offline against the simulator and tells from the closed sale who made
 * its document. A numeric id stands for the cloud service, a doc_key ending in "/1" for the first
 * number of the master station. sellingOffline opens the till with stubbed answers about the
 * connection, serve puts one line on table 3, and pay closes that sale; sell chains the last two.
 * Changes to the company's tables made before sellingOffline are there when the till opens, later
 * ones are not.
 */
import { DocumentNature } from '../../core/enums/documents';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale, SaleDetail, SalePayment } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SyncState } from '../../offline/sync-state';
import { SaleTableConsultsService } from '../../restaurant/table-consults/sale-table-consults.service';
import { SaleService } from '../../sale/sale.service';
import { aLine, aPayment } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { Closing } from './closing';
import { FinalizeService } from './finalize.service';

const tills = tillsBesideSimulator();
const dialogs = {
  // The promise closed stays pending, so whatever waits for a dialog to be closed never goes on by
  // itself.
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
};
const EAN_8 = '96385074';
const company = () => tills.control.world.company('FAROIS')!;
const product = (code: string) => company().tables.products.find((row) => row.code === code)!;

/**
 * The details come after the spread of change, so a list of lines given in change would be
 * overwritten.
 */
async function serve(till: Till, line: Partial<SaleDetail>, change: Partial<PosSale> = {}): Promise<PosSale> {
  const table = till.get(Settings).getRestTable('3');
  const sale = await till.get(SaleService).newPosSale({ table, save: true });
  return till.get(SaleService).changePosSale(sale!, (newest) => ({
    ...newest,
    ...change,
    details: [aLine({ code: 'CAFE', line_unit_value: 0.9, ...line })],
  }));
}

async function pay(
  till: Till,
  open: PosSale,
  payments?: readonly SalePayment[],
): Promise<PosSale | undefined> {
  // Only missing payments become cash over the whole total. An empty list stays empty, which the
  // dish of 0 € needs.
  const inCash = payments ?? [aPayment({ amount_received_currency: open.total_amount })];
  const closed = await till
    .get(FinalizeService)
    .finalizeSale(new Closing(), { ...open, payments: inCash }, { print: false, options: {} });
  return closed?.sale;
}

/**
 * The payments are split off from the change, so the stored sale lacks them and they first appear
 * when it is finalized.
 */
async function sell(till: Till, line: Partial<SaleDetail>, { payments, ...change }: Partial<PosSale> = {}) {
  return pay(till, await serve(till, line, change), payments);
}

async function sellingOffline(hasLine = true): Promise<Till> {
  tills.control.sellOffline();
  const till = await tills.reception([{ provide: Dialogs, useValue: dialogs }]);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(hasLine);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(hasLine);
  return till;
}

it.each<[string, Partial<SaleDetail>, Partial<PosSale>]>([
  ['a product that came since', { code: 'NOVO' }, {}],
  ['a dish of 0 €', { line_unit_value: 0 }, { payments: [] }],
  ['a kind of document without a series', {}, { document_nature: DocumentNature.invoice_receipt }],
  ['prices without tax', {}, { is_tax_included: false }],
])('has the cloud service make what a till that sells offline can’t: %s', async (what, line, change) => {
  const till = await sellingOffline();
  // Added once the till is open and under an id of its own, so the till has started without it.
  company().tables.products.push({ ...product('CAFE'), id: 9999, code: 'NOVO' });
  // The case is picked by a word in its title: without "series" there, the till would keep its
  // series.
  if (what.includes('series')) vi.spyOn(till.get(Settings), 'getSerieOfflineByNature').mockReturnValue(null);
  const sold = await sell(till, line, change);
  // The alert is compared along with the id, so a failed run shows what the till said.
  expect([till.alert, sold?.id]).toEqual([undefined, expect.any(Number)]);
  expect(tills.control.station().offlineSales.records).toEqual([]);
});

it.each(['document_number', 'generate_sha1', 'offline_sales/add_single'])(
  'has the cloud service make only the document over which the master station breaks down, at "%s"',
  async (path) => {
    const till = await sellingOffline();
    tills.control.refuse(`agent/${path}`, 500, {}, 1);
    // Nor does it let the number go at once, which nobody else could take then.
    tills.control.refuse('agent/POST document_number', 500, {}, 1);
    // Not awaited yet, so that the request to the cloud service can be awaited first.
    const sold = sell(till, {});
    await vi.waitFor(() => expect(tills.control.requests('sale/new')).toHaveLength(1));
    expect([(await sold)?.id, till.alert]).toEqual([expect.any(Number), undefined]);
    // The breakdown lasts for one document: the next sale is made by the station again and still
    // gets number 1.
    expect((await sell(till, {}))?.doc_key).toMatch(/\/1$/);
  },
);

it.each([EAN_8, 'cafe'])('makes the document of what was scanned as "%s" during an outage', async (code) => {
  Object.assign(product('CAFE'), { bar_code: EAN_8 });
  const sold = await sell(await sellingOffline(false), { code });
  expect(sold?.doc_key).toMatch(/\/1$/);
  // As every other line names its product: that is all the cloud service is sure to know.
  const [record] = tills.control.station().offlineSales.records;
  // The record keeps its lines as JSON text. Both the bar code and the lower-case code must have
  // become CAFE in it.
  expect(JSON.parse(record!.details)).toMatchObject([{ code: 'CAFE' }]);
});

it('sells entrance tickets online while there is a connection: nobody else gives them', async () => {
  tills.control.change({ company: 'FAROIS', config: { use_tickets: true } });
  Object.assign(product('CAFE'), { is_ticket: true });
  const till = await sellingOffline();
  await sell(till, { base_qty: 2 });
  // Two units give two tickets in one request, which may leave after the sale has closed, hence
  // the wait.
  await vi.waitFor(() => expect(tills.control.agentCalls('tickets/add')).toMatchObject([{ body: [{}, {}] }]));
});

it('sends the bills first that a table was shown during an outage, and closes it with the same touch', async () => {
  tills.control.change({ company: 'FAROIS', config: { use_tickets: true } });
  const till = await sellingOffline(false);
  const open = await serve(till, {}, { salesman: 1 });
  const shown = await till.get(SaleTableConsultsService).confirmEmitTableConsult(open, { skipConfirm: true });
  expect(shown.table_consults).toEqual([expect.stringMatching(/^\$/)]);

  // The line is back.
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  // The stubs only change what the till hears about its line; that syncing may start is set by
  // hand.
  till.get(SyncState).canStart.set(true);
  // A single call of pay must do: a numeric id shows that the cloud service took the sale at once.
  expect([(await pay(till, shown))?.id, till.alert]).toEqual([expect.any(Number), undefined]);
});
