import type { Manner } from '../../core/http/manner';
import { PlatformService } from '../../core/platform/platform.service';
import type { AgentStatus, StoredCredentials } from '../../core/records/agent.model';
import type { Agent } from './agent';

/** A browser that keeps the page from the agent looks just like an agent that is switched off. */
type AgentState = 'there' | 'not-there' | 'not-allowed';

/** The stations themselves: who they are, what they offer, and their desktop shell. */
export const stationOperations = (agent: Agent, platform: PlatformService) => {
  const { master } = agent;
  const getStatus = async (): Promise<AgentStatus> => {
    const isOwnMaster = platform.isWeb && (await master.isPosMaster());
    const status = await agent.get<AgentStatus | null>(isOwnMaster ? 'own' : 'devices', 'status/');
    return (agent.lastStatus = status ?? {});
  };

  return {
    isPosMaster: () => master.isPosMaster(),
    isPosMasterOnceKnown: (left: AbortSignal) => master.isPosMasterOnceKnown(left),
    getAddresses: () => master.getAddresses(),
    getMacAddress: async (manner?: Manner) => (await master.getAddresses(manner)).mac,
    /** Asked when a station can't be reached: the operator who waits has waited for that already. */
    getIpAddress: async () => (await master.getAddresses({ within: 2000 })).ip,
    getStatus,
    /** What the agent said when it was last asked, for those who can't wait; null while it has said nothing. */
    lastStatus: () => agent.lastStatus,
    getState: async (): Promise<AgentState> => {
      try {
        await getStatus();
        return 'there';
      } catch {
        return (await isLocalNetworkDenied()) ? 'not-allowed' : 'not-there';
      }
    },

    /** The date and time of the agent that numbers the location's offline documents. */
    getServerDate: async (): Promise<string | undefined> =>
      (await agent.get<{ server_date?: string } | null>('master', 'server_date'))?.server_date,

    /** The sign-in that the agent keeps in the protected store of its computer. */
    getCredentials: async (): Promise<StoredCredentials> => {
      const reply = await agent.get<Partial<StoredCredentials> | null>('own', 'credentials/');
      return { username: reply?.username ?? '', password: reply?.password ?? '' };
    },
    setCredentials: (username: string, password: string) =>
      agent.post('own', 'set_credentials/', { username, password }),

    /** The desktop shell closes the till; without an agent nothing happens. */
    closeApp: (): void => void agent.get('own', 'quit/').catch(() => undefined),
    /** The desktop shell leaves the till for its own menu. */
    backToHardware: (): void => void agent.get('own', 'quit_desktop/').catch(() => undefined),
  };
};

async function isLocalNetworkDenied(): Promise<boolean> {
  try {
    const name = 'local-network-access' as PermissionName;
    return (await navigator.permissions.query({ name })).state === 'denied';
  } catch {
    // Browsers without this permission let every page through.
    return false;
  }
}
