/*
 * Reaches the log service through a dynamic import, so importing this alone does not load it.
 */
import { later } from '../../core/later';

export const fetchAgentLogs = later(() =>
  import('./agent-logs.service').then((file) => file.AgentLogsService),
);
