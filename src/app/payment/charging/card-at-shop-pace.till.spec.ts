/*
 * Plays card payments against a simulated terminal that can be slow, silent or lose an answer, and
 * checks what ends up in the sale. `atTheTerminal` prepares a till with a stored sale, starts a
 * payment and returns it still running, with the means to press dialog keys and to read the
 * requests made. Each test then presents a card or presses a key, and awaits the payments. Faults
 * that must hit the first payment are set before `atTheTerminal`, since it starts that payment
 * itself.
 */
import { SelectorsService } from '../../components/pickers/selectors.service';
import { TpaPosState } from '../../core/enums/devices';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { LastTransactionService } from '../../devices/card-terminal/last-transaction.service';
import { TerminalDialog } from '../../devices/card-terminal/terminal-dialog.service';
import { SaleService } from '../../sale/sale.service';
import { aLine } from '../../../testing/a-sale';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { newPayment } from '../payments.rules';
import { ChargesService } from './charges.service';

const tills = tillsBesideSimulator();
/**
 * `closed` never settles, so no dialog ends by itself: a test has to press its key through
 * `press`.
 */
const dialogs = {
  open: () => ({ close: async () => undefined, closed: new Promise(() => undefined) }),
  isLocked: () => false,
};
/**
 * Both the price of the only line and the amount charged, so one payment covers the sale.
 */
const PRICE = 12.5;

/** A customer who wants to pay by card where the terminal takes seconds for everything. */
async function atTheTerminal(busy = 1, isStarted = true) {
  tills.control.equip('card-terminal');
  const till = await tills.counter([{ provide: Dialogs, useValue: dialogs }]);
  tills.control.station().cardTerminal.setPeriod(TpaPosState.OPEN);
  if (isStarted) till.get(IngenicoService).setStatus({ posState: TpaPosState.OPEN });
  till.get(Settings).terminalTpaPaymentSystemAskedStart = true;
  await till.get(LastTransactionService).remember({ transaction_number: '11/99' });
  const details = [aLine({ code: 'CAFE', line_unit_value: PRICE })];
  const empty = (await till.get(SaleService).newPosSale({ save: true }))!;
  const sale = (await till.get(SaleService).changePosSale(empty, (newest) => ({ ...newest, details })))!;
  // Set after the sale is stored, so the preparation above does not run at this pace.
  tills.control.keepShopPace(busy);
  // As on the way to the first sale of the day.
  if (!isStarted) void till.get(IngenicoService).startTpa();

  // These spies only watch and let the real methods run, unless a test replaces one.
  const shown = vi.spyOn(till.get(TerminalDialog), 'pendingStatusModal');
  const asked = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal');
  const refused = vi.spyOn(till.get(IngenicoService), 'onErrorCode');
  const method = findByField(till.get(Settings).paymentMethods, 'fintech_code', 'tpa_ingenico')!;
  // Gives the amounts in the sale after the charge: `[12.5]` when the money was taken, `[]` when
  // it was not. The first call is returned as a property, so awaiting `atTheTerminal` does not
  // wait for the payment.
  const pay = async () => {
    const charged = await till.get(ChargesService).take(sale, newPayment(method, PRICE), 'card-terminal');
    return charged.sale.payments.map((one) => one.amount_received_currency);
  };
  const requests = (path: string) => tills.control.agentCalls(`ingenico/${path}`);
  return {
    asked,
    requests,
    refusals: () => refused.mock.calls.map(([{ result }]) => result),
    paid: pay(),
    pay,
    // Waits until the purchase has reached the agent; a key pressed sooner would stop a payment
    // not yet asked for.
    cardIsWanted: () => vi.waitFor(() => expect(requests('purchase')).toHaveLength(1)),
    /** Presses the dialog's key once it has this text; left out, it is the one that cancels. */
    press: async (text?: 'Não Esperar') => {
      // The dialog may be shown several times with different keys, so the latest call must carry
      // the wanted text before its handler is used.
      await vi.waitFor(() =>
        expect(shown.mock.lastCall).toEqual([expect.anything(), expect.anything(), text]),
      );
      shown.mock.lastCall![1]!();
    },
  };
}

// Runs once with `busy` 0 and once with 1.
it.each([0, 1])('takes money by card at once, whether the terminal is quick or slow: %d', async (busy) => {
  const { paid, asked, requests } = await atTheTerminal(busy);
  tills.control.presentCard();
  expect(await paid).toEqual([PRICE]);
  // No status request comes before the purchase, and the purchase is sent just once.
  expect([requests('status'), requests('purchase').length]).toEqual([[], 1]);
  expect(asked).not.toHaveBeenCalled();
});

// Here the status is not set beforehand, and `startTpa` is still running when the payment begins.
it('takes the first payment of the day while the terminal is still being started', async () => {
  const { paid, refusals } = await atTheTerminal(1, false);
  tills.control.presentCard();
  expect(await paid).toEqual([PRICE]);
  expect(refusals()).toEqual([]);
});

it('asks for no money while the agent keeps silent, and lets the operator go on without it', async () => {
  tills.control.silence('agent/status');
  const { paid, press, requests } = await atTheTerminal();
  await press('Não Esperar');
  expect(await paid).toEqual([]);
  // Not one request has gone to the terminal, so no money can have moved.
  expect(requests('')).toEqual([]);
});

it('takes a second card while the terminal is still asked about the first, for which nobody waits any more', async () => {
  const { paid, pay, cardIsWanted, press, refusals } = await atTheTerminal();
  await cardIsWanted();
  tills.control.presentCard('refused');
  await press('Não Esperar');
  // The first payment ends empty for the operator before the second is begun on the same sale.
  expect(await paid).toEqual([]);
  const again = pay();
  tills.control.presentCard();
  expect(await again).toEqual([PRICE]);
  // One refusal in all, that of the first card; the second payment added none.
  expect(refusals()).toEqual([10]);
});

it('believes what a payment is answered that was stopped, however long the terminal takes for it', async () => {
  const { paid, asked, cardIsWanted, refusals, press } = await atTheTerminal();
  await cardIsWanted();
  await press();
  expect(await paid).toEqual([]);
  expect(refusals()).toEqual([31]);
  // The outcome is known from the terminal's answer, so the operator is not asked how it ended.
  expect(asked).not.toHaveBeenCalled();
});

it('finds the answer that came while the operator was asked how the payment had ended', async () => {
  const { paid, asked, cardIsWanted, requests, press } = await atTheTerminal();
  // Holds the operator's answer back for ten seconds, time for the terminal's answer to arrive.
  // Then `again` makes `ChargesService` look the charge up once more instead of taking a yes or
  // no.
  asked.mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 10_000));
    return 'again';
  });
  await cardIsWanted();
  await press();
  // The first key cancels the purchase; this one gives up waiting for what comes of it.
  await press('Não Esperar');
  expect(await paid).toEqual([]);
  // A second question would mean that the new look-up had still not found the outcome.
  expect(asked).toHaveBeenCalledTimes(1);
  expect(requests('cancel_purchase')).toHaveLength(1);
});

it('finds a payment that was charged and whose answer was lost', async () => {
  // The purchase itself goes through and only its answer is lost, so the payment has to be found
  // by looking it up.
  tills.control.dropNextAnswer('agent/ingenico/purchase');
  const { paid, asked } = await atTheTerminal();
  tills.control.presentCard();
  expect(await paid).toEqual([PRICE]);
  expect(asked).not.toHaveBeenCalled();
});

// Needs no sale, so it sets up its own till and calls `startTpa` directly.
it('hears the answer of a terminal that somebody did not wait for, in place of asking it twice at once', async () => {
  tills.control.equip('card-terminal');
  const till = await tills.counter([{ provide: Dialogs, useValue: dialogs }]);
  tills.control.station().cardTerminal.setPeriod(TpaPosState.OPEN);
  tills.control.keepShopPace();
  const shown = vi.spyOn(till.get(TerminalDialog), 'pendingStatusModal');
  const begun = till.get(IngenicoService).startTpa();
  await vi.waitFor(() => expect(shown).toHaveBeenCalled());
  shown.mock.lastCall![1]!();
  // The array is evaluated in order: the second start begins only after the first was given up
  // with `false`.
  expect([await begun, await till.get(IngenicoService).startTpa()]).toEqual([false, true]);
  // A single status request served both starts.
  expect(tills.control.agentCalls('ingenico/status')).toHaveLength(1);
});
