/*
 * Checks the closing dialog of FinishedSaleService on a simulated till, from the moment a sale is
 * sent until the operator has moved on. The real dialog is replaced by a stub, whose callbacks
 * stand for the operator's touches and whose view signal is read for the rows. The first group
 * follows codes scanned meanwhile: handed on after success, refused when there is no document. The
 * second asks for a copy and watches when paper or an error appears.
 */
import { KeyRouter } from '../../core/keys/key-router.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay } from '../../core/utils';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { aSale } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { FinishedSaleService } from './finished-sale.service';
import type { FinishedSale } from './finished-view.component';

const tills = tillsBesideSimulator();

interface Touches {
  scan: (code: string) => void;
  print: () => void;
}

/** Sends a sale, and gives what can be touched and read in its dialog. */
function send(till: Till, change: Partial<PosSale> = {}) {
  // Both are filled in when the stub is opened, so they can be read only after progress has shown
  // the dialog.
  let on!: Touches;
  let shown!: () => FinishedSale;
  // The stub's closed promise settles as soon as close is called, like a dialog without a fading
  // time. That lets finish go on without waiting for its timer.
  vi.spyOn(till.get(Dialogs), 'open').mockImplementation((_type, options) => {
    on = options.on as unknown as Touches;
    ({ view: shown } = options.inputs as unknown as { view: typeof shown });
    let close!: () => void;
    const closed = new Promise<void>((resolve) => (close = resolve));
    return { closed, close: async () => close() } as never;
  });
  // The id of a document that exists in the simulated company, so that a copy of this sale can be
  // asked for.
  const { id } = tills.control.world.company('MARE')!.tables.documents.at(-1)!;
  const sale = aSale({ id, ...change });
  const view = till.get(FinishedSaleService).begin(sale, false);
  view.progress(sale);
  return { sale, view, on, shown };
}

describe('what is scanned while a document is made', () => {
  it('is for the next customer, in its order, once the change was seen', async () => {
    const { sale, view, on } = send(await tills.counter());
    ['CAFE', 'CHA', 'CAFE'].forEach(on.scan);
    const seen = view.finish(sale);
    // The plain string wins the race only while finish is still pending: codes scanned before the
    // change was shown must not close it.
    expect(await Promise.race([seen, 'the change'])).toBe('the change');
    // With the change on screen, a scan both keeps its code and closes the dialog, so this one
    // ends the list.
    on.scan('BOLO');
    expect(await seen).toEqual(['CAFE', 'CHA', 'CAFE', 'BOLO']);
  });

  // The first look comes before a scan and finds no row, so nothing is recorded for it. Then come
  // 1 and 2, and 2 again beside the change. A partial sale never gets the row, hence the empty
  // list.
  it.each([
    [
      'is counted at each scan and beside the change',
      {},
      ['1 Código Lido', '2 Códigos Lidos', '2 Códigos Lidos'],
    ],
    ['is promised to no sale where the next guest pays from the same bill', { is_partial: true }, []],
  ])('%s', async (_what, change, counts) => {
    const { sale, view, on, shown } = send(await tills.counter(), change);
    const read: string[] = [];
    const look = () => {
      const row = shown().rows.find(({ label }) => label === 'Próxima Venda:');
      if (row) read.push(row.value);
    };
    look();
    for (const code of ['CAFE', 'CHA']) {
      on.scan(code);
      look();
    }
    void view.finish(sale);
    look();
    expect(read).toEqual(counts);
  });

  it('is refused by name when there is no document: the sale behind is still the old customer’s', async () => {
    const till = await tills.counter();
    // That sale would take them.
    const scan = vi.fn();
    till.get(KeyRouter).add({ host: document.body, scan });
    const { sale, view, on } = send(till);
    on.scan('CAFE');
    // It is tried again, in another way.
    await view.leave();
    view.progress(sale);
    on.scan('CHA');
    // Not awaited yet, so that the next scan arrives between the start of leaving and its end.
    const left = view.leave();
    // While the dialog goes, it still hears the scanner: it must not come up once more, since nobody would close it.
    on.scan('BOLO');
    await left;
    view.refuseCodes();
    // One dialog for each of the two attempts. BOLO came through the old callbacks and was kept,
    // but opened no third.
    expect(till.get(Dialogs).open).toHaveBeenCalledTimes(2);
    expect(till.get(LoadersService).alerts.current()?.text).toContain('CAFE, CHA, BOLO');
    expect(scan).not.toHaveBeenCalled();
  });
});

describe('a copy of what was just sold', () => {
  const print = async (till: Till) => {
    const prints = till.get(SalePrintsService);
    vi.spyOn(prints, 'openPrintSaleModal').mockResolvedValue(prints.getPrintData());
    const { sale, view, on } = send(till);
    // Printing is a wish that finish carries out after the dialog has closed, so awaiting seen
    // also awaits the copy service, though not the paper itself.
    const seen = view.finish(sale);
    on.print();
    await seen;
  };

  it('keeps no next customer waiting for its paper', async () => {
    const till = await tills.counter();
    tills.control.delay('agent/print', 5000);
    await print(till);
    expect(tills.control.station().papers()).toHaveLength(0);
    await vi.waitFor(() => expect(tills.control.station().papers()).toHaveLength(1));
  });

  // Salesman 7 asks for the copy, and the value is who is active when the failure can be told. The
  // same one or nobody yet gets the alert, 8 doesn't.
  it.each([
    ['tells whoever has asked for it', 7, true],
    ['tells who hasn’t said yet who he is', null, true],
    ['doesn’t tell a colleague', 8, false],
  ])('%s that it was not printed, once the till is unlocked', async (_whom, value, isTold) => {
    const till = await tills.counter();
    const { activeSalesman } = till.get(UserRecordStore);
    activeSalesman.set({ value: 7, text: 'Rui' });
    tills.control.refuse('agent/print', 500);
    const dialogs = till.get(Dialogs);
    await print(till);
    const isLocked = vi.spyOn(dialogs, 'isLocked').mockReturnValue(true);
    // Unlocking takes 60 seconds: after 50 the alert must still be held back, after 70 in all it
    // must have been decided.
    vi.spyOn(dialogs, 'unlocked').mockImplementation(() => delay(60_000));
    activeSalesman.set(value === null ? null : { value, text: 'Ana' });
    await delay(50_000);
    expect(isLocked).toHaveBeenCalled();
    expect(till.alert).toBeUndefined();
    await delay(20_000);
    expect(till.alert).toBe(isTold ? 'Erro ao Imprimir Talão.' : undefined);
  });
});
