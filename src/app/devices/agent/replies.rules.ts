import { agentFailure } from '../../core/http/failure.rules';
import { isPlainObject } from '../../core/utils/values.rules';

/** A device works when the agent speaks of `opened` at all, whatever it says there. */
export const isOpened = (reply: unknown): boolean => isPlainObject(reply) && 'opened' in reply;

interface DeviceChoice {
  value: string;
  text: string;
}

/** The devices that an agent lists, printers by their names and all others by their ports. */
export function deviceChoices(reply: unknown): DeviceChoice[] {
  if (!Array.isArray(reply)) return [];
  return reply
    .map((device) => (isPlainObject(device) ? (device['name'] ?? device['comName']) : ''))
    .filter((name): name is string => typeof name === 'string' && name !== '')
    .map((name) => ({ value: name, text: name.replaceAll('_', ' ') }));
}

/** No answer may stand for an empty list. Anything else is no answer at all: taken for one, records would be lost. */
export function listOf<T>(reply: unknown): T[] {
  if (isNothing(reply)) return [];
  if (!Array.isArray(reply)) throw agentFailure(0, null);
  return reply as T[];
}

/** The agent answers nothing for a record that it does not have. */
export function recordOf<T extends { guid: string }>(reply: unknown): T | null {
  if (isNothing(reply)) return null;
  if (!isPlainObject(reply) || !reply['guid']) throw agentFailure(0, null);
  return reply as unknown as T;
}

/** An agent that has nothing says so with an empty answer, or with an empty record or list. */
export const isNothing = (reply: unknown): boolean =>
  !reply || (typeof reply === 'object' && !Object.keys(reply).length);

/** What a text kept by the agent holds; null when it is empty or damaged. */
export function jsonOrNull<T>(text: string | undefined): T | null {
  try {
    return JSON.parse(text ?? '') as T;
  } catch {
    return null;
  }
}
