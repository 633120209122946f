import type { Provider } from '@angular/core';
import { StatusService } from '../../components/status/status.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { LibraryService } from '../../sale/library/library.service';
import { NextSale } from '../../sale/next-sale';
import { SaleService } from '../../sale/sale.service';
import { AddProductService } from '../../sale-view/adding/add-product.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { salePage } from '../layouts/sale-page';
import { SaleOpeningService } from './sale-opening.service';

const tills = tillsBesideSimulator();
const page = (layout: Parameters<typeof salePage>[0]) => salePage(layout) as Provider[];

beforeEach(() =>
  tills.control.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } }),
);

const stored = () => Object.values(tills.control.station().sales.all()) as PosSale[];
const touch = (till: Till, code: string) =>
  till
    .get(AddProductService)
    .onTouchProductClick({ code, product: till.get(LibraryService).getProductLibrary(code) });
const openTable = (till: Till, number = 3) =>
  till.get(SaleService).newPosSale({ table: till.get(Settings).getRestTable(String(number)), save: true });

async function start(till: Till): Promise<void> {
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  await till.get(SaleOpeningService).start();
}

it("orders what a waiter's phone adds to the sale that it has just duplicated", async () => {
  const till = await tills.terrace(page('waiter'));
  vi.spyOn(till.get(Settings), 'terminalPosUseLayoutOrdersOffline', 'get').mockReturnValue(true);
  const { number } = (await openTable(till))!;
  till.get(NextSale).number.set(number);
  vi.spyOn(till.get(StatusService), 'open').mockReturnValue({
    show: vi.fn(),
    close: async () => undefined,
  } as never);
  await start(till);
  await touch(till, 'CAFE');
  await till.get(SalePageActionsService).onSaleActionClick('order-details');
  expect(till.alert).toBeUndefined();
  expect(stored()).toMatchObject([{ details: [{ code: 'CAFE', order: true }] }]);
});
