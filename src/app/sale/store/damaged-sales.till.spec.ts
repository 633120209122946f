/*
 * Runs the storage service on tills beside a simulated master station, once with the sales kept on
 * the till and once on the station. A sale without its `details` is written straight into the
 * store, next to a sound one, and then read back.
 */
import { Preferences } from '../../core/platform/preferences';
import { Settings } from '../../core/session/settings';
import { aLine, aTableSale } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { saleKeys } from './sale-keys';
import { SaleStorageService } from './sale-storage.service';

const tills = tillsBesideSimulator();

/** Puts a record among the till's open sales, as it is. */
async function store(till: Till, name: string, record: unknown): Promise<void> {
  const settings = till.get(Settings);
  // The key needs the prefix that this till reads by, or the record wouldn't count among its open
  // sales.
  const key = saleKeys.openSales(settings) + name;
  if (settings.locationPosUseMultiStation)
    tills.control.station().sales.save(key, record as never, new Date());
  else await Preferences.set({ key, value: JSON.stringify(record) });
}
const stored = async (till: Till) => {
  // Keys of both stores are joined, so the same count serves either kind of till.
  const { keys } = await Preferences.keys();
  const prefix = saleKeys.openSales(till.get(Settings));
  return [...keys, ...Object.keys(tills.control.station().sales.all())].filter((key) =>
    key.startsWith(prefix),
  );
};

it.each([
  ['this station', () => tills.counter()],
  ['the master station', () => tills.terrace()],
])(
  'one damaged sale on %s keeps nobody from the others, is told of once, and stays',
  async (_where, open) => {
    const till = await open();
    const { details: _, ...withoutLines } = aTableSale({
      guid: 'damaged',
      number: 4,
      table_number: 4,
      total_amount: 25,
    });
    await store(till, 'damaged', withoutLines);
    await store(till, 'sound', aTableSale({ guid: 'sound', details: [aLine()], total_amount: 0.8 }));
    const read = (one: Till) => one.get(SaleStorageService).getPosSales();

    // The damaged sale is still listed, with its total of 25, and the sound one is read as usual.
    expect((await read(till)).map(({ total_amount }) => total_amount)).toEqual([25, 0.8]);
    await vi.waitFor(() => expect(till.alert).toMatch(/#4 está Danificada!$/));
    till.answer();
    await read(till);
    expect(till.alert).toBeUndefined();

    // A till opened anew reads both sales and shows no alert, so the telling isn't bound to the
    // first till object.
    const again = await open();
    expect(await read(again)).toHaveLength(2);
    expect(again.alert).toBeUndefined();
    // Counts the raw keys, which shows that reading has not removed the damaged record.
    expect(await stored(again)).toHaveLength(2);
  },
);
