/*
 * Moves a restaurant's terminal to its other screen by storing a new menu position and reloading.
 * One method tells whether the change applies here, the other carries it out after a confirmation.
 * The second asks for the right again but not for the remaining conditions, so these are up to its
 * caller.
 */
import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import { lackingRight } from '../core/rights/lacking-right.rules';
import { PermissionsService } from '../core/rights/permissions.service';
import { Settings } from '../core/session/settings';
import { SettingsSender } from '../core/session/settings-sender.service';

/** Changes a restaurant's terminal between the traditional screen and the one with the sale below. */
@Injectable({ providedIn: 'root' })
export class RestaurantLayoutService {
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  private readonly sender = inject(SettingsSender);
  private readonly settings = inject(Settings);

  /**
   * The last comparison offers only the way out of the present screen: with 'bottom' stored,
   * `true` passes and `false` does not; with any other value it is the reverse.
   */
  canUpdateToNewRestaurantLayout(toTraditional: boolean): boolean {
    const { settings } = this;
    return (
      this.permissions.hasPermissionChangeTerminal() &&
      this.platform.isWeb &&
      settings.terminalPosLayoutModeIsRestaurant &&
      !settings.terminalPosUseLayoutKds &&
      settings.isPosBillingSystemTables &&
      (settings.terminalPosMenuLayout === 'bottom') === toTraditional
    );
  }

  async switchToNewRestaurantLayout(toTraditional: boolean): Promise<void> {
    if (!this.permissions.hasPermissionChangeTerminal())
      return this.loaders.refuse(...lackingRight('alterar o Ecrã deste Terminal'));
    const target = toTraditional ? 'Ecrã Tradicional' : 'Ecrã Horizontal';
    const isConfirmed = await this.loaders.confirmActionAlert(
      `Confirma Alteração para ${target}?`,
      `Ao confirmar, o ecrã de vendas/mesas será alterado para modo: ${target}. <br>Esta acção poderá ser revertida a qualquer momento.`,
    );
    // Declining ends it here, before anything is sent.
    if (!isConfirmed) return;
    try {
      await this.loaders.showWhile(
        `A Actualizar para ${target} de Restauração...<br>Por Favor Aguarde.`,
        () => this.sender.send('terminal', { pos_menu_layout: toTraditional ? 'right' : 'bottom' }),
        { noDismiss: true },
      );
      // Reached only once the setting has been sent. A failed sending jumps to the catch, so the
      // old screen stays and the error is reported.
      this.platform.reload();
    } catch (error) {
      this.loaders.handleLoadingMessageError('Actualizar Layout', error);
    }
  }
}
