import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import type { SelectOptionDialog } from '../pickers/select-option';
import { SelectorsService } from '../pickers/selectors.service';
import { entriesFor, type MenuContext, type MenuEntry } from './menu.rules';

/** Lets the operator choose from a menu what he may do at this till. */
@Injectable({ providedIn: 'root' })
export class MenusService {
  private readonly selectors = inject(SelectorsService);

  readonly context: MenuContext = {
    rights: inject(PermissionsService),
    settings: inject(Settings),
    isWeb: inject(PlatformService).isWeb,
  };

  /** Closed without a choice, it rejects with `Cancelled`. */
  choose<Id extends string>(menu: readonly MenuEntry<Id>[], dialog?: SelectOptionDialog): Promise<Id> {
    return this.selectors.openSelectOptionModal(entriesFor(menu, this.context), null, dialog);
  }
}
