/*
 * Opens the menus and the app invitation that screens of the shell have in common.
 * `openOtherActions` and `openOtherTables` only return the choice and leave acting on it to the
 * caller, whereas `gotoMapsAndReports` also navigates there itself. What each menu offers is
 * decided by the rules in `menus.rules.ts`.
 */
import { inject, Injectable } from '@angular/core';
import { MenusService } from '../../components/menus/menus.service';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { ManagerAppComponent } from './manager-app.component';
import { OTHER_ACTIONS_MENU, OTHER_TABLES_MENU, type OtherAction, REPORTS_MENU } from './menus.rules';

/** The menus that several screens of the shell share. Whoever opens one does what was chosen. */
@Injectable({ providedIn: 'root' })
export class MenuPosService {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly navService = inject(NavService);

  async gotoMapsAndReports(): Promise<'dashboard' | 'reports'> {
    await this.loaders.closeAllOverlays();
    const choice = await this.menus.choose(REPORTS_MENU);
    // The menu's values double as tab names, so the choice is passed on as it is. If choosing
    // rejects, there is no navigation.
    await this.navService.gotoPosTab(null, choice);
    return choice;
  }

  openOtherActions(): Promise<OtherAction> {
    return this.menus.choose(OTHER_ACTIONS_MENU, { title: 'Outras Funções', cssClass: 'large-wide' });
  }

  openOtherTables(): Promise<'consult-customers' | 'consult-products' | 'consult-families'> {
    return this.menus.choose(OTHER_TABLES_MENU, { title: 'Outras Tabelas' });
  }

  /** Invites to the company's app for phones; resolves when the invitation is closed. */
  async downloadApp(): Promise<void> {
    // The callback names `dialog` inside its own initialiser. That works because it runs only when
    // the button is pressed, after `open` has returned.
    const dialog = this.dialogs.open(ManagerAppComponent, {
      label: 'Tessaro Manager',
      on: { dismiss: () => void dialog.close() },
      cssClass: 'modal-extra-small',
      backdropDismiss: false,
    });
    await dialog.closed;
  }
}
