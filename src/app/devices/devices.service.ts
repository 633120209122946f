import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../core/platform/platform.service';
import { AuthService } from '../core/session/auth.service';
import { Agent } from './agent/agent';
import { brandingOperations } from './agent/branding-operations';
import { MasterStation } from './agent/master-station';
import { saleStoreOperations } from './agent/sale-store-operations';
import { stationOperations } from './agent/station-operations';

const allOperations = (agent: Agent) => ({
  ...stationOperations(agent, inject(MasterStation), inject(PlatformService)),
  ...saleStoreOperations(agent),
  ...brandingOperations(agent, inject(AuthService)),
});

const Operations = class {
  constructor() {
    Object.assign(this, allOperations(inject(Agent)));
  }
} as new () => ReturnType<typeof allOperations>;

/** Everything that the device agents can be asked, one operation each; the tables in `agent/` list them. */
@Injectable({ providedIn: 'root' })
export class DevicesService extends Operations {}
