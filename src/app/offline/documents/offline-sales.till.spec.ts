/*
 * Runs tills against a simulated agent and cloud service, and checks that each sale ends with one
 * document and that numbers run on without a gap. Tests open one or two stations, close sales
 * through `SaleOfflineService`, and disturb the agent through `tills.control`: answers get lost,
 * delayed, refused or never come. The outcome is then read from what reached the cloud service,
 * from the agent's records or from the alert on the till. A disturbance must be set before the
 * call it is meant for, and a rejection that waits behind an alert must be caught before the alert
 * is answered.
 */
import { Cancelled } from '../../core/cancelled';
import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import { OfflineStatus } from '../../core/enums/synchronisation';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { failureText } from '../../core/http/failure.rules';
import { NavService } from '../../core/navigation/nav.service';
import { NetworkService } from '../../core/platform/network.service';
import { DevicesService } from '../../devices/devices.service';
import { offlineFailureText } from '../offline-failure.rules';
import { OfflineModeService } from '../offline-mode.service';
import { SaleOfflineService } from '../sale-offline.service';
import { OfflineReceiptsService } from '../receipts/offline-receipts.service';
import { WaitingRecordsService } from '../waiting-records.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { withTotals } from '../../sale/totals.rules';
import { delay } from '../../core/utils/browser';
import { aLine, aPayment, aSale } from '../../../testing/a-sale';
import { assortmentOf, pick, randomFrom, randomSale } from '../../../testing/random-sale';
import { saftFile } from '../../../../simulator/cloud/documents/saft-file.ts';
import { offlineSeries } from '../../../../simulator/cloud/offline/series.ts';
import { round } from '../../../../simulator/cloud/money.ts';
import { preparedSync } from '../../../../simulator/tills/start-sync.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { StoredDocumentsService } from './stored-documents.service';

const tills = tillsBesideSimulator();
/** Enough for each kind of loss; `npm run bench` asks for more. */
const SALES = Number(process.env.OFFLINE_SALES ?? 40);
/**
 * Sales and losses are drawn from one generator. Two stations draw from it while they run side by
 * side, so the same seed gives the same sales, but the losses may fall on other calls.
 */
const SEED = Number(process.env.OFFLINE_SEED ?? 7);
const COFFEE = { code: 'CAFE', line_unit_value: 0.8 };

// The numbers expected below begin at 1, so each test relies on a series in which nothing has been
// sold yet.
beforeEach(() => tills.control.sellOffline());

/**
 * The payment covers the total exactly: two coffees are 2 × 0.8 = 1.6. The guid is how the
 * stations recognise a sale, so two calls with the same guid mean the same sale. These are
 * simplified invoices, yet tests find their numbers through `invoice_receipt`: both natures have
 * to share one offline series.
 */
const coffees = (guid: string, base_qty = 1): PosSale =>
  aSale({
    guid,
    document_nature: DocumentNature.simplified_invoice,
    details: [aLine({ ...COFFEE, base_qty })],
    payments: [aPayment({ amount_received_currency: base_qty * COFFEE.line_unit_value })],
  });

const close = (till: Till, sale: PosSale) => till.get(SaleOfflineService).generateOfflineSale(sale);

const offline = () => tills.control.world.company('FAROIS')!.locations[0]!.offline;

/** All that waits on the master station goes to the cloud service. */
async function synchronise(till: Till) {
  // The sending must be over before the cloud's list is read, or the documents of the last sales
  // could be missing from it.
  await till.get(WaitingRecordsService).sendDocuments();
  return offline();
}

it('makes documents that the cloud service accepts, one series for all stations', async () => {
  const [reception, terrace] = [await tills.reception(), await tills.terrace()];
  expect(await terrace.get(OfflineModeService).canUseOfflineSale(coffees('a'))).toBe(true);

  // One sale is awaited before the next begins, which fixes who gets number 1. Closed side by
  // side, the two could come in either order.
  const first = await close(reception, coffees('a'));
  const second = await close(terrace, coffees('b', 2));
  expect(first.document_status).toBe(DocumentStatus.finalized);
  const { documents } = await synchronise(reception);
  expect(documents.map(({ key }) => key)).toEqual([first.doc_key, second.doc_key]);

  // The tax authority compares its file with the paper.
  const { at_cud, signature_hash_pt, document_date } = await reception
    .get(StoredDocumentsService)
    .get(first.doc_key!);
  const company = tills.control.world.company('FAROIS')!;
  // The first seven characters of "YYYY-MM-DD" are the month, "YYYY-MM".
  const file = saftFile(company, document_date.slice(0, 7), document_date)!.toString();
  expect(file).toContain(`<ATCUD>${at_cud}</ATCUD>`);
  expect(file).toContain(`<Hash>${signature_hash_pt}</Hash>`);
});

// The last two values of each row are the answers of `takesOver`, first with a line and then
// without. An internal document of a plain sale is made here in both cases; reservations and staff
// consumption are left to the cloud service as long as it can be reached.
it.each([
  ['coffee that is sold', {}, true, true],
  ['what is reserved', { is_reservation: true }, false, true],
  ['what the staff consumes', { is_internal_consumption: true }, false, true],
])('makes the document of %s itself, with a line and without', async (_what, kind, ...expected) => {
  const till = await tills.reception();
  const sale = { ...coffees('a'), document_nature: DocumentNature.internal_document, ...kind };
  const line = vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const withLine = await till.get(SaleOfflineService).takesOver(sale);
  line.mockResolvedValue(false);
  expect([withLine, await till.get(SaleOfflineService).takesOver(sale)]).toEqual(expected);
});

it('makes no second document of a sale that is still open after the first', async () => {
  const till = await tills.reception();
  await close(till, coffees('a'));
  // The rejection comes only after the operator has answered the alert. Awaiting it here would
  // wait forever, so the expectation is attached now and awaited after `answer()`.
  const refused = expect(close(till, coffees('a'))).rejects.toBeInstanceOf(Cancelled);
  await vi.waitFor(() => expect(till.alert).toBeDefined());
  till.answer();
  await refused;
  expect(tills.control.station().offlineSales.records).toHaveLength(1);
});

it('makes no second document of a sale that another station is closing at this moment', async () => {
  const [slow, quick] = [await tills.terrace(), await tills.reception()];
  const sale = { ...coffees('a'), offline_guid: 'its document' };
  // The number is locked before the signature is asked for, so the slow station holds the lock
  // during this second. The quick one looks six times with 400 ms between, about two seconds in
  // all, which is long enough to get in afterwards and find the document by its guid.
  tills.control.delay('agent/generate_sha1', 1000, 1);
  const first = close(slow, sale);
  await vi.waitFor(() => expect(tills.control.agentCalls('generate_sha1')).toHaveLength(1));
  const again = await quick.get(SaleOfflineService).generateOfflineSale(sale, { isRepeated: true });
  expect(again.doc_key).toBe((await first).doc_key);
  // Number 2 shows two things: the repeated attempt used up no number, and it unlocked the series
  // when it found the earlier document.
  expect((await close(quick, coffees('b'))).doc_key).toMatch(/\/2$/);
});

/** The operator tries again until the sale has its document, or reads that it has one already. */
async function insist(till: Till, sale: PosSale): Promise<void> {
  // Keeps the latest reason, so that a sale that gets no document fails with its cause. `void`
  // turns the caught error into undefined, which counts as not closed.
  let why: unknown;
  for (let attempt = 0; attempt < 500; attempt++) {
    if (attempt) await delay(10);
    const closed = await close(till, sale).catch((error: unknown) => void (why = error));
    // A call may reject although the document exists, for instance when that is found out on the
    // next attempt and the sale is then refused as already closed. The station's own memory of
    // finalized sales ends the loop in that case.
    if (closed || (await till.get(SaleStorageService).isFinalizedPosSale(sale.guid))) return;
  }
  throw new Error(`No document for ${sale.guid}: ${failureText(why)}`, { cause: why });
}

// The paths are calls to the agent in the order in which a sale makes them. Today's agent stores
// the document and moves the number on in one call; the old one needs two, so an answer can also
// be lost between them.
describe.each([
  {
    agent: 'of today',
    isOneStep: true,
    paths: ['document_number', 'generate_sha1', 'offline_sales/add_single'],
  },
  {
    agent: 'of old',
    isOneStep: false,
    paths: ['document_number', 'offline_sales/add', 'document_number/update'],
  },
])('an agent $agent that loses its line', ({ isOneStep, paths }) => {
  it.each(paths.flatMap((path) => (['before', 'after'] as const).map((when) => ({ path, when }))))(
    '$when "$path" makes one document of a sale, and leaves no number out',
    async ({ path, when }) => {
      // Must come before the till is opened: `store` prefers the last status it has seen, and
      // would go on using the other way of storing.
      tills.control.setAbilities({ useSyncServerMultiOffline: isOneStep });
      const till = await tills.terrace();
      // Gives the series a last number and a last signature, so that the loss strikes a document
      // that is chained to another.
      await close(till, coffees('before'));
      const series = till.get(Settings).serieOffline[1]!.guid;
      // Calls about numbers carry the guid of the series: "document_number/update" becomes
      // "document_number/<guid>/update". Paths without "document_number" stay as they are.
      const asked = path.replace('document_number', `document_number/${series}`);
      tills.control.dropNextAnswer(`agent/${asked}`, when);
      await insist(till, coffees('cut off'));
      await insist(till, coffees('after'));
      const { documents } = await synchronise(till);
      expect(documents.map(({ number }) => number)).toEqual([1, 2, 3]);
    },
  );
});

it.each(['document_number', 'generate_sha1', 'offline_sales/add_single'])(
  'makes one document of a sale at whose "%s" the till was loaded again',
  async (path) => {
    const till = await tills.terrace();
    // The agent still does what it is asked, but the till hears nothing. That is why a document
    // can exist after "add_single" although the sale seemed to hang.
    tills.control.silence(`agent/${path}`);
    void close(till, coffees('interrupted')).catch(() => undefined);
    await vi.waitFor(() => expect(tills.control.agentCalls(path)).not.toEqual([]));
    till.close();
    tills.control.restore();

    const again = await tills.terrace();
    // Settles the attempt that the closed till had written down. Before the storing there is no
    // document, so the number is merely let go and the sale stays open.
    await again.get(SaleOfflineService).finishInterrupted();
    const isClosed = await again.get(SaleStorageService).isFinalizedPosSale('interrupted');
    // The key and number are written into the attempt just before the document is stored. With
    // them it can be found after "add_single", and the sale is then remembered as finalized.
    expect(isClosed).toBe(path === 'offline_sales/add_single');
    if (!isClosed) await close(again, coffees('interrupted'));
    await close(again, coffees('next'));
    const { documents } = await synchronise(again);
    expect(documents.map(({ number }) => number)).toEqual([1, 2]);
  },
);

it(
  'makes one document of each sale, whatever is lost on the way, with two stations at work',
  { timeout: 60_000 + SALES * 100 },
  async () => {
    const random = randomFrom(SEED);
    const stations = [await tills.reception(), await tills.terrace()];
    const { terminalMobileProductsLibrary: library } = stations[0]!.get(Settings);
    const assortment = assortmentOf(library);
    const settings = stations[0]!.get(SaleSettingsService).current();
    const sales: PosSale[] = [];
    // Sales without a positive total are drawn again. The guid takes the length of the list, so
    // skipped ones leave no hole in the guids.
    while (sales.length < SALES) {
      const sold = { ...randomSale(random, assortment), document_nature: DocumentNature.invoice_receipt };
      const sale = withTotals({ ...sold, guid: `sale-${sales.length}` }, settings);
      const payments = [aPayment({ amount_received_currency: sale.total_amount })];
      if (sale.total_amount > 0) sales.push({ ...sale, payments });
    }
    const { sync, start } = preparedSync(stations[0]!, tills.control);
    await start();
    const loseSomething = () => {
      // The second draw is a new one: a call cuts the line in 10% of cases and restores it in 0.9
      // × 0.2 = 18%. A cut lasts until some later call restores the line, so several sales may
      // fall into one outage.
      if (random() < 0.1) tills.control.cut();
      else if (random() < 0.2) tills.control.restore();
      // Lets about 40% of the calls go on to lose an answer, whether the line is cut or not.
      if (random() > 0.4) return;
      const path = pick(random, [
        'document_number',
        'offline_sales',
        'generate_sha1',
        'server_date',
        'pos_status',
      ]);
      tills.control.dropNextAnswer(`agent/${path}`, pick(random, ['before', 'after']));
    };
    for (let sold = 0; sold < SALES; sold += 10) {
      await Promise.all(
        stations.map(async (till, station) => {
          // Of every ten sales the even places go to the first station and the odd ones to the
          // second. Each station closes its five in turn, while both work at the same time and
          // compete for the numbers.
          for (const sale of sales.slice(sold, sold + 10).filter((_, index) => index % 2 === station)) {
            loseSomething();
            await insist(till, sale);
          }
        }),
      );
      // The cloud service may have taken the documents although its answer is lost, so they are
      // sent again. `repeated` below proves that this has happened.
      tills.control.dropNextAnswer('rest/bulk_sale_sync');
      await sync.syncAll({ quiet: true });
    }
    tills.control.restore();
    await sync.syncAllUntilCompleted();

    const { documents, repeated } = offline();
    // As many numbers as sales, in order and from 1, rules out a gap as well as a second document.
    expect(documents.map(({ number }) => number)).toEqual(sales.map((_, index) => index + 1));
    expect(repeated.length).toBeGreaterThan(0);
    const stored = tills.control.world.company('FAROIS')!.tables.documents;
    const arrived = documents.map(({ id }) => stored.find((document) => document.id === id)!.total);
    // Which sale got which number depends on the race between the stations, so only the sums are
    // compared. They are rounded because adding decimals in floating point leaves tiny
    // differences.
    const sumOf = (totals: number[]) => round(totals.reduce((all, total) => all + total, 0));
    expect(sumOf(arrived)).toBe(sumOf(sales.map(({ total_amount }) => total_amount)));
  },
);

describe('where the master station has begun another series since', () => {
  // Replaces the numbering records on the master station under a new series code. The till has to
  // be opened before this, so that it still asks for the record of the old series.
  const beginAnother = () => {
    const { world, station } = { world: tills.control.world, station: tills.control.station() };
    const company = world.company('FAROIS')!;
    company.tables.series.find(({ is_offline }) => is_offline)!.code = 'NOVA';
    station.numbering.records.clear();
    for (const series of offlineSeries(company, company.locations[0]!)) station.numbering.add(series);
  };
  const isSellingOffline = (till: Till) => till.get(OfflineModeService).canUseOfflineSale();

  it('reads which one, and makes the document with it', async () => {
    const terrace = await tills.terrace();
    beginAnother();
    expect((await close(terrace, coffees('a'))).doc_key).toContain(' NOVA/1');
    expect(await isSellingOffline(terrace)).toBe(true);
  });

  it('keeps the sale, and all stations selling offline, while that can not be read', async () => {
    const terrace = await tills.terrace();
    beginAnother();
    tills.control.refuse('info', 500);
    const error = await close(terrace, coffees('a')).catch((reason: unknown) => reason);
    expect(failureText(error)).toContain('Não foi possível obter a numeração');
    // A record that can't be found is no broken series: no critical alert appears, and the next
    // sale may still be made offline.
    expect([terrace.alert, await isSellingOffline(terrace)]).toEqual([undefined, true]);
    // With a line, the cloud service makes the document.
    vi.spyOn(terrace.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
    expect(await terrace.get(SaleOfflineService).isBetterSentOnline(error, coffees('a'))).toBe(true);
  });
});

it('leaves the offline mode when its series is broken', async () => {
  const till = await tills.reception();
  await close(till, coffees('a'));
  const { guid } = till.get(Settings).getSerieOfflineByNature(DocumentNature.invoice_receipt)!;
  tills.control.corruptNumbers(guid);
  // Kept without awaiting, since the alert about the broken series has to be answered first.
  const refused = close(till, coffees('b')).catch((error: unknown) => failureText(error));
  await vi.waitFor(() => expect(till.alert).toBe('Modo Offline com Erros Críticos!'));
  till.answer();
  expect(await refused).toContain('foi corrompida');
  expect(await till.get(OfflineModeService).canUseOfflineSale()).toBe(false);
});

it.each([
  ['has a full disk', 'agent/offline_sales/add_single', 500, 'Sem espaço &lt;1 MB&gt;'],
  ['can’t sign', 'agent/generate_sha1', 400, 'Sem espaço &lt;1 MB&gt;'],
  ['has used up its series', 'agent/document_number', 409, 'Não foi possível obter a numeração'],
])('makes one document online, where there is a line, when the master station %s', async (...fault) => {
  const [_case, path, status, reason] = fault;
  const till = await tills.reception();
  const isOnline = vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(false);
  // The angle brackets test the escaping: failure texts are shown as markup, so "<1 MB>" has to
  // arrive as "&lt;1 MB&gt;".
  tills.control.refuse(path, status, { message: 'Sem espaço <1 MB>' });
  const error = await close(till, coffees('a')).catch((why: unknown) => why);
  expect(offlineFailureText(error)).toContain(reason);
  const isBetterOnline = () => till.get(SaleOfflineService).isBetterSentOnline(error, coffees('a'));
  expect(await isBetterOnline()).toBe(false);
  // The error stays the same and only the line changes, so the choice to send the sale online
  // depends on both.
  isOnline.mockResolvedValue(true);
  expect(await isBetterOnline()).toBe(true);
  expect([till.alert, await till.get(OfflineModeService).canUseOfflineSale()]).toEqual([undefined, true]);
});

it('looks for a dead line only once in an outage, although the disk of the master station was full before', async () => {
  const till = await tills.reception();
  const mode = till.get(OfflineModeService);
  tills.control.refuse('agent/config_offline/OFFLINE_STATUS/update', 500);
  await mode.turnOff();
  expect(await mode.canUseOfflineSale()).toBe(false);
  tills.control.cut();
  expect(await mode.canUseOfflineSale()).toBe(true);
  // The spy is set after the first question, which may look for the line. From here on, no further
  // look is allowed.
  const look = vi.spyOn(till.get(NetworkService), 'resetNetworkStatus');
  expect([await mode.canUseOfflineSale(), look.mock.calls]).toEqual([true, []]);
});

it('looks for a dead line only once, also where entrance tickets are sold', async () => {
  const till = await tills.reception();
  vi.spyOn(till.get(Settings), 'useTickets', 'get').mockReturnValue(true);
  tills.control.cut();
  const offline = till.get(SaleOfflineService);
  expect(await offline.takesOver(coffees('a'))).toBe(true);
  const look = vi.spyOn(till.get(NetworkService), 'resetNetworkStatus');
  expect([await offline.takesOver(coffees('b')), look.mock.calls]).toEqual([true, []]);
});

it('lets only the sale wait whose document nobody can look up', async () => {
  const till = await tills.reception();
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(false);
  // The document was signed, so the attempt already has its number, but the list that would tell
  // how it ended is refused. `settle` therefore rejects for this very sale and lets others pass.
  tills.control.refuse('agent/offline_sales', 500);
  await expect(close(till, coffees('a'))).rejects.toBeDefined();
  const offline = till.get(SaleOfflineService);
  await expect(offline.takesOver(coffees('a'))).rejects.toMatchObject({
    message: expect.stringContaining('não consegue dizer'),
  });
  expect(await offline.takesOver(coffees('b'))).toBe(true);
});

it('counts a document that was stored by a station that never came back', async () => {
  tills.control.setAbilities({ useSyncServerMultiOffline: false });
  const lost = await tills.terrace();
  // The old agent has stored document 1, but its number is not moved on and stays locked. The next
  // station has to count that document: the record still says 0, the stored one is number 1 and
  // follows the same signature, so the number moves to 1 and the next sale gets 2.
  tills.control.silence('agent/offline_sales/add');
  void close(lost, coffees('a')).catch(() => undefined);
  await vi.waitFor(() => expect(tills.control.agentCalls('offline_sales/add')).toHaveLength(1));
  lost.close();
  tills.control.restore();

  const till = await tills.reception();
  await preparedSync(till, tills.control).start();
  await close(till, coffees('b'));
  const { documents } = await synchronise(till);
  expect(documents.map(({ number }) => number)).toEqual([1, 2]);
});

it('goes on with its own number while another station waits for the next', async () => {
  const till = await tills.terrace();
  const { guid } = till.get(Settings).getSerieOfflineByNature(DocumentNature.invoice_receipt)!;
  const other = (await tills.reception()).get(DevicesService);
  await other.documentNumberGet(guid, { lock: true });
  // After six looks the till gives up, and it must not unlock on its way out: the lock belongs to
  // the other station.
  await expect(close(till, coffees('a'))).rejects.toMatchObject({
    message: expect.stringContaining('está a ser utilizada'),
  });
  expect(await other.documentNumberGet(guid)).toMatchObject({ is_locked: true });
  expect(await till.get(OfflineModeService).canUseOfflineSale()).toBe(true);
});

// With today's agent the slow station is held up before anything is stored. With the old one its
// document is stored already, so both stations have one under the same key; the slow one deletes
// its own and begins again with the next number.
it.each([
  { agent: 'of today', isOneStep: true, slowAt: () => 'generate_sha1' },
  { agent: 'of old', isOneStep: false, slowAt: (series: string) => `document_number/${series}/update` },
])(
  'takes the next number where another station was quicker, with an agent $agent',
  async ({ isOneStep, slowAt }) => {
    tills.control.setAbilities({ useSyncServerMultiOffline: isOneStep });
    const [slow, quick] = [await tills.terrace(), await tills.reception()];
    const { guid } = slow.get(Settings).getSerieOfflineByNature(DocumentNature.invoice_receipt)!;
    tills.control.delay(`agent/${slowAt(guid)}`, 5000, 1);
    const overtaken = close(slow, coffees('a'));
    await vi.waitFor(() => expect(tills.control.agentCalls(slowAt(guid))).toHaveLength(1));
    // Somebody has let its number go meanwhile.
    tills.control.lockRecord(guid, false);
    const first = await close(quick, coffees('b', 2));
    const second = await overtaken;
    expect(await slow.get(OfflineModeService).canUseOfflineSale()).toBe(true);
    const { documents } = await synchronise(quick);
    expect(documents.map(({ key }) => key)).toEqual([first.doc_key, second.doc_key]);
  },
);

it.each([
  ['of today', true],
  ['of old', false],
])('makes no document after one that is no longer the last, with an agent %s', async (_agent, isOneStep) => {
  tills.control.setAbilities({ useSyncServerMultiOffline: isOneStep });
  const till = await tills.terrace();
  const first = await close(till, coffees('a'));
  const { numbering, offlineSales } = tills.control.station();
  const last = [...numbering.records.values()].find(({ last_number }) => last_number === 1)!;
  // The signed text ends with the signature of the document before. Number 1 has none, so the text
  // closes with a bare semicolon after the amount "0.80".
  expect(last.last_hash_info).toContain(`;${first.doc_key};0.80;`);
  // Holds the second sale between locking and storing, while the last signature is exchanged under
  // it. The number is still 1 but the signature differs, which marks the series as broken rather
  // than as overtaken.
  tills.control.delay('agent/generate_sha1', 5000, 1);
  const refused = expect(close(till, coffees('b'))).rejects.toBeDefined();
  await vi.waitFor(() => expect(tills.control.agentCalls('generate_sha1')).toHaveLength(2));
  // An older copy of the agent's database may have come back.
  last.last_hash = 'another';
  await vi.waitFor(() => expect(till.alert).toBe('Modo Offline com Erros Críticos!'));
  till.answer();
  await refused;
  expect(offlineSales.records).toHaveLength(1);
});

it('reads the clock only when no other station can make a document any more', async () => {
  const [slow, quick] = [await tills.terrace(), await tills.reception()];
  const { guid } = slow.get(Settings).getSerieOfflineByNature(DocumentNature.invoice_receipt)!;
  // The slow station begins first but gets its lock second. A time read at its beginning would lie
  // before that of document 1, although it makes document 2.
  tills.control.delay(`agent/document_number/${guid}`, 1000, 1);
  const second = close(slow, coffees('a'));
  await vi.waitFor(() => expect(tills.control.agentCalls(`document_number/${guid}`)).toHaveLength(1));
  await close(quick, coffees('b'));
  expect((await second).doc_key).toMatch(/\/2$/);
});

it('signs no document of a series that is not signed', async () => {
  const till = await tills.reception();
  const sale = { ...coffees('a'), document_nature: DocumentNature.internal_document, payments: [] };
  await close(till, sale);
  // The second document matters: from number 2 on, a signed series demands the signature of the
  // one before, which is empty here.
  const { doc_key } = await close(till, { ...sale, guid: 'b' });
  expect(tills.control.agentCalls('generate_sha1')).toEqual([]);
  const { documents } = await synchronise(till);
  expect(documents.at(-1)).toMatchObject({ key: doc_key, number: 2, signature: '' });
});

it('leaves another station its number when the answer to its own lock is lost', async () => {
  const till = await tills.terrace();
  const { guid } = till.get(Settings).getSerieOfflineByNature(DocumentNature.invoice_receipt)!;
  const other = (await tills.reception()).get(DevicesService);
  await other.documentNumberGet(guid, { lock: true });
  tills.control.dropNextAnswer(`agent/document_number/${guid}`, 'before');
  const lost = close(till, coffees('a')).catch(() => undefined);
  // More than three calls means that the till has gone on to read the record after its lost lock.
  // It can't tell whose lock it sees, so it watches for about two seconds before it would let the
  // number go.
  await vi.waitFor(() =>
    expect(tills.control.agentCalls(`document_number/${guid}`).length).toBeGreaterThan(3),
  );
  expect(await other.documentNumberGet(guid)).toMatchObject({ is_locked: true });
  await other.documentNumberUnlock(guid);
  await lost;
  // The one call is that of the owner. The till saw the lock disappear and had nothing to unlock.
  expect(tills.control.agentCalls(`document_number/${guid}/unlock`)).toHaveLength(1);
});

it('prints the receipt with its code', async () => {
  const till = await tills.reception();
  const { doc_key } = await till
    .get(SaleOfflineService)
    .generateOfflineSale(coffees('a', 2), { print: true });
  // The paper may come out after the document is returned, so it is waited for. Two coffees at
  // 0.80 make 1.60 with 13% tax included: 1.60 / 1.13 = 1.42 net, which leaves 0.18 of tax.
  await vi.waitFor(() => expect(tills.control.station().papers()).toHaveLength(1));
  const [paper] = tills.control.station().papers();
  expect(paper?.split('\n')).toEqual(
    expect.arrayContaining([
      doc_key,
      '2  Café  13%  1,60',
      '13%  1,42  0,18  1,60',
      expect.stringContaining(`*G:${doc_key}*`),
    ]),
  );
});

it('shows the receipt also at a terminal for whole pages', async () => {
  const till = await tills.reception();
  const { doc_key } = await close(till, coffees('a'));
  const document = await till.get(StoredDocumentsService).get(doc_key!);
  const { layout_a4_default: layout } = till.get(Settings).printPosPrintData;
  expect(till.get(OfflineReceiptsService).previewSaleOffline(document, { layout })).toContain(doc_key);
});

it('closes a table online once the cloud service has the bills that were made offline', async () => {
  const [reception, terrace] = [await tills.reception(), await tills.terrace()];
  await preparedSync(reception, tills.control).start();
  // The bill bears the same guid as the table's sale. That doesn't close the table: after a table
  // consult the sale isn't remembered as finalized, and it can still be paid.
  const bill = await close(terrace, { ...coffees('table'), document_nature: DocumentNature.table_consult });
  const table = { ...coffees('table'), table_consults: [`$${bill.doc_key}`] };
  const takesOver = (till: Till) => till.get(SaleOfflineService).takesOver(table);
  expect(await takesOver(terrace)).toBe(true);

  await terrace.get(DevicesService).setOfflineStatus(OfflineStatus.off);
  const refused = expect(takesOver(terrace)).rejects.toBeInstanceOf(Cancelled);
  // Only the master station can send them.
  for (const title of ['Consultas de Mesa por Sincronizar!', 'Existem Vendas por Sincronizar!']) {
    await vi.waitFor(() => expect(terrace.alert).toBe(title));
    terrace.answer();
  }
  await refused;

  reception.get(NavService).isCustomerBusy.set(true);
  // The reception can send the bills itself, so one answer is enough. This attempt is cancelled
  // all the same, and the next one finds nothing waiting and goes online.
  const sent = expect(takesOver(reception)).rejects.toBeInstanceOf(Cancelled);
  await vi.waitFor(() => expect(reception.alert).toBe('Consultas de Mesa por Sincronizar!'));
  reception.answer();
  await sent;
  expect(await takesOver(reception)).toBe(false);
});
