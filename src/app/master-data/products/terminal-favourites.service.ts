/*
 * Changes the list of product codes that the terminal keeps as favourites. Adding and removing
 * each work out a new array from the settings and leave the rest to `save`, which checks the
 * right, sends the whole list and only then merges it into the user's record. A refused or failed
 * change therefore leaves that record as it was.
 */
import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import { lackingRight } from '../../core/rights/lacking-right.rules';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { SettingsSender } from '../../core/session/settings-sender.service';
import { UserRecordStore } from '../../core/session/user-record.store';

/** The products that a terminal shows first. */
@Injectable({ providedIn: 'root' })
export class TerminalFavouritesService {
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly sender = inject(SettingsSender);
  private readonly settings = inject(Settings);
  private readonly store = inject(UserRecordStore);

  /** One that is there already keeps its place. */
  async addTerminalFavourite(code: string): Promise<void> {
    const { terminalMobileFavourites: favourites } = this.settings;
    // With A and B in the list, adding C sends A, B, C. Adding A ends here, before the right is
    // even checked.
    if (!favourites.includes(code)) await this.save([...favourites, code], 'Adicionar Item dos Favoritos');
  }

  /**
   * Unlike adding, this sends the list even if the code isn't in it.
   */
  removeTerminalFavourite(code: string): Promise<void> {
    const others = this.settings.terminalMobileFavourites.filter((favourite) => favourite !== code);
    return this.save(others, 'Remover Item dos Favoritos');
  }

  private async save(favourites: string[], action: string): Promise<void> {
    if (!this.permissions.hasPermissionChangeTerminal())
      return this.loaders.refuse(...lackingRight('alterar os Favoritos deste Terminal'));
    try {
      // The list goes out under both keys and must be the same in each. Showing favourites is
      // switched on by every save, even one that leaves the list empty.
      await this.sender.send('terminal', {
        mobile_show_favourites: true,
        mobile_favourites: favourites,
        'mobile_favourites[]': favourites,
      });
    } catch (error) {
      // Has to leave the method, or the merge below would record a list that was not accepted.
      return this.loaders.handleLoadingMessageError(action, error);
    }
    // The record's keys carry the prefix `terminal__`, which the request's keys lack.
    this.store.merge({ terminal__mobile_show_favourites: true, terminal__mobile_favourites: favourites });
  }
}
