/*
 * Plays a morning in two shops and compares the diary of it with a stored text. Simulated people
 * switch on tills, sell, order, pay and close, and each step goes through the diary, which
 * collects the lines. The two scenes run one after the other on the same simulator and the same
 * virtual clock, so a step added, moved or renamed changes the stored text. Within a scene the
 * order matters too, since later steps build on the sales and tables that earlier ones leave
 * behind.
 */
import type { Provider } from '@angular/core';
import { TablesAction } from '../core/enums/tables';
import { Preferences } from '../core/platform/preferences';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils/browser';
import { TillClosingService } from '../till/till-closing.service';
import { Diary } from '../../../simulator/tills/diary.ts';
import { Person } from '../../../simulator/tills/person.ts';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const CARD = 14;
/** An ordinary morning: somewhat slower than when all goes well. */
const PACE = 0.2;

/**
 * Each person has services of his own, so this closes the session of the till where he works, as
 * its settings have it at the moment of the call.
 */
const closeTill = (who: Person) => who.get(TillClosingService).closeSession(who.get(Settings).appSessionId);
const closeDay = (who: Person) => {
  const { locationId, todayStr } = who.get(Settings);
  return who.get(TillClosingService).closeLocation(locationId, todayStr);
};

/** Somebody who sells at a counter of his own, with a card terminal. */
async function atCounter(diary: Diary): Promise<void> {
  const bia = new Person('Bia');
  const step = (what: string, work: () => Promise<unknown>) => diary.step(bia, what, work);
  // The card has to be there before the key is pressed. The way to pay stays set on the person, so
  // payments in cash must come before the first one by card.
  const paysByCard = async () => {
    bia.paysWith = CARD;
    tills.control.presentCard();
    await bia.presses('finalize-sale');
  };
  await bia.switchesOn((providers) => tills.counter(providers));
  // Passes outside any step, so what the till does after it is switched on has time to run before
  // the diary starts on her.
  await delay(30_000);
  await step('comes to the products', () => bia.opensSales());
  await step('sells a coffee', () => bia.sells('CAFE'));
  await step('sells two cakes', () => bia.sells('PNATA', 'PNATA'));
  await step('"-" on the cakes', () => bia.takesOff('PNATA'));
  await step('"Pagar", in cash', () => bia.presses('finalize-sale'));
  // A bar code goes the same way as the short product codes.
  await step('scans a bottle of water', () => bia.sells('5600010000011'));
  await step('"Pagar Dinheiro"', () => bia.presses('finalize-sale-with-cash'));
  await step('sells a steak', () => bia.sells('BITOQ'));
  await step('"Pagar", by card', paysByCard);
  await step('sells a tea', () => bia.sells('CHAP'));
  await step('"Pagar", by card again', paysByCard);
  // Sold only to have something to cancel: the sale before it is already paid.
  await step('sells a coffee', () => bia.sells('CAFE'));
  await step('"Cancelar"', () => bia.presses('cancel-sale'));
  await step('"Gaveta"', () => bia.presses('open-cash-drawer'));
  await step('"Fechar Caixa"', () => closeTill(bia));
  bia.leaves();
}

/** Two tills, a telephone and the kitchen's display share their tables. */
async function amongTables(diary: Diary): Promise<void> {
  const [ana, rui, eva, ivo] = [new Person('Ana'), new Person('Rui'), new Person('Eva'), new Person('Ivo')];
  // Four tills of one company; the first has a station of its own and the other three share the
  // second.
  const seat = (till: string) => (providers: Provider[]) =>
    tills.open({ company: 'FAROIS', till, station: till === 'R1' ? 'first' : 'second', providers });
  await ana.switchesOn(seat('R1'));
  await rui.switchesOn(seat('R2'));
  await ivo.switchesOn(seat('R3'));
  await eva.switchesOn(seat('R4'));
  await delay(30_000);
  const step = (who: Person, what: string, work: () => Promise<unknown>) => diary.step(who, what, work);

  await step(ana, 'comes to the tables', () => ana.opensSales('normal', 1));
  await step(rui, 'comes to the tables', () => rui.opensSales('normal', 2));
  await step(eva, 'comes to the tables on her telephone', () => eva.opensSales('waiter', 5));
  // From here two people work on the same table in turn: Ana leaves it before Rui touches it.
  await step(ana, 'touches table 3', () => ana.touches(3));
  await step(ana, 'serves two soups and a steak', () => ana.sells('SOPA', 'SOPA', 'BITOQ'));
  await step(ana, '"Pedir"', () => ana.presses('order-details'));
  // Pressed right after the order, to show how long she waits when she leaves so soon.
  await step(ana, 'goes back to the tables', () => ana.presses('tables'));
  await step(eva, 'touches table 4', () => eva.touches(4));
  await step(eva, 'serves a salad', () => eva.sells('SALADA'));
  // Has to be set before the step that brings the question up. Eva has not pressed "Pedir", so
  // leaving with a new salad makes the till ask about it.
  eva.answers = { 'Tem Pedidos': 'order' };
  await step(eva, 'goes back to the tables, and orders on the way', () => eva.presses('tables'));
  await step(rui, 'touches table 3', () => rui.touches(3));
  await step(rui, 'serves a tea', () => rui.sells('CHAP'));
  await step(rui, '"Pedir"', () => rui.presses('order-details'));
  // The soup has already been ordered by Ana on another till, so this takes off a dish that was
  // sent, not one that still waits.
  await step(rui, 'takes off a soup', () => rui.takesOff('SOPA'));
  await step(rui, 'goes back to the tables', () => rui.presses('tables'));
  await step(ana, 'shows the bill of table 3', () => ana.touches(3, { is: TablesAction.emit_table_consult }));
  await step(ana, 'touches table 3', () => ana.touches(3));
  // What has been served by now is two soups, a steak and a tea, with one soup taken off again:
  // one soup, a steak and a tea are left to pay, entered on two tills.
  await step(ana, '"Pagar", in cash', () => ana.presses('finalize-sale'));
  // Both touches form one step, the table to move first and its new place second, so the diary has
  // one line for the whole move.
  await step(rui, 'moves table 4 to table 5', async () => {
    await rui.touches(4, { is: TablesAction.table_transfer });
    await rui.touches(5);
  });
  // The salad from table 4 is here since the move. With the cake there are two things on the
  // table, enough for the split further down.
  await step(eva, 'touches table 5', () => eva.touches(5));
  await step(eva, 'serves a cake', () => eva.sells('PNATA'));
  await step(eva, '"Pedir"', () => eva.presses('order-details'));
  await step(eva, 'goes back to the tables', () => eva.presses('tables'));
  // Replaces all answers he had before, and must stand before the split asks.
  rui.answers = { Dividir: 'part' };
  await step(rui, 'splits table 5, whose guests pay one after the other', () =>
    rui.touches(5, { is: TablesAction.table_split }),
  );
  // Rui closes his own till before Ana closes the day for the whole location.
  await step(rui, '"Fechar Caixa"', () => closeTill(rui));
  rui.leaves();
  await step(ana, '"Fechar Dia"', () => closeDay(ana));
  ana.leaves();
  // Telephone and display stay on, and sleep.
  vi.setSystemTime('2026-05-16T08:00:00Z');
  // Setting the clock does not run any timers by itself; these ten virtual minutes give the tills
  // that stayed on the time to notice the new day.
  await delay(10 * 60_000);
  // The step does nothing itself, so its line shows what has come up on the display without
  // anybody touching it.
  await step(ivo, 'looks at the kitchen’s display the next morning', () => delay(0));
  await step(eva, 'touches table 6 the next morning', () => eva.touches(6));
}

/**
 * The time is virtual and the shop's pace is given, so `everyday.txt` is the same on every machine. Read each line that
 * changes as the people in the shop would feel it. If it was meant, `npx vitest run everyday -u` writes the file anew, and
 * the commit says why.
 */
it('keeps nobody waiting for longer, asks and prints no more than written down', async () => {
  // Comes before any till is opened, so that all of them start on the same day and at the same
  // time.
  vi.setSystemTime('2026-05-15T09:00:00Z');
  // By chance, each till has moments of its own for reading what the back office has changed.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  // Goes first, since the settings, the terminal and the pace below are to hold for the whole run.
  tills.control.reset();
  for (const company of ['MARE', 'FAROIS'])
    tills.control.change({ company, config: { app_ask_session_till_open_value: false } });
  tills.control.equip('card-terminal');
  tills.control.keepShopPace(PACE);

  // One diary for both scenes, so they end up in a single text, the counter first.
  const diary = new Diary(tills.control);
  await atCounter(diary);
  // What the counter has stored on the device must not reach the tills of the second scene.
  await Preferences.clear();
  await amongTables(diary);
  // The comparison reads a file and is asynchronous: without awaiting it, the test could end
  // before a difference is found.
  await expect(diary.lines.join('\n') + '\n').toMatchFileSnapshot('everyday.txt');
});
