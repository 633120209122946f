/*
 * Runs the making of a table's bill from the till's question to the document and the paper,
 * against a simulated station and cloud. A sale is first stored with a dish, then the bill is
 * asked for, and the sale that comes back names it. Around that path stand the cases that disturb
 * it: a change made at the same time, a broken connection, an empty sale, a missing PIN and a till
 * without internet.
 */
import { NetworkService } from '../../core/platform/network.service';
import { DocumentNature } from '../../core/enums/documents';
import { SaleTableConsultsService } from './sale-table-consults.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleService } from '../../sale/sale.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { aLine } from '../../../testing/a-sale';
import { paperText } from '../../../../simulator/agent/paper.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const soup = aLine({ code: 'SOPA', short_description: 'Sopa', order_printer_type: 'cozinha' });

/** Opens a table with a soup, by somebody who may show its bill. */
async function serveSoup(till: Till): Promise<PosSale> {
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  // The check is answered with yes here, so the tests that use this helper do not depend on its
  // result.
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const table = till.get(Settings).getRestTable('3');
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  return till.get(SaleDetailsService).addPosSaleDetail(empty!, soup);
}

it('prints the bill of a table that stays open, and tells what was on it from what comes later', async () => {
  const till = await tills.reception();
  const open = await serveSoup(till);
  // Not awaited yet: the promise settles only after the question below is answered, so waiting
  // here would never end.
  const emitted = till.get(SaleTableConsultsService).confirmEmitTableConsult(open);
  await vi.waitFor(() => expect(till.alert).toBe('Confirma Emitir Consulta de Mesa?'));
  till.answer();
  const consulted = (await emitted)!;
  expect(consulted.table_consults).toHaveLength(1);
  // The paper is waited for by itself, as it may come out after the sale has been returned.
  await vi.waitFor(() => {
    const papers = [...tills.control.station().devices.printers.values()].flatMap((one) => one.papers);
    expect(papers.map((paper) => paperText(paper.lines)).join()).toContain('Consulta de Mesa');
  });

  // The same soup again has to become a second line: joined to the first, it would count as seen
  // by the customer.
  const more = await till.get(SaleDetailsService).addPosSaleDetail(consulted, soup);
  expect(more!.details.map((line) => Boolean(line.in_table_consults))).toEqual([true, false]);
});

it('tells a sale of its bill although the kitchen has changed it in the same moment', async () => {
  const till = await tills.reception();
  const open = await serveSoup(till);
  const { sales } = tills.control.station();
  const save = sales.save.bind(sales);
  // Only the first save is caught. It stores the kitchen's header text first and then lets the
  // till's own save through, which thus meets a record that has changed since it was read.
  vi.spyOn(sales, 'save').mockImplementationOnce((key, ...body) => {
    save(key, { ...sales.get(key)!, header_text: 'Pronto' }, new Date());
    return save(key, ...body);
  });
  await till.get(SaleTableConsultsService).confirmEmitTableConsult(open, { skipConfirm: true });
  const [stored] = Object.values(sales.all());
  // Both changes must survive: the text from the kitchen and the number of the bill.
  expect(stored).toMatchObject({ header_text: 'Pronto', table_consults: [expect.any(Number)] });
});

// The second bill either was made although its answer got lost (named 1) or never came to be
// (named 0).
it.each([
  { when: 'after', answer: 'issued', named: 1 },
  { when: 'late', answer: 'issued', named: 1 },
  { when: 'before', answer: null, named: 0 },
] as const)(
  'names every bill that was made, also when the connection broke under it: $when',
  async ({ when, answer, named }) => {
    const till = await tills.reception();
    const open = await serveSoup(till);
    const consults = till.get(SaleTableConsultsService);
    const first = await consults.confirmEmitTableConsult(open, { skipConfirm: true });
    tills.control.dropNextAnswer('sale/new', when);
    // Where the second attempt fails, the sale with the first bill stands in, so the comparison
    // below holds for each row.
    const emitted = consults.confirmEmitTableConsult(first, { skipConfirm: true }).catch(() => first);
    const asked = vi.fn();
    // Answers whatever the till asks, once a second, and counts the question about a document that
    // may exist. That question does not come up in the 'before' row, so its null is never given as
    // an answer.
    const answers = setInterval(() => {
      const isQuestion = till.alert === 'O Documento Pode Já Existir!';
      if (isQuestion) asked();
      till.answer(isQuestion ? answer! : true);
    }, 1000);
    const { table_consults } = await emitted;
    clearInterval(answers);
    const made = tills.control.world
      .company('FAROIS')!
      .tables.documents.filter(({ guid, nature }) => guid && nature === DocumentNature.table_consult);
    // The sale must name exactly the documents that the company holds, in the same order.
    expect(table_consults).toEqual(made.map(({ id }) => id));
    // For 'after' that is two documents and one question, for 'before' one document and no
    // question.
    expect([made.length, asked.mock.calls.length]).toEqual([1 + named, named]);
  },
);

it('makes no bill of nothing', async () => {
  const till = await tills.counter();
  const empty = await till.get(SaleService).newPosSale({ number: 1, save: true });
  const emitted = till.get(SaleTableConsultsService).confirmEmitTableConsult(empty!);
  await vi.waitFor(() => expect(till.alert).toBe('Sem Linhas no Documento!'));
  till.answer();
  await expect(emitted).rejects.toThrow();
  // The refusal has to come before anything is sent, or a document would exist for an empty sale.
  expect(tills.control.requests('sale/new')).toEqual([]);
});

it('hands no customer a device that only a PIN takes back, while none is set', async () => {
  const till = await tills.reception();
  const table = till.get(Settings).getRestTable('3');
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  const open = await till.get(SaleDetailsService).addPosSaleDetail(empty!, aLine({ code: 'SOPA' }));
  // The digital way hands over the device, so the PIN is asked for before any request is made.
  const emitted = till.get(SaleTableConsultsService).confirmEmitTableConsult(open, { digital: true });
  await vi.waitFor(() => expect(till.alert).toBe('Falta o PIN para Pedir Conta!'));
  till.answer();
  await expect(emitted).rejects.toThrow();
  expect(tills.control.requests('sale/new')).toEqual([]);
});

it('prints the bill of a table while the internet is down, under a number of the location', async () => {
  tills.control.sellOffline();
  const till = await tills.reception();
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  const table = till.get(Settings).getRestTable('3');
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  const open = await till.get(SaleDetailsService).addPosSaleDetail(empty!, aLine({ code: 'SOPA' }));
  // Cut only now: the table and its dish are stored while connected, and the bill alone has to do
  // without.
  tills.control.cut();
  const consulted = await till
    .get(SaleTableConsultsService)
    .confirmEmitTableConsult(open, { skipConfirm: true });
  const [kept] = tills.control.station().offlineSales.records;
  // Without an id from the cloud the sale names the bill by "$" and its key, and the same key must
  // stand on the paper.
  expect(consulted.table_consults).toEqual([`$${kept!.doc_key}`]);
  await vi.waitFor(() => expect(tills.control.station().papers().join()).toContain(kept!.doc_key));
});
