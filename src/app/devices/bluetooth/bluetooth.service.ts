import { inject, Injectable } from '@angular/core';
import {
  type BluetoothConnection,
  type BluetoothDevice,
  type BluetoothLowEnergy,
  type BluetoothSerial,
  DEVICE_SHELL,
} from '../../core/platform/device-shell';
import { delay, inTime, succeeds } from '../../core/utils/browser';

type Addressed = Pick<BluetoothDevice, 'id'>;

const SEARCHES_FOR = 4;
const ANSWERS_WITHIN = 2000;
const REFRESHES_WITHIN = 5000;

/** Finds printers around a phone or tablet, and connects to them. In a browser everything but the questions rejects. */
@Injectable({ providedIn: 'root' })
export class BluetoothService {
  private readonly shell = inject(DEVICE_SHELL);

  async isEnabledBLE(): Promise<boolean> {
    return this.shell !== null && soon(this.shell.lowEnergy.isEnabled());
  }

  /** Just switched on, Bluetooth takes a moment. */
  async isEnabledBLEFull(): Promise<boolean> {
    if (await this.isEnabledBLE()) return true;
    await delay(1000);
    return this.isEnabledBLE();
  }

  /** All devices around, in the order in which they were found; or the one that is wanted, as soon as it is seen. */
  async scanBLE(wanted?: Addressed | null, seconds = SEARCHES_FOR): Promise<BluetoothDevice[]> {
    const { lowEnergy } = this.reach();
    const found = new Map<string, BluetoothDevice>();
    await new Promise<void>((resolve, reject) => {
      const see = (device: BluetoothDevice) => {
        if (wanted && wanted.id !== device.id) return;
        if (!found.has(device.id)) found.set(device.id, device);
        if (wanted) resolve();
      };
      lowEnergy.scan(seconds, see).catch(reject);
      void delay(seconds * 1000 + 100).then(resolve);
    });
    if (wanted && found.size) await soon(this.stopBLE());
    return [...found.values()];
  }

  async stopBLE(): Promise<void> {
    await this.reach().lowEnergy.stopScan();
  }

  async connectBLE({ id }: Addressed): Promise<BluetoothConnection> {
    return this.reach().lowEnergy.connect(id);
  }

  /** Never rejects: a device that is away is not connected either. */
  async disconnectBLE({ id }: Addressed): Promise<void> {
    await soon(this.reach().lowEnergy.disconnect(id));
  }

  async requestMtu({ id }: Addressed, size: number): Promise<void> {
    await this.reach().lowEnergy.requestMtu(id, size);
  }

  async refreshDeviceCache({ id }: Addressed): Promise<void> {
    await this.reach().lowEnergy.refreshDeviceCache(id, REFRESHES_WITHIN);
  }

  /** Those that the device was paired with. */
  async listPrinters(): Promise<BluetoothDevice[]> {
    return this.reach().serial.list();
  }

  /** What jobs are written to. */
  reach(): { lowEnergy: BluetoothLowEnergy; serial: BluetoothSerial } {
    if (!this.shell) throw 'Este dispositivo não dá acesso ao Bluetooth.';
    return this.shell;
  }
}

/** Whoever waits for a device that never answers keeps all later prints waiting too. */
const soon = (work: Promise<void>): Promise<boolean> => inTime(succeeds(work), ANSWERS_WITHIN, false);
