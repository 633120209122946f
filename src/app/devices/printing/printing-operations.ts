import { deployment } from '../../core/environment';
import { html } from '../../core/formats/markup.rules';
import { failureText, isFailure } from '../../core/http/failure.rules';
import type { LoadersService, TellFailure } from '../../core/overlays/loaders.service';
import type { PlatformService } from '../../core/platform/platform.service';
import type { PrinterJob } from '../../core/records/agent.model';
import type { Settings } from '../../core/session/settings';
import { inTime, succeeds } from '../../core/utils/browser';
import type { Agent } from '../agent/agent';
import { deviceChoices, isOpened } from '../agent/replies.rules';
import { type Printable, toCommands } from './print-commands.rules';
import { drawerOpens, type PrinterChoice, resolvePrinter } from './printer-choice.rules';
import { testPage } from './test-page.rules';

export type PrintJobOptions = PrinterChoice & {
  /** The drawer stays closed, also where the printer would open it. */
  noCashDrawer?: boolean;
  /** Sends the items as they are, without making one text of them. */
  raw?: boolean;
  /** Hears what went wrong in place of the operator. */
  tell?: TellFailure;
  /** Milliseconds that the printer may take: for whoever doesn't keep a customer waiting. */
  within?: number;
};

/** A printer out of paper may hold its job back, yet nobody waits for ever with the customer before him. */
const PRINTED_WITHIN = 30_000;
/** What is still to be printed waits so long for the drawer, which may open later, behind another receipt. */
const PAPER_WAITS_FOR = 3000;

const MASTER_IS_AWAY =
  'O Posto Principal não responde. Por favor verifique se está ligado e com ligação à mesma rede.';
const CHECK_PRINTER =
  'Por favor verifique as ligações da impressora e confirme se a aplicação "Tessaro - Periféricos" se encontra aberta.';

/**
 * Printers and the cash drawers that hang on them. None of these rejects: what went wrong with a print has been
 * shown to the operator, and `false` tells the caller.
 */
export const printingOperations = (
  agent: Agent,
  settings: Settings,
  platform: PlatformService,
  loaders: LoadersService,
) => {
  const tellOperator: TellFailure = (action, error) => loaders.handleLoadingMessageError(action, error);

  /** A printer on this computer is driven by its own agent, the others by the master station's. */
  const agentOf = (job: PrinterJob) => (platform.isWeb && job.printerIsLocalDevice ? 'own' : 'master');
  /** The job is done once the agent has answered, whatever it says. */
  const send = (path: string, job: PrinterJob, within = PRINTED_WITHIN) =>
    agent.post<unknown>(agentOf(job), path, job, { within });

  /** The printer, or null once the operator has read that none is set up. */
  const find = (choice: PrinterChoice, tell = tellOperator): PrinterJob | null => {
    const job = resolvePrinter(choice, settings);
    if (!job) {
      tell(
        'Procurar uma Impressora!',
        'Por favor, verifique as configurações da impressora de talões no seu terminal em Empresa -> Impressora de Talões e tente novamente.',
      );
    }
    return job;
  };

  const isMasterAway = async (job: PrinterJob): Promise<boolean> =>
    agentOf(job) === 'master' && !(await agent.master.isPosMaster()) && !(await agent.isMasterThere());

  /** Behind a master station that is away no device answers: then `reason` is not the true one. */
  const reasonOf = async (job: PrinterJob, reason: string): Promise<string> =>
    (await isMasterAway(job)) ? MASTER_IS_AWAY : reason;

  const unprinted = ({ printerName }: PrinterJob, error: unknown): string =>
    html`A impressora <b>${printerName}</b> não confirmou a impressão. ` +
    (platform.isWeb ? CHECK_PRINTER : failureText(error));

  const openDrawer = (job: PrinterJob) => succeeds(send('open_printer_cash_drawer/', job));

  /** One that stays closed is no reason to keep receipts and orders back. */
  const openBesidePaper = (job: PrinterJob) => inTime(openDrawer(job), PAPER_WAITS_FOR, false);

  /** The drawer hangs on the receipt printer. */
  const openWithReceipt = async (): Promise<void> => {
    const job = resolvePrinter({}, settings);
    if (job) await openBesidePaper(job);
  };

  return {
    print: async (data: Printable, options: PrintJobOptions = {}): Promise<boolean> => {
      const { tell = tellOperator, within = PRINTED_WITHIN } = options;
      const job = find(options, tell);
      if (!job) return false;
      const opens = options.noCashDrawer
        ? 'never'
        : drawerOpens(options, job, settings.restOrderPrinterTypeAccounts);
      if (opens === 'before') await openWithReceipt();
      try {
        await send('print/', { ...job, data: toCommands(data, options) }, within);
      } catch (error) {
        const message = await reasonOf(job, unprinted(job, error));
        tell('Imprimir Talão.', isFailure(error) ? { ...error, message } : message);
        return false;
      }
      if (opens === 'after') await openWithReceipt();
      return true;
    },

    openPrinterCashDrawer: async (choice: PrinterChoice = {}): Promise<boolean> => {
      const job = find(choice);
      return job !== null && openBesidePaper(job);
    },

    /** For somebody who stands before it: he reads why it stays closed. */
    openDrawerByHand: async (): Promise<boolean> => {
      const job = find({});
      if (!job) return false;
      const isOpen = await openDrawer(job);
      if (!isOpen)
        tellOperator(
          'Abrir Gaveta',
          await reasonOf(
            job,
            'A gaveta não respondeu. Por favor verifique a ligação da impressora de talões.',
          ),
        );
      return isOpen;
    },

    openPrinter: async (choice: PrinterChoice = {}, tell?: TellFailure): Promise<boolean> => {
      const job = find(choice, tell);
      return job !== null && send('open_printer/', job).then(isOpened, () => false);
    },

    /** A drawer that can't be asked counts as open. */
    statusPrinterCashDrawer: async (): Promise<boolean> => {
      const job = find({});
      if (!job) return false;
      try {
        const reply = await agent.post<{ is_open?: boolean }>('devices', 'status_printer_cash_drawer/', job);
        return reply.is_open ?? false;
      } catch {
        return true;
      }
    },

    /** The printers that the agent knows, to choose from. */
    getPrinters: () => agent.get('devices', 'printers/').then(deviceChoices, () => []),

    testPrinter: async (choice: PrinterChoice = {}): Promise<boolean> => {
      const job = find(choice);
      if (!job) return false;
      const data = testPage(job, deployment.support?.siteUrl ?? '');
      const isPrinted = await loaders.showWhile(
        'A Testar Impressora de Talões...<br>Por favor aguarde!',
        () => succeeds(send('print/', { ...job, data })),
      );
      if (!isPrinted) {
        loaders.handleLoadingMessageError(
          'Testar Impressora de Talões.',
          'Não foi possível estabelecer ligação com a Aplicação Tessaro - Desktop.',
        );
      }
      return isPrinted;
    },
  };
};
