/*
 * Plays two tills against a simulated master station, where a paid part or a transfer cannot be
 * completed at once because the table is locked or its saving is refused. Each test brings about
 * that half-done state, checks what the operators read, then lifts the obstacle and waits for the
 * rest to happen. The outcome is judged at the station, by the sales it still holds, the documents
 * it issued and the papers it printed. An alert is answered before the test goes on to the next
 * step.
 */
import { SaleAction } from '../../core/enums';
import { NetworkService } from '../../core/platform/network.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { Closing } from '../../payment/closing/closing';
import { FinalizeService } from '../../payment/closing/finalize.service';
import { PaymentService } from '../../payment/payment.service';
import { SaleDetailsService } from '../lines/sale-details.service';
import { SalePrintsService } from '../printing/sale-prints.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { SaleStorageService } from '../store/sale-storage.service';
import { LineTransfersService } from './line-transfers.service';
import { SaleRestService } from './sale-rest.service';
import { aLine, aPayment } from '../../../testing/a-sale';
import { Refusal } from '../../../../simulator/answer.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { waiter } from '../../../../simulator/tills/waiter.ts';

/*
 * What one terminal has still to do at a table, while a colleague serves there: he is not to notice it, and nobody is to
 * pay twice.
 */

const tills = tillsBesideSimulator();
/**
 * Whenever lines are to be divided, this waiter takes the first one: from a table with CAFE and
 * SOPA the part is the CAFE, at 0.9.
 */
const operator = waiter({ divides: () => 'part', takes: ({ sale }) => [sale.details[0]!] });

async function sitDown(): Promise<{ till: Till; colleague: Till }> {
  const [till, colleague] = [await tills.terrace(operator), await tills.reception(operator)];
  // Both tills take the network as up, so the outcome hangs on locks and refusals alone.
  for (const who of [till, colleague]) {
    vi.spyOn(who.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
    vi.spyOn(who.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  }
  return { till, colleague };
}

/**
 * The table is stored empty first and gets its lines in a second change, so the sale that is
 * returned is the one that this change gave back.
 */
async function serve(till: Till, number: number, ...codes: string[]): Promise<PosSale> {
  const table = till.get(Settings).getRestTable(String(number));
  const empty = await till.get(SaleService).newPosSale({ table, save: true, skipSeats: true });
  const details = codes.map((code) => aLine({ code, line_unit_value: PRICES[code] }));
  return till.get(SaleService).changePosSale(empty!, (newest) => ({ ...newest, details }));
}
const PRICES: Record<string, number> = { CAFE: 0.9, SOPA: 2.2, GALAO: 1.5 };

/**
 * Read by guid each time: a copy held by a test does not know what another till has saved since.
 */
const stored = async (till: Till, { guid }: PosSale) =>
  (await till.get(SaleStorageService).getPosSale(guid))!;
const addCoffee = (till: Till, sale: PosSale) =>
  till.get(SaleDetailsService).addPosSaleDetail(sale, aLine({ code: 'GALAO', line_unit_value: 1.5 }));

/**
 * Tables as the station has them, with a part under its own partial number. Sales without lines
 * are left out, and sorting makes the result independent of the order in which they are stored.
 */
const tables = () =>
  Object.values(tills.control.station().sales.all())
    .filter(({ details }) => details.length)
    .map(
      ({ number, partial_number = '', details }) =>
        `${number}${partial_number}: ${details.map(({ code }) => code).join()}`,
    )
    .sort();
/**
 * Totals of the documents whose guid some till sent as a new sale, which leaves out those that the
 * simulated company has from elsewhere. Lines charged twice under two guids would show as one more
 * total.
 */
const paid = () => {
  const sent = tills.control.requests('sale/new').map(({ body }) => (body as PosSale).guid);
  const { documents } = tills.control.world.company('FAROIS')!.tables;
  return documents.filter(({ guid }) => sent.includes(guid)).map(({ total }) => total);
};

describe('a part that is paid while a colleague serves the table', () => {
  // The order matters: the part is set aside first, then the colleague locks the table, and only
  // then is the part paid. The payment succeeds, but its lines cannot come off a table that he
  // holds. His copy, with a GALAO added, is returned still locked.
  const servedMeanwhile = async () => {
    const { till, colleague } = await sitDown();
    const sale = await serve(till, 3, 'CAFE', 'SOPA');
    const part = await till.get(SaleRestService).partialSale(sale);
    const held = await colleague.get(SaleLocksService).acquirePosSale(await stored(colleague, sale));
    const outcome = await till.get(PaymentService).openPayment(part);
    if (outcome.is === 'finalized') await outcome.seen;
    expect(till.alert).toBe('Artigos Pagos Continuam na Conta!');
    till.answer();
    return { till, colleague, open: await addCoffee(colleague, held) };
  };

  it('leaves it when he does', async () => {
    const { till, colleague, open } = await servedMeanwhile();
    // The paid CAFE stands in both places until the table is free.
    expect(tables()).toEqual(['3(Parcial): CAFE', '3: CAFE,SOPA,GALAO']);
    await colleague.get(SaleLocksService).releasePosSale(open);
    // Nobody calls for the unfinished work here: the release alone has to set it going, hence the
    // waiting.
    await vi.waitFor(() => expect(tables()).toEqual(['3: SOPA,GALAO']));
    expect([till.alert, colleague.alert]).toEqual(['Artigos Pagos Retirados da Conta!', undefined]);
  });

  it('is not charged again when he has the whole table pay', async () => {
    const { colleague, open } = await servedMeanwhile();
    // With the station refusing, the till cannot tell whether a part is pending, so the payment
    // ends as cancelled instead of charging the whole table.
    tills.control.refuse('agent/pos_sales', 500, {}, 1);
    expect(await colleague.get(PaymentService).paySale(open)).toEqual({ is: 'cancelled' });
    expect(colleague.alert).toBe('Erro ao Verificar Mesa');
    colleague.answer();
    // Not awaited yet: the payment goes on only after its alert is answered.
    const closed = colleague.get(PaymentService).paySale(open);
    await vi.waitFor(() => expect(colleague.alert).toBe('Falta Terminar um Pagamento Parcial!'));
    colleague.answer();
    expect(await closed).toMatchObject({ is: 'finalized' });
    await vi.waitFor(() => expect(tables()).toEqual(['3: SOPA,GALAO']));
    // Finishing the part issued no second document for the CAFE.
    expect(paid()).toEqual([0.9]);
    // The table has to be read again, as `open` still contains the CAFE. What remains is 2.2 + 1.5
    // = 3.7.
    await colleague.get(PaymentService).paySale(await stored(colleague, open));
    await vi.waitFor(() => expect(tables()).toEqual([]));
    expect(paid()).toEqual([0.9, 3.7]);
  });

  it('gets no second paper where he closes it, too', async () => {
    const { till, colleague } = await sitDown();
    const sale = await serve(till, 3, 'CAFE', 'SOPA');
    const part = await till.get(SaleRestService).partialSale(sale);
    const open = await colleague.get(SaleLocksService).acquirePosSale(await stored(colleague, sale));
    const inCash = { ...part, payments: [aPayment({ amount_received_currency: part.total_amount })] };
    const options = till.get(SalePrintsService).getPrintData();
    await till.get(FinalizeService).finalizeSale(new Closing(), inCash, { print: true, options });
    await vi.waitFor(() => expect(till.alert).toBe('Artigos Pagos Continuam na Conta!'));
    const closed = colleague.get(PaymentService).paySale(open);
    await vi.waitFor(() => expect(colleague.alert).toBe('Falta Terminar um Pagamento Parcial!'));
    colleague.answer();
    // What was closed is the part, known by its guid, and not the table.
    expect(await closed).toMatchObject({ is: 'finalized', sale: { guid: part.guid } });
    // A second paper would come late if at all, so a check that passes at the first one would
    // prove nothing. All stations are counted, wherever it might be printed.
    await delay(1000);
    expect(tills.control.stations.flatMap((station) => station.papers())).toHaveLength(1);
  });
});

it('dishes leave a table that a colleague has opened since when he leaves it, too', async () => {
  const { till, colleague } = await sitDown();
  const [origin, target] = [await serve(till, 3, 'CAFE', 'SOPA'), await serve(till, 5, 'GALAO')];
  const { sales } = tills.control.station();
  const save = sales.save.bind(sales);
  let open = origin;
  // A transfer writes to the receiving table first. Right behind its first save the origin is
  // stored as locked by the colleague, so the lines stand on table 5 and cannot be taken off table
  // 3.
  vi.spyOn(sales, 'save').mockImplementationOnce((...body) => {
    const stamp = save(...body);
    const key = Object.keys(sales.all()).find((one) => one.endsWith(origin.guid))!;
    // In this very moment.
    const { terminalId: updated_terminal_id } = colleague.get(Settings);
    const updated = save(key, { ...origin, is_locked: true, updated_terminal_id }, new Date());
    // The colleague's copy carries the stamp of that save, to agree with what the station holds
    // when he goes on from it.
    open = { ...origin, is_locked: true, updated_terminal_id, updated };
    return stamp;
  });
  const moved = till.get(LineTransfersService).move([origin.details[0]!], origin, target);
  // It rejects although the CAFE has already reached table 5: for the caller the move is not done
  // until the origin has let go.
  await expect(moved).rejects.toThrow();
  expect(till.alert).toBe('Transferência de Mesa por Concluir!');
  till.answer();
  open = await addCoffee(colleague, open);
  await colleague.get(SaleLocksService).releasePosSale(open);
  await vi.waitFor(() => expect(tables()).toEqual(['3: SOPA,GALAO', '5: GALAO,CAFE']));
  expect([till.alert, colleague.alert]).toEqual(['Transferência de Mesa Concluída!', undefined]);
});

it('a part that could not leave its table yet is not charged again at the same till', async () => {
  const { till } = await sitDown();
  const sale = await serve(till, 3, 'CAFE', 'SOPA');
  const part = await till.get(SaleRestService).partialSale(sale);
  const { sales } = tills.control.station();
  const save = sales.save.bind(sales);
  // Only the step that takes paid lines off the table is refused; other saves pass, so the payment
  // itself goes through.
  const refusing = vi.spyOn(sales, 'save').mockImplementation((key, body, now) => {
    if (body.log_action === SaleAction.apply_partial) throw new Refusal(500);
    return save(key, body, now);
  });
  const outcome = await till.get(PaymentService).openPayment(part);
  if (outcome.is === 'finalized') await outcome.seen;
  expect(till.alert).toBe('Artigos Pagos Continuam na Conta!');
  till.answer();
  const pay = async () => till.get(PaymentService).paySale(await stored(till, sale));
  // While the CAFE cannot leave, paying the table is cancelled, since its stored sale still lists
  // it.
  expect(await pay()).toEqual({ is: 'cancelled' });
  expect(till.alert).toBe('Artigos Pagos Continuam na Conta!');
  till.answer();

  refusing.mockRestore();
  // Now the CAFE comes off first, and just the SOPA is charged: 2.2, not 3.1.
  await pay();
  await vi.waitFor(() => expect(tables()).toEqual([]));
  expect(paid()).toEqual([0.9, 2.2]);
});
