/*
 * Shows the notices of the user record one at a time and carries out the action that a confirmed
 * notice stands for. `showAlerts` drives the loop, `follow` maps a notice's id to an action, and
 * its boolean result decides whether the user record is loaded again. The once-per-session flag
 * lives in `AuthService`, not here, and is cleared when the session ends in the middle of the
 * loop.
 */
import { inject, Injectable } from '@angular/core';
import type { AlertColor } from '../../core/overlays/alert-queue';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { StartUpAlert } from '../../core/records/start-up-alert.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { CommunicationService } from '../../documents/communication.service';
import { SaftsPosService } from '../../documents/tax-files/safts-pos.service';

/** The notices that the cloud service sends along with the user record. */
@Injectable({ providedIn: 'root' })
export class StartUpAlertsService {
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly communication = inject(CommunicationService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly safts = inject(SaftsPosService);

  /** Shows what the cloud service has to say, once in each session. */
  async showAlerts(): Promise<void> {
    if (this.auth.shownAlerts) return;
    // Set before the first await, so that a second call made while a notice is open returns at
    // once instead of showing everything twice.
    this.auth.shownAlerts = true;
    if (!this.settings.hasAlerts) return;
    // `settings.alerts` is evaluated once, when the loop starts; the `loadUser` call below does
    // not make the loop start over.
    for (const alert of this.settings.alerts) {
      const isConfirmed = await this.loaders.confirmActionAlert(
        alert.title || 'Aviso!',
        alert.description || '',
        {
          color: alertColor(alert),
          confirmText: alert.confirm || 'Ok, Compreendi',
        },
      );
      // Checked after each answer and before acting on it: an answer that arrives once nobody is
      // signed in must not trigger an action.
      if (!this.settings.isSomebodyHere) {
        // The terminal has locked itself: whoever comes next reads them all.
        this.auth.shownAlerts = false;
        return;
      }
      // `follow` runs only on a confirmed notice, and the record is reloaded before the next
      // notice is shown.
      if (isConfirmed && (await this.follow(alert))) await this.auth.loadUser(true);
    }
  }

  /** Does what an alert asks for; false when the user record stays as it is. */
  private async follow(alert: StartUpAlert): Promise<boolean> {
    // Ids without a case, and notices without an id, are plain messages: confirming them does
    // nothing more.
    switch (alert.id) {
      case 'emit-saft':
        // The error is not awaited, so the loop goes on and asks for the next notice while this
        // one is still open.
        if (!this.permissions.hasAddPermissionSafts()) {
          this.loaders.handleLoadingMessageError(
            'Sem Permissão para Emitir!',
            'Não tem Permissões para Emitir SAF-T(PT)',
            { rawTitle: true },
          );
          return false;
        }
        await this.safts.gotoSafts('add-saft');
        return true;
      case 'communicate-pending-invoices':
        // A failed call counts as "record unchanged": no reload, and the remaining notices still
        // show.
        return this.communication.bulkCommunicatePosDocs().catch(() => false);
      default:
        return false;
    }
  }
}

/**
 * No colour gives 'danger', one of the three known names is kept, and another value, say 'purple',
 * gives 'primary'.
 */
function alertColor({ color }: StartUpAlert): AlertColor {
  if (!color) return 'danger';
  return (['danger', 'success', 'warning'] as const).find((known) => known === color) ?? 'primary';
}
