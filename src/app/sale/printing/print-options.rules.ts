import type { FormValues } from '../../components/forms/form.model';
import { PaymentMechanism, SaleDocumentKind } from '../../core/enums';
import type { DocumentHeader } from '../../core/records/document.model';
import type { PrintData } from '../../core/records/print-data.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import type { PrinterChoice } from '../../devices/printing/printer-choice.rules';
import { type DeviceMethods, devicePayments } from '../device-money/device-money.rules';

const MOST_COPIES = 4;

/** How this terminal prints a document for the first time. Where a receipt printer stands, it prints tickets. */
export function printOptions(data: PrintData, hasReceiptPrinter: boolean): PrintOptions {
  const isAlwaysTheSame = data.print_copy_type_1_document === data.print_copy_type_2_document;
  const layout =
    hasReceiptPrinter && !data.is_layout_ticket
      ? {
          layout: data.layout_ticket_default,
          layout_print_type: data.layout_print_type_ticket_default,
          print_mode: 'receipt_printer',
        }
      : { layout: data.layout, layout_print_type: data.layout_print_type, print_mode: data.print_mode };
  return {
    ...layout,
    print_copies: isAlwaysTheSame ? 1 : Math.min(data.print_copies || 1, MOST_COPIES),
    print_action_type: data.print_action_type,
    print_copy_type: data.print_copy_type_1_document,
  };
}

type Seated = Pick<PosSale, 'table' | 'table_zone'>;

/** The bill of a table comes out in the table's own zone. */
export const billPrinter = ({ table, table_zone }: Seated): PrinterChoice =>
  table ? { printer: 'zone', zone: table_zone } : {};

/** So does its receipt, unless only the cash machine that was paid has a printer of its own. */
export const paidReceiptPrinter = (
  sale: Seated & Pick<PosSale, 'payments'>,
  methods: DeviceMethods,
): PrinterChoice => ({
  ...billPrinter(sale),
  isMachineCash: devicePayments(sale, methods).some(
    ({ payment_mechanism }) => payment_mechanism === PaymentMechanism.cash,
  ),
});

const SECOND_ISSUE = '2ª Via';
const COPIES = ['Original', 'Duplicado', 'Triplicado', 'Quadruplicado'];

/** A gift ticket is printed once; a second issue needs a first. */
export function copyChoices({ number_of_prints = 0 }: DocumentHeader, isGiftTicket = false): string[] {
  if (isGiftTicket) return COPIES.slice(0, 1);
  return number_of_prints > 0 ? [...COPIES, SECOND_ISSUE] : COPIES;
}

export function withCopies(options: PrintOptions, choice: string, data: PrintData): PrintOptions {
  return choice === SECOND_ISSUE
    ? { ...options, print_copies: 1, print_copy_type: data.print_copy_type_2_document }
    : {
        ...options,
        print_copies: COPIES.indexOf(choice) + 1,
        print_copy_type: data.print_copy_type_1_document,
      };
}

/** What each copy is called on its paper. */
export function copyLabels(
  { print_copies = 1, print_copy_type, is_gift_ticket }: PrintOptions,
  { print_copy_type_1_document: first, print_copy_type_2_document: second }: PrintData,
): string[] {
  const isSecondIssue = print_copy_type === second && second !== first && !is_gift_ticket;
  if (print_copies <= 1) return [isSecondIssue ? SECOND_ISSUE : COPIES[0]!];
  return COPIES.slice(0, print_copies);
}

/** The message that goes with a document. */
export function emailMessage(
  kind: SaleDocumentKind,
  document: DocumentHeader,
  { company, data }: { company: string; data: PrintData },
): PrintOptions {
  const isReceipt = kind === SaleDocumentKind.receipt;
  return {
    print_action_type: data.print_action_type_email,
    email_subject: `${company} - ${isReceipt ? 'O Seu' : 'A Sua'} ${document.document_name}`,
    email_message: isReceipt ? data.email_message_receipt : data.email_message_document,
  };
}

/** The addresses that the operator has confirmed, each in a list of its own. */
export function confirmedAddresses(
  values: FormValues,
): Pick<PrintOptions, 'email_address' | 'email_cc' | 'email_bcc'> {
  const listOf = (value: unknown) => (value ? [String(value)] : []);
  return {
    email_address: listOf(values['email_address']),
    email_cc: listOf(values['email_cc']),
    email_bcc: listOf(values['email_bcc']),
  };
}

/** It comes as a file to look at, not on paper or by mail. */
export const opensFile = ({ print_mode, is_email }: PrintOptions) => print_mode === 'browser' && !is_email;

/** What the operator reads while it is on its way. */
export function printingText(
  kind: SaleDocumentKind,
  options: PrintOptions,
  { useTickets }: { useTickets: boolean },
): string {
  const isReceipt = kind === SaleDocumentKind.receipt;
  const what = options.is_email
    ? `Enviar ${isReceipt ? 'Recibo' : 'Documento'} por E-mail`
    : `Imprimir ${isReceipt ? 'Recibo' : whatIsPrinted(options, useTickets)}`;
  return `A ${what}...<br>Por Favor Aguarde.`;
}

function whatIsPrinted(options: PrintOptions, useTickets: boolean): string {
  if (options.is_stub_printer) return useTickets ? 'Tickets' : 'Stub';
  return options.is_gift_ticket ? 'Talão de Oferta' : 'Documento';
}

/** Phones and tablets may have a printer of their own; everything else goes to a device agent. */
export function printerRoute(
  place: { isBillPrinter: boolean },
  device: {
    isSibsTablet: boolean;
    useWebPrint: boolean;
    terminalPosTerminalHasMobilePrinter: boolean;
    locationPosUseMultiStation: boolean;
  },
): 'sibs' | 'bluetooth' | 'agent' {
  if (device.isSibsTablet) return 'sibs';
  const hasOwnPrinter = !device.useWebPrint && device.terminalPosTerminalHasMobilePrinter;
  return hasOwnPrinter && (!device.locationPosUseMultiStation || place.isBillPrinter) ? 'bluetooth' : 'agent';
}
