import { agentFailure } from '../../core/http/failure.rules';
import type { Manner } from '../../core/http/manner';
import type { Agent } from './agent';

/** The agent answers nobody while it packs the files of months. */
const PACKING: Manner = { within: 60_000 };
/** Every zip file begins with these letters. */
const ZIP = 'PK';

/** What the master station's agent hands out as zip files. */
export const exportOperations = (agent: Agent) => {
  const zipOf = async (path: string): Promise<Blob> => {
    const file = await agent.get<Blob | null>('master', path, {}, PACKING);
    if (!file || (await new Response(file.slice(0, ZIP.length)).text()) !== ZIP) throw agentFailure(0, null);
    return file;
  };
  return {
    /** The activity log of the shared sales, a text for each day. */
    getPosLogs: () => zipOf('export_logs/'),
    /** The databases of synchronisation and of offline sales. */
    getPosSyncDbs: () => zipOf('db_sync/export/'),
  };
};
