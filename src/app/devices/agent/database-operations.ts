import { agentFailure } from '../../core/http/failure.rules';
import type { Agent } from './agent';
import { listOf, recordOf } from './replies.rules';

interface StoredRecord {
  guid: string;
  id: number;
  synced: boolean;
}

/** Which part of the records that fit. */
interface ListPart {
  limit?: number;
  offset?: number;
  order?: string;
  /** The newest first. */
  descending?: boolean;
}

interface Database {
  /** Begins the paths of its records, and those of the database itself. */
  records: string;
  file: string;
  /** The records that belong together carry this key. */
  key: () => string;
}

/** Agents want to be told each of these with every list. */
export const listPart = ({ limit = 999, offset = 0, order = 'id', descending = false }: ListPart = {}) => ({
  limit,
  offset,
  order,
  order_direction: descending ? 'DESC' : 'ASC',
});

/**
 * What can be asked of a database of the master station's agent. There are two, alike in all this; every station of
 * the location works on them.
 */
export const databaseOperations = <Stored extends StoredRecord, Added>(
  agent: Agent,
  { records, file, key }: Database,
) => {
  const change = (target: string, step: string, body?: unknown) =>
    agent.post('master', `${records}/${encodeURIComponent(target)}/${step}/`, body);
  return {
    /** Begins the database anew: all records are lost. */
    init: () => agent.post('master', `${file}/init/`, { init: true }),
    /** Whether the agent can keep anything. */
    status: async (): Promise<boolean> =>
      !!(await agent.get<{ status?: unknown } | null>('master', `${file}/status/`))?.status,

    list: async (
      filters: { [field in keyof Stored]?: Stored[field] | null } = {},
      part?: ListPart,
    ): Promise<Stored[]> =>
      listOf<Stored>(await agent.get('master', `${records}/`, { key: key(), ...filters, ...listPart(part) })),
    /** null when there is none. Who locks it has to unlock it; while somebody else does, it is refused. */
    get: async (guid: string, { lock = false } = {}): Promise<Stored | null> =>
      recordOf<Stored>(
        await agent.get('master', `${records}/${encodeURIComponent(guid)}/`, lock ? { lock } : {}),
      ),
    add: <Reply = unknown>(added: readonly Added[]) => agent.post<Reply>('master', `${records}/add/`, added),
    update: (guid: string, fields: Partial<Stored> = {}) => change(guid, 'update', fields),
    delete: (guid: string) => change(guid, 'delete'),
    deleteAll: () => agent.post('master', `${records}/delete_all/`),
    lock: (guid: string) => change(guid, 'lock'),
    unlock: (guid: string) => change(guid, 'unlock'),

    /** A run gives the records to send; its end tells the agent what became of them. */
    start: async (): Promise<Stored[]> => {
      const run = await change(key(), 'start');
      if (!Array.isArray(run)) throw agentFailure(0, null);
      return run as Stored[];
    },
    onSuccess: () => change(key(), 'on_success'),
    onError: () => change(key(), 'on_error'),
  };
};
