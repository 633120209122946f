/*
 * Cuts the power of a till at each request it makes while closing a table, then lets tills go on
 * and counts documents and tables left. closeTable first runs without a cut to learn the requests;
 * their indexes then serve as places for the cut. After a cut, goOn finishes what was begun, pays
 * what still stands and waits again. The simulator and localStorage are shared by the tills of a
 * round, and closeTable empties both before the next.
 */
import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { StoredDocumentsService } from '../../offline/documents/stored-documents.service';
import { documentOf } from '../../offline/documents/sale-record.rules';
import { SaleOfflineService } from '../../offline/sale-offline.service';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { delay } from '../../core/utils/browser';
import { aLine, aPayment } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { Closing } from './closing';
import { FinalizeService } from './finalize.service';

const tills = tillsBesideSimulator();
const dialogs = {
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
  unlocked: async () => undefined,
};
const screens = [{ provide: Dialogs, useValue: dialogs }];

/**
 * Sales without lines do not count: the station may still hold one for a table where nothing is
 * left to pay.
 */
const tables = () =>
  (Object.values(tills.control.station().sales.all()) as PosSale[]).filter(({ details }) => details.length);

/** He reads every alert, and goes on. */
async function sitDown(at: 'terrace' | 'reception'): Promise<Till> {
  return seated(await tills[at](screens));
}
/**
 * Passes through seated as well, so the restarted till has its alerts answered and its network
 * check stubbed again.
 */
const restart = async (till: Till) => seated(await tills.restart(till));

function seated(till: Till): Till {
  // Every 200 ms an open alert is answered, so no closing waits for a person.
  till.power.run(() => setInterval(() => till.answer(), 200));
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(false);
  return till;
}

async function serve(till: Till): Promise<void> {
  const table = till.get(Settings).getRestTable('3');
  const sale = await till.get(SaleService).newPosSale({ table, save: true });
  const details = [aLine({ code: 'CAFE', line_unit_value: 0.9 })];
  await till.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, details }));
}

/** Closes the table in cash, if it still stands. */
async function pay(till: Till): Promise<void> {
  // With no sale left it does nothing, so goOn can be called whether or not the table has been
  // closed already.
  const [sale] = await till.get(SaleStorageService).getPosSales();
  if (!sale) return;
  const paid = {
    ...sale,
    document_nature: DocumentNature.invoice_receipt,
    payments: [aPayment({ amount_received_currency: sale.total_amount })],
  };
  await till.get(FinalizeService).finalizeSale(new Closing(), paid, { print: false, options: {} });
}

/** All that this till had begun has come to its end. */
async function settled(till: Till): Promise<void> {
  // Interrupted work is taken up first. Then the keys of unfinished work must vanish, but only
  // those with this till's terminal id: another till that went dark may have left its own in the
  // same localStorage.
  await till.get(SaleOfflineService).finishInterrupted();
  await vi.waitFor(() =>
    expect(
      Object.keys(localStorage).filter((key) =>
        key.includes(`terminal_id_${till.get(Settings).terminalId}__pos_unfinished`),
      ),
    ).toEqual([]),
  );
  await delay(3000);
}

/** Gives what the till asks meanwhile. Its power goes while the answer to the request at that place is on the way. */
async function closeTable(cutAt?: number): Promise<{ asked: string[]; till: Till }> {
  // Timers of the previous round's tills would otherwise go on answering alerts in this one.
  vi.clearAllTimers();
  tills.control.reset();
  tills.control.sellOffline();
  localStorage.clear();
  const till = await sitDown('terrace');
  await serve(till);
  const before = till.power.asked.length;
  // cutAt counts from the start of the payment. If 12 requests went before it, cutAt 3 cuts at 15.
  if (cutAt !== undefined) till.power.cutAt(before + cutAt, 'after');
  // A till without power never ends its payment, so the cut itself ends the wait.
  await Promise.race([
    till.power.run(() => pay(till).then(() => settled(till))),
    vi.waitUntil(() => till.power.isCut),
  ]);
  // Only requests since the payment began are given, so index 0 here is cutAt 0.
  return { asked: till.power.asked.slice(before), till };
}

async function goOn(till: Till): Promise<void> {
  // Before paying, so that a closing which was interrupted is completed and not begun a second
  // time.
  await settled(till);
  await pay(till);
  await settled(till);
}

const documents = () => tills.control.station().offlineSales.records.map(documentOf);

it.each(['the same till', 'a colleague'])(
  'makes one document of a table, wherever the power was cut, when %s goes on with it',
  async (who) => {
    // A function, as the station is emptied and filled anew in each round.
    const result = () => ({
      numbers: documents().map((one) => one.document_number),
      tables: tables().length,
    });
    const { asked } = await closeTable();
    expect(result()).toEqual({ numbers: [1], tables: 0 });
    // With n requests this makes n rounds, cutting at 0 up to n - 1.
    for (const [at, request] of asked.entries()) {
      const { till } = await closeTable(at);
      // The colleague goes first; the dark till comes back afterwards and must not add a second
      // document.
      if (who === 'a colleague') await goOn(await sitDown('reception'));
      await goOn(await restart(till));
      expect(result(), `cut under ${request} (${at})`).toEqual({ numbers: [1], tables: 0 });
    }
  },
);

it('keeps what a colleague has served at a table whose till went dark with its document', async () => {
  const { asked } = await closeTable();
  // The station has the document by then, but the till has not heard so, and the table still
  // stands. The text must match an entry of asked exactly.
  const { till } = await closeTable(asked.indexOf('POST /offline_sales/add_single/'));
  const colleague = await sitDown('reception');
  const [table] = await colleague.get(SaleStorageService).getPosSales();
  await colleague.get(SaleService).changePosSale(table!, (newest) => ({
    ...newest,
    details: [...newest.details, aLine({ code: 'GALAO', line_unit_value: 1.5 })],
  }));
  await goOn(await restart(till));
  await goOn(colleague);
  // The coffee is in the first document only and the later dish in the second: not 2.4 in one, nor
  // 0.9 twice.
  expect(documents().map(({ total_amount }) => total_amount)).toEqual([0.9, 1.5]);
  expect(tables()).toEqual([]);
});

it.each(['a colleague', 'the same till'])(
  'makes another document when the first one was annulled and %s is paid anew',
  async (who) => {
    const { asked } = await closeTable();
    const { till } = await closeTable(asked.indexOf('POST /offline_sales/add_single/'));
    const colleague = await sitDown('reception');
    const [first] = documents();
    await colleague.get(StoredDocumentsService).annul(first!.doc_key, 'Engano');
    if (who === 'a colleague') await goOn(colleague);
    await goOn(await restart(till));
    // An annulled document no longer counts as the table's own, so exactly one valid one follows
    // it.
    expect(documents().map((one) => one.document_status === DocumentStatus.annulled)).toEqual([true, false]);
    expect(tables()).toEqual([]);
  },
);

it('says once that the master station went away in the middle of it, and closes the table when that is back', async () => {
  tills.control.sellOffline();
  const till = await sitDown('terrace');
  await serve(till);
  const read: string[] = [];
  const { alerts } = till.get(LoadersService);
  // Bound before the spy replaces it, so the mock can still really answer.
  const answer = alerts.answer.bind(alerts);
  vi.spyOn(alerts, 'answer').mockImplementation((how) => {
    // Noted before answering, since the alert is gone afterwards.
    if (till.alert) read.push(till.alert);
    answer(how);
  });
  tills.control.delay('agent/document_number', 1000, 1);
  const paid = pay(till);
  // The station may go away only once the request has reached it and its delayed answer is
  // pending.
  await vi.waitFor(() => expect(tills.control.agentCalls('document_number')).toHaveLength(1));
  tills.control.setMood('off');
  await paid;
  // Five more seconds, in which a repeated alert would show up in the list.
  await delay(5000);
  expect(read).toEqual(['Erro ao Finalizar Venda']);
  tills.control.setMood('awake');
  await goOn(till);
  expect([documents().length, tables()]).toEqual([1, []]);
});
