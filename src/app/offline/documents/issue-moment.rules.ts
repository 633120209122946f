import { DateTime } from 'luxon';
import { masterFault } from '../offline-failure.rules';

/** When a document is issued, read once for all its dates. */
export interface IssueMoment {
  /** ISO 8601, with the zone of the clock that gave it. */
  instant: string;
  /** What the clocks at the company show: "YYYY-MM-DD" … */
  date: string;
  /** … and "HH:MM:SS.mmm". */
  time: string;
}

/** By the terminal's clock or, where it has been asked, by that of the agent: `agentDate`, ISO 8601. */
export function issueMoment(zone: string, now: Date, agentDate?: string): IssueMoment {
  const moment = agentDate === undefined ? DateTime.fromJSDate(now).toUTC() : DateTime.fromISO(agentDate);
  const local = moment.setZone(zone);
  const instant = moment.toISO();
  if (!instant || !local.isValid) throw masterFault('O relógio do Posto Principal não dá uma data válida.');
  return { instant, date: local.toFormat('yyyy-MM-dd'), time: local.toFormat('HH:mm:ss.SSS') };
}
