/*
 * Runs the store of a single terminal against the real `localStorage`, emptied before each test,
 * so that keys and texts can be checked as they lie there. Sales go in through `write`, or as raw
 * records where an older layout is needed, and come back through `read` and `all`. Each `write`
 * must be given the stamp that the last one returned.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { aLine, aTableSale } from '../../../testing/a-sale';
import { OwnSaleStore } from './sale-store';

const STORED = 'CapacitorStorage.';
const store = new OwnSaleStore('pos_sale__');
const codes = (sale: PosSale | null) => sale?.details.map(({ code }) => code).join(' ');
const lines = (...codes: string[]): SaleDetail[] => codes.map((code) => aLine({ code }));

describe('the sales of a single terminal', () => {
  beforeEach(() => localStorage.clear());
  afterEach(() => vi.restoreAllMocks());

  it('stand whole under their own keys after every save, for whoever else reads them', async () => {
    const details = Array.from({ length: 200 }, (_, at) =>
      aLine({ code: `P${at}`, _line_unit_value: '1 €' }),
    );
    let sale = await store.write(aTableSale({ details }));
    sale = await store.write({ ...sale, details: sale.details.with(100, aLine()) });
    expect(Object.keys(localStorage)).toEqual([`${STORED}pos_sale__sale-1`]);
    expect(JSON.parse(localStorage[`${STORED}pos_sale__sale-1`])).toEqual(sale);
  });

  it('refuse a copy that another window has overtaken, and one for which there is no room', async () => {
    const sale = await store.write(aTableSale());
    const newer = await store.write({ ...sale, footer_text: 'Obrigado' });
    // `sale` still bears the first stamp. The second save gave a later one, by at least 1 ms even
    // within the same millisecond.
    await expect(store.write(sale)).rejects.toMatchObject({ code: 'sale_out_of_date' });
    // Only the next `setItem` fails, so the copy stored before must still be readable below.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(() => {
      throw new DOMException('Full', 'QuotaExceededError');
    });
    const refused = expect.objectContaining({ message: expect.stringContaining('está cheia') });
    await expect(store.write({ ...newer, details: lines('TEA') })).rejects.toEqual(refused);
    expect(await store.read(sale.guid)).toEqual(newer);
  });

  it('are whole although a till that was updated since had stored one in several texts', async () => {
    const put = (key: string, record: object) => (localStorage[STORED + key] = JSON.stringify(record));
    const key = 'pos_sale__sale-1';
    // `all` picks keys that begin with `pos_sale__`, so neither this key nor that of the changes
    // counts as a sale.
    const part = `changes_of__${key}__1`;
    const old = aTableSale({ updated: '1', details: lines('A', 'B', 'C') });
    put(key, old);
    put(part, lines('D', 'E'));
    // Pairs are ranges, end excluded, over the old lines followed by those of the part, A B C D E:
    // [1, 4] gives B C D, then comes the new F, and [0, 1] gives A.
    const details = [[1, 4], ...lines('F'), [0, 1]];
    put(`changes_of__${key}`, { ...old, updated: '2', details, since: '1', parts: [part] });

    const [sale] = await store.all();
    expect(codes(sale!)).toBe('B C D F A');
    await store.write({ ...sale!, details: lines('G') });
    expect(codes(await store.read('sale-1'))).toBe('G');
    await store.remove('sale-1');
    // Neither the changes nor the part may outlive the sale.
    expect(localStorage).toHaveLength(0);
  });
});
