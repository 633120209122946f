/*
 * Checks what becomes of a form when the company's data or the operator's rights change between
 * opening and confirming it. A till works beside a simulator whose tables the tests change
 * directly, in the role of a colleague. The dialog itself is replaced: fillIn intercepts the
 * opening of the form, types into a form state, lets the colleague act and then calls the confirm
 * handler that the opener supplied. The tests then look at the simulator's data, the till's alert
 * or the requests that were sent.
 */
import { signal } from '@angular/core';
import { dropCancelled } from '../../core/cancelled';
import { SettingsSection } from '../../core/enums';
import { separators } from '../../core/formats/numbers.rules';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { ProductRecordsService } from '../../master-data/products/product-records.service';
import { SalesmenService } from '../../master-data/salesmen/salesmen.service';
import { SettingsStoresService } from '../../settings/editors/settings-stores.service';
import type { Company } from '../../../../simulator/cloud/company.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import type { FormValues } from './form.model';
import { FormState } from './form-state';
import { FormsService } from './forms.service';

const numbers = signal({
  separators: separators(',', '.'),
  decimals: { discount: 2, percentage: 2, currency: 2, price: 4, quantity: 3 },
  leastPriceDecimals: 2,
});
const tills = tillsBesideSimulator();

const edit = (id: string) => (till: Till) =>
  till.get(SettingsStoresService).edit({ id, tab: SettingsSection.company });
/**
 * These helpers look the record up at each call and return the simulator's own object, so a row
 * can use the same helper to write the colleague's change and to read what stands in the end.
 */
const product = ({ tables }: Company) => tables.products.find(({ id }) => id === 1)!;
const salesman = ({ tables }: Company) => tables.salesmen.find(({ id }) => id === 1)!;
const location = ({ locations }: Company) => locations[0]!.settings;

/** Confirms the form that `open` leads to, after a colleague has done something. */
function fillIn(
  till: Till,
  open: (till: Till) => Promise<unknown>,
  typed: FormValues,
  meanwhile: () => unknown,
): Promise<void> {
  // Settles once the confirm handler is done, not when the opener returns. An error that
  // dropCancelled passes on rejects it, so a failure on the way to the form does not leave the
  // test waiting.
  return new Promise((resolve, reject) => {
    vi.spyOn(till.get(FormsService), 'open').mockImplementation(async ({ fields, sends, confirm }) => {
      const form = new FormState(signal(fields), {}, numbers);
      for (const [name, value] of Object.entries(typed)) form.edit(name, value);
      // The order matters: the form was built from the fields as they were when it opened, and the
      // colleague's change comes before the confirmation, so the form is out of date when it is
      // sent.
      meanwhile();
      await Promise.resolve(confirm!(form.getSentData(sends!), form as never)).catch(dropCancelled);
      resolve();
      return {};
    });
    open(till).catch(dropCancelled).catch(reject);
  });
}

// In each row the operator and the colleague change different parts of the same data, so neither
// change may undo the other. For the receipt, the form's pos_ticket_line1 is expected at index 1
// and the colleague writes index 2, hence the slice from 1 to 3.
it.each<
  [
    what: string,
    open: (till: Till) => Promise<unknown>,
    typed: FormValues,
    meanwhile: (company: Company) => unknown,
    stands: (company: Company) => unknown,
    both: unknown,
  ]
>([
  [
    'a price, and a product gets a description',
    (till) => till.get(ProductRecordsService).showUpdateProductModal(1),
    { description: 'Café Curto' },
    (company) => (product(company).prices[0] = 1.35),
    (company) => [product(company).description, product(company).prices[0]],
    ['Café Curto', 1.35],
  ],
  [
    'a PIN, and a salesman gets a telephone',
    (till) => till.get(SalesmenService).showUpdateSalesmanModal(1),
    { company_mobile: '912345678' },
    (company) => (salesman(company).pos_pin = '7391'),
    (company) => [salesman(company).company_mobile, salesman(company).pos_pin],
    ['912345678', '7391'],
  ],
  [
    "a line of the receipt's header, and another gets a text",
    edit('pos-ticket-lines'),
    { pos_ticket_line1: 'Aberto até às 20:00' },
    (company) => (location(company).pos_ticket_lines[2] = 'www.mare.test'),
    (company) => location(company).pos_ticket_lines.slice(1, 3),
    ['Aberto até às 20:00', 'www.mare.test'],
  ],
  [
    'a payment method, and another is taken out',
    edit('pos-payment-methods'),
    { pos_payment_methods: [1, 2, 3] },
    ({ config }) => (config.pos_payment_methods = [1, 2, 3, 4, 5]),
    ({ config }) => config.pos_payment_methods,
    [1, 2, 3, 5],
  ],
])('both changes stand when a colleague changes %s', async (_, open, typed, meanwhile, stands, both) => {
  const till = await tills.counter();
  const company = tills.control.world.company('MARE')!;
  // Since the till has signed in.
  company.config.pos_payment_methods = [1, 2, 3, 4];
  await fillIn(till, open, typed, () => meanwhile(company));
  // With the payment methods, the form takes 4 out of 1 to 4 while the colleague adds 5. Storing
  // the form's list as it stands would lose the 5; the expected 1, 2, 3, 5 keeps both the removal
  // and the addition.
  expect(stands(company)).toEqual(both);
});

describe('a form is confirmed', () => {
  const describeCoffee = (till: Till, meanwhile: () => unknown) =>
    fillIn(
      till,
      (it) => it.get(ProductRecordsService).showUpdateProductModal(1),
      { description: 'Café Curto' },
      meanwhile,
    );

  it('for a product that a colleague has deleted meanwhile: this till, too, sells it no more', async () => {
    const till = await tills.counter();
    const { tables } = tills.control.world.company('MARE')!;
    const isSold = () => till.get(Settings).terminalMobileProductsLibrary.some(({ id }) => id === 1);
    // Shows that the till did sell the product, without which the last expectation would prove
    // nothing.
    expect(isSold()).toBe(true);
    await describeCoffee(till, () => tables.products.splice(0, 1));
    expect(till.alert).toBe('Erro ao Actualizar Produto');
    // This reads the till's own library, not the simulator's table, and the library may change
    // only after the alert, so the check is repeated until it holds.
    await vi.waitFor(() => expect(isSold()).toBe(false));
  });

  it.each<
    [
      right: 'hasPermissionChangeProduct' | 'hasPermissionNewProduct',
      alert: string,
      open: (till: Till) => Promise<unknown>,
    ]
  >([
    [
      'hasPermissionChangeProduct',
      'Não tem Permissões para alterar Produtos!',
      (till) => till.get(ProductRecordsService).showUpdateProductModal(1),
    ],
    [
      'hasPermissionNewProduct',
      'Não tem Permissões para criar Novos Produtos!',
      (till) => till.get(ProductRecordsService).showAddProductModal(),
    ],
  ])('by somebody who has lost %s meanwhile: nothing is sent', async (right, alert, open) => {
    const till = await tills.counter();
    const may = vi.spyOn(till.get(PermissionsService), right);
    // Not awaited yet, as the confirmation may stay open until the alert is answered below. The
    // right is withdrawn only once the form is filled in, so opening it still went by the till's
    // real permissions.
    const confirmed = fillIn(till, open, { description: 'Café Curto' }, () => may.mockReturnValue(false));
    await vi.waitFor(() => expect(till.alert).toBe(alert));
    till.answer();
    await confirmed;
    // Only POST requests count, so reading products does not disturb the check.
    expect(tills.control.requests('product').filter(({ method }) => method === 'POST')).toEqual([]);
  });
});
