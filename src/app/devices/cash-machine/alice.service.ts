/*
 * Talks to the cash machine over HTTP: starts sales and payouts, reads and cancels operations, and
 * tests whether the machine is there. The calls go through one private request function, which
 * finds the address and sets the time limit. Starts and the connection test then pass the reply
 * through a check that turns a refusal into a thrown `Failure`; reading and cancelling don't. No
 * operation is remembered here, so the caller has to keep the id that a start returns.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ListsService } from '../../components/lists/lists.service';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { Failure } from '../../core/http/failure.rules';
import { inManner } from '../../core/http/manner';
import { cashMachineApi } from '../../core/http/neighbours.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { isPlainObject } from '../../core/utils/values.rules';
import { aliceStatusRows, needsCare } from './alice-status.rules';
import {
  type AliceOperation,
  type AliceReply,
  type AliceReport,
  AliceState,
  type AliceStatus,
} from './alice.model';
import { readReport } from './cash-operation.rules';

/**
 * Holds for requests that name no limit of their own; the connection test brings the shorter one
 * below.
 */
const ANSWERS_WITHIN = 10_000;
const TESTED_WITHIN = 1500;
const NOT_THERE: Failure = { kind: 'unanswered', message: 'Falhou Comunicação com Gaveta' };

/** `alert`: somebody has to see to the machine. */
export interface AliceTest extends Pick<AliceReply, 'code'> {
  status: AliceStatus;
  alert: boolean;
}

/**
 * The machine that takes and gives cash by itself, asked without the device agent. Amounts are in cents. Each rejects
 * with a `Failure`; payments of sales go through `CashPaymentsService`.
 */
@Injectable({ providedIn: 'root' })
export class AliceService {
  private readonly settings = inject(Settings);
  private readonly http = inject(HttpClient);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);

  aliceStartSale(amount: number): Promise<AliceOperation | null> {
    return this.start('operation/sale/', amount);
  }
  aliceStartDispense(amount: number): Promise<AliceOperation | null> {
    return this.start('operation/dispense/', amount);
  }
  /** Null while there is nothing to report about it: the machine may still speak of the customer before. */
  async aliceReadOperation(id: string): Promise<AliceOperation | null> {
    // The reply's code isn't looked at here: only an operation in its data makes a report.
    const report = operationOf(await this.request('GET', `operation?operation_id=${encodeURIComponent(id)}`));
    // A report without an id is taken as the one asked for; one that names another operation is
    // dropped. Asked for "7", an empty id passes and "8" gives null.
    return report && (report.id || id) === id ? report : null;
  }
  /** The machine gives back what was inserted, unless it has finished. */
  aliceCancelOperation(id: string): Promise<unknown> {
    const operation = { state: AliceState.cancelled };
    return this.request('PATCH', `operation/?operation_id=${encodeURIComponent(id)}`, { operation });
  }

  /** Asks whether the machine is there. Unless `quiet`, the operator reads the answer; `showStatus` lists it. */
  async aliceTestConnection({ quiet = false, showStatus = false } = {}): Promise<AliceTest> {
    // Kept as a function, not started yet, so that the same request can run bare or under the
    // loading message.
    const test = async () =>
      accepted(await this.request<AliceStatus>('GET', 'status/', undefined, TESTED_WITHIN));
    try {
      const reply = await (quiet
        ? test()
        : this.loaders.showWhile('A Testar Ligação ALICE...<br>Por Favor Aguarde.', test));
      if (!quiet) this.loaders.showInfoMessage('Ligação a Gaveta ALICE efectuada com sucesso!');
      // Without `data`, the reply itself is read as the status. An empty reply thus gives a status
      // with no fields, which needs no care.
      const status = reply.data ?? (reply as AliceStatus);
      if (showStatus) this.aliceOpenStatusModal(status);
      return { code: reply.code, status, alert: needsCare(status) };
    } catch (error) {
      // Only silence gets the text about lost communication; a refusal or a missing address keeps
      // its own message.
      const failure = (error as Failure).kind === 'unanswered' ? NOT_THERE : error;
      if (!quiet) this.loaders.handleLoadingMessageError('Testar Ligação à Gaveta', failure);
      // Thrown also after the operator has read it, so callers have to catch it even when the test
      // isn't quiet.
      throw failure;
    }
  }

  aliceOpenStatusModal(status: AliceStatus): void {
    this.lists.open({
      title: 'Sistema de Pagamentos - ALICE: Estado da Gaveta',
      hideSearch: true,
      items: aliceStatusRows(status),
    });
  }

  aliceMachineInUseAlert(): Promise<void> {
    return this.loaders.showAlert(
      'Máquina de Pagamentos em Uso!',
      'A máquina de pagamentos automática ALICE encontra-se ocupada a processar um pagamento. Por favor aguarde que a operação em curso termine...',
    );
  }

  private async start(path: string, amount: number): Promise<AliceOperation | null> {
    // The machine gets whole cents. A fraction is cut off, not rounded, so 1998.99 would become
    // 1998: callers have to round before.
    const operation = { amount: Math.trunc(amount) };
    // A refusal throws before the operation is read. Null therefore means that the machine
    // accepted the request but named no operation.
    return operationOf(accepted(await this.request('POST', path, { operation })));
  }

  private async request<T>(
    method: string,
    path: string,
    body?: unknown,
    within = ANSWERS_WITHIN,
  ): Promise<AliceReply<T>> {
    // Read anew for each request, so a changed address holds from the next one on.
    const base = cashMachineApi(this.settings.terminalCashDrawerAddress);
    const noAddress: Failure = { kind: 'cash-machine', message: 'A Gaveta não tem endereço.' };
    if (!base) throw noAddress;
    const reply = await firstValueFrom(
      this.http.request<AliceReply<T>>(method, base + path, { body, ...inManner({ quiet: true, within }) }),
    );
    // An answer that isn't an object becomes an empty reply, which has no code to refuse with and
    // no operation to report.
    return isPlainObject(reply) ? reply : {};
  }
}

function accepted<T>(reply: AliceReply<T>): AliceReply<T> {
  const { code, messages } = reply;
  // Written as a negation so that a missing code passes: it becomes NaN, and NaN > 1 is false. 0
  // and 1 pass too, 2 throws.
  if (!(Number(code) > 1)) return reply;
  // The machine's own words are escaped because the message is shown as markup later.
  const message = `Erro ${escapeHtml(code)}: ${escapeHtml(messages?.[0] ?? '')}`;
  throw { kind: 'cash-machine', message } satisfies Failure;
}

const operationOf = ({ data }: AliceReply<{ operation?: AliceReport | null }>): AliceOperation | null =>
  data?.operation ? readReport(data.operation) : null;
