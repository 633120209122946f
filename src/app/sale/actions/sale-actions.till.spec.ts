/*
 * Runs sale actions on tills that talk to a simulated master station, and checks both what the
 * operator is asked and what the station holds afterwards. A test takes a till, mostly opens table
 * 3 with one soup on it, and starts an action. Actions that ask something are left pending while
 * `answering` replies to the alerts, because awaiting them first would wait for an answer that
 * nobody gives. The outcome is then read from the station's open sales and papers, from the
 * simulated company's documents, or from the rejection with `Cancelled`.
 */
import { FormsService } from '../../components/forms/forms.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { DocumentNature, DocumentStatus, SaleDocumentKind } from '../../core/enums/documents';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { DocumentActionsService } from './document-actions.service';
import { SaleActionsService } from './sale-actions.service';
import { SaleCancellationService } from './sale-cancellation.service';
import { SaleOrdersService } from '../kitchen/sale-orders.service';
import { SaleService } from '../sale.service';
import { SaleRestService } from '../tables/sale-rest.service';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
/**
 * Counts what the master station holds, not what a till shows; partial payments are stored as
 * sales too and count separately.
 */
const openSales = () => Object.keys(tills.control.station().sales.all()).length;

/**
 * Stores the empty table first and adds the soup as a second change, so the result is the
 * station's copy after that change. The line is meant for the kitchen printer, which lets the same
 * table serve the tests about orders.
 */
async function tableWithSoup(till: Till): Promise<PosSale> {
  const sales = till.get(SaleService);
  const empty = await sales.newPosSale({ table: till.get(Settings).getRestTable('3'), save: true });
  const soup = aLine({ code: 'SOUP', short_description: 'Sopa', order_printer_type: 'kitchen' });
  return (await sales.changePosSale(empty!, (newest) => ({ ...newest, details: [soup] })))!;
}

/** Answers the questions one after the other, and gives their titles. */
async function answering(till: Till, ...answers: boolean[]): Promise<string[]> {
  const titles: string[] = [];
  for (const answer of answers) {
    // An alert comes up only after the action has done some work, perhaps with the station, so
    // each answer waits for one to appear. The title has to be read before answering.
    await vi.waitFor(() => expect(till.alert).toBeDefined(), { timeout: 20_000 });
    titles.push(till.alert!);
    till.answer(answer);
  }
  return titles;
}

describe('cancelling a table', () => {
  it('tells the kitchen what it need not cook any more', async () => {
    const till = await tills.terrace();
    // The copy that comes back from sending is the one to cancel, since the cancellation looks for
    // kitchen orders in the sale itself.
    const sent = await till.get(SaleOrdersService).processSaleOrders(await tableWithSoup(till), true);
    const cancelled = till.get(SaleCancellationService).confirmCancelTable(sent);
    // The second question comes from the kitchen step, which runs only after the cancellation
    // itself was confirmed.
    expect(await answering(till, true, true)).toEqual([
      'Confirma Cancelar Mesa?',
      'Pretende Imprimir as Anulações?',
    ]);
    await cancelled;
    expect(openSales()).toBe(0);
    // The paper may arrive after the cancellation has resolved, so this waits for it.
    await vi.waitFor(() => expect(tills.control.station().papers().join()).toContain('Sopa'));
  });

  it('keeps table and partial payments when the operator thinks better of it', async () => {
    const till = await tills.terrace();
    const table = await tableWithSoup(till);
    // The partial payment takes over all lines of the table and is stored beside it, which makes
    // two open sales.
    const part = { ...till.get(SaleRestService).newSalePartial(table), details: table.details };
    await till.get(SaleService).setPosSale(part);
    const cancelled = till.get(SaleCancellationService).confirmCancelTable(table);
    // Answering has to start before the rejection is awaited, or the first question would stay
    // open. The yes accepts the warning about partial payments, the no stops at the last question.
    const answered = answering(till, true, false);
    await expect(cancelled).rejects.toThrow(Cancelled);
    expect(await answered).toEqual([
      'Atenção! Existem Pagamentos Parciais em Curso!',
      'Confirma Cancelar Mesa?',
    ]);
    // The table and its partial payment are both still there: partial payments are deleted only
    // after the last question.
    expect(openSales()).toBe(2);
  });

  it('leaves a table alone to which another terminal has added something', async () => {
    const [till, other] = [await tills.terrace(), await tills.reception()];
    const table = await tableWithSoup(till);
    // The fish goes into the stored sale through the other terminal, while `table` on the first
    // till stays the older copy with only the soup.
    await other.get(SaleService).changePosSale(table, (newest) => ({
      ...newest,
      details: [...newest.details, aLine({ code: 'FISH' })],
    }));
    // `noConfirm` leaves out only the last question, so the alert checked below is the one about
    // the outdated table.
    const cancelled = till.get(SaleCancellationService).confirmCancelTable(table, { noConfirm: true });
    await expect(cancelled).rejects.toThrow(Cancelled);
    expect(openSales()).toBe(1);
    expect(till.alert).toBe('A Mesa #3 está Desactualizada!');
  });

  it('leaves the dishes to the table when only a partial payment is cancelled', async () => {
    const till = await tills.terrace();
    const sent = await till.get(SaleOrdersService).processSaleOrders(await tableWithSoup(till), true);
    // The part carries the lines as they were sent to the kitchen, so it would have orders to
    // annul if it were treated like a table.
    const part = { ...till.get(SaleRestService).newSalePartial(sent), details: sent.details };
    const stored = (await till.get(SaleService).setPosSale(part))!;
    await till.get(SaleCancellationService).confirmCancelTable(stored, { noConfirm: true });
    // Matching against a list of one also proves that the part is gone, not only that the table is
    // still there.
    expect(Object.values(tills.control.station().sales.all())).toMatchObject([{ guid: sent.guid }]);
    // No question about printing annulments came up, because a partial payment leaves the kitchen
    // step early.
    expect(till.alert).toBeUndefined();
  });

  it('says so when the master station can not remove it', async () => {
    const till = await tills.terrace();
    const table = await tableWithSoup(till);
    // The station is still reachable, but answers requests on this path with an error. This
    // differs from the test below, where it is away altogether.
    tills.control.refuse('agent/pos_sale/', 500);
    const cancelled = till.get(SaleCancellationService).confirmCancelTable(table, { noConfirm: true });
    await expect(cancelled).rejects.toThrow(Cancelled);
    expect(till.alert).toBe('Erro ao Cancelar Venda');
  });
});

it('says why a table can not be cancelled while the master station is away', async () => {
  const till = await tills.terrace();
  const sale = await tableWithSoup(till);
  // A till that was answered just before takes the master station for there.
  await delay(2000);
  // Switched off only after the table was stored, since creating the table needs the station.
  tills.control.setMood('off');
  const cancelled = till.get(SaleCancellationService).confirmCancelTable(sale);
  await vi.waitUntil(() => till.alert, 10_000);
  expect(till.alert).toBe('Erro de Ligação ao Posto Principal!');
  till.answer();
  await expect(cancelled).rejects.toThrow(Cancelled);
});

it('annuls a document of another day after a second yes', async () => {
  // Stands in for the form that asks for the reason and gives one at once, so the only alert left
  // to answer is the one about the other day.
  const forms = { open: async () => ({ change_reason: '2' }) };
  const till = await tills.counter([{ provide: FormsService, useValue: forms }]);
  // Looks up the simulator's own record; the annulment is read from this same object at the end.
  const document = tills.control.world.company('MARE')!.tables.documents.find(({ nature, status }) => {
    return nature === DocumentNature.simplified_invoice && status === DocumentStatus.finalized;
  })!;
  const actions = till.get(DocumentActionsService);
  const annulled = actions.openAnnulSaleModal(SaleDocumentKind.pos, document.id, document.key);
  expect(await answering(till, true)).toEqual(['Documento de outro dia']);
  await annulled;
  // The form gave the key '2'; the document ends up with the text that belongs to it.
  expect([document.status, document.reason]).toEqual([DocumentStatus.annulled, 'Desistência do Cliente']);
});

it('annuls nothing without a reason', async () => {
  const till = await tills.counter();
  // The form closes at once as if given up. Only the options it was opened with matter here, so
  // the rejection is dropped.
  const open = vi.spyOn(till.get(FormsService), 'open').mockRejectedValue(new Cancelled());
  await till.get(DocumentActionsService).askReason('', '', []).catch(dropCancelled);
  const { confirm } = open.mock.lastCall![0];
  // `confirm` decides whether the form may be accepted: without a reason it says no, with one it
  // says yes.
  expect([confirm!({}), confirm!({ change_reason: '2' })]).toEqual([false, true]);
});

describe('the global discount', () => {
  // Replaces both dialogs: the first picks between an amount and a percentage, the second returns
  // the text as typed, so that reading the number is part of the test.
  const asking = (mode: string, global_discount1: string) => [
    { provide: SelectorsService, useValue: { openSelectOptionModal: async () => mode } },
    { provide: NumpadService, useValue: { open: async () => ({ global_discount1 }) } },
  ];
  const withDiscount = async (till: Till) =>
    till.get(SaleActionsService).setGlobalDiscountModal(await tableWithSoup(till));

  it('takes the money off that the operator typed', async () => {
    const till = await tills.terrace(asking('value', '0,30'));
    // The comma is read as the decimal sign: 0.80 less 0.30 leaves 0.50.
    expect((await withDiscount(till)).total_amount).toBe(0.5);
  });

  it('takes fifteen hundred off for "1.500" where money has no cents', async () => {
    // With no decimals in the currency, the point in "1.500" can only group thousands.
    tills.control.change({
      record: { config_system__currency__num_decimals: 0, config_system__currency__num_decimals_stk: 0 },
    });
    const till = await tills.terrace(asking('value', '1.500'));
    const table = await till.get(SaleService).changePosSale(await tableWithSoup(till), (newest) => ({
      ...newest,
      details: [aLine({ line_unit_value: 5000 })],
    }));
    // 5000 less 1500 is 3500; read as one and a half, the discount would have left nearly
    // everything.
    expect((await till.get(SaleActionsService).setGlobalDiscountModal(table)).total_amount).toBe(3500);
  });

  // In turn no number at all, a negative one, and a percentage above one hundred.
  it.each(['.', '-5', '100,5'])('refuses "%s"', async (typed) => {
    const till = await tills.terrace(asking('percentage', typed));
    await expect(withDiscount(till)).rejects.toThrow(Cancelled);
    expect(till.alert).toBe('Erro ao Definir Desconto Global');
  });

  it('is not for everybody, whichever key leads there', async () => {
    // Takes away the rights of the till and of each salesman, so none is left to allow the
    // discount.
    tills.control.change({ record: { permissions: {}, permissions_per_salesman: {} } });
    const till = await tills.terrace(asking('percentage', '100'));
    const given = withDiscount(till);
    // Even a yes to this alert gives no discount: the action is still rejected.
    expect(await answering(till, true)).toEqual(['Não tem Permissão para Alterar o Desconto Global!']);
    await expect(given).rejects.toThrow(Cancelled);
  });
});

it('changes no price line under lines that were added meanwhile', async () => {
  // The stub for the selector has to exist before the till does, but adding a line needs the
  // till's service. This holder is filled in between.
  const sales: { add?: () => Promise<unknown> } = {};
  const selectors = { openSelectOptionModal: async () => (await sales.add!(), 2) };
  const till = await tills.terrace([{ provide: SelectorsService, useValue: selectors }]);
  const service = till.get(SaleService);
  const empty = await service.newPosSale({ table: till.get(Settings).getRestTable('3'), save: true });
  sales.add = () => service.changePosSale(empty!, (newest) => ({ ...newest, details: [aLine()] }));
  const saved = await till.get(SaleActionsService).selectPriceLineModal(empty!);
  // The new line is kept and the price line stays as it was, although `empty`, the copy passed in,
  // had no lines.
  expect([saved.price_line, saved.details.length]).toEqual([empty!.price_line, 1]);
});
