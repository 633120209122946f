/*
 * Follows the papers of a till from the touch in the menu to the simulated printer: closes,
 * summaries and drawer counts. The tests steer the simulator through `tills.control`, which delays
 * the print agent, switches the printer off or replaces a reply, and then count or read what was
 * printed. They also check what the operator meets meanwhile: the busy indicator, the alerts and
 * the signing out.
 */
import { CashCalculatorService } from '../components/cash-calculator/cash-calculator.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { DocumentNature } from '../core/enums';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { Settings } from '../core/session/settings';
import { TokensService } from '../core/session/tokens.service';
import { delay } from '../core/utils';
import { CompleteFiguresService } from '../offline/complete-figures.service';
import { SaleOfflineService } from '../offline/sale-offline.service';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import { aTillSession } from '../../testing/a-till-session';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { TillClosingService } from './till-closing.service';
import { TillsPosService } from './tills-pos.service';

const tills = tillsBesideSimulator();
const PRINTER = 'Impressora do Balcão';

/** A till whose operator touches this in the menu that comes up. */
async function tillWith(choice: string): Promise<Till> {
  // The station needs a named receipt printer, whose papers the tests look up under the same name.
  // The replaced selector answers the menu at once with `choice`, and the mocked `gotoLogin` keeps
  // the signing out from leaving the page.
  tills.control.change({ record: { terminal__receipt_printer: PRINTER } });
  const selectors = { openSelectOptionModal: () => Promise.resolve(choice) };
  const till = await tills.counter([{ provide: SelectorsService, useValue: selectors }]);
  vi.spyOn(till.get(NavService), 'gotoLogin').mockReturnValue();
  return till;
}
/**
 * Read it before closing: the close signs the operator out, and the tests still need the id to
 * find the request.
 */
const ownSession = (till: Till) => till.get(Settings).appSessionId;

it.each<{ paper: string; choice: string; work: (till: Till) => Promise<unknown> }>([
  {
    paper: 'his own close',
    choice: 'close-and-print-till',
    work: (till) => till.get(TillClosingService).closeSession(ownSession(till)),
  },
  {
    paper: 'what he asked to see',
    choice: 'ticket',
    work: (till) => till.get(TillsPosService).printSession(ownSession(till)),
  },
])('keeps the operator from selling on, and from printing again, until $paper is printed', async (one) => {
  const till = await tillWith(one.choice);
  // Slows the print agent down, so that there is a long stretch between sending the paper and
  // having it.
  tills.control.delay('agent/print', 20_000);
  let isOver = false;
  const { indicator } = till.get(LoadersService);
  // Not awaited: the loop below has to look on while the work is still going.
  void one.work(till).then(() => (isOver = true));
  await vi.waitUntil(() => tills.control.agentCalls('print').length);
  for (; !isOver; await delay(500)) {
    // Tries in every round to get rid of the indicator. As long as the operator is signed in and
    // the work goes on, something must still be busy afterwards; once he is signed out he can not
    // sell, so it may be gone.
    indicator.dismiss();
    const isSignedOut = !till.get(TokensService).token;
    expect(isSignedOut || indicator.busy() !== null).toBe(true);
  }
  expect(indicator.busy()).toBeNull();
  expect(tills.control.station().devices.printer(PRINTER).papers).toHaveLength(1);
});

it.each([
  {
    case: 'a printer that is off',
    why: 'Impressora do Balcão',
    fail: () => tills.control.switchPrinter(PRINTER, false),
  },
  {
    case: 'a reply that holds none',
    why: '',
    // The close itself succeeds with status 200, but brings nothing that could be printed.
    fail: (till: Till) => tills.control.refuse(`session/${ownSession(till)}/close`, 200, null),
  },
])('says once that a close has no paper, and where it can be had: $case', async ({ why, fail }) => {
  const till = await tillWith('close-and-print-till');
  fail(till);
  await till.get(TillClosingService).closeSession(ownSession(till));
  expect(till.alert).toBe('Falta o Talão!');
  expect(till.get(LoadersService).alerts.current()!.text).toMatch(RegExp(`Histórico de Caixas.*${why}`));
  // After the one answer no second alert may come up: the missing paper is told once, not by the
  // printing and again by the closing.
  till.answer();
  expect(till.alert).toBeUndefined();
});

it.each<[string, (till: Till) => Promise<unknown>]>([
  ['the summary of a till', (till) => till.get(TillsPosService).printSession(ownSession(till))],
  [
    'the summary of a day',
    (till) => till.get(TillsPosService).printLocation(till.get(Settings).locationId, '2025-03-31'),
  ],
  [
    'the count of a drawer',
    async (till) => {
      vi.spyOn(till.get(CashCalculatorService), 'open').mockResolvedValue(100);
      // Asked anew on each call of `print`, so the second round takes in the sale that was made
      // offline in between.
      const missing = await till.get(CompleteFiguresService).whatIsMissing(ownSession(till));
      return till.get(TillsPosService).printEstimatedSession(aTillSession(), missing);
    },
  ],
])('says on %s that sales are missing, where the station can not send them', async (_paper, print) => {
  tills.control.sellOffline();
  tills.control.change({ company: 'FAROIS', record: { terminal__receipt_printer: PRINTER } });
  const selectors = { openSelectOptionModal: () => Promise.resolve('ticket') };
  const till = await tills.terrace([{ provide: SelectorsService, useValue: selectors }]);
  // Gathers the papers of all stations, so it does not matter which one prints for the terrace.
  const papers = () => tills.control.stations.flatMap((station) => station.papers());
  // The first round is the control: with no sale waiting, the paper must not speak of missing
  // ones. Only then does the same print, after an offline sale, prove that the notice comes from
  // that sale.
  await print(till);
  await vi.waitFor(() => expect(papers()).toHaveLength(1));
  expect(papers()[0]).not.toContain('Faltam');

  const sale = aSale({
    document_nature: DocumentNature.invoice_receipt,
    details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
    payments: [aPayment({ amount_received_currency: 0.8 })],
  });
  await till.get(SaleOfflineService).generateOfflineSale(sale);
  await print(till);
  await vi.waitFor(() => expect(papers()).toHaveLength(2));
  expect(papers()[1]).toContain('Faltam Vendas Offline!');
});

it('prints what is missing in a drawer whose money has no cents', async () => {
  tills.control.change({ config: { currency__num_decimals: 0, currency__num_decimals_stk: 0 } });
  const till = await tillWith('ticket');
  vi.spyOn(till.get(CashCalculatorService), 'open').mockResolvedValue(12_000);
  // The expected amount arrives as written text, with a point for the thousands. 12 500 expected
  // less 12 000 counted leaves 500 missing.
  const session = aTillSession({ current_till_amount_with_working_capital: '12.500 $' });
  await till.get(TillsPosService).printEstimatedSession(session);
  const papers = () => tills.control.station().papers().join();
  // The line break right after 500 matters: an amount printed with decimals would not match.
  await vi.waitFor(() => expect(papers()).toMatch(/Diferença de Caixa: +500\n/));
});

it.each([0, 1])('closes a till once, on paper, whether the shop is quiet or busy: %d', async (busy) => {
  const till = await tillWith('close-and-print-till');
  tills.control.keepShopPace(busy);
  const session = ownSession(till);
  await till.get(TillClosingService).closeSession(session);
  // One request and one paper: neither the close nor its print may be repeated when the shop is
  // busy.
  expect(tills.control.requests(`session/${session}/close`)).toHaveLength(1);
  expect(tills.control.station().devices.printer(PRINTER).papers).toHaveLength(1);
  // Ends signed out and without an alert, so the close went through with nothing to explain.
  expect([till.alert, till.get(TokensService).token]).toEqual([undefined, '']);
});
