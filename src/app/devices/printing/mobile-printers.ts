import { InjectionToken } from '@angular/core';
import type { Printable } from './print-commands.rules';

/** Printers that only the shells for phones and tablets reach. Each rejects when nothing was printed. */
interface MobilePrinters {
  /** The printer inside the payment network's tablet. */
  printSibsReceipt(data: Printable): Promise<unknown>;
  printBluetooth(data: Printable): Promise<unknown>;
}

const notHere = () => Promise.reject('Este dispositivo não dá acesso à impressora.');

/** The shell hands them in; in a browser nobody asks for them. */
export const MOBILE_PRINTERS = new InjectionToken<MobilePrinters>('MOBILE_PRINTERS', {
  factory: () => ({ printSibsReceipt: notHere, printBluetooth: notHere }),
});
