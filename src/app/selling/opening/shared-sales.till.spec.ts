/*
 * Brings up two tills that share one simulated master station and checks that no sale is lost,
 * doubled or mixed up between them. `twoTills` sets up the shop and both terminals, then a test
 * starts a till, sells on it and reads back the number or the codes of the sale on its page. The
 * tills meet at the station, so the order of the awaited steps decides who comes first. Where a
 * step stops at a question, its promise is kept aside until the alert has been answered.
 */
import type { Provider } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { SaleAction } from '../../core/enums/sale';
import { PosBillingSystem } from '../../core/enums/session';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { delay } from '../../core/utils/browser';
import { ClosingChecksService } from '../../payment/closing/closing-checks.service';
import { PaymentService } from '../../payment/payment.service';
import { LibraryService } from '../../sale/library/library.service';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { AddProductService } from '../../sale-view/adding/add-product.service';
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
  // The change comes before the tills are brought up, so that both start with it. `record` is
  // spread last, which lets a test add to these defaults or override them.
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
  // Number 1 is taken by the first till's sale, so `find` passes null to `begin` instead of 1, and
  // the new sale gets 2.
  await start(second);
  await sell(second, 'WINE');
  expect([numberAt(first), numberAt(second)]).toEqual([1, 2]);

  // Home and back, also when the own number has become free meanwhile.
  for (const till of [first, second]) {
    await till.get(SaleLeavingService).leaveSale();
    await start(till);
  }
  expect([soldAt(first), soldAt(second)]).toEqual([['TEA'], ['WINE']]);
  // Number 1 is free from here on. The second till must still go on with its WINE under 2 rather
  // than begin an empty sale under 1.
  await first.get(SaleStorageService).removePosSale(first.get(OpenSale).sale()!);
  await second.get(SaleLeavingService).leaveSale();
  await start(second);
  expect(soldAt(second)).toEqual(['WINE']);
});

it('leaves the sale of a till that is gone for good in reach, also where there are only two keys for sales', async () => {
  const [first, second] = await twoTills({ terminal__pos_use_lite_version: true });
  await start(first);
  await sell(first, 'TEA');
  // The till goes without leaving its sale, which stays at the station as one saved by another
  // terminal.
  first.power.cut();
  await start(second);
  await sell(second, 'WINE');
  const choose = vi.spyOn(second.get(SelectorsService), 'openSelectOptionModal');
  choose.mockImplementation(async (options) => options.find(({ text }) => text?.startsWith('Venda 1:'))!.id!);
  // `forceTableNumber` starts at 1, so this press already counts as the second one: `openNumber`
  // finds a sale of another till and offers the list.
  await second.get(SalePageActionsService).onSaleActionClick('select-billing-1');
  expect(soldAt(second)).toEqual(['TEA']);
  await sell(second, 'COFFEE');
  expect(soldAt(second)).toEqual(['TEA', 'COFFEE']);
  expect(second.alert).toBeUndefined();
});

it('cancels the sale of a customer who has come over from another till, and leaves it there after a mere look', async () => {
  const [first, second] = await twoTills();
  await start(first);
  await sell(first, 'TEA');
  await start(second);
  const act = second.get(SalePageActionsService);
  const choose = vi.spyOn(second.get(SelectorsService), 'openSelectOptionModal');
  // The mocked choice serves one call, so each `open` has to name its own option by the start of
  // its text.
  const open = async (sale: string) => {
    choose.mockImplementationOnce(async (options) => options.find(({ text }) => text?.startsWith(sale))!.id!);
    await act.onSaleActionClick('select-billing');
  };
  await open('Venda 1:');
  expect(soldAt(second)).toEqual(['TEA']);
  await open('Nova Venda');
  // The first till sells on without an alert, which shows that the look from the other one has
  // left the sale usable here.
  await sell(first, 'COFFEE');
  expect([first.alert, soldAt(first)]).toEqual([undefined, ['TEA', 'COFFEE']]);

  await open('Venda 1:');
  // Not awaited yet: the action stands still until the question has been answered below.
  const cancelled = act.onSaleActionClick('cancel-sale');
  await vi.waitFor(() => expect(second.alert).toBe('Confirma Cancelar Venda?'));
  second.answer();
  await cancelled;
  expect(second.alert).toBeUndefined();
  expect(await second.get(SaleStorageService).countActivePosSales()).toBe(0);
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
    // Released and taken off the page, the sale stays stored with its TEA, and both tills may go
    // for it.
    await first.get(SaleLocksService).releasePosSale(first.get(OpenSale).sale()!);
    first.get(OpenSale).clearSale();
  }
  await Promise.all(both.map(start));
  // One may read that the other was quicker.
  for (const till of both) while (till.alert) till.answer();
  // Either till may win number 1, hence the sorting. A till without a sale gives undefined, which
  // sorts last and keeps the wait going.
  await vi.waitFor(() => expect(both.map(numberAt).toSorted()).toEqual([1, 2]));
  const [one, other] = both.map(soldAt);
  // Joined, the two sales hold TEA exactly once: it was neither lost nor opened at both tills.
  expect([...one!, ...other!]).toEqual(isLeft ? ['TEA'] : []);
  expect(both.some((till) => till.get(LoadersService).isErrorVisible)).toBe(false);
});

it('sells all that is scanned while the next sale is being opened, however slow the master station', async () => {
  const [, till] = await twoTills();
  await start(till);
  await sell(till, 'TEA');
  const paid = till.get(OpenSale).sale()!;
  // The mocked payment below removes nothing, so the paid sale is taken from the station here.
  await till.get(SaleStorageService).removePosSale(paid, SaleAction.set_id);
  tills.control.delay('agent/', 800);
  vi.spyOn(till.get(PaymentService), 'paySale').mockResolvedValue({
    is: 'finalized',
    sale: paid,
    seen: delay(2000).then(() => []),
  });
  const next = till.get(SalePageActionsService).onSaleActionClick('finalize-sale');
  // Scanning begins once the paid sale is off the page. The scans start at 0, 300, 600, 900 and
  // 1200, against a delay of 800 for the station.
  await vi.waitFor(() => expect(till.get(OpenSale).sale()).toBeNull());
  const scans = ['CAFE', 'GALAO', 'CAFE', 'GALAO', 'CAFE'].map(async (code, at) => {
    await delay(300 * at);
    const product = till.get(LibraryService).getProductLibrary(code);
    await till.get(AddProductService).onTouchProductClick({ code, product });
  });
  await Promise.all([next, ...scans]);
  expect(
    till
      .get(OpenSale)
      .sale()
      ?.details.map(({ code, base_qty }) => `${base_qty} ${code}`),
  ).toEqual(['3 CAFE', '2 GALAO']);
});

it('closes no sale without what was scanned just as it was to be paid: nobody would see where it stayed', async () => {
  const [till] = await twoTills();
  vi.spyOn(till.get(Dialogs), 'open').mockReturnValue({ close: async () => undefined } as never);
  await start(till);
  await sell(till, 'CAFE');
  // The product's answer takes ten times as long as the other delayed requests, so it arrives
  // while the payment is already under way.
  tills.control.delay('product/info', 3000);
  tills.control.delay('agent/', 300);
  const checked = vi.spyOn(till.get(ClosingChecksService), 'check');
  const paid = till.get(SalePageActionsService).onSaleActionClick('finalize-sale-with-cash');
  await vi.waitFor(() => expect(checked).toHaveBeenCalled());
  // No `product` is handed over here, unlike in the test above, so it has to be fetched first.
  await till.get(AddProductService).onTouchProductClick({ code: 'GALAO' });
  await vi.waitFor(() => expect(till.alert).toBe('A Venda Foi Alterada!'));
  await paid;
  // No request for a new document went out, and the late GALAO stands in the sale that is still on
  // the page.
  expect([soldAt(till), tills.control.requests('sale/new')]).toEqual([['CAFE', 'GALAO'], []]);
});
