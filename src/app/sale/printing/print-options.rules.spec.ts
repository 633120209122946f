/*
 * Pins down the pure functions that settle layout, number of copies, printer route and waiting
 * text before anything is sent to print. The cases share one set of print data and spread their
 * changes over it, so no case alters what the next one sees. The copy cases chain two functions:
 * `printOptions` gives the defaults, and `withCopies` then overrides them with the operator's
 * choice.
 */
import { SaleDocumentKind } from '../../core/enums/documents';
import type { DocumentHeader } from '../../core/records/document.model';
import type { PrintData } from '../../core/records/print-data.model';
import { copyChoices, printerRoute, printingText, printOptions, withCopies } from './print-options.rules';

/**
 * The two copy types must differ here: were they equal, `printOptions` would bring every count
 * down to 1 and the cases about several copies would fail.
 */
const data: PrintData = {
  layout: 4,
  layout_print_type: 40,
  print_mode: 'browser',
  print_copies: 2,
  print_copy_type_1_document: 1,
  print_copy_type_2_document: 2,
  is_layout_ticket: false,
  layout_ticket_default: 8,
  layout_print_type_ticket_default: 80,
};

describe('printOptions', () => {
  it('takes the layout for tickets where a receipt printer stands', () => {
    const ticket = { layout: 8, layout_print_type: 80, print_mode: 'receipt_printer' };
    expect(printOptions(data, true)).toMatchObject(ticket);
    expect(printOptions(data, false)).toMatchObject({ layout: 4, print_mode: 'browser' });
    // A layout that is already one for tickets stays as it is, so 4 is kept and not swapped for
    // the ticket default 8.
    expect(printOptions({ ...data, is_layout_ticket: true }, true)).toMatchObject({ layout: 4 });
  });

  it.each([
    ['as many copies as are set up', { print_copies: 3 }, 3],
    ['four at most', { print_copies: 6 }, 4],
    ['one where the second would say the same', { print_copies: 3, print_copy_type_2_document: 1 }, 1],
  ])('prints %s', (_what, change, copies) => {
    // 6 copies become min(6, 4) = 4. With both copy types at 1, the count is 1 whatever
    // `print_copies` says.
    expect(printOptions({ ...data, ...change }, true).print_copies).toBe(copies);
  });
});

describe('the number of copies', () => {
  // `copyChoices` reads nothing but `number_of_prints`, so the cast can stand in for a whole
  // header.
  const printed = (number_of_prints: number) => ({ number_of_prints }) as DocumentHeader;

  it('offers a second issue of what was printed, and one gift ticket', () => {
    expect(copyChoices(printed(0))).toEqual(['Original', 'Duplicado', 'Triplicado', 'Quadruplicado']);
    expect(copyChoices(printed(1))).toContain('2ª Via');
    // The gift ticket is decided before the earlier prints are looked at, so one print made
    // already adds no second issue.
    expect(copyChoices(printed(1), true)).toEqual(['Original']);
  });

  it.each([
    ['Triplicado', { print_copies: 3, print_copy_type: 1 }],
    ['2ª Via', { print_copies: 1, print_copy_type: 2 }],
  ])('asks the cloud service for "%s"', (choice, asked) => {
    // "Triplicado" is at index 2 of the copy names, and 2 + 1 gives 3 copies of type 1. The second
    // issue is a single copy of type 2, whatever count was set before.
    expect(withCopies(printOptions(data, true), choice, data)).toMatchObject(asked);
  });
});

it.each([
  [SaleDocumentKind.receipt, { is_email: true }, 'Enviar Recibo por E-mail'],
  [SaleDocumentKind.receipt, {}, 'Imprimir Recibo'],
  [SaleDocumentKind.pos, { is_email: true, is_gift_ticket: true }, 'Enviar Documento por E-mail'],
  [SaleDocumentKind.pos, { is_stub_printer: true }, 'Imprimir Tickets'],
  [SaleDocumentKind.pos, { is_gift_ticket: true }, 'Imprimir Talão de Oferta'],
])('says what is on its way: %s %o', (kind, options, text) => {
  // E-mail is decided first, so the gift ticket flag in the third case leaves no trace in the
  // text. `useTickets` matters to the stub case alone, which would say "Stub" without it.
  expect(printingText(kind, options, { useTickets: true })).toBe(`A ${text}...<br>Por Favor Aguarde.`);
});

describe('printerRoute', () => {
  const phone = {
    isSibsTablet: false,
    useWebPrint: false,
    terminalPosTerminalHasMobilePrinter: true,
    locationPosUseMultiStation: true,
  };
  it.each([
    ['a bill of a phone with a printer', true, phone, 'bluetooth'],
    ['its kitchen tickets, which others print', false, phone, 'agent'],
    ['its kitchen tickets, alone', false, { ...phone, locationPosUseMultiStation: false }, 'bluetooth'],
    ['a phone without a printer', true, { ...phone, terminalPosTerminalHasMobilePrinter: false }, 'agent'],
    ['a browser', true, { ...phone, useWebPrint: true }, 'agent'],
    ["the payment network's tablet", false, { ...phone, isSibsTablet: true }, 'sibs'],
  ])('leads %s to its printer', (_what, isBillPrinter, device, route) => {
    // The tablet is decided first, so its row gives "sibs" although the phone's own printer and
    // the stations are set as well.
    expect(printerRoute({ isBillPrinter }, device)).toBe(route);
  });
});
