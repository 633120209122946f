/*
 * Runs the counter's sale page against the simulator and checks what ends up in the open sale, in
 * the alerts and on the customer display. Settings and rights are changed through `tills.control`
 * before `counter()` builds and starts the till; then products and action keys are touched through
 * the till's own services and `OpenSale` is read. Spies stand in for scale, pickers, numpad and
 * payment where a test needs a certain answer or delay. A refusal stays pending until its alert is
 * answered, so those tests keep the promise, wait for the title, answer, and await the end last.
 */
import type { Provider } from '@angular/core';
import { NumpadService } from '../components/numpad/numpad.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { dropCancelled } from '../core/cancelled';
import type { LibraryProduct, ProductInfo } from '../core/records/product.model';
import { delay } from '../core/utils/browser';
import { DevicesService } from '../devices/devices.service';
import { PaymentService } from '../payment/payment.service';
import { FinalizeService } from '../payment/closing/finalize.service';
import { LibraryService } from '../sale/library/library.service';
import { SaleService } from '../sale/sale.service';
import { SalePickersService } from '../sale/pickers/sale-pickers.service';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { AddProductService } from '../sale-view/adding/add-product.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { SalePageActionsService } from './actions/sale-page-actions.service';
import { salePage } from './layouts/sale-page';
import { SaleChangesService } from './opening/sale-changes.service';
import { SaleOpeningService } from './opening/sale-opening.service';
import { PERMISSIONS } from '../../../simulator/data/rights.ts';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

// `counter()` awaits the opening and answers no question on the way, so this setting is off before
// each test.
beforeEach(() => tills.control.change({ config: { app_ask_session_till_open_value: false } }));

/**
 * Resolves only after `start()` has ended, so the tests touch products on a page that is already
 * open.
 */
async function counter(): Promise<Till> {
  const till = await tills.counter(salePage('normal') as Provider[]);
  await till.get(SaleOpeningService).start();
  return till;
}
/**
 * Lays the changes over a copy of the library's CAFE, so one test's serial numbers or price don't
 * stay in the library's record for later touches.
 */
const touch = (till: Till, change: Partial<LibraryProduct & ProductInfo> = {}, base_qty = 1) => {
  const product = { ...till.get(LibraryService).getProductLibrary('CAFE')!, ...change };
  return till.get(AddProductService).onTouchProductClick({ code: 'CAFE', product, base_qty });
};
/**
 * Gives one quantity per line in the order of the lines. Without an open sale it is undefined,
 * which `toEqual([])` does not accept, so an empty sale and a missing one are told apart.
 */
const units = (till: Till) =>
  till
    .get(OpenSale)
    .sale()
    ?.details.map(({ base_qty }) => base_qty);

it('sells at the price itself, not at its text, which is rounded for the eye', async () => {
  const till = await counter();
  // 1000 units at the raw 0.015 make 15; reckoned from the text 0,02 they would make 20.
  await touch(till, { unit_price_tax_inc: '0,02 €', unit_price_tax_inc_raw: 0.015 }, 1000);
  expect(till.get(OpenSale).sale()?.total_amount).toBe(15);
});

it('sells each serial number once, one unit at a time', async () => {
  const till = await counter();
  const telephone = { use_serial_number: true };
  const picker = vi.spyOn(till.get(SalePickersService), 'pickerSerialNumbers');
  // The picker gives 77 each time, so the second touch meets a number that the first has already
  // put in the sale.
  picker.mockResolvedValue({ value: '77', text: '77', price: 0 });
  await touch(till, telephone);

  const actions = till.get(SalePageActionsService);
  // The attempts are functions, not promises, so that each starts only after the alert of the one
  // before has been answered. They cover the same number again, two units in one touch, and the
  // key that raises the quantity.
  for (const [refused, title] of [
    [() => touch(till, telephone), 'Nº de Série Já Lançado!'],
    [() => touch(till, telephone, 2), 'Cada Nº de Série é uma Unidade!'],
    [() => actions.onSaleActionClick('detail-increment-qty'), 'Cada Nº de Série é uma Unidade!'],
  ] as const) {
    // Not awaited yet: the promise ends only after the answer below. The catch is attached at
    // once, so that a refusal which rejects does not fail the test.
    const ended = refused().catch(() => undefined);
    await vi.waitFor(() => expect(till.alert).toBe(title));
    till.answer();
    await ended;
  }
  // Three refusals later the line still has its single unit.
  expect(units(till)).toEqual([1]);
});

it('asks which one goes when a line sells several serial numbers', async () => {
  const till = await counter();
  // `_serial_numbers` runs parallel to `serial_numbers`: 77 belongs to A7 and 78 to A8. The
  // question shows the second list and answers with the first.
  const telephones = { use_serial_number: true, serial_numbers: ['77', '78'], _serial_numbers: ['A7', 'A8'] };
  await touch(till, telephones, 2);
  const ask = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('77');
  await till.get(SalePageActionsService).onSaleActionClick('detail-decrement-qty');
  expect(ask.mock.lastCall?.[0]).toEqual([
    { value: '77', text: 'A7' },
    { value: '78', text: 'A8' },
  ]);
  // With 77 taken away one number is left, and it moves from the lists to the single fields of the
  // line.
  expect(till.get(OpenSale).selectedLine()).toMatchObject({
    base_qty: 1,
    serial_number: '78',
    _serial_number: 'A8',
  });
});

it('asks for both when a slow scale fails while the price of another product is typed', async () => {
  tills.control.change({ record: { terminal__use_weight_scale: true, terminal__weight_scale_id: 1 } });
  const till = await counter();
  const scale = vi.spyOn(till.get(DevicesService), 'weightScale');
  // The scale gives up after 20 ms, while the numpad for the price stays open until 60 ms. The two
  // questions would overlap if the second did not wait.
  scale.mockImplementation(() => delay(20).then(() => Promise.reject(new Error('No scale'))));
  const numpad = vi.spyOn(till.get(NumpadService), 'open');
  // One-time answers go out in the order of the calls: the first opening gets the price 4, the
  // second the weight 0.5.
  numpad.mockImplementationOnce(() => delay(60).then(() => ({ line_unit_value: '4' })));
  numpad.mockResolvedValueOnce({ base_qty: '0.5' });
  await Promise.all([
    touch(till, { read_weight_from_scale: true }),
    touch(till, { unit_price_tax_inc_raw: 0 }),
  ]);
  // The product with the typed price comes first with its one unit, then the weighed one, although
  // that was touched first.
  expect(units(till)).toEqual([1, 0.5]);
});

it('charges what a slow scale has weighed, though "Pagar" was pressed before', async () => {
  tills.control.change({ record: { terminal__use_weight_scale: true, terminal__weight_scale_id: 1 } });
  const till = await counter();
  vi.spyOn(till.get(DevicesService), 'weightScale').mockImplementation(() => delay(4000).then(() => 2));
  const pay = vi.spyOn(till.get(PaymentService), 'paySale').mockResolvedValue({ is: 'cancelled' });
  // Deliberately not awaited, so that the payment key is pressed while the scale is still
  // weighing.
  void touch(till, { read_weight_from_scale: true });
  await till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
  // The scale's 2 at 0,90 each make 1.8; a payment that did not wait would lack this line.
  expect(pay.mock.lastCall?.[0].total_amount).toBe(1.8);
});

describe('when the cloud service answers after another salesman has taken over', () => {
  const late = async (product: object) => {
    const till = await counter();
    const salesmen = till.get(ActiveSalesmanService);
    salesmen.setActiveSalesman(1);
    vi.spyOn(till.get(ApiRoutesService), 'getProductInfo').mockImplementation(async () => {
      // The salesman changes inside the request, so the answer surely arrives when the other one
      // is already active.
      salesmen.setActiveSalesman(2);
      return { ...till.get(LibraryService).getProductLibrary('CAFE'), ...product } as ProductInfo;
    });
    const added = till.get(AddProductService).onTouchProductClick({ code: 'CAFE' });
    // The promise travels inside an object because an async function would otherwise wait for it
    // before returning, and the test with the alert could never give its answer.
    return { till, added: added.catch(dropCancelled) };
  };

  it('adds what the one before has scanned', async () => {
    const { till, added } = await late({});
    await added;
    expect(units(till)).toEqual([1]);
  });

  it('asks him nothing about it, but says that it is missing', async () => {
    // A product with lots would need a question, and the salesman who could answer it is no longer
    // the active one.
    const { till, added } = await late({ has_lots: true });
    await vi.waitFor(() => expect(till.alert).toBe('Produto por Lançar!'));
    till.answer();
    await added;
    expect(units(till)).toEqual([]);
  });
});

it('lets nobody without the right take back a line at the counter of a company that has a kitchen', async () => {
  // Takes this one right out and keeps the others, so the refusal can only come from its absence.
  const { pos_allow_delete_lines_before_subtotal: _, ...permissions } = PERMISSIONS.all;
  tills.control.change({ record: { permissions }, config: { pos_use_orders: true } });
  const till = await counter();
  await touch(till);
  const refused = till.get(SalePageActionsService).onSaleActionClick('detail-decrement-qty');
  await vi.waitFor(() => expect(till.alert).toBe('Não pode Editar esta Linha!'));
  till.answer();
  await refused;
  expect(units(till)).toEqual([1]);
});

it('shows the customer the total with its discount', async () => {
  tills.control.change({
    record: { terminal__use_customer_display: true, terminal__customer_display_id: 1 },
  });
  const till = await counter();
  await touch(till, {}, 10);
  // A function, because the display's second line has to be read afresh at each try of `waitFor`.
  const total = () => tills.control.station().devices.poleDisplay?.[1];
  // Ten units at 0,90 make 9,00; the discount of 10 % below brings them to 8,10.
  await vi.waitFor(() => expect(total()).toMatch(/^TOTAL: +9,00 EUR$/));
  await till
    .get(SaleChangesService)
    .change((sale) =>
      till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, global_discount1: 10 })),
    );
  await vi.waitFor(() => expect(total()).toMatch(/^TOTAL: +8,10 EUR$/));
});

it('shows the customer what he has to pay by "Pagar Dinheiro"', async () => {
  tills.control.change({
    record: { terminal__use_customer_display: true, terminal__customer_display_id: 1 },
  });
  const till = await counter();
  await touch(till);
  const shown = vi.fn<() => unknown>(() => tills.control.station().devices.poleDisplay);
  vi.spyOn(till.get(FinalizeService), 'finalizeSale').mockImplementation(async () => {
    // Checked while the sale is being finalized, since the customer has to see the amount before
    // that ends.
    await vi.waitFor(() => expect(shown()).toEqual(['TOTAL:      0,90 EUR', 'TROCO:      0,00 EUR']));
    return null;
  });
  await till.get(SalePageActionsService).onSaleActionClick('finalize-sale-with-cash');
  // The check above sits inside the replaced method; without this line the test would also pass if
  // that method were never called.
  expect(shown).toHaveBeenCalled();
});
