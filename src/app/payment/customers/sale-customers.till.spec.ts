import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay } from '../../core/utils';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SaleCustomersService } from './sale-customers.service';

const tills = tillsBesideSimulator();
const TYPED = '123456789';

it('keeps the tax number that was typed when the operator goes on without waiting for the customers', async () => {
  const till = await tills.counter();
  const sale = (await till.get(SaleService).newPosSale({ save: true }))!;
  await till.get(NetworkService).checkNetworkStatus();
  // Customers were added elsewhere since.
  till.get(UserRecordStore).merge({ last_customer_id: 1 });
  tills.control.delay('info', 20_000);
  const begunAt = Date.now();
  const changed = till.get(SaleCustomersService).setFiscalNumberModal(sale, TYPED);
  await vi.waitFor(() => expect(till.alert).toBe('Lista de Clientes por Sincronizar!'));
  till.answer();
  await delay(1000);
  till.get(LoadersService).indicator.dismiss();

  // At once: the next touch may be the one that pays.
  expect((await changed).party_fiscal_number).toBe(TYPED);
  expect(Date.now() - begunAt).toBeLessThan(5000);
  const stored = await till.get(SaleStorageService).getPosSale(sale);
  expect(stored).toMatchObject({ party_name: 'Consumidor Final', party_fiscal_number: TYPED });
});
