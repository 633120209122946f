import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { deployment } from '../../core/environment';
import { LoadersService, type TellFailure } from '../../core/overlays/loaders.service';
import type { PrintReply } from '../../core/records/print-reply.model';
import { Settings } from '../../core/session/settings';
import { InTurn } from '../../core/utils/in-turn';
import type { Printable } from '../printing/print-commands.rules';
import {
  bytesToPrint,
  isSetUp,
  labelPrinter,
  localTestPage,
  type MobilePrinter,
  receiptPrinter,
} from './bluetooth-job.rules';
import { printOverLowEnergy, printOverSerial } from './bluetooth-jobs';
import { BluetoothService } from './bluetooth.service';

interface JobOptions {
  /** What the operator reads meanwhile. */
  message?: string;
  /** He reads nothing, unless something goes wrong. */
  isQuiet?: boolean;
  /** Hears what goes wrong in his place. */
  tell?: TellFailure;
}

const TESTING = 'A Imprimir Teste...';
const TESTING_LABEL = 'A Imprimir Etiqueta Teste...';

/**
 * The two printers that a phone or tablet reaches itself, one for receipts and one for labels. What prints rejects with
 * `Cancelled` unless all of it is on paper; the operator has read why.
 */
@Injectable({ providedIn: 'root' })
export class BluetoothPrintersService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly bluetooth = inject(BluetoothService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);
  private readonly inTurn = new InTurn();

  printBluetooth(data: Printable, options?: JobOptions): Promise<void> {
    return this.print(
      receiptPrinter(this.settings),
      'Impressora Bluetooth -> Editar Impressora',
      data,
      options,
    );
  }

  labelPrintBluetooth(data: Printable, options?: JobOptions): Promise<void> {
    return this.print(labelPrinter(this.settings), 'Impressora Etiquetas Bluetooth', data, options);
  }

  /** Whether the receipt printer can be reached; nothing is printed. */
  testBluetoothPrinter(): Promise<void> {
    return this.send(receiptPrinter(this.settings), null);
  }

  /** The cloud service's page. Rejects with its failure when there is none. */
  printTestBluetooth(): Promise<void> {
    const page = () => this.apiRoutes.printTestBluetooth(this.settings.terminalId);
    return this.printPage(TESTING, page, (data, options) => this.printBluetooth(data, options));
  }

  labelPrintTestBluetooth(): Promise<void> {
    const page = () => this.apiRoutes.labelPrintTestBluetooth(this.settings.terminalId);
    return this.printPage(TESTING_LABEL, page, (data, options) => this.labelPrintBluetooth(data, options));
  }

  /** A page that comes from the till itself. */
  printTestPrinter(): Promise<void> {
    return this.printBluetooth(localTestPage(deployment.support?.siteUrl ?? ''), { message: TESTING });
  }

  private async printPage(
    message: string,
    fetchPage: () => Promise<PrintReply>,
    print: (data: Printable, options: JobOptions) => Promise<void>,
  ): Promise<void> {
    const page = await this.loaders.showWhile(waiting(message), fetchPage, { goesOn: true });
    await print(page, { message });
  }

  private async print(
    printer: MobilePrinter,
    place: string,
    data: Printable,
    { message, isQuiet = false, tell }: JobOptions = {},
  ): Promise<void> {
    if (!isSetUp(printer))
      return this.loaders.explain(
        'Ligar à Impressora Bluetooth',
        tell,
      )(`Para configurar uma impressora, vá a Configurações -> ${place}.`);
    const job = () => this.send(printer, bytesToPrint(data), tell);
    return isQuiet ? job() : this.loaders.showWhile(waiting(message), job, { goesOn: true });
  }

  /** One job after another: a second connection would break off the first. All paired printers share the device's one link. */
  private send(printer: MobilePrinter, text: string | null, tell?: TellFailure): Promise<void> {
    const job = {
      printer,
      text,
      certificate: this.settings.atCertificateNumberPt,
      explain: (action: string) => this.loaders.explain(action, tell),
    };
    const printed = printer.usesLowEnergy
      ? this.inTurn.run(printer.address, () => printOverLowEnergy(this.bluetooth, job))
      : this.inTurn.run('serial', () => printOverSerial(this.bluetooth, job));
    return printed.catch(this.loaders.explain('Imprimir', tell));
  }
}

const waiting = (message = 'A Imprimir...'): string =>
  `${message.endsWith('...') ? message : `${message}...`}<br>Por Favor Aguarde.`;
