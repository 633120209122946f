/*
 * Lets the operator pick a card terminal action by hand and carries it out. The options come from
 * `cardTerminalMenu`, which is given the terminal's API, whether this POS is the master and
 * whether the user is staff. Tickets lead to a list of documents, while every other action goes to
 * `ingenicoAction`. The chosen action is returned in both cases.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ConsultDocsType, TpaAction } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { ConsultDocsService } from '../../documents/consult-docs.service';
import { cardTerminalMenu } from './card-terminal-menu.rules';

/** What an operator asks the card terminal for by hand. */
@Injectable({ providedIn: 'root' })
export class CardTerminalMenuService {
  private readonly consultDocs = inject(ConsultDocsService);
  private readonly devices = inject(DevicesService);
  private readonly ingenico = inject(IngenicoService);
  private readonly loaders = inject(LoadersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  async gotoTpaActions(): Promise<TpaAction> {
    await this.loaders.closeAllOverlays();
    const isMaster = await this.devices.isPosMaster();
    const { isStaff } = this.settings;
    const menu = cardTerminalMenu(this.ingenico.apiIngenico, { isMaster, isStaff });
    const action = await this.selectors.openSelectOptionModal(menu);
    if (action === TpaAction.TICKETS) {
      // Not awaited: the caller gets its action back without waiting for the ticket list.
      void this.consultDocs.consultDocs(ConsultDocsType.tpa_tickets);
      return action;
    }
    // Only a refund needs more data from the operator, asked before the terminal is addressed; for
    // other actions the spread below adds nothing.
    const refund = action === TpaAction.REFUND ? await this.ingenico.askIngenicoRefundData() : {};
    await this.ingenico.ingenicoAction(action, { ...refund });
    return action;
  }
}
