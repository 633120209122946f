import { inject, Injectable } from '@angular/core';
import { HandlersService } from '../../core/events/handlers.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { UniqueIdService } from '../../core/platform/unique-id.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { answerSoFar } from '../../core/utils';
import { UNTIL_ALLOWED } from '../../devices/agent/master-station';
import { StationService } from '../../devices/station.service';

/** Nobody waits longer for the form to sign in. */
export const AGENT_ANSWERS_WITHIN = 500;
/** Without the station's name one signs in at another terminal. Its agent may be asked other things at the same time. */
const NAMED_WITHIN = 3000;

/** What sign-in and the choice of a company have in common: a workplace without traces, and the name of this workstation. */
@Injectable({ providedIn: 'root' })
export class EntryService {
  private readonly store = inject(UserRecordStore);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly uniqueId = inject(UniqueIdService);
  private readonly devices = inject(StationService);

  /** Nothing that the previous company or operator left on the screen may reach the next. */
  async clearWorkplace(): Promise<void> {
    await this.loaders.closeAllOverlays();
    // Not through the salesmen's own service: with its pickers it would make the first load a third larger.
    this.store.activeSalesman.set(null);
    this.handlers.activeSalesmanSubject.next(null);
  }

  /**
   * Asks under which name the cloud service knows this workstation. Empty while nobody can tell: a silent device
   * agent is waited for once, and what it says later still counts. One that starts later than the till is asked again.
   */
  workstation(): () => Promise<string> {
    let name: (() => Promise<string>) | null = null;
    const ask = () => {
      const found = this.findWorkstation();
      const forget = () => void (name = null);
      found.then((known) => known || forget(), forget);
      return answerSoFar(found, NAMED_WITHIN, '');
    };
    name = ask();
    return () => (name ??= ask())();
  }

  private async findWorkstation(): Promise<string> {
    if (!this.platform.isWeb) return this.uniqueId.getUniqueID();
    const hasCustomName = await this.uniqueId.hasCustomUniqueID();
    const name = await (hasCustomName
      ? this.uniqueId.getCustomUniqueID()
      : this.devices.getMacAddress(UNTIL_ALLOWED));
    // Terminals are bound to names in capitals.
    return name.toUpperCase();
  }
}
