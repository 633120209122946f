import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { AuthService } from '../core/session/auth.service';
import { IngenicoService } from '../devices/card-terminal/ingenico.service';
import { AliceService } from '../devices/cash-machine/alice.service';
import { DevicesService } from '../devices/devices.service';
import { MOBILE_PRINTERS } from '../devices/printing/mobile-printers';

/** What the checks and tests of the header's device buttons ask. */
@Injectable({ providedIn: 'root' })
export class DeviceTools {
  readonly alice = inject(AliceService);
  readonly apiRoutes = inject(ApiRoutesService);
  readonly devices = inject(DevicesService);
  readonly ingenico = inject(IngenicoService);
  readonly mobilePrinters = inject(MOBILE_PRINTERS);
  readonly settings = inject(AuthService);
}
