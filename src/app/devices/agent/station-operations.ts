import type { Manner } from '../../core/http/manner';
import { PlatformService } from '../../core/platform/platform.service';
import type { AgentStatus, StoredCredentials } from '../../core/records/agent.model';
import type { Agent } from './agent';

/** A browser that keeps the page from the agent looks just like an agent that is switched off. */
export type AgentState = 'there' | 'not-there' | 'not-allowed';

/** The stations themselves: who they are, what they offer, and their desktop shell. */
export const stationOperations = (agent: Agent, platform: PlatformService) => {
  const { master } = agent;
  const getStatus = async (): Promise<AgentStatus> => {
    const isOwnMaster = platform.isWeb && (await master.isPosMaster());
    return (await agent.get<AgentStatus | null>(isOwnMaster ? 'own' : 'devices', 'status/')) ?? {};
  };

  return {
    isPosMaster: () => master.isPosMaster(),
    getAddresses: () => master.getAddresses(),
    getMacAddress: async (manner?: Manner) => (await master.getAddresses(manner)).mac,
    /** Asked when a station can't be reached: the operator who waits has waited for that already. */
    getIpAddress: async () => (await master.getAddresses({ within: 2000 })).ip,
    getStatus,
    getState: async (): Promise<AgentState> => {
      try {
        await getStatus();
        return 'there';
      } catch {
        return (await isLocalNetworkDenied()) ? 'not-allowed' : 'not-there';
      }
    },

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
