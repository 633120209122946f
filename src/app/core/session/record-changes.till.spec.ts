/*
 * Runs a whole till against the simulator and checks how it takes over changed records. The tests
 * change the company's tables directly, as if the change had been saved in the cloud service, and
 * then tell `RecordChanges`. They look at the till's settings, at what subscribers hear and at the
 * messages shown, also while reads are refused.
 */
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { CustomersService } from '../../master-data/customers/customers.service';
import { LoadersService } from '../overlays/loaders.service';
import { RecordChanges } from './record-changes.service';
import { Settings } from './settings';
import { SettingsSender } from './settings-sender.service';

const tills = tillsBesideSimulator();

async function counter() {
  const till = await tills.counter();
  const changes = till.get(RecordChanges);
  const { products, families, customers } = tills.control.world.company('MARE')!.tables;
  // Looks the product up anew at each call, so it shows the library as it is at that moment.
  const sold = (id: number) =>
    till.get(Settings).terminalMobileProductsLibrary.find((product) => Number(product.id) === id);
  return { till, changes, products, families, customers, sold };
}

it('has one changed, new or deleted product in the till, without reading the others', async () => {
  const { changes, products, sold } = await counter();
  const [coffee, tea] = products as [(typeof products)[0], (typeof products)[0]];
  const heard: unknown[] = [];
  // Whoever hears of a change finds it in the user record.
  changes.of('products').subscribe(({ id }) => heard.push(sold(Number(id))?.unit_price_tax_inc_raw));

  coffee.prices[0] = 0.95;
  await changes.tell('products', coffee.id);
  // The single read now finds nothing, and the till takes the product out of its library: hence
  // the undefined price below.
  products.splice(products.indexOf(tea), 1);
  await changes.tell('products', tea.id);
  products.push({ ...coffee, id: 9001, code: 'NEW', prices: [2] });
  // The id is told as text although the table has a number; ids are compared without regard to
  // that.
  await changes.tell('products', '9001');
  expect(heard).toEqual([0.95, undefined, 2]);
  // A refreshed section would have added an "info" request; single products go another way.
  expect(tills.control.requests('info')).toHaveLength(1);
});

it('reads what a family hands on to its products, too', async () => {
  const { till, changes, families, products, sold } = await counter();
  const family = families[0]!;
  const product = products.find((one) => one.family === family.id)!;
  family.description = 'Quentes';
  await changes.tell('families');
  expect(till.get(Settings).families.find(({ id }) => id === family.id)?.description).toBe('Quentes');
  // The till's product carries the family's description, where the table has its id. Without
  // reading the library too, it would keep the old text.
  expect(sold(product.id)?.family).toBe('Quentes');
});

it('keeps what the till has while it can not be read, and tries again', async () => {
  const { till, changes, customers } = await counter();
  const before = till.get(Settings).customers.length;
  const said = vi.spyOn(till.get(LoadersService), 'showErrorMessage');
  customers.push({ ...customers[0]!, id: 9001 });
  tills.control.refuse('info', 500, null, 2);
  await changes.tell('customers');
  // `tell` is done although nothing could be read: the further tries go on by themselves, and the
  // list is unchanged until one works.
  expect(till.get(Settings).customers).toHaveLength(before);
  expect(till.get(LoadersService).isErrorVisible).toBe(false);
  await vi.waitFor(() => expect(till.get(Settings).customers).toHaveLength(before + 1));
  // The further tries do not go through `tell`, so the message does not come again with each
  // failure.
  expect(said).toHaveBeenCalledOnce();
});

it.each([
  ['a record', 'customer/', (till: Till) => till.get(CustomersService).confirmDeleteCustomer(1)],
  [
    'a setting',
    'terminal/',
    (till: Till) => till.get(SettingsSender).send('terminal', { pos_font_size: 18 }),
  ],
])(
  'says nothing of %s as changed that had no answer, and has it soon all the same',
  async (_what, path, change) => {
    const { till, changes } = await counter();
    const said = vi.spyOn(till.get(LoadersService), 'showErrorMessage');
    const heard = vi.fn();
    changes.of('customers', 'settings').subscribe(heard);
    tills.control.refuse(path, 500);
    tills.control.refuse('info', 500, null, 2);
    // Not awaited yet: deleting a customer first waits for the answer to its question, which is
    // given below. The change itself may fail, and that is not what is checked.
    const changed = change(till).catch(() => undefined);
    if (path === 'customer/') {
      await vi.waitFor(() => expect(till.alert).toBeDefined());
      till.answer();
    }
    await changed;
    // Subscribers hear only after a successful read, so by now the refused tries are over and any
    // message from them would have been noticed.
    await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
    expect(said).not.toHaveBeenCalled();
  },
);
