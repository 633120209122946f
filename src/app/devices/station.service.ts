import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../core/platform/platform.service';
import { Settings } from '../core/session/settings';
import { classOf } from '../core/utils/class-of';
import { Agent } from './agent/agent';
import { brandingOperations } from './agent/branding-operations';
import { stationOperations } from './agent/station-operations';

const firstOperations = (agent: Agent) => ({
  ...stationOperations(agent, inject(PlatformService)),
  ...brandingOperations(agent, inject(Settings)),
});

const Operations = classOf(() => firstOperations(inject(Agent)));

/** The part of `DevicesService` that the first screens use: they need not wait until the rest is fetched. */
@Injectable({ providedIn: 'root' })
export class StationService extends Operations {}
