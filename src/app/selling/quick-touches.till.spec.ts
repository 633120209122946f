/*
 * Checks that touches on the sale page show at once while the master station is still storing, and
 * what becomes of them when storing succeeds or fails. The tests compare two views of the open
 * sale: `shown()`, which includes touches still waiting, and `sale()`, which holds what is stored.
 * `atSlowTable` opens a table, holds back later saves and records each change on the screen. A
 * test then presses keys, calls `answer` or `refuse`, and calls `rest` to let everything settle.
 */
import { HttpErrorResponse } from '@angular/common/http';
import type { Provider } from '@angular/core';
import { setImmediate } from 'node:timers/promises';
import { NumpadService } from '../components/numpad/numpad.service';
import { dropCancelled } from '../core/cancelled';
import type { PosSale, SaleDetail } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils/browser';
import { DevicesService } from '../devices/devices.service';
import { PaymentService } from '../payment/payment.service';
import { LibraryService } from '../sale/library/library.service';
import { withIdentity } from '../sale/lines/line-identity.rules';
import { SaleService } from '../sale/sale.service';
import { SaleAlertsService } from '../sale/store/sale-alerts.service';
import { AddProductService } from '../sale-view/adding/add-product.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { aLine } from '../../testing/a-sale';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { SalePageActionsService } from './actions/sale-page-actions.service';
import { salePage } from './layouts/sale-page';
import { SaleOpeningService } from './opening/sale-opening.service';

const tills = tillsBesideSimulator();

beforeEach(() =>
  tills.control.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } }),
);

/**
 * Puts a sale into one comparable line, such as "1 CAFE, 2 GALAO"; no sale and a sale without
 * lines both give an empty text.
 */
const textOf = (sale: PosSale | null) =>
  (sale?.details ?? []).map(({ code, base_qty }) => `${base_qty} ${code}`).join(', ');

/** A table on the screen of a till whose master station answers no save until it is let. */
async function atSlowTable(...details: SaleDetail[]) {
  const till = await tills.terrace(salePage('normal') as Provider[]);
  const state = till.get(OpenSale);
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  const table = till.get(Settings).getRestTable('3');
  const sales = till.get(SaleService);
  const empty = await sales.newPosSale({ table, save: true, acquire: true });
  const sale = await sales.changePosSale(empty!, (newest) => ({
    ...newest,
    details: details.map(withIdentity),
  }));
  // The table is created, filled and opened before saves are held back below; otherwise this setup
  // would itself wait for an answer that no test has given yet.
  await till.get(SaleOpeningService).gotoSale(sale);

  const devices = till.get(DevicesService);
  // Taken before the spy replaces the method, so that the held-back save can still reach the real
  // one instead of calling the spy again.
  const save = devices.setPosSale.bind(devices);
  let [answer, refuse]: ((reason?: unknown) => void)[] = [];
  // The executor runs at once, so both functions are set by the time they are returned.
  const master = new Promise<unknown>((...ends) => ([answer, refuse] = ends));
  // All saves wait for the same promise. After `answer` they go through, including those made
  // later; after `refuse` they fail with the given reason and the real save isn't called.
  vi.spyOn(devices, 'setPosSale').mockImplementation((...sale) => master.then(() => save(...sale)));

  /** Whatever could be drawn between two touches, without what stays the same. */
  const seen = [textOf(state.shown())];
  let isOver = false;
  // Looks at the screen once per turn of the event loop and notes a text only when it differs from
  // the last one. A line that flickers therefore leaves extra entries, while an unchanged screen
  // leaves none.
  const watching = (async () => {
    for (; !isOver; await setImmediate()) {
      const text = textOf(state.shown());
      if (text !== seen.at(-1)) seen.push(text);
    }
  })();
  const touches: Promise<unknown>[] = [];
  const press = async (touch: Promise<unknown>) => {
    touches.push(touch.catch(dropCancelled));
    // Gives the touch a few turns to reach the screen without waiting for it to finish: it may
    // depend on a save that is held until the test answers.
    for (let turns = 0; turns < 5; turns++) await setImmediate();
  };
  return {
    till,
    state,
    seen,
    answer: answer!,
    refuse: refuse!,
    press,
    sell: (code: string, base_qty = 1) => {
      const product = till.get(LibraryService).getProductLibrary(code);
      return press(till.get(AddProductService).onTouchProductClick({ code, product, base_qty }));
    },
    more: () => press(till.get(SalePageActionsService).onSaleActionClick('detail-increment-qty')),
    less: () => press(till.get(SalePageActionsService).onSaleActionClick('detail-decrement-qty')),
    async rest() {
      // Call `answer` or `refuse` first, or touches waiting for a save never settle. The watcher
      // is stopped after them, so that changes made during storing are recorded too.
      await Promise.all(touches);
      isOver = true;
      await watching;
    },
  };
}

it('shows each touch before anything is stored, and none of them twice', async () => {
  const { state, seen, answer, sell, more, less, rest } = await atSlowTable();
  const selected = [];
  for (const touch of [
    () => sell('CAFE'),
    () => sell('GALAO'),
    () => sell('GALAO'),
    more,
    less,
    () => sell('CAFE'),
    less,
    less,
  ]) {
    await touch();
    selected.push(state.selectedLine()?.code);
  }
  // The empty table and then one entry for each of the eight touches. The second GALAO raises the
  // quantity of its line instead of adding another, and the last "-" takes CAFE from 1 to nothing,
  // so its line goes.
  const shown = [
    '',
    '1 CAFE',
    '1 CAFE, 1 GALAO',
    '1 CAFE, 2 GALAO',
    '1 CAFE, 3 GALAO',
    '1 CAFE, 2 GALAO',
    '2 CAFE, 2 GALAO',
    '1 CAFE, 2 GALAO',
    '2 GALAO',
  ];
  expect(seen).toEqual(shown);
  // "+" and "-" work on the selected line, which is the one sold last. When CAFE disappears at the
  // end, the selection moves to GALAO.
  expect(selected).toEqual(['CAFE', 'GALAO', 'GALAO', 'GALAO', 'GALAO', 'CAFE', 'CAFE', 'GALAO']);
  expect(textOf(state.sale())).toBe('');

  answer();
  await rest();
  expect(textOf(state.sale())).toBe('2 GALAO');
  expect(seen, 'nothing comes, goes or doubles while it is stored').toEqual(shown);
});

it('shows a typed quantity at once, and the price of it all', async () => {
  const { till, state, press, answer, rest } = await atSlowTable(
    aLine({ code: 'CAFE', line_unit_value: 0.9 }),
  );
  vi.spyOn(till.get(NumpadService), 'open').mockResolvedValue({ base_qty: '12' });
  await press(till.get(SalePageActionsService).onSaleActionClick('detail-edit-qty'));
  // Shown is 12 × 0.9 = 10.8, while the stored sale still has 1 × 0.9 = 0.9 until the master
  // station answers.
  expect([state.shown(), state.sale()]).toMatchObject([{ total_amount: 10.8 }, { total_amount: 0.9 }]);
  answer();
  await rest();
  expect(state.sale()).toMatchObject({ total_amount: 10.8 });
});

it('has paid what is stored', async () => {
  const { till, press, sell, answer, rest } = await atSlowTable(aLine({ code: 'CAFE', order: true }));
  const pay = vi.spyOn(till.get(PaymentService), 'paySale').mockResolvedValue({ is: 'cancelled' });
  await sell('GALAO');
  await press(till.get(SalePageActionsService).onSaleActionClick('finalize-sale'));
  // The pay key was pressed while GALAO was still unsaved, so payment has to wait.
  expect(pay).not.toHaveBeenCalled();
  answer();
  await rest();
  // Payment receives the sale with GALAO in it, not the one that was stored when the key was
  // pressed.
  expect(textOf(pay.mock.lastCall![0])).toBe('1 CAFE, 1 GALAO');
});

it('has nothing paid after a touch that could not be stored: the document would be without that dish', async () => {
  const { till, press, sell, refuse, rest } = await atSlowTable(aLine({ code: 'CAFE', order: true }));
  const pay = vi.spyOn(till.get(PaymentService), 'finalizeQuickly').mockResolvedValue({ is: 'cancelled' });
  await sell('GALAO');
  await press(till.get(SalePageActionsService).onSaleActionClick('finalize-sale-with-cash'));
  refuse(new HttpErrorResponse({ status: 500 }));
  await rest();
  expect([till.alert, pay.mock.calls]).toEqual(['Erro ao Gravar Mesa!', []]);
});

it('takes away what could not be stored, and all that was touched after it, while the operator reads why', async () => {
  const { till, state, seen, sell, refuse, rest } = await atSlowTable();
  await sell('CAFE');
  await sell('GALAO');
  refuse(new HttpErrorResponse({ status: 500 }));
  await vi.waitFor(() => expect(till.alert).toBe('Erro ao Gravar Mesa!'));
  expect(textOf(state.shown())).toBe('');
  await rest();
  // Both lines go in one step: GALAO is never seen alone, although it was touched after the save
  // that failed.
  expect(seen).toEqual(['', '1 CAFE', '1 CAFE, 1 GALAO', '']);

  const sale = state.sale();
  // This answers the alert on the till; the `answer` of the slow table is a different one and
  // isn't used here.
  till.answer();
  await vi.waitUntil(() => !till.get(SaleAlertsService).isLeaving);
  // Sets the same sale again, as when the table is reopened, to show that the dropped touches
  // aren't applied to it a second time.
  state.setSale(sale);
  expect(textOf(state.shown()), 'nor does it come back with the table').toBe('');
});

it('never shows what the limits of the company keep out, nor in the next sale what belongs to this one', async () => {
  const { till, state, seen, sell, answer, rest } = await atSlowTable();
  // One more than the limit, the smallest whole quantity that has to be refused.
  await sell('CAFE', till.get(Settings).maxValueQuantityPos + 1);
  await vi.waitFor(() => expect(till.alert).toBe('Quantidade Máxima Ultrapassada'));
  till.answer();
  await sell('GALAO');
  expect(seen).toEqual(['', '1 GALAO']);
  // The copy differs in its `guid` alone, so an empty screen proves that the waiting GALAO is tied
  // to the sale it was touched in.
  state.setSale({ ...state.sale()!, guid: 'next' });
  expect(textOf(state.shown())).toBe('');
  answer();
  await rest();
});

it('leaves the next line alone when "-" is pressed twice before anybody sees that the first has gone', async () => {
  const { till, state, answer, press, rest } = await atSlowTable(
    aLine({ code: 'CAFE' }),
    aLine({ code: 'GALAO' }),
  );
  const minus = () => till.get(SalePageActionsService).onSaleActionClick('detail-decrement-qty');
  await delay(100);
  // Both calls are made before the event loop turns, so the screen can't change between them. The
  // first removes GALAO, and the second must not fall through to CAFE.
  await press(Promise.all([minus(), minus()]));
  expect(textOf(state.shown())).toBe('1 CAFE');
  answer();
  await rest();
  await delay(100);
  // By now the removal has been on the screen for a while, so the same key may take CAFE as well.
  await minus();
  expect(textOf(state.sale())).toBe('');
});
