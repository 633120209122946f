import { escapeHtml } from '../../core/formats/markup.rules';
import { failureText } from '../../core/http/failure.rules';
import { delay, inTime, succeeds } from '../../core/utils/browser';
import { type MobilePrinter, pauseOf, piecesOf, toBytes, waitBefore } from './bluetooth-job.rules';
import type { BluetoothService } from './bluetooth.service';

export interface PrintJob {
  printer: MobilePrinter;
  /** One character for each byte; without a text the job only tries the connection. */
  text: string | null;
  /** Of the till's program: by this number printed fiscal codes are known. */
  certificate: string;
  /** Tells the operator what went wrong with this action, and ends the job. */
  explain: (action: string) => (error: unknown) => never;
}

/** So long a printer may leave a step unanswered. */
const ANSWERS_WITHIN = 20_000;
/** A paired one takes a whole receipt in one step. */
const PRINTS_WITHIN = 60_000;
const ATTEMPTS = 4;
const SILENT = 'A impressora não responde.';

const CONNECT = 'Tentar Ligação a Impressora';
const PRINT = 'Imprimir';

/** In small pieces, each of which the printer confirms. The connection stays open for the next job, which renews it. */
export async function printOverLowEnergy(bluetooth: BluetoothService, job: PrintJob): Promise<void> {
  const { printer, text, certificate, explain } = job;
  const device = { id: printer.address };
  if (!(await isOn(bluetooth)))
    return explain('Verificar Bluetooth')(
      'Por favor verifique o estado do bluetooth do seu aparelho e tente novamente.',
    );
  await bluetooth.disconnectBLE(device);
  await delay(300);
  await bluetooth.scanBLE(device).catch(explain(CONNECT));
  await answered(bluetooth.connectBLE(device), ANSWERS_WITHIN).catch(explain(CONNECT));
  if (text === null) return;

  const { lowEnergy } = bluetooth.reach();
  for (const [position, piece] of piecesOf(text).entries()) {
    await delay(waitBefore(piece, position, printer, certificate));
    const bytes = toBytes(piece);
    const write = () => lowEnergy.write(device.id, printer.service, printer.characteristic, bytes);
    await insist(write, pauseOf(printer)).catch((error: unknown) => explain(PRINT)(cutOff(error)));
  }
  await delay(printer.rest + 1000);
}

/** In one step. The printer may still be at work when it has taken everything: the link stays a while, for this job alone. */
export async function printOverSerial(bluetooth: BluetoothService, job: PrintJob): Promise<void> {
  const { printer, text, explain } = job;
  const { serial } = bluetooth.reach();
  await answered(serial.disconnect(), ANSWERS_WITHIN).catch(explain('Iniciar Impressora'));
  await delay(printer.pause);
  await answered(serial.connect(printer.address), ANSWERS_WITHIN).catch(explain(CONNECT));
  try {
    if (text === null) return;
    await delay(printer.pause);
    await answered(serial.clear(), ANSWERS_WITHIN);
    await delay(printer.pause);
    await answered(serial.write(toBytes(text)), PRINTS_WITHIN).catch((error: unknown) =>
      explain(PRINT)(cutOff(error)),
    );
    await delay(printer.rest);
  } finally {
    await inTime(succeeds(serial.disconnect()), ANSWERS_WITHIN, false);
  }
}

async function isOn(bluetooth: BluetoothService): Promise<boolean> {
  if (await bluetooth.isEnabledBLEFull()) return true;
  await delay(1000);
  return bluetooth.isEnabledBLEFull();
}

async function insist(write: () => Promise<void>, pause: number): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await answered(write(), ANSWERS_WITHIN);
    } catch (error) {
      // What was not answered may have come out: sent again, it would stand on the paper twice.
      if (error === SILENT || attempt === ATTEMPTS) throw error;
      await delay(pause);
    }
  }
}

async function answered<T>(work: Promise<T>, within: number): Promise<T> {
  const answer = await inTime<{ value: T } | null>(
    work.then((value) => ({ value })),
    within,
    null,
  );
  if (!answer) throw SILENT;
  return answer.value;
}

const cutOff = (error: unknown): string =>
  [escapeHtml(failureText(error)), 'O talão pode estar incompleto: verifique o papel antes de repetir.']
    .filter(Boolean)
    .join('<br>');
