import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { CloudTasks } from '../../core/api-routes/cloud-tasks.service';
import { isCancelled } from '../../core/cancelled';
import { TaskStatus } from '../../core/enums';
import { brokenReply, failureText } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { delay } from '../../core/utils';
import { DevicesService } from '../devices.service';

const MOST_PASSES = 9999;
const ASKS_EVERY = 4000;
const MOST_QUESTIONS = 25;
const ENDED: readonly TaskStatus[] = [TaskStatus.completed, TaskStatus.failed, TaskStatus.canceled];

/** The turnstiles of a venue. Nothing here rejects, but for `addTickets`: the operator has been told. */
@Injectable({ providedIn: 'root' })
export class TicketsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly tasks = inject(CloudTasks);

  isAppOpen(): Promise<boolean> {
    return this.devices.isOpenTicketsApp().catch(() => false);
  }

  /** One that is open already starts afresh. Resolves whether it is open now. */
  async openApp(): Promise<boolean> {
    await this.devices.closeTicketsApp().catch(() => undefined);
    const action = 'Abrir Gestão de Tickets - App';
    try {
      if (!(await this.devices.openTicketsApp())) this.loaders.handleLoadingMessageError(action, '');
    } catch (error) {
      this.loaders.handleLoadingMessageError(action, error);
    }
    return this.isAppOpen();
  }

  /** Resolves whether it is still open. */
  async closeApp(): Promise<boolean> {
    if (!(await this.isAppOpen())) return false;
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Tem a certeza que deseja fechar?',
      'Ao confirmar, a aplicação de Gestão de Torniquetes será encerrada e os torniquetes ficarão indisponíveis.',
      { color: 'danger', confirmText: 'Sim, Fechar!' },
    );
    if (!isConfirmed) return true;
    await this.devices
      .closeTicketsApp()
      .catch(() => this.loaders.handleLoadingMessageError('Fechar Gestão de Tickets - App', ''));
    return this.isAppOpen();
  }

  /** Lets the holders of new tickets pass. Rejects when nobody knows whether they can. */
  async addTickets(tickets: readonly unknown[] = []): Promise<void> {
    for (let left = tickets; left.length;) {
      const answers = await this.devices.addTickets(left);
      if (!Array.isArray(answers)) throw brokenReply();
      const refused = refusedOf(left, answers);
      if (!refused.length) {
        this.loaders.showSuccessMessage('Todos os Bilhetes foram Registados com Sucesso!');
        return;
      }
      const sendsAgain = await this.loaders.confirmActionAlert(
        'Atenção!',
        `Bilhetes Registados: <span class="text-success"><b>${tickets.length - refused.length}</b></span><br>Bilhetes Não Registados: <span class="text-danger"><b>${refused.length}</b></span>`,
        { color: 'danger', confirmText: 'Tentar Novamente' },
      );
      if (!sendsAgain) return;
      left = refused;
    }
  }

  /** Passes that did not arrive stay at the agent, and go up again the next time. Stops where the till is left. */
  async startTicketLogsSync(left: AbortSignal): Promise<void> {
    if (!(await this.network.checkNetworkStatus()) || left.aborted) return;
    const passes = await this.devices.getTicketLogsSyncList(MOST_PASSES).catch(() => []);
    if (!passes.length || left.aborted) return;
    const action = 'Sincronizar Histórico de Passagens';
    try {
      const begun = await this.apiRoutes.ticketLogsDataSync(passes);
      // Nobody can say how it ends: they go up again.
      if (!begun?.task_id) return;
      const status = await this.outcomeOf(begun.task_id, left);
      if (status === TaskStatus.completed)
        await this.devices.setTicketLogsSynced(passes.map(({ id }) => id)).catch(() => undefined);
      else {
        const end = status === TaskStatus.failed ? 'Falhado' : 'Cancelado';
        this.loaders.handleLoadingMessageError(action, `Estado da Tarefa: ${end}`);
      }
    } catch (error) {
      if (!isCancelled(error)) this.loaders.handleLoadingMessageError(action, `Erro: ${failureText(error)}`);
    }
  }

  private async outcomeOf(task: Id, left: AbortSignal): Promise<TaskStatus | undefined> {
    await delay(ASKS_EVERY);
    const last = await this.tasks.follow({
      ask: () => this.apiRoutes.getTaskStatus(task),
      isOver: ({ status }) => ENDED.includes(status),
      every: ASKS_EVERY,
      most: MOST_QUESTIONS,
      until: left,
    });
    return last?.status;
  }
}

/** The turnstiles answer for each ticket, in its place. Where answers are missing, nobody knows whose they are. */
function refusedOf(
  tickets: readonly unknown[],
  answers: readonly { created?: boolean }[],
): readonly unknown[] {
  return answers.length === tickets.length ? tickets.filter((_, index) => !answers[index]!.created) : tickets;
}
