import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { PdfViewerService } from '../../components/screens/pdf-viewer.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { SaleDocumentKind } from '../../core/enums';
import type { BusyHandle } from '../../core/overlays/busy-indicator';
import { LoadersService } from '../../core/overlays/loaders.service';
import { busyText } from '../../core/overlays/overlay-texts.rules';
import { PlatformService } from '../../core/platform/platform.service';
import type { DocumentHeader } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PrintOutput } from '../../core/records/print-reply.model';
import { Settings } from '../../core/session/settings';
import { isEmailAddress } from '../../core/utils/texts.rules';
import { BluetoothPrintersService } from '../../devices/bluetooth/bluetooth-printers.service';
import { DevicesService } from '../../devices/devices.service';
import { SibsPrinter } from '../../devices/payment-network/sibs-printer.service';
import type { Printable } from '../../devices/printing/print-commands.rules';
import { type PrinterChoice, resolvePrinter } from '../../devices/printing/printer-choice.rules';
import type { PrintJobOptions } from '../../devices/printing/printing-operations';
import {
  confirmedAddresses,
  copyChoices,
  emailMessage,
  opensFile,
  printerRoute,
  printingText,
  printOptions,
  withCopies,
} from './print-options.rules';

/**
 * Prints documents of the cloud service and sends them by e-mail, and finds the way to paper for all that is printed.
 * A printer that doesn't print tells the operator so itself: for the caller it was cancelled.
 */
@Injectable({ providedIn: 'root' })
export class SalePrintsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly bluetooth = inject(BluetoothPrintersService);
  private readonly devices = inject(DevicesService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly pdfViewer = inject(PdfViewerService);
  private readonly platform = inject(PlatformService);
  private readonly selectors = inject(SelectorsService);
  private readonly sibs = inject(SibsPrinter);

  /** How this terminal prints, unless somebody chooses otherwise. */
  getPrintData(): PrintOptions {
    const hasReceiptPrinter = this.platform.isWeb
      ? this.settings.terminalUseReceiptPrinter
      : this.settings.terminalPosTerminalHasMobilePrinter;
    return printOptions(this.settings.printPosPrintData, hasReceiptPrinter);
  }

  /** The same for whole pages, which come as a file. */
  getPageData(): PrintOptions {
    const options = this.getPrintData();
    const { layout_a4_default: layout, layout_print_type_a4_default: layout_print_type } =
      this.settings.printPosPrintData;
    const isPage = options.layout_print_type === layout_print_type;
    return { ...options, ...(!isPage && { layout, layout_print_type }), print_mode: 'browser' };
  }

  /** The operator chooses the number of copies, or a second issue. */
  async openPrintSaleModal(document: DocumentHeader, options: PrintOptions): Promise<PrintOptions> {
    const choice = await this.selectors.openSelectOptionModal(
      copyChoices(document, options.is_gift_ticket).map((text) => ({
        value: text,
        text,
        icon: 'square-outline',
      })),
      null,
      { title: 'Número de Cópias' },
    );
    return withCopies(options, choice, this.settings.printPosPrintData);
  }

  /** Prints a document, or sends it by e-mail: `options` say so. Rejects with the cloud service's failure. */
  async sendPrintSale(
    kind: SaleDocumentKind,
    id: number,
    options: PrintOptions = this.getPrintData(),
    {
      noCashDrawer = false,
      isMachineCash,
      skipLoading = false,
      tell,
    }: Pick<PrintJobOptions, 'noCashDrawer' | 'isMachineCash' | 'tell'> & { skipLoading?: boolean } = {},
  ): Promise<void> {
    const print = async (wait?: BusyHandle) => {
      const reply = await this.apiRoutes.printSale(kind, id, options);
      if (options.is_email) return;
      // The operator reads a file as long as he likes.
      if (options.print_mode === 'browser') wait?.hide();
      await this.onSendPrintSale(options.print_mode, reply, {
        ...this.printerFor(options),
        isMachineCash,
        noCashDrawer: noCashDrawer || options.is_stub_printer || options.is_gift_ticket,
        tell,
      });
    };
    if (skipLoading) return print();
    await this.loaders.showWhile(printingText(kind, options, this.settings), print, { goesOn: true });
  }

  /**
   * The same while the operator goes on: nobody waits for paper, nor for an e-mail. What goes wrong is told wherever he is
   * by then, and `false` tells the caller. Only a file keeps him, since he wants to read it.
   */
  async sendBeside(
    action: string,
    kind: SaleDocumentKind,
    id: number,
    options: PrintOptions,
    printer: Pick<PrintJobOptions, 'noCashDrawer' | 'isMachineCash'> = { noCashDrawer: true },
  ): Promise<boolean> {
    const tell = this.loaders.tellLater();
    const send = (skipLoading: boolean) =>
      this.sendPrintSale(kind, id, options, { ...printer, skipLoading, tell });
    const { title, subtitle } = busyText(printingText(kind, options, this.settings), true);
    try {
      await (opensFile(options) ? send(false) : this.loaders.tellWhenSlow(title, subtitle, () => send(true)));
      return true;
    } catch (error) {
      tell(action, error);
      return false;
    }
  }

  /** Takes whatever is to be printed to its printer; in "browser" mode, shows the file that came in its place. */
  async onSendPrintSale(
    mode: string | undefined,
    data: Printable | PrintOutput,
    options: PrintJobOptions = {},
  ): Promise<void> {
    if (mode === 'browser') {
      const { report_url, filename } = data as PrintOutput;
      if (report_url) await this.pdfViewer.download(report_url, filename);
      return;
    }
    const { tell } = options;
    const route = this.routeOf(options);
    const printable = data as Printable;
    if (route === 'sibs') await this.sibs.printSibsReceipt(printable, tell);
    else if (route === 'bluetooth')
      await this.bluetooth.printBluetooth(printable, { tell, isQuiet: Boolean(tell) });
    else if (!(await this.devices.print(printable, options))) throw new Cancelled();
  }

  /** What tells printers apart: sections and zones may share one. */
  printerKey(choice: PrinterChoice): string {
    const route = this.routeOf(choice);
    if (route !== 'agent') return route;
    const { printerName, printerAddress, printerIsLocalDevice } = resolvePrinter(choice, this.settings) ?? {};
    return JSON.stringify([printerName, printerAddress, printerIsLocalDevice]);
  }

  /** For tickets that the till makes itself. `columns` is 0 where nobody has said how wide the paper is. */
  paperOf(choice: PrinterChoice = {}): { columns: number; isEscPos: boolean } {
    // Printers of phones and tablets know nothing else.
    if (this.routeOf(choice) !== 'agent')
      return { columns: Number(this.settings.terminalPosTerminalMobilePrinterColumns) || 0, isEscPos: true };
    const { columns, print_escpos = true } = resolvePrinter(choice, this.settings)?.printerSettings ?? {};
    return { columns: Number(columns) || 0, isEscPos: print_escpos };
  }

  /** Who takes a print there: the device agent, or a printer of the phone or tablet itself. */
  private routeOf(choice: PrinterChoice): ReturnType<typeof printerRoute> {
    const { settings } = this;
    const isBillPrinter =
      choice.printer !== 'zone' || (choice.section ?? 'accounts') === settings.restOrderPrinterTypeAccounts;
    return printerRoute({ isBillPrinter }, settings);
  }

  /** Ends in every case: a sale is over, with or without its stub. */
  sendPrintStub(id: number): Promise<void> {
    return this.printSlip('Imprimir Stub', id, { is_stub_printer: true, is_stub_ticket: true });
  }

  /** Like `sendPrintStub`, for the tickets that go with some products. */
  sendPrintAccessory(id: number): Promise<void> {
    const hasStubPrinter = this.settings.terminalHasStubPrinter;
    return this.printSlip('Imprimir Tickets', id, {
      is_accessory_ticket: true,
      is_stub_printer: hasStubPrinter,
      is_stub_ticket: hasStubPrinter,
    });
  }

  /** Asks for the addresses. Send what it gives with `sendPrintSale`. */
  async openEmailSaleModal(
    kind: SaleDocumentKind,
    document: DocumentHeader,
    options: PrintOptions,
  ): Promise<PrintOptions> {
    const { companyName: company, printPosPrintData: data } = this.settings;
    const values = await this.forms.open({
      title: 'Enviar por E-mail',
      formButtonText: 'Enviar E-Mail',
      fields: [
        {
          title: 'E-mails de Destino:',
          fields: [
            {
              id: 'email_address',
              type: 'email',
              label: 'Endereço de E-mail',
              required: true,
              value: document.send_to_email_address_1,
            },
            { id: 'email_cc', type: 'email', label: 'Cc', value: document.send_to_email_address_2 },
            { id: 'email_bcc', type: 'email', label: 'Bcc' },
          ],
        },
      ],
      confirm: ({ email_address, email_cc, email_bcc }) => {
        const areAddresses = [email_address, email_cc || email_address, email_bcc || email_address].every(
          isEmailAddress,
        );
        if (!areAddresses)
          this.loaders.handleLoadingMessageError(
            'Enviar E-mail',
            'Por favor indique um endereço de e-mail válido.',
          );
        return areAddresses;
      },
    });
    return {
      ...options,
      ...emailMessage(kind, document, { company, data }),
      ...confirmedAddresses(values),
      is_email: true,
    };
  }

  private async printSlip(action: string, id: number, slip: PrintOptions): Promise<void> {
    const options = { ...this.getPrintData(), print_copies: 1, ...slip };
    await this.sendBeside(action, SaleDocumentKind.pos, id, options);
  }

  private printerFor({ is_stub_printer, use_rest_printer, ...options }: PrintOptions): PrintJobOptions {
    if (is_stub_printer) return { printer: 'stub' };
    return use_rest_printer
      ? { printer: 'zone', zone: options.rest_zone_id, section: options.rest_printer_type }
      : {};
  }
}
