/*
 * Types tax numbers at a till that runs beside the simulator, and compares the sale on the screen
 * with the one in the store. Delayed answers of the simulator leave time for the operator to go on
 * before the search for customers has ended. `typeNumber` plays the screen: it holds the current
 * sale in a variable and replaces it after each change.
 */
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay } from '../../core/utils';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SaleCustomersService } from './sale-customers.service';

const tills = tillsBesideSimulator();
const TYPED = '123456789';

/** Types a number for the sale of a screen, and gives the sale as it stands there when all is over. */
async function typeNumber(till: Till, sale: PosSale, number: string): Promise<PosSale> {
  let shown = sale;
  // Each action starts from the sale that the one before has left, so a known customer is put on
  // the sale that already has the number.
  const change = async (action: (sale: PosSale) => Promise<PosSale>) => void (shown = await action(shown));
  await till.get(SaleCustomersService).takeFiscalNumber({ sale: () => shown, change }, number);
  return shown;
}

it('keeps the tax number that was typed when the operator goes on without waiting for the customers', async () => {
  const till = await tills.counter();
  const sale = (await till.get(SaleService).newPosSale({ save: true }))!;
  await till.get(NetworkService).checkNetworkStatus();
  // Customers were added elsewhere since.
  till.get(UserRecordStore).merge({ last_customer_id: 1 });
  // Far longer than the 5000 ms allowed below: the test can't pass by waiting for this answer.
  tills.control.delay('info', 20_000);
  const begunAt = Date.now();
  // Not awaited yet, because the alert has to be answered while it runs.
  const changed = typeNumber(till, sale, TYPED);
  await vi.waitFor(() => expect(till.alert).toBe('Lista de Clientes por Sincronizar!'));
  till.answer();
  await delay(1000);
  till.get(LoadersService).indicator.dismiss();

  // At once: the next touch may be the one that pays.
  expect((await changed).party_fiscal_number).toBe(TYPED);
  // The clock has run since before the typing, so the pause of 1000 ms counts too and leaves about
  // four seconds for the rest.
  expect(Date.now() - begunAt).toBeLessThan(5000);
  const stored = await till.get(SaleStorageService).getPosSale(sale);
  expect(stored).toMatchObject({ party_name: 'Consumidor Final', party_fiscal_number: TYPED });
});

describe('a known customer’s tax number', () => {
  const fiscal_number = '503456128';

  it.each([
    ['is on the sale at once, and he is offered to who waits', false],
    ['keeps nobody waiting: the next touch counts, and nothing comes up over what it has begun', true],
  ])('%s', async (_rule, goesOn) => {
    const till = await tills.counter();
    const sale = (await till.get(SaleService).newPosSale({ save: true }))!;
    await till.get(NetworkService).checkNetworkStatus();
    const { indicator } = till.get(LoadersService);
    // Keeps the search open for 2000 ms, so that the look after 500 ms falls into the middle of
    // it.
    tills.control.delay('get-last-customer', 2000);
    const changed = typeNumber(till, sale, fiscal_number);
    await delay(500);
    // Nothing may block the screen at this point, while the number is already stored under the
    // final customer.
    expect(indicator.busy()).toBeNull();
    const stored = await till.get(SaleStorageService).getPosSale(sale);
    expect(stored).toMatchObject({ party_name: 'Consumidor Final', party_fiscal_number: fiscal_number });
    if (goesOn) {
      indicator.goOn();
      await changed;
      // Outlasts the 2000 ms of delay, so an offer that came late would be seen.
      await delay(5000);
      return expect(till.alert).toBeUndefined();
    }
    await vi.waitFor(() => expect(till.alert).toBe('Cliente com NIF Encontrado!'));
    till.answer();
    // Another name shows that the second change has replaced the final customer.
    expect((await changed).party_name).not.toBe('Consumidor Final');
  });
});
