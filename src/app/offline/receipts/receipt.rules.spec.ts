/*
 * Checks the text of a receipt by giving `receiptText` small templates and comparing the lines
 * that `readPaper` finds in the result. `textOf` fills in a plain receipt around the document, and
 * each test changes just the settings, layout or paper it is about. Tests of single commands look
 * at the raw text instead of the paper. The conditions of the full template are checked by what
 * they add to an ordinary receipt, and the preview by its HTML.
 */
import { aLine, aPayment } from '../../../testing/a-sale';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import { readPaper } from '../../../testing/read-paper';
import { settingsOf } from '../../../testing/settings-of';
import { receiptTemplate } from '../../../../simulator/data/receipt-template.ts';
import { DocumentNature, DocumentStatus, SaftDocCategory } from '../../core/enums';
import { roundValue } from '../../core/formats/numbers.rules';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { OfflineLayout, ReceiptRow, TemplateRow } from '../../core/records/offline.model';
import type { Paper } from './receipt-data.rules';
import { previewRows, receiptText, toHtml } from './receipt.rules';

/**
 * What a test may change. `record` holds settings under their stored keys and can replace the
 * currency too, while `paper` needs just the fields that differ.
 */
interface Given {
  record?: Record<string, unknown>;
  layout?: OfflineLayout;
  paper?: Partial<Paper>;
  copy?: string;
}

/**
 * Without further wishes the paper has 32 columns and takes ESC/POS. The layout is empty, so
 * payments and taxes aren't printed as sections until a test turns them on.
 */
const textOf = (
  document: OfflineDocument,
  template: readonly TemplateRow[],
  { record, layout = {}, paper, copy = 'Original' }: Given = {},
) =>
  receiptText(
    {
      document,
      settings: settingsOf({ config_system__currency__symbol: '€', ...record }),
      paper: { columns: 32, isEscPos: true, ...paper },
      layout,
      layoutId: 1,
      // A missing amount is written as "0,00"; 12.3 becomes "12,30".
      amount: (value = 0) => roundValue(value, 2).toFixed(2).replace('.', ','),
      number: (value = 0) => String(value).replace('.', ','),
    },
    template,
    copy,
  );
const paperOf = (...given: Parameters<typeof textOf>) => readPaper(textOf(...given));

/** Quantity, description and total: 5, 17 and 10 characters. */
const LINES: ReceiptRow = { text: ['d?$q ', 'd?$des'.padEnd(17), 'd?$to'.padStart(10)] };
/**
 * Gives every line the same description and leaves the document it starts from as it was.
 */
const withDescription = (description: string): OfflineDocument => {
  const document = anOfflineDocument();
  return { ...document, details: document.details.map((line) => ({ ...line, description })) };
};
/**
 * Takes away the line with the short description, so that a detail begins with the template's own
 * row.
 */
const restaurant = { terminal__pos_layout_mode: 'restaurant' };
/**
 * The price of 10 is shared in the proportion of 9 to 3, which makes 7.50 and 2.50. The bread
 * after the items shows that the sum of the menu stops before it.
 */
const aMenu = () =>
  anOfflineDocument({
    details: [
      aLine({
        line_unit_value: 10,
        is_menu: true,
        menu_items: [9, 3].map((price) =>
          aLine({ code: 'WINE', line_unit_value: price, is_menu_child: true }),
        ),
      }),
      aLine({ code: 'BREAD', line_unit_value: 1 }),
    ],
  });

describe('a row of the template', () => {
  it('holds texts of its own, and values in the width of their cells', () => {
    // The document brings `_total_amount` with a euro sign, and the paper shows the amount without
    // it.
    const document = anOfflineDocument({ _total_amount: '12,30 €' });
    expect(
      paperOf(document, [
        { text: ['Total:', 'r$s.total_amount'.padEnd(24)] },
        { text: ['$doc'.padEnd(12), '|', 'c$s.doc_key '.padEnd(16)], map: { $doc: '$print_copy' } },
      ]),
    ).toEqual(['Total:                   12,30', 'Original    |    FR X1/27']);
  });

  // The empty cell still takes up one space between its neighbours.
  it('takes a cell that is null for an empty one', () => {
    expect(paperOf(anOfflineDocument(), [{ text: ['x', null, 'y'] }])).toEqual(['x y']);
  });

  // No condition means that the row is printed, but a blank one, or a name that leads nowhere,
  // means that it isn't. The texts "0" and "false" count as false, although JavaScript takes them
  // for true.
  it.each<[TemplateRow['condition'], boolean]>([
    [null, true],
    [undefined, true],
    ['$show_taxes', true],
    ['$is_annulled', false],
    ['$layout.print_taxes', true],
    ['$layout.print_payments', false],
    ['$nothing.at_all', false],
    ['0', false],
    [' ', false],
    ['false', false],
    [false, false],
    ['1', true],
  ])('with the condition %j is printed: %s', (condition, isPrinted) => {
    const lines = paperOf(anOfflineDocument(), [{ text: ['x'], condition }], {
      layout: { print_taxes: true },
    });
    // One row goes in, so one line or none comes out, and the boolean can be compared as a number.
    expect(lines.length).toBe(Number(isPrinted));
  });
});

describe('what a receipt says only where it is so', () => {
  /** What its rows begin with. */
  const rowsOf = (document: OfflineDocument, record = {}) =>
    paperOf(document, receiptTemplate, { paper: { columns: 48 }, record }).map(
      (line) => line.trim().split(/:| {2,}/)[0],
    );
  // The ordinary receipt to compare with. A case below lists the rows that this one doesn't have,
  // in the order in which they are printed.
  const plain = rowsOf(anOfflineDocument());
  const wine = { code: 'WINE', line_unit_value: 12.3 };
  const bill = { document_nature: DocumentNature.table_consult };

  // "Descontos" is expected twice for a discount on a line: once below the item, with its
  // percentage, and once among the totals. A discount on the whole document has just the one in
  // the totals.
  it.each<[string, OfflineDocument, string[], record?: object]>([
    ['of a demonstration', anOfflineDocument(), ['Sem validade fiscal'], { is_demo: true }],
    [
      'that was annulled',
      { ...anOfflineDocument(), document_status: DocumentStatus.annulled },
      ['*** ANULADO ***', 'Sem validade fiscal'],
    ],
    [
      'with a discount on a line',
      anOfflineDocument({ details: [aLine({ ...wine, line_discount1: 10 })] }),
      ['Descontos', 'Descontos nos artigos', 'Descontos'],
    ],
    [
      'with a discount on all',
      anOfflineDocument({ details: [aLine(wine)], global_discount1: 10 }),
      ['Desconto global', 'Descontos'],
    ],
    [
      'of a bill',
      anOfflineDocument(bill, { series: { saft_doc_category: SaftDocCategory.working_documents } }),
      [
        'Consulta de Mesa',
        'Peça a factura antes de sair',
        'Este documento não serve de factura',
        'Sem validade fiscal',
      ],
    ],
    [
      'of an invoice with texts around it',
      anOfflineDocument({
        document_nature: DocumentNature.invoice,
        header_text: 'Bom dia!',
        footer_text: 'Até já!',
        obs: 'Urgente',
      }),
      ['Bom dia!', 'Factura', 'Obs.', 'Recibo emitido após pagamento', 'Até já!'],
    ],
  ])('%s', (_what, document, rows, record) => {
    // Compares the beginnings of rows, up to a colon or two spaces, so amounts don't matter here.
    expect(rowsOf(document, record).filter((row) => !plain.includes(row))).toEqual(rows);
  });
});

// A dollar sign in the data must stay a dollar sign, even before the name of a real placeholder,
// and control characters must be gone before the text reaches the printer.
it('never reads the text of a product or a customer as a placeholder or a command', () => {
  const document = withDescription('Vale 5$\x1b@');
  document.party_name = 'Rui $at_cud\x1dV\x00';
  const text = textOf(document, [{ text: ['$s.party_name'.padEnd(30)] }, LINES], {
    record: restaurant,
    paper: { isEscPos: false },
  });
  expect(readPaper(text)).toEqual(['Rui $at_cudV', '1    Vale 5$@              12,30']);
  // Two parts mean that the command stands in the text once: it is the one that starts the
  // receipt, and the one in the description has lost its escape character.
  expect(text.split('\x1b@')).toHaveLength(2);
});

describe('lines', () => {
  it('say how much was weighed, and taken off, as people write it', () => {
    // The quantity cell is 9 wide, so the discount below is indented by 8. No unit stands before
    // the "x", as the layout doesn't ask for one.
    const row = { text: ['d?$q     ', 'd?$qty_price'.padEnd(23)] };
    const wine = aLine({ code: 'WINE', base_qty: 0.355, line_unit_value: 12, line_discount1: 2.5 });
    expect(paperOf(anOfflineDocument({ details: [wine] }), [row], { record: restaurant })).toEqual([
      '0,355    0,355 x 12,00(23%)',
      '        Descontos: 2,5%',
    ]);
  });

  it('come to the cent of the total', () => {
    // 10% off 2.05 comes to 1.8449999999999998, which is rounded once, to 1.84. Rounding to 1.845
    // on the way would end in 1.85.
    const soup = aLine({ code: 'WINE', line_unit_value: 2.05, line_discount1: 10 });
    const document = anOfflineDocument({ details: [soup] });
    expect(document.total_amount).toBe(1.84);
    expect(paperOf(document, [{ text: ['d?$to'.padEnd(32)] }], { record: restaurant })[0]?.trim()).toBe(
      '1,84',
    );
  });

  it('go on below when a description is longer than its cell', () => {
    // "Vinho tinto reserva" has 19 characters and the cell 17, so the line breaks after "tinto"
    // and the rest goes on under the description.
    const document = anOfflineDocument();
    document.details = document.details.map((line) => ({
      ...line,
      description: 'Vinho tinto reserva de 2019',
    }));
    expect(paperOf(document, [LINES], { record: restaurant })).toEqual([
      '1    Vinho tinto           12,30',
      '     reserva de 2019',
    ]);
  });

  // An empty text stands for a line that is printed without a total. The first case has two lines
  // because the items aren't printed at all.
  it.each([
    { print: {}, totals: ['10,00', '1,00'] },
    { print: { items: true }, totals: ['10,00', '', '', '1,00'] },
    { print: { items: true, totals: true }, totals: ['', '7,50', '2,50', '1,00'] },
  ])('price a menu or its items, never neither: $print', ({ print, totals }) => {
    const record = {
      ...restaurant,
      config_system__pos_menus_print_items: print.items ?? false,
      config_system__pos_menus_print_items_totals: print.totals ?? false,
    };
    const lines = paperOf(aMenu(), [LINES], { record });
    // The total starts after the 5 characters of the quantity and the 17 of the description.
    expect(lines.map((line) => line.slice(22).trim())).toEqual(totals);
  });
});

it('prints what was paid with, and the change', () => {
  // 20 and 5 are paid for 12.30, which leaves 12.70 as change. Both the series and the layout have
  // to ask for payments, or the row wouldn't be taken as a section.
  const document = anOfflineDocument(
    {
      payments: [
        aPayment({ amount_received_currency: 20, payment_doc_reference: '--' }),
        aPayment({ _payment_method: 'Cheque', amount_received_currency: 5, payment_doc_reference: '77' }),
      ],
    },
    { series: { ask_payment_onclose: true } },
  );
  const row = { text: ['p?$method'.padEnd(20), 'p?$received'] };
  const layout = { print_payments: true };
  expect(paperOf(document, [row], { layout, paper: { columns: 48 } })).toEqual([
    'Numerário                 20,00',
    'Cheque                     5,00',
    'Ref:     77',
    'Troco:                                     12,70',
  ]);
});

it('says why a line has no tax', () => {
  // 1.23 at 23% is 1.00 and 0.23 of tax. The lesson has a rate of zero, so its reason follows,
  // without a description before the dash.
  const document = anOfflineDocument({
    details: [aLine({ code: 'LESSON', line_unit_value: 30 }), aLine({ code: 'WINE', line_unit_value: 1.23 })],
  });
  // The cells are 6, 9, 8 and 9 characters wide and fill the 32 columns.
  const row = { text: ['t?$tax', 't?$net   ', 't?$rate ', 't?$total '] };
  expect(paperOf(document, [row], { layout: { print_taxes: true } })).toEqual([
    '23%        1,00    0,23     1,23',
    '0%        30,00    0,00    30,00',
    '- Isento artigo 9.º do CIVA',
  ]);
});

it('leaves the codes out for a printer that is sent them apart, and never cuts its paper', () => {
  // On the other printer the rows for both codes come out empty and leave no blank line behind, so
  // "fim" follows directly on the start command.
  const template = [{ text: ['$at_cud            '] }, { text: ['$qr_code'] }, { text: ['fim'] }];
  const document = { ...anOfflineDocument(), at_cud: 'JFCMT7N2-27', qr_code_str: 'A:1' };
  expect(textOf(document, template, { paper: { isEscPos: false } })).toBe('\x1b@fim\n');
  // The first of the eight line ends belongs to "fim"; the others feed the paper before the cut.
  expect(textOf(document, template)).toMatch(/ATCUD: JFCMT7N2-27[^]*A:1[^]*fim\n{8}\x1dV\x01$/);
});

it('shows a receipt on screen from the name of its document on, with texts as they were typed', () => {
  const document = anOfflineDocument({ document_nature: DocumentNature.invoice });
  document.party_name = '<img src=x>';
  // The shop's row stands above the document's name and must be gone from the preview. The big row
  // becomes a heading, the command in the last row makes its text bold, and the markup typed as a
  // name must come out escaped.
  const template: ReceiptRow[] = [
    { text: ['Café Central'] },
    { text: ['$s.document_name'], big: true },
    { text: ['\x1b\x45\x01', '$s.party_name   '] },
  ];
  expect(toHtml(textOf(document, previewRows(template)))).toBe(
    '<h2 class="ion-no-margin">FACTURA         </h2>\n<b class="ion-no-margin">&lt;img src=x&gt;     </b>\n',
  );
});
