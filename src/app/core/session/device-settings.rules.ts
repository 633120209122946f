import { isPlainObject } from '../utils/values.rules';
import type { DeviceSettings } from '../records/device-settings.model';

/** A device's settings travel as a JSON text; a text that can't be read counts as no settings. */
export function parseDeviceSettings(text: string): DeviceSettings {
  try {
    const settings: unknown = JSON.parse(text || '{}');
    return isPlainObject(settings) ? settings : {};
  } catch {
    return {};
  }
}
