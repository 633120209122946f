/*
 * Gathers five injected services as public fields of one object, so that code given this object
 * can read settings and reach the devices without injecting anything itself. It holds no state or
 * logic; one root instance serves all callers.
 */
import { inject, Injectable } from '@angular/core';
import { Settings } from '../core/session/settings';
import { IngenicoService } from '../devices/card-terminal/ingenico.service';
import { AliceService } from '../devices/cash-machine/alice.service';
import { BluetoothPrintersService } from '../devices/bluetooth/bluetooth-printers.service';
import { DevicesService } from '../devices/devices.service';

/** What the checks and tests of the header's device buttons ask. */
@Injectable({ providedIn: 'root' })
export class DeviceTools {
  readonly alice = inject(AliceService);
  readonly bluetooth = inject(BluetoothPrintersService);
  readonly devices = inject(DevicesService);
  readonly ingenico = inject(IngenicoService);
  readonly settings = inject(Settings);
}
