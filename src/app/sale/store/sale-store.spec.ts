import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { aLine, aTableSale } from '../../../testing/a-sale';
import { pick, type Random, randomFrom } from '../../../testing/random-sale';
import { OwnSaleStore } from './sale-store';
import { SaleTexts } from './sale-texts';

const openWindow = () => new OwnSaleStore('pos_sale__', new SaleTexts());
/** As the till reads it after it was started anew. */
const stored = () => openWindow().read('sale-1');
const lines = (count: number): SaleDetail[] =>
  Array.from({ length: count }, (_, at) => aLine({ code: `P${at}`, _line_unit_value: '0,80 €' }));

/** What operators do to a sale: mostly to one line of it. */
function edited(sale: PosSale, random: Random): PosSale {
  const { details } = sale;
  const at = Math.floor(random() * details.length);
  const line = aLine({ code: `N${random()}`, base_qty: 1 + Math.floor(random() * 9) });
  return pick<() => PosSale>(random, [
    () => ({ ...sale, details: [...details, line] }),
    () => ({ ...sale, details: details.toSpliced(at, 1, line) }),
    () => ({ ...sale, details: details.toSpliced(at, 1, line) }),
    () => ({ ...sale, details: details.toSpliced(at, 1) }),
    () => ({ ...sale, details: [...details, ...details.slice(at, at + 1)] }),
    () => ({ ...sale, details: details.toSorted((a, b) => a.base_qty - b.base_qty) }),
    () => ({ ...sale, footer_text: `Obrigado ${random()}` }),
    () => ({ ...sale, details: random() < 0.1 ? details.slice(0, 20) : [...details, ...lines(3)] }),
  ])();
}

describe('the sales of a single terminal', () => {
  beforeEach(() => localStorage.clear());
  afterEach(() => vi.restoreAllMocks());

  it('are read as they were stored last, whatever was done to them, failed or came from another window', async () => {
    const random = randomFrom(7);
    const windows = [openWindow(), openWindow()] as const;
    const setItem = vi.spyOn(Storage.prototype, 'setItem');
    let last = await windows[0].write(aTableSale({ details: lines(60) }));
    for (let step = 0; step < 600; step++) {
      // An operator stays at one window for a while.
      const used = windows[Math.floor(step / 50) % 2]!;
      const isFull = random() < 0.1;
      if (isFull)
        setItem.mockImplementationOnce(() => {
          throw new DOMException('Full', 'QuotaExceededError');
        });
      const saved = await used.write(edited(last, random)).catch(() => null);
      expect(saved === null).toBe(isFull);
      last = saved ?? last;
      expect(await stored()).toEqual(last);
    }
  });

  it('are never a mixture, when two windows store and others read at the same moment', async () => {
    const random = randomFrom(3);
    const [one, other] = [openWindow(), openWindow()];
    let sale = await one.write(aTableSale({ details: lines(60) }));
    for (let step = 0; step < 20; step++) {
      for (let edit = 0; edit < 20; edit++) sale = await one.write(edited(sale, random));
      const saves = [one.write(edited(sale, random)), other.write(edited(sale, random))];
      const reads = Array.from({ length: 60 }, async (_, turns) => {
        while (turns--) await null;
        return stored();
      });
      const saved = (await Promise.allSettled(saves)).flatMap((save) =>
        save.status === 'fulfilled' ? save.value : [],
      );
      for (const read of await Promise.all(reads)) expect([sale, ...saved]).toContainEqual(read);
      sale = (await stored())!;
      expect(saved).toContainEqual(sale);
    }
  });

  it('refuse a copy that another window has overtaken', async () => {
    const [one, other] = [openWindow(), openWindow()];
    const sale = await one.write(aTableSale({ details: lines(60) }));
    const newer = await other.write({ ...sale, footer_text: 'Obrigado' });
    await expect(one.write(sale)).rejects.toMatchObject({ code: 'sale_out_of_date' });
    expect(await stored()).toEqual(newer);
  });

  it('write little when one line of many changes, and leave nothing when they go', async () => {
    const till = openWindow();
    const sale = await till.write(aTableSale({ details: lines(500) }));
    const setItem = vi.spyOn(Storage.prototype, 'setItem');
    await till.write({ ...sale, details: sale.details.with(250, aLine()) });
    expect(setItem.mock.calls.flat().join('').length).toBeLessThan(5000);
    await till.write({ ...(await stored())!, details: [...sale.details, ...lines(20)] });
    const last = await stored();
    const reads = Array.from({ length: 60 }, async (_, turns) => {
      while (turns--) await null;
      return stored();
    });
    await till.remove(sale.guid);
    for (const read of await Promise.all(reads)) expect([null, last]).toContainEqual(read);
    expect(localStorage).toHaveLength(0);
  });
});
