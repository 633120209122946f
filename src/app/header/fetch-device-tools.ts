/*
 * Brings in the DeviceTools class through a dynamic import wrapped in later().
 */
import { later } from '../core/later';

export const fetchDeviceTools = later(() =>
  import('./device-tools.service').then((file) => file.DeviceTools),
);
