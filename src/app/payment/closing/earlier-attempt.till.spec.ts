/*
 * Plays a till against a simulated cloud service to prove that a sale whose answer was lost keeps
 * its one document, and that what was served later gets another. An undisturbed run first records
 * which requests the paying takes. The scenario is then rebuilt for each of them, with the power
 * cut there and the till restarted. Runs share the simulator's world, localStorage and timers, so
 * the scenario clears them before it starts.
 */
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { aLine, aPayment } from '../../../testing/a-sale';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { delay } from '../../core/utils/browser';
import { Closing } from './closing';
import { FinalizeService } from './finalize.service';

const tills = tillsBesideSimulator();
const dialogs = {
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  closeTop: async () => undefined,
  isLocked: () => false,
  unlocked: async () => undefined,
};

/** He reads every alert, and goes on. What was found is the document that he looks for. */
function seated(till: Till): Till {
  // The title must match that of the question about an earlier document. Only 'issued' makes the
  // till take the document it found; with another answer it forgets the sending, and the coffee is
  // charged again.
  const answer = () => till.answer(till.alert === 'O Documento Pode Já Existir!' ? 'issued' : true);
  till.power.run(() => setInterval(answer, 200));
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  return till;
}

const pay = (till: Till, sale: PosSale) =>
  till
    .get(FinalizeService)
    .finalizeSale(
      new Closing(),
      { ...sale, payments: [aPayment({ amount_received_currency: sale.total_amount })] },
      { print: false, options: {} },
    );

/** Closes whatever is open, first of all what may have its document. */
async function payAll(till: Till): Promise<void> {
  const open = () => till.get(SaleStorageService).getPosSales();
  for (let sales = await open(); sales.length; sales = await open()) {
    const sent = sales.find(({ guid, sent }) => sent?.guid === guid);
    const closed = await pay(till, sent ?? sales[0]!);
    // The closed sale may still be stored when the payment returns, and the next round would then
    // pay it a second time.
    await vi.waitFor(async () =>
      expect(await open()).not.toContainEqual(expect.objectContaining({ guid: closed!.sale.guid })),
    );
  }
  // All that follows has come to its end.
  await delay(3000);
}

/** A coffee has its document, though its answer was lost; a second one was served since. */
async function servedSince(): Promise<Till> {
  vi.clearAllTimers();
  tills.control.reset();
  localStorage.clear();
  const till = seated(await tills.terrace([{ provide: Dialogs, useValue: dialogs }]));
  const table = till.get(Settings).getRestTable('3');
  const sale = (await till.get(SaleService).newPosSale({ table, save: true }))!;
  const serve = (code: string, line_unit_value: number) =>
    till.get(SaleService).changePosSale(sale, (newest) => ({
      ...newest,
      details: [...newest.details, aLine({ code, line_unit_value })],
    }));
  const first = await serve('CAFE', 0.9);
  tills.control.dropNextAnswer('sale/new');
  await pay(till, first);
  await serve('GALAO', 1.5);
  return till;
}

const sold = () =>
  tills.control.world
    .company('FAROIS')!
    .tables.documents.filter(({ guid }) => guid)
    .map(({ total }) => total);

it('charges once for what was served after a lost answer, wherever the power is cut', async () => {
  const till = await servedSince();
  const before = till.power.asked.length;
  await payAll(till);
  // The open sale stands at 2.4 when it is paid again. Documents of 0.9 and 2.4 would mean that
  // the coffee was charged twice.
  expect(sold()).toEqual([0.9, 1.5]);
  const asked = till.power.asked.slice(before);
  for (const [at, request] of asked.entries()) {
    const cut = await servedSince();
    // The setup makes requests of its own, so the index is shifted: after 12 of them, the request
    // at 3 is cut at 15.
    cut.power.cutAt(cut.power.asked.length + at, 'after');
    // Paying may never settle once the power is gone, so darkness ends the wait too.
    await Promise.race([cut.power.run(() => payAll(cut)), cut.power.darkness]);
    await payAll(seated(await tills.restart(cut)));
    expect(sold(), `cut under ${request} (${at})`).toEqual([0.9, 1.5]);
  }
});
