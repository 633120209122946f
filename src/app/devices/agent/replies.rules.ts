import { isPlainObject } from '../../core/utils/values.rules';

/** The agent answers a handle or nothing under `opened` for a device that works; only a plain "no" is one. */
export const isOpened = (reply: unknown): boolean =>
  isPlainObject(reply) && 'opened' in reply && reply['opened'] !== false;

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
