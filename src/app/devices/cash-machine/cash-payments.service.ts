import { inject, Injectable, signal } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { failureText } from '../../core/http/failure.rules';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import type { MoneyOutcome } from '../money-outcome.model';
import { AliceService } from './alice.service';
import { type AliceOperation, AliceState } from './alice.model';
import { CashMachineComponent, type CashMachineView } from './cash-machine-view.component';
import { CashOperation, type CashOperationState, type CashOutcome } from './cash-operation';
import { failureOf, isOver, movedCents, stockCents } from './cash-operation.rules';

const CANCELLED = 'Transação Cancelada';

interface CashRequest {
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
      const { data } = await this.alice.aliceTestConnection({ quiet: true });
      if (data?.busy) {
        await this.alice.aliceMachineInUseAlert();
        return { is: 'not-moved' };
      }
      stock = stockCents(data);
    } catch (error) {
      this.tell(request, failureText(error));
      return { is: 'not-moved' };
    }
    return this.run(request, (operation) => operation.run(), stock);
  }

  /** What became of an operation that this till has left open; it may still go on. */
  lookUp(request: Omit<CashRequest, 'begun'>, id: string): Promise<MoneyOutcome> {
    return this.run({ ...request, begun: () => undefined }, (operation) => operation.follow(id));
  }

  private async run(
    request: CashRequest,
    begin: (operation: CashOperation) => Promise<CashOutcome>,
    stock = 0,
  ): Promise<MoneyOutcome> {
    const { isPayBack, begun } = request;
    const cents = centsOf(request);
    const view = signal(this.viewOf({ is: 'starting' }, request));
    const operation: CashOperation = new CashOperation(
      cents,
      {
        start: async () => {
          if (isPayBack) return this.alice.aliceStartDispense(cents);
          const sale = await this.alice.aliceStartSale(cents);
          // Nobody has paid yet: what is over already was paid by the customer before.
          return sale && isOver(sale) ? undefined : sale;
        },
        hasBegun: async () => {
          const { data } = await this.alice.aliceTestConnection({ quiet: true });
          return Boolean(data?.busy) || stockCents(data) !== stock;
        },
        read: (id) => this.alice.aliceReadOperation(id),
        cancel: (id) => this.alice.aliceCancelOperation(id),
        begun,
      },
      (state) => {
        if (state.is === 'waiting') view.set(this.viewOf(state, request));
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
    return this.ended(outcome, request);
  }

  private async cancel(
    operation: CashOperation,
    { received }: CashMachineView,
    until: AbortSignal,
  ): Promise<void> {
    const isSure = await this.loaders.confirmActionAlert(
      'Tem a certeza que pretende cancelar?',
      html`Ao cancelar, o total inserido será devolvido ao cliente.<br />Valor a Devolver:
        <b>${received}</b>`,
      { color: 'danger', until },
    );
    if (isSure) await operation.cancel();
  }

  private ended(outcome: CashOutcome, request: CashRequest): MoneyOutcome {
    if (outcome.is === 'refused') {
      this.tell(request, failureText(outcome.error));
      return { is: 'not-moved' };
    }
    if (outcome.is === 'unknown') {
      const { id } = outcome;
      return {
        is: 'unknown',
        hint: id && `A máquina não responde. Por favor confirme lá a operação ${id}.`,
      };
    }
    const { operation } = outcome;
    const moved = movedCents(operation, centsOf(request), request.isPayBack);
    if (operation.state !== AliceState.done) this.tellFailure(operation, request, moved);
    return moved ? { is: 'moved', amount: moved / 100 } : { is: 'not-moved' };
  }

  private tellFailure(operation: AliceOperation, request: CashRequest, moved: number): void {
    const isCancelled = operation.state === AliceState.cancelled;
    const rest = request.isPayBack
      ? html`<br /><br />Já foram devolvidos <b>${this.text(moved)}</b>.`
      : html`<br /><br />A máquina ficou com <b>${this.text(moved)}</b>, que contam como pagamento.`;
    this.tell(request, (isCancelled ? CANCELLED : failureOf(operation)) + (moved ? rest : ''));
  }

  private tell({ isPayBack }: CashRequest, why: string): void {
    if (isPayBack) this.loaders.handleLoadingMessageError('Devolver Pagamento', why);
    else this.loaders.handleLoadingMessageError('Pagamento Cancelado!', `Erro: ${why}`, { rawTitle: true });
  }

  private viewOf(state: CashOperationState, request: CashRequest): CashMachineView {
    const { isPayBack } = request;
    const waiting = state.is === 'waiting' ? state : null;
    const { amount: total = centsOf(request), total_in = 0, total_out = 0 } = waiting?.report ?? {};
    return {
      isPayBack,
      isStopping: waiting?.isStopping ?? false,
      total: this.text(total),
      received: this.text(total_in),
      given: this.text(total_out),
    };
  }

  private text(cents: number): string {
    return this.renders.renderFormatCurrency(cents / 100, { decimals: this.settings.currencyNumDecimals });
  }
}

const centsOf = ({ amount }: CashRequest): number => Math.round(amount * 100);
