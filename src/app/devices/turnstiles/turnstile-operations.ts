import type { TicketPass } from '../../core/records/ticket.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from '../agent/agent';
import { isOpened, listOf } from '../agent/replies.rules';

/** The turnstiles' program, which the master station's agent opens and closes, and the passes that it has counted. */
export const turnstileOperations = (agent: Agent, settings: Settings) => ({
  /** false when the agent could not open it. */
  openTicketsApp: async (): Promise<boolean> =>
    isOpened(await agent.post('master', 'tickets/open', settings.ticketsData)),
  closeTicketsApp: () => agent.post('master', 'tickets/close'),
  isOpenTicketsApp: async (): Promise<boolean> =>
    !!(await agent.getPlain<{ is_open?: unknown } | null>('master', 'tickets/is_open'))?.is_open,

  /** Lets the holders of these tickets pass: one answer for each. */
  addTickets: (tickets: readonly unknown[]) =>
    agent.post<{ created?: boolean }[] | null>('master', 'tickets/add', tickets),

  /** Those that the cloud service does not have yet. The agent wants the "/" behind the query here. */
  getTicketLogsSyncList: async (limit: number): Promise<TicketPass[]> =>
    listOf(await agent.getPlain('master', `tickets/logs?synced=false&limit=${limit}/`)),
  setTicketLogsSynced: (ids: readonly number[]) => agent.post('master', 'tickets/logs/synced', { ids }),
});
