/*
 * Checks that a customer's answers are merged into the stored sale, that they are dropped once the
 * request is withdrawn, and that wrong PINs cost more and more time. The first two tests each
 * start from a sale stored with a request id and then change it behind the back of the copy they
 * hold.
 */
import { DigitalTableConsultStatus } from '../../core/enums/sale';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { answersOf, pauseAfter } from './bill-request.rules';
import { BillRequestsService } from './bill-requests.service';
import { SaleTableConsultsService } from './sale-table-consults.service';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

async function requestAt(till: Till) {
  const sale = (await till.get(SaleService).newPosSale({ save: true }))!;
  return till.get(SaleService).changePosSale(sale, (newest) => ({ ...newest, digital_table_consult_id: 5 }));
}

it('stores what a customer answers beside what others have changed since he got his bill', async () => {
  const till = await tills.counter();
  const request = await requestAt(till);
  // From here on request is out of date on purpose: it lacks the header that the stored sale has.
  await till.get(SaleService).changePosSale(request, (newest) => ({ ...newest, header_text: 'Pronto' }));

  const requests = till.get(BillRequestsService);
  await requests.setStatus(request, DigitalTableConsultStatus.accepted);
  const answers = { ...answersOf(request, null), digital_table_consult_customer_nif: '123456789' };
  await requests.finishDigitalTableConsult(request, answers);
  expect(await till.get(SaleStorageService).getPosSale(request)).toMatchObject({
    header_text: 'Pronto',
    digital_table_consult_status: 'accepted',
    digital_table_consult_customer_nif: '123456789',
    digital_table_consult_id: null,
  });
});

it('stores nothing more once a waiter has taken the request back', async () => {
  const till = await tills.counter();
  const request = await requestAt(till);
  // Clears the request, so the answer below no longer matches an open one.
  await till.get(SaleTableConsultsService).resetDigitalTableConsult(request);
  const answered = till.get(BillRequestsService).setStatus(request, DigitalTableConsultStatus.accepted);
  expect(await answered).toBeNull();
});

it('has whoever guesses the PIN wait longer each time, but not for ever', () => {
  // The third failure costs 5000 ms and the fifth 5000 * 4 = 20,000; the hundredth stops at the
  // limit.
  expect([1, 2, 3, 4, 5, 100].map(pauseAfter)).toEqual([0, 0, 5000, 10_000, 20_000, 300_000]);
});
