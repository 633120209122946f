/*
 * Maps the device shell that the till expects onto the simulated devices in `control.mobile`. The
 * state stays there, so calls from several pages meet the same printers. Failures are thrown as
 * plain strings, which the server passes on as messages, and times come from the simulator's
 * clock.
 */
import type { Activity, DeviceShell } from '../../src/app/core/platform/device-shell.ts';
import type { Control } from '../control.ts';
import { LOW_ENERGY_DOOR } from './bluetooth-printer.ts';

const done = () => Promise.resolve();

/** The program around the till on phones and tablets, before the devices that the simulator plays. */
export const shellOf = (control: Control): Omit<DeviceShell, 'http'> => ({
  lowEnergy: {
    // Being switched on is told by resolving without a value, being off by throwing.
    isEnabled: async () => {
      if (!control.mobile.isBluetoothOn) throw 'disabled';
    },
    scan: async (_seconds, found) => {
      const { printers } = control.mobile;
      // Serial printers and those that are off stay out of the scan.
      for (const { kind, isOff, device } of printers) if (kind === 'low-energy' && !isOff) found(device);
    },
    stopScan: done,
    connect: async (id) => control.mobile.printer(id).connect(control.world.now()),
    disconnect: async (id) => control.mobile.printer(id).disconnect(),
    write: async (id, service, characteristic, bytes) => {
      const door = LOW_ENERGY_DOOR;
      if (service !== door.service || characteristic !== door.characteristic)
        throw 'Characteristic not found';
      await control.mobile.printer(id).write([...bytes]);
    },
    requestMtu: done,
    refreshDeviceCache: done,
  },
  serial: {
    list: async () =>
      control.mobile.printers.filter(({ kind }) => kind === 'serial').map(({ device }) => device),
    connect: async (address) => {
      control.mobile.serialLink = control.mobile.printer(address);
      control.mobile.serialLink.connect(control.world.now());
    },
    // The link stays set after this, so a later write with bytes in it fails in the printer as a
    // broken connection, not as 'Not connected'.
    disconnect: async () => control.mobile.serialLink?.disconnect(),
    clear: done,
    write: async (bytes) => {
      if (!control.mobile.serialLink) throw 'Not connected';
      await control.mobile.serialLink.write([...bytes]);
    },
  },
  activities: {
    packageId: 'test.tessaro.pos',
    startForResult: async (activity: Activity) => control.mobile.start(activity, control.world.now()),
  },
});
