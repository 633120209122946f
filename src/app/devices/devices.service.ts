/*
 * Gathers the operations of the stations, sales, printing, turnstiles and displays into one
 * injectable service. Each factory takes the agent, and where it needs them the settings or other
 * services, and returns plain functions; spreading the results makes one flat object whose shape
 * gives the service its methods. A call therefore goes from the service straight to the function
 * of its factory. All the factories receive the same agent, so whatever that keeps is shared
 * between them.
 */
import { inject, Injectable } from '@angular/core';
import { RendersService } from '../core/formats/renders.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import { Settings } from '../core/session/settings';
import { classOf } from '../core/utils/class-of';
import { Agent } from './agent/agent';
import { brandingOperations } from './agent/branding-operations';
import { exportOperations } from './agent/export-operations';
import { formerMasterOperations } from './agent/former-master-operations';
import { numberingOperations } from './agent/numbering-operations';
import { offlineSalesOperations } from './agent/offline-sales-operations';
import { saleStoreOperations } from './agent/sale-store-operations';
import { stationOperations } from './agent/station-operations';
import { syncOperations } from './agent/sync-operations';
import { displayOperations } from './displays/display-operations';
import { turnstileOperations } from './turnstiles/turnstile-operations';
import { printingOperations } from './printing/printing-operations';

/**
 * The names share one flat space: if two factories return the same name, the later spread wins
 * without a warning. The `inject` calls run with this function, so it must be called within an
 * injection context.
 */
const allOperations = (agent: Agent) => ({
  ...stationOperations(agent, inject(PlatformService)),
  ...saleStoreOperations(agent),
  ...syncOperations(agent, inject(Settings)),
  ...offlineSalesOperations(agent, inject(Settings)),
  ...numberingOperations(agent, inject(Settings)),
  ...formerMasterOperations(agent, inject(Settings)),
  ...exportOperations(agent),
  ...brandingOperations(agent, inject(Settings)),
  ...printingOperations(agent, inject(Settings), inject(PlatformService), inject(LoadersService)),
  ...turnstileOperations(agent, inject(Settings)),
  ...displayOperations(agent, inject(Settings), inject(RendersService)),
});

/**
 * The agent is injected inside the callback, not when the module loads, because `inject` throws
 * outside an injection context.
 */
const Operations = classOf(() => allOperations(inject(Agent)));

/** Everything that the device agents can be asked, one operation each; the tables in `agent/` list them. */
@Injectable({ providedIn: 'root' })
export class DevicesService extends Operations {}
