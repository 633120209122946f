import { isPlainObject } from '../utils/values.rules';
import type { DeviceSettings } from '../records/device-settings.model';

/** A device's settings travel as a JSON text; a broken one counts as none. */
export function parseDeviceSettings(text: string): DeviceSettings {
  try {
    const settings: unknown = JSON.parse(text || '{}');
    return isPlainObject(settings) ? settings : {};
  } catch {
    return {};
  }
}
