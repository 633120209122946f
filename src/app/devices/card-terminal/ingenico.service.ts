import { computed, inject, Injectable, signal } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { TpaAction, TpaPosState } from '../../core/enums';
import { HandlersService } from '../../core/events/handlers.service';
import { RendersService } from '../../core/formats/renders.service';
import { Failure, isFailure } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../devices.service';
import { verdictOf } from './answer.rules';
import { INGENICO_ACTIONS } from './ingenico-actions.rules';
import type { IngenicoReply, IngenicoStatus } from './ingenico-reply.model';
import { describeTransaction, transactionOf } from './last-transaction.rules';
import { LastTransactionService } from './last-transaction.service';
import { refundData, type RefundData, refundFields, type RefundTicket } from './refund.rules';
import { getErrorMessage, PERIOD_CLOSED, refusalText } from './result-codes.rules';
import { statusRows } from './status-list.rules';
import { TerminalDialog } from './terminal-dialog.service';
import { TerminalLine } from './terminal-line.service';
import { getTpaTicketCommands } from './tpa-ticket.rules';

interface ActionManner {
  /** Shows nothing but refusals of the terminal, and money that nobody knows about. */
  quiet?: boolean;
  /** Somebody else prints the terminal's receipt. */
  noTicketPrint?: boolean;
}

const PERIOD_AFTER: Partial<Record<TpaAction, TpaPosState>> = {
  [TpaAction.START_PERIOD]: TpaPosState.OPEN,
  [TpaAction.END_PERIOD]: TpaPosState.CLOSED,
};
const TOO_LATE: Failure = { kind: 'unanswered', message: 'Falhou Comunicação com TPA' };
const NO_ANSWER = 'TPA Sem Resposta!';
const UNKNOWN_OUTCOME =
  'Não sabemos se a operação foi efectuada. Consulte a Última Transacção no TPA antes de repetir.';

/** The card terminal, reached through the device agent. Payments of sales go through `CardPaymentsService`. */
@Injectable({ providedIn: 'root' })
export class IngenicoService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly dialog = inject(TerminalDialog);
  private readonly formsService = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly known = inject(LastTransactionService);
  private readonly line = inject(TerminalLine);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);

  readonly apiIngenico = INGENICO_ACTIONS;

  /** What the terminal said of its period when it was last asked; null before that. */
  readonly status = signal<TpaPosState | null>(null);
  readonly statusIsOpen = computed(() => this.status() === TpaPosState.OPEN);
  private starting: Promise<boolean> | null = null;

  /** Records a state of the period, and tells whoever shows it. */
  setStatus(status: IngenicoStatus): void {
    this.status.set(status.posState ?? TpaPosState.POS_ID_MISSING);
    this.handlers.posTpaSubject.next({ ...status });
  }

  /** Shows what happens. Rejects with a `Failure`. */
  async ingenicoAction(
    action: TpaAction,
    data: Record<string, unknown> = {},
    { quiet = false, noTicketPrint = false }: ActionManner = {},
  ): Promise<IngenicoReply> {
    const command = this.apiIngenico[action];
    if (!command?.path) {
      return this.fail('Comando a TPA Indisponível', {
        kind: 'refused',
        message: 'Por favor consulte a lista de comandos disponíveis ao TPA e tente novamente.',
      });
    }
    if (command.needsPeriod && !(await this.ensurePeriod())) throw new Cancelled();
    const { money, loading, success, error: failed } = command;
    const isShown = Boolean(loading) && !quiet;
    const patienceEnds = new Promise<never>((_resolve, reject) => {
      const leave = command.mayLeave ? () => reject(new Cancelled()) : undefined;
      if (isShown) this.dialog.pendingStatusModal(this.withAmount(loading!, Number(data['amount'])), leave);
      if (command.within) setTimeout(() => reject(TOO_LATE), command.within);
    });

    let reply: IngenicoReply;
    try {
      const asked = action === TpaAction.STATUS ? this.line.askStatus() : this.line.send(command, data);
      reply = await Promise.race([asked, patienceEnds]);
    } catch (error) {
      if (isShown) this.dialog.closeStatusModal();
      if (isCancelled(error)) throw error;
      // A broken connection says nothing about money that may already have moved.
      const isUnknown = money && !(isFailure(error) && error.code !== undefined);
      if (isUnknown) return this.fail(NO_ANSWER, { kind: 'unanswered', message: UNKNOWN_OUTCOME });
      if (isShown) this.dialog.errorStatusModal(failed);
      throw error;
    }
    if (money && ['lost', 'forgotten', 'half-done'].includes(verdictOf(reply))) {
      if (isShown) this.dialog.closeStatusModal();
      const { result: code } = reply;
      const message = code ? getErrorMessage(code) : UNKNOWN_OUTCOME;
      return this.fail(NO_ANSWER, { kind: 'unanswered', message, ...(code && { code }) });
    }
    if (reply.result) {
      this.onErrorCode(reply);
      throw { kind: 'refused', message: getErrorMessage(reply.result), code: reply.result } satisfies Failure;
    }
    if (money) await this.known.remember(transactionOf(reply.data));
    const posState = PERIOD_AFTER[action];
    if (posState !== undefined) this.setStatus({ posState });
    // Who asks after a transaction wants to read which it was.
    if (isShown)
      this.dialog.sucessStatusModal(success ?? (describeTransaction(transactionOf(reply.data)) || undefined));
    if (!noTicketPrint && reply.ticket) await this.printTicket(reply.ticket);
    return reply;
  }

  /** Says why the terminal did nothing. */
  onErrorCode(reply: IngenicoReply): void {
    if (reply.result === PERIOD_CLOSED) this.setStatus({ posState: TpaPosState.CLOSED });
    this.dialog.errorStatusModal(refusalText(reply));
  }

  /**
   * Opens the terminal's period where that is needed; false when it isn't open, and the operator has read why. The first
   * payment of the day may come while the way to the sale still starts the terminal, which does one thing at a time.
   */
  startTpa(): Promise<boolean> {
    return (this.starting ??= this.start().finally(() => (this.starting = null)));
  }

  private async start(): Promise<boolean> {
    try {
      const { posState = TpaPosState.POS_ID_MISSING } = await this.readStatus();
      if (posState === TpaPosState.OPEN) return true;
      if (posState === TpaPosState.POS_ID_MISSING) {
        this.dialog.errorStatusModal('O TPA não está configurado.');
        return false;
      }
      this.dialog.closeStatusModal();
      const isWanted = await this.loaders.confirmActionAlert(
        'TPA: Período Fechado!',
        'Para Iniciar Vendas no TPA deve Abrir Período.',
        { confirmText: 'Abrir Período', cancelText: 'Não, Mais Tarde.' },
      );
      if (!isWanted) return false;
      await this.ingenicoAction(TpaAction.START_PERIOD);
      await this.readStatus();
      return true;
    } catch {
      return false;
    }
  }

  /** Asks the terminal for its state, visibly, and tells whoever shows it. */
  async readStatus(): Promise<IngenicoStatus> {
    const status: IngenicoStatus = await this.ingenicoAction(TpaAction.STATUS);
    this.setStatus(status);
    return status;
  }

  ingenicoOpenStatusModal(status: IngenicoStatus): void {
    this.dialog.closeStatusModal();
    this.lists.open({
      title: 'Terminal de Pagamento Automático Ingenico:',
      hideSearch: true,
      items: statusRows(status),
    });
  }

  /** Asks which payment is given back; rejects with `Cancelled` when the form is left. */
  async askIngenicoRefundData(earlier: RefundTicket = {}): Promise<RefundData> {
    const terminal = earlier.refund_tpa || this.settings.terminalTpaPaymentSystemAddress;
    let data: RefundData | null = null;
    await this.formsService.open({
      title: 'Indique os Dados do Talão a Devolver',
      cssClass: 'modal-large',
      fields: [{ fields: refundFields({ ...earlier, refund_tpa: terminal }) }],
      confirm: (values) => {
        const checked = refundData({
          ...(values as RefundTicket),
          refund_amount: this.renders.getMoney(values['refund_amount']),
        });
        if ('title' in checked) {
          this.loaders.handleLoadingMessageError(checked.title, checked.message, { rawTitle: true });
          return false;
        }
        data = checked;
        return true;
      },
    });
    return data!;
  }

  /** On the receipt printer, where card receipts are wanted there. Paper that fails never undoes a payment. */
  async printTicket(text: string): Promise<void> {
    const commands = getTpaTicketCommands(text, this.settings);
    if (commands) await this.devices.print(commands, { noCashDrawer: true });
  }

  withAmount(text: string, amount: number): string {
    const decimals = this.settings.currencyNumDecimals;
    return amount > 0 ? `${text}<br>${this.renders.renderFormatCurrency(amount, { decimals })}` : text;
  }

  /** Once the terminal has said that its period is open, nobody waits for that question before each payment. */
  async ensurePeriod(): Promise<boolean> {
    if (this.statusIsOpen()) return true;
    if (!this.settings.terminalTpaPaymentSystemAskedStart) {
      const isWanted = await this.loaders.confirmActionAlert(
        'Ligação a TPA por Iniciar!',
        'O tpa não foi inicializado ao arrancar as vendas. Vamos tentar iniciar ligação automaticamente.<br><br>Caso não consiga ligação, volte ao início e tente novamente.',
        { confirmText: 'Sim, Iniciar TPA' },
      );
      if (!isWanted) return false;
    }
    return this.startTpa();
  }

  private fail(title: string, failure: unknown): never {
    this.loaders.handleLoadingMessageError(title, failure, { rawTitle: true });
    throw failure;
  }
}
