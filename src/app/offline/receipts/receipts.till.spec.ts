/*
 * Prints receipts at three paper widths and checks that nothing is cut or spilt. The first test
 * sells on a till beside the simulator and reads the paper of its mobile printer; the second calls
 * `receiptText` directly and looks at the style of the printed lines. Words and amounts are
 * compared rather than whole lines, since line breaks differ with the width.
 */
import { deployment } from '../../core/environment';
import { DEVICE_SHELL } from '../../core/platform/device-shell';
import { aLine, aPayment } from '../../../testing/a-sale';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import { settingsOf } from '../../../testing/settings-of';
import { printed, tooWide } from '../../../../simulator/agent/paper.ts';
import { shellOf } from '../../../../simulator/mobile/shell.ts';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { OfflineReceiptsService } from './offline-receipts.service';
import { receiptText } from './receipt.rules';

const tills = tillsBesideSimulator();
/**
 * Has 57 characters, more than the widest paper here, so it has to be broken at each width.
 */
const NAME = 'Cervejaria Os Faróis da Barra de Aveiro, Unipessoal, Lda.';

// `deployment` is shared between tests, so the form factor set in one has to be removed before the
// next.
afterEach(() => delete deployment.formFactor);

describe.each([48, 42, 32])('on paper of %i columns', (columns) => {
  it('a receipt of a tablet’s own printer keeps its words and its amounts whole', async () => {
    deployment.formFactor = 'tablet';
    tills.control.equip('low-energy-printer');
    tills.control.loadPaper('Talões BLE', columns);
    tills.control.change({
      terminal: { mobile_printer_columns: String(columns) },
      record: { company_name: NAME },
    });
    tills.control.sellOffline('MARE');
    const till = await tills.counter([{ provide: DEVICE_SHELL, useValue: shellOf(tills.control) }]);
    // 10% off 12.30 and 123,456 leaves 11.07 and 111,110.40, and takes off 1.23 and 12,345.60,
    // together the 12.346,83 expected below. Such large amounts press hardest on the narrow paper.
    const document = anOfflineDocument(
      {
        global_discount1: 10,
        details: [
          aLine({ code: 'WINE', line_unit_value: 12.3 }),
          aLine({ code: 'LESSON', line_unit_value: 123_456 }),
        ],
        payments: [aPayment({ amount_received_currency: 200_000 })],
      },
      { series: { ask_payment_onclose: true } },
    );
    document.details[0]!.description = 'Vinho tinto reserva “Dona Berta”';
    await till.get(OfflineReceiptsService).printSaleOffline(document);

    const [paper = ''] = tills.control.mobile.papers();
    // Runs of spaces become one, so the same expectations hold for each width.
    const lines = paper.replace(/ +/g, ' ').split('\n');
    expect(lines).toEqual(
      expect.arrayContaining([
        '1 LESSON 0% 111.110,40',
        'Descontos 12.346,83',
        'Numerário 200.000,00',
        '0% 111.110,40 0,00 111.110,40',
      ]),
    );
    // The description was given curly quotes and is looked for with straight ones, as the printer
    // gets them.
    const words = `${NAME} Vinho tinto reserva "Dona Berta"`.split(' ');
    // A word broken over two lines would be found in neither, and would be left in this list.
    expect(words.filter((word) => !lines.some((line) => line.split(' ').includes(word)))).toEqual([]);
  });

  it('a big or centred row changes nothing of those below', () => {
    // The cell fills the line at normal size, so the big row has to cope with letters that take
    // more room.
    const cell = 'c$company_name'.padEnd(columns);
    const template = [{ text: [cell], big: true }, { text: [cell] }, { text: ['fim'] }];
    const receipt = {
      document: anOfflineDocument(),
      settings: settingsOf({ company_name: NAME }),
      paper: { columns, isEscPos: true },
      layout: {},
      layoutId: 1,
      amount: String,
      number: String,
    };
    const paper = printed([receiptText(receipt, template, 'Original')], columns);
    expect(tooWide(paper, columns)).toEqual([]);
    const plain = { text: 'fim', bold: false, wide: false, tall: false };
    // The last row asks for no style, so a size or an alignment still in force from the rows above
    // would show up here.
    expect(paper).toContainEqual({ is: 'text', align: 'left', spans: [plain] });
  });
});
