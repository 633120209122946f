/*
 * Follows a table's bill from the sale to the printed paper, with real services that ask the
 * simulator. Both tests save an empty sale first, then start the bill without awaiting it, because
 * its promise settles only after the alert is answered. One goes on to the paper and a later
 * order, the other ends in a rejection.
 */
import { NetworkService } from '../../src/app/core/platform/network.service.ts';
import { SaleTableConsultsService } from '../../src/app/restaurant/table-consults/sale-table-consults.service.ts';
import { ActiveSalesmanService } from '../../src/app/salesman/active-salesman.service.ts';
import { SaleDetailsService } from '../../src/app/sale/sale-details.service.ts';
import { SaleService } from '../../src/app/sale/sale.service.ts';
import { Settings } from '../../src/app/core/session/settings.ts';
import { aLine } from '../../src/testing/a-sale.ts';
import { paperText } from '../agent/paper.ts';
import { tillsBesideSimulator } from './till.ts';

/**
 * Has to stand outside the tests: it registers the hooks that start the simulator and reset it
 * before each one.
 */
const tills = tillsBesideSimulator();

it('prints the bill of a table that stays open, and tells what was on it from what comes later', async () => {
  const till = await tills.reception();
  till.get(ActiveSalesmanService).setActiveSalesman(Number(till.get(Settings).salesmen[0]!.value));
  const table = till.get(Settings).getRestTable('3');
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  const soup = aLine({ code: 'SOPA', short_description: 'Sopa', order_printer_type: 'cozinha' });
  const open = await till.get(SaleDetailsService).addPosSaleDetail(empty!, soup);

  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const emitted = till.get(SaleTableConsultsService).confirmEmitTableConsult(open!);
  await vi.waitFor(() => expect(till.alert).toBe('Confirma Emitir Consulta de Mesa?'));
  till.answer();
  const consulted = (await emitted)!;
  expect(consulted.table_consults).toHaveLength(1);
  // The paper may come out after the promise has resolved, and on whichever printer, so this polls
  // the papers of them all.
  await vi.waitFor(() => {
    const papers = [...tills.control.station().devices.printers.values()].flatMap((one) => one.papers);
    expect(papers.map((paper) => paperText(paper.lines)).join()).toContain('Consulta de Mesa');
  });

  // The same soup again: it must become a second line without the mark, not raise the quantity of
  // the one already billed, hence true, then false.
  const more = await till.get(SaleDetailsService).addPosSaleDetail(consulted, soup);
  expect(more!.details.map((line) => Boolean(line.in_table_consults))).toEqual([true, false]);
});

it('makes no bill of nothing', async () => {
  const till = await tills.counter();
  const empty = await till.get(SaleService).newPosSale({ number: 1, save: true });
  const emitted = till.get(SaleTableConsultsService).confirmEmitTableConsult(empty!);
  await vi.waitFor(() => expect(till.alert).toBe('Sem Linhas no Documento!'));
  till.answer();
  await expect(emitted).rejects.toThrow();
  // The refusal comes before anything is sent: the cloud service got no request for a document.
  expect(tills.control.requests('sale/new')).toEqual([]);
});
