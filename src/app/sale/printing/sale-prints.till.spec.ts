/*
 * Runs the print service of a counter till against the simulator, and judges it by what reaches
 * the simulated printer: papers, drawer pulses and, for failures, the alert on the till. Each test
 * starts from a terminal whose receipt printer is set up with a cash drawer. Only the dialogs an
 * operator would answer are replaced by spies.
 */
import { FormsService } from '../../components/forms/forms.service';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { DocumentNature, SaleDocumentKind } from '../../core/enums/documents';
import type { DocumentHeader } from '../../core/records/document.model';
import {
  DocumentOperationsService,
  type OpenDocument,
} from '../../documents/view/document-operations.service';
import { SalePrintsService } from './sale-prints.service';
import { paperText } from '../../../../simulator/agent/paper.ts';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const RECEIPT = 'Impressora do Balcão';

const aDocument = () =>
  tills.control.world
    .company('MARE')!
    .tables.documents.find((document) => document.nature === DocumentNature.simplified_invoice)!;

/**
 * Looks the printer up at each call, so an expectation reads its state after the print and not an
 * earlier one.
 */
const printer = () => tills.control.station().devices.printer(RECEIPT);

beforeEach(() => {
  // With the drawer in use, a count of 0 pulses shows that the print held it back, not that the
  // terminal has none.
  const settings = JSON.stringify({ use_cash_drawer: true });
  tills.control.change({
    record: { terminal__receipt_printer: RECEIPT, terminal__receipt_printer_settings: settings },
  });
});

it('prints a document, and opens the drawer only where money changes hands', async () => {
  const prints = (await tills.counter()).get(SalePrintsService);
  const { id, key } = aDocument();
  await prints.sendPrintSale(SaleDocumentKind.pos, id);
  expect(paperText(printer().papers[0]!.lines)).toContain(key);
  expect(printer().pulses).toBe(1);

  const gift = { ...prints.getPrintData(), is_gift_ticket: true, gift_details: '' };
  await prints.sendPrintSale(SaleDocumentKind.pos, id, gift);
  expect(paperText(printer().papers[1]!.lines)).toContain('Para trocar, apresente este talão.');
  // Pulses add up over the test: still 1 after two papers means that the gift ticket, which sets
  // `noCashDrawer`, added none.
  expect(printer().pulses).toBe(1);
});

it('prints a document again without opening the drawer', async () => {
  const till = await tills.counter();
  const prints = till.get(SalePrintsService);
  // Answers the question about copies with the terminal's defaults, so the operation goes on to
  // print without an operator.
  vi.spyOn(prints, 'openPrintSaleModal').mockResolvedValue(prints.getPrintData());
  const { id } = aDocument();
  const shown = { id, kind: SaleDocumentKind.pos, header: { id }, lines: [], word: 'Venda' };
  await till.get(DocumentOperationsService).run('print-sale', shown as unknown as OpenDocument);
  expect(printer().papers).toHaveLength(1);
  expect(printer().pulses).toBe(0);
});

it.each([
  [{ email_address: 'ana@mar.test' }, true],
  [{ email_address: 'ana' }, false],
  [{ email_address: 'ana@mar.test', email_cc: 'rui' }, false],
])('mails a document to addresses only: %j', async (typed, isSent) => {
  const till = await tills.counter();
  // The form is left at once, so nothing is filled in, but the spy keeps the call and with it the
  // `confirm` function to be tested.
  const open = vi.spyOn(till.get(FormsService), 'open').mockRejectedValue(new Cancelled());
  const prints = till.get(SalePrintsService);
  const document = {} as DocumentHeader;
  await prints.openEmailSaleModal(SaleDocumentKind.pos, document, {}).catch(dropCancelled);
  // An address left out of Cc or Bcc is replaced by the main one for the check, so the first case
  // passes with one address, while "rui" in Cc fails the third.
  expect(open.mock.lastCall![0].confirm!(typed)).toBe(isSent);
});

it('ends with the sale when there is no stub, and says why', async () => {
  const till = await tills.counter();
  tills.control.refuse('sale/', 400, { errors: 'Sem Tickets!' });
  // This await would throw if the refusal came through. `sendBeside` catches it, tells the
  // operator and gives `false`, which the stub print drops.
  await till.get(SalePrintsService).sendPrintStub(aDocument().id);
  expect(till.alert).toBe('Erro ao Imprimir Stub');
});
