import type { Provider } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { PosBillingSystem } from '../../core/enums/session';
import { LoadersService } from '../../core/overlays/loaders.service';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { salePage } from '../layouts/sale-page';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { SaleChangesService } from './sale-changes.service';
import { SaleLeavingService } from './sale-leaving.service';
import { SaleOpeningService } from './sale-opening.service';

const tills = tillsBesideSimulator();
const page = salePage('normal') as Provider[];

/** Two tills of a shop without tables, which share their sales. Both have the sale number 1. */
async function twoTills(record = {}): Promise<[Till, Till]> {
  tills.control.change({
    company: 'FAROIS',
    config: { pos_billing_system: PosBillingSystem.sales, app_ask_session_till_open_value: false },
    record: {
      config_system__pos_use_salesman_authentication: false,
      terminal__pos_default_sale: 0,
      ...record,
    },
  });
  return [await tills.reception(page), await tills.terrace(page)];
}
const start = (till: Till) => till.get(SaleOpeningService).start();
const numberAt = (till: Till) => till.get(OpenSale).sale()?.number;
async function sell(till: Till, code: string): Promise<void> {
  await till
    .get(SaleChangesService)
    .change((sale) => till.get(SaleDetailsService).addPosSaleDetail(sale, aLine({ code })));
}
const soldAt = (till: Till) =>
  till
    .get(OpenSale)
    .sale()
    ?.details.map(({ code }) => code);

it('opens the next free number while another till sells under its own, and comes back to it', async () => {
  const [first, second] = await twoTills();
  await start(first);
  await sell(first, 'TEA');
  await start(second);
  await sell(second, 'WINE');
  expect([numberAt(first), numberAt(second)]).toEqual([1, 2]);

  // Home and back, also when the own number has become free meanwhile.
  for (const till of [first, second]) {
    await till.get(SaleLeavingService).leaveSale();
    await start(till);
  }
  expect([soldAt(first), soldAt(second)]).toEqual([['TEA'], ['WINE']]);
  await first.get(SaleStorageService).removePosSale(first.get(OpenSale).sale()!);
  await second.get(SaleLeavingService).leaveSale();
  await start(second);
  expect(soldAt(second)).toEqual(['WINE']);
});

it('leaves the sale of a till that is gone for good in reach, also where there are only two keys for sales', async () => {
  const [first, second] = await twoTills({ terminal__pos_use_lite_version: true });
  await start(first);
  await sell(first, 'TEA');
  first.power.cut();
  await start(second);
  await sell(second, 'WINE');
  const choose = vi.spyOn(second.get(SelectorsService), 'openSelectOptionModal');
  choose.mockImplementation(async (options) => options.find(({ text }) => text?.startsWith('Venda 1:'))!.id!);
  await second.get(SalePageActionsService).onSaleActionClick('select-billing-1');
  expect(soldAt(second)).toEqual(['TEA']);
  await sell(second, 'COFFEE');
  expect(soldAt(second)).toEqual(['TEA', 'COFFEE']);
  expect(second.alert).toBeUndefined();
});

it.each([
  ['nobody has sold anything yet', false],
  ['a sale stands there that nobody holds', true],
])('gives two tills that start at the same moment a sale each, where %s', async (_where, isLeft) => {
  const both = await twoTills();
  const [first] = both;
  if (isLeft) {
    await start(first);
    await sell(first, 'TEA');
    await first.get(SaleLocksService).releasePosSale(first.get(OpenSale).sale()!);
    first.get(OpenSale).clearSale();
  }
  await Promise.all(both.map(start));
  // One may read that the other was quicker.
  for (const till of both) while (till.alert) till.answer();
  await vi.waitFor(() => expect(both.map(numberAt).toSorted()).toEqual([1, 2]));
  const [one, other] = both.map(soldAt);
  expect([...one!, ...other!]).toEqual(isLeft ? ['TEA'] : []);
  expect(both.some((till) => till.get(LoadersService).isErrorVisible)).toBe(false);
});
