/*
 * Carries out the cash part of a sale or a refund: checks the machine, opens a dialog, follows the
 * operation and turns its end into a `MoneyOutcome`. A new operation and one left open earlier
 * share the same path and differ only in how they begin. `CashOperation` does the polling and
 * reports state changes, which feed the dialog through a signal; the operator's presses go back to
 * it as a cancel or a leave. Requests and outcomes carry amounts in currency units, the machine
 * works in cents.
 */
import { inject, Injectable, signal } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { failureText, isUnanswered } from '../../core/http/failure.rules';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import type { MoneyOutcome } from '../money-outcome.model';
import { AliceService } from './alice.service';
import { AliceState } from './alice.model';
import { CashMachineComponent, type CashMachineView } from './cash-machine-view.component';
import { CashOperation, type CashOperationState, type CashOutcome } from './cash-operation';
import { failureOf, isOver, movedCents, stockCents } from './cash-operation.rules';

interface CashRequest {
  /**
   * In currency units, not cents: 12.5 asks the machine for 1250.
   */
  amount: number;
  isPayBack: boolean;
  /** Under this number the machine can be asked later what became of it. */
  begun(operation: string): void;
}

/** Takes and gives back the money of sales through the cash machine. */
@Injectable({ providedIn: 'root' })
export class CashPaymentsService {
  private readonly alice = inject(AliceService);
  private readonly settings = inject(Settings);
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);

  async move(request: CashRequest): Promise<MoneyOutcome> {
    let stock: number;
    try {
      const { status } = await this.alice.aliceTestConnection({ quiet: true });
      // Has to be checked before the start: judging a refused start later relies on the machine
      // having been free.
      if (status.busy) {
        await this.alice.aliceMachineInUseAlert();
        return { is: 'not-moved' };
      }
      // Remembered from before the start, to be compared if the machine then refuses.
      stock = stockCents(status);
    } catch (error) {
      // The test was quiet, so the operator learns of the failure here.
      this.tell(request, failureText(error));
      return { is: 'not-moved' };
    }
    return this.run(request, (operation) => operation.run(), stock);
  }

  /** What became of an operation that this till has left open; it may still go on. */
  lookUp(request: Omit<CashRequest, 'begun'>, id: string): Promise<MoneyOutcome> {
    // The number is known already, so there is nothing to announce. No stock is needed either, as
    // following an operation never asks whether it has begun.
    return this.run({ ...request, begun: () => undefined }, (operation) => operation.follow(id));
  }

  /** Has an operation cancelled that nobody follows any more. Tells how it has ended, once it has. */
  async cancelLeft(id: string): Promise<'done' | 'not-done' | null> {
    try {
      const report = await this.alice.aliceReadOperation(id);
      // Read before cancelling, so that an operation that has ended is reported and not cancelled.
      if (report && isOver(report)) return report.state === AliceState.done ? 'done' : 'not-done';
      await this.alice.aliceCancelOperation(id);
      // With a report the operation was still going on, and null tells the caller to ask again.
      // Without one the machine has accepted the cancel but knows of nothing to wait for.
      return report ? null : 'not-done';
    } catch (error) {
      // A machine that answers, but not about this operation, no longer works on it.
      return isUnanswered(error) ? null : 'not-done';
    }
  }

  private async run(
    request: CashRequest,
    begin: (operation: CashOperation) => Promise<CashOutcome>,
    stock = 0,
  ): Promise<MoneyOutcome> {
    const { isPayBack, begun } = request;
    const cents = centsOf(request);
    // The dialog needs something to show before the operation reports its first state.
    const view = signal(this.viewOf({ is: 'starting', isStopping: false }, request));
    const operation: CashOperation = new CashOperation(
      {
        start: async () => {
          if (isPayBack) return this.alice.aliceStartDispense(cents);
          const sale = await this.alice.aliceStartSale(cents);
          // Nobody has paid yet: what is over already was paid by the customer before.
          return sale && isOver(sale) ? null : sale;
        },
        hasBegun: async () => {
          const { status } = await this.alice.aliceTestConnection({ quiet: true });
          // Either sign means that the first request may have got through: a stock that went from
          // 5000 to 5500 cents shows that 500 came in. The outcome is then unknown instead of
          // refused, so a payment isn't written off.
          return Boolean(status.busy) || stockCents(status) !== stock;
        },
        read: (id) => this.alice.aliceReadOperation(id),
        cancel: (id) => this.alice.aliceCancelOperation(id),
        begun,
      },
      (state) => {
        // The last view stays up in the other states, since the dialog is closed right after the
        // end.
        if (state.is === 'starting' || state.is === 'waiting') view.set(this.viewOf(state, request));
      },
    );
    /** Aborted when the machine was faster than the operator's answer. */
    const end = new AbortController();
    const dialog = this.dialogs.open(CashMachineComponent, {
      label: 'Máquina de Pagamentos',
      cssClass: 'modal-small',
      backdropDismiss: false,
      inputs: { view },
      on: { cancelClick: () => void this.cancel(operation, view(), end.signal) },
    });
    const outcome = await begin(operation);
    end.abort();
    void dialog.close();
    // Read after the end, when it tells whether the operator's cancel still stood.
    return this.ended(outcome, request, operation.isStopping);
  }

  private async cancel(
    operation: CashOperation,
    { received, isStopping }: CashMachineView,
    until: AbortSignal,
  ): Promise<void> {
    // The second press gives up waiting and sends no other cancel; the outcome is then unknown
    // unless the end was already reported.
    if (isStopping) return operation.leave();
    const isSure = await this.loaders.confirmActionAlert(
      'Tem a certeza que pretende cancelar?',
      html`Ao cancelar, o total inserido será devolvido ao cliente.<br />Valor a Devolver:
        <b>${received}</b>`,
      { color: 'danger', until },
    );
    // If the operation has ended while the question was open, `cancel` finds it no longer waiting
    // and does nothing.
    if (isSure) await operation.cancel();
  }

  /**
   * Only an ended operation says what moved. A refusal moved nothing, and an unknown outcome is
   * passed on without an error message, with a hint when there is a number to look up.
   */
  private ended(outcome: CashOutcome, request: CashRequest, isStopped: boolean): MoneyOutcome {
    if (outcome.is === 'refused') {
      this.tell(request, failureText(outcome.error));
      return { is: 'not-moved' };
    }
    if (outcome.is === 'unknown') {
      const { id } = outcome;
      return {
        is: 'unknown',
        ...(id && { operation: id, hint: `Por favor confirme na máquina como terminou a operação ${id}.` }),
      };
    }
    const { operation } = outcome;
    const moved = movedCents(operation, centsOf(request), request.isPayBack);
    // No amount here means the full sum, and no message is shown.
    if (operation.state === AliceState.done) return { is: 'moved' };
    const isCancelled = operation.state === AliceState.cancelled;
    // A failed sale that took 1000 cents and gave back 0 may still hold the customer's money, so
    // the operator is asked to check.
    const mayBeStuck = !isCancelled && !request.isPayBack && operation.taken > operation.given;
    const stuck = html`<br /><br />O cliente inseriu <b>${this.text(operation.taken)}</b>: por favor confirme
      que os recebeu de volta.`;
    // The short text is for a cancel that the operator asked for; one that came from elsewhere
    // gets the fuller explanation.
    const why = isCancelled && isStopped ? 'Transação Cancelada' : failureOf(operation);
    this.tell(request, mayBeStuck ? why + stuck : why);
    // Reached with a sum only by a payout that failed half-way: 300 of 500 cents given becomes an
    // amount of 3.
    return moved ? { is: 'moved', amount: moved / 100 } : { is: 'not-moved' };
  }

  private tell({ isPayBack }: CashRequest, why: string): void {
    if (isPayBack) this.loaders.handleLoadingMessageError('Devolver Pagamento', why);
    else this.loaders.handleLoadingMessageError('Pagamento Cancelado!', `Erro: ${why}`, { rawTitle: true });
  }

  private viewOf(state: CashOperationState, request: CashRequest): CashMachineView {
    const { isPayBack } = request;
    // Before the first report the sums are 0 and the total falls back to what was requested, as it
    // does when a report leaves the amount out.
    const { amount, taken = 0, given = 0 } = (state.is === 'waiting' && state.report) || {};
    return {
      isPayBack,
      isStopping: 'isStopping' in state && state.isStopping,
      total: this.text(amount || centsOf(request)),
      received: this.text(taken),
      given: this.text(given),
    };
  }

  private text(cents: number): string {
    return this.renders.renderFormatCurrency(cents / 100, { decimals: this.settings.currencyNumDecimals });
  }
}

/**
 * Rounding matters because 19.99 * 100 is slightly below 1999, and the service cuts fractions off:
 * without it the machine would be asked for 1998.
 */
const centsOf = ({ amount }: CashRequest): number => Math.round(amount * 100);
