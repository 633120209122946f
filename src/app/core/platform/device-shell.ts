import { InjectionToken } from '@angular/core';

/**
 * What only the program around the till can do on a phone or tablet. It hands this in as `globalThis.posShell` before
 * the till starts; a browser has none.
 */
export interface DeviceShell {
  http: ShellHttp;
  /** Printers that need no pairing. */
  lowEnergy: BluetoothLowEnergy;
  /** Printers that the device was paired with; it holds one link at a time. */
  serial: BluetoothSerial;
  /** On Android only. */
  activities?: Activities;
}

/** Asks the device agents: a page of the shell's own may not call plain addresses of the shop's network. */
export interface ShellHttp {
  /** Rejects with the same record when the agent refuses, and with a status of 0, or none, when it does not answer. */
  send(request: { method: string; url: string; body?: unknown }): Promise<ShellReply>;
}
export interface ShellReply {
  status?: number;
  /** The body of a reply, and that of a refusal. */
  data?: string;
  error?: string;
}

export interface BluetoothDevice {
  /** Its address. */
  id: string;
  name?: string;
}

export interface BluetoothConnection extends BluetoothDevice {
  characteristics: { service: string; characteristic: string; properties: string[] }[];
}

export interface BluetoothLowEnergy {
  /** Rejects while Bluetooth is off. */
  isEnabled(): Promise<void>;
  /** Reports devices for so many seconds. Rejects when it can't search. */
  scan(seconds: number, found: (device: BluetoothDevice) => void): Promise<void>;
  stopScan(): Promise<void>;
  connect(id: string): Promise<BluetoothConnection>;
  disconnect(id: string): Promise<void>;
  /** Resolves once the device has confirmed the bytes. */
  write(id: string, service: string, characteristic: string, bytes: Uint8Array): Promise<void>;
  requestMtu(id: string, size: number): Promise<void>;
  refreshDeviceCache(id: string, within: number): Promise<void>;
}

export interface BluetoothSerial {
  list(): Promise<BluetoothDevice[]>;
  connect(address: string): Promise<void>;
  disconnect(): Promise<void>;
  /** Drops what was received and not read. */
  clear(): Promise<void>;
  write(bytes: Uint8Array): Promise<void>;
}

/** Another application's screen, shown in front of the till. */
export interface Activity {
  /** Application and class that are started. */
  package: string;
  class: string;
  flags?: number;
  extras: Record<string, unknown>;
}
export interface ActivityResult {
  extras?: Record<string, unknown>;
}

export interface Activities {
  /** The id of the application around the till. */
  packageId: string;
  /** Resolves when that screen has closed, however it did; rejects when it could not be shown at all. */
  startForResult(activity: Activity): Promise<ActivityResult>;
}

export const DEVICE_SHELL = new InjectionToken<DeviceShell | null>('DEVICE_SHELL', {
  factory: () => (globalThis as { posShell?: DeviceShell }).posShell ?? null,
});
