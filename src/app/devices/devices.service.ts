import { inject, Injectable } from '@angular/core';
import { RendersService } from '../core/formats/renders.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import { AuthService } from '../core/session/auth.service';
import { classOf } from '../core/utils/class-of';
import { Agent } from './agent/agent';
import { brandingOperations } from './agent/branding-operations';
import { exportOperations } from './agent/export-operations';
import { numberingOperations } from './agent/numbering-operations';
import { offlineSalesOperations } from './agent/offline-sales-operations';
import { saleStoreOperations } from './agent/sale-store-operations';
import { stationOperations } from './agent/station-operations';
import { syncOperations } from './agent/sync-operations';
import { displayOperations } from './displays/display-operations';
import { turnstileOperations } from './turnstiles/turnstile-operations';
import { printingOperations } from './printing/printing-operations';

const allOperations = (agent: Agent) => ({
  ...stationOperations(agent, inject(PlatformService)),
  ...saleStoreOperations(agent),
  ...syncOperations(agent, inject(AuthService)),
  ...offlineSalesOperations(agent, inject(AuthService)),
  ...numberingOperations(agent, inject(AuthService)),
  ...exportOperations(agent),
  ...brandingOperations(agent, inject(AuthService)),
  ...printingOperations(agent, inject(AuthService), inject(PlatformService), inject(LoadersService)),
  ...turnstileOperations(agent, inject(AuthService)),
  ...displayOperations(agent, inject(AuthService), inject(RendersService)),
});

const Operations = classOf(() => allOperations(inject(Agent)));

/** Everything that the device agents can be asked, one operation each; the tables in `agent/` list them. */
@Injectable({ providedIn: 'root' })
export class DevicesService extends Operations {}
