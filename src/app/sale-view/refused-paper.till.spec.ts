/*
 * Runs the reprint and the cash drawer against the simulator with its printers switched off, and
 * checks that the operator is told of the failure and of nothing else. Each row names the key, the
 * expected alert and the call behind it.
 */
import { LoadersService } from '../core/overlays/loaders.service';
import type { PosSale } from '../core/records/sale.model';
import { aLine, aTableSale } from '../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { ReprintService } from './line-changes/reprint.service';
import { OpenSale } from './open-sale/open-sale';
import { SalePeripheralsService } from './open-sale/sale-peripherals.service';

const tills = tillsBesideSimulator();
const soup = aLine({ order: true, order_printer_type: 'cozinha' });
const sale: PosSale = aTableSale({ details: [soup], table_zone: 1 });
/**
 * The sale comes from this plain object, so no sale has to be opened on the till first.
 */
const open = { provide: OpenSale, useValue: { sale: () => sale, canOpenDrawer: () => true } };

it.each<{ key: string; alert: string; touch: (till: Till) => Promise<void> }>([
  {
    key: 'Reimprimir',
    alert: 'Pedidos por Imprimir!',
    touch: (till) => till.get(ReprintService).onDetailOrderReprint(soup),
  },
  {
    key: 'Gaveta',
    alert: 'Erro ao Abrir Gaveta',
    touch: (till) => till.get(SalePeripheralsService).openCashDrawer(),
  },
])('says after "$key" that the printer is off, and nothing of a success', async ({ alert, touch }) => {
  const till = await tills.reception([open, ReprintService, SalePeripheralsService]);
  // Both go off once the till is up, so the failure arises at the touch and not at the start.
  for (const name of ['Impressora da Cozinha', 'Impressora do Balcão'])
    tills.control.switchPrinter(name, false);
  await touch(till);
  expect(till.alert).toBe(alert);
  // A toast beside the alert would tell of a success that never was.
  expect(till.get(LoadersService).toast()).toBeNull();
});
