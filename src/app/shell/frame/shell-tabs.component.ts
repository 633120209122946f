/*
 * Draws a row of keys for moving between the main parts of the till, where PosPage shows it: in
 * the tabs layout, except on orders and sales. The keys are computed from the settings and the
 * user's rights, so the bar changes with them, and a click calls the key's own `open`.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { NavService } from '../../core/navigation/nav.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';

/** The bar of phones and tablets in the tabs layout, which have neither side bar nor column of keys. */
@Component({
  selector: 'app-shell-tabs',
  imports: [IconComponent],
  template: `
    @for (tab of tabs(); track tab.text) {
      <button type="button" class="tk-key is-column is-clear color-{{ tab.color }}" (click)="tab.open()">
        <tk-icon [name]="tab.icon" aria-hidden="true" />{{ tab.text }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      padding: 0 4px 4px;
    }
    button {
      flex: 1 1 0;
      min-width: 0;
      padding: 0;
      /* Five words stand beside each other on the narrowest phone, too. */
      font-size: min(var(--tk-tiny), max(13px, 4vw));
    }
    @media (width < 480px) {
      button {
        font-stretch: 76%;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShellTabsComponent {
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly navService = inject(NavService);
  private readonly rights = inject(PermissionsService);

  /**
   * A key without `isHidden` is always shown. The plain layout gives Funções, Caixa, Checkout,
   * Empresa or Terminal, and Sair: five. With KDS alone, Ecrã KDS takes the place of Checkout;
   * with offline orders alone, Pedidos does. White comes before the spread, so a key's own colour
   * wins, as for Sair. The texts must differ, since the template tracks by them.
   */
  protected readonly tabs = computed(() => {
    const {
      terminalPosUseLayoutKds: isKds,
      terminalPosUseLayoutOrders: isOrders,
      terminalPosUseLayoutOrdersOffline: isOrdersOffline,
    } = this.settings;
    // Whoever may not configure the system reads 'Terminal' in any layout; the key leads to the
    // same settings.
    const isTerminal = isKds || isOrders || !this.rights.hasPermissionConfigSystem();
    const nav = this.navService;
    return [
      { text: 'Funções', icon: 'menu-outline', open: () => void nav.gotoActions() },
      { text: 'Caixa', icon: 'file-tray-outline', open: () => void nav.gotoTill() },
      {
        text: 'Checkout',
        icon: 'cart-outline',
        isHidden: isKds || isOrdersOffline,
        open: () => this.auth.gotoPosSale(),
      },
      {
        text: 'Pedidos',
        icon: 'restaurant-outline',
        isHidden: !isOrdersOffline,
        open: () => nav.gotoOrders(),
      },
      { text: 'Ecrã KDS', icon: 'desktop-outline', isHidden: !isKds, open: () => nav.gotoKds() },
      { text: isTerminal ? 'Terminal' : 'Empresa', icon: 'cog-outline', open: () => nav.gotoSettings() },
      { text: 'Sair', icon: 'power-outline', color: 'danger', open: () => void nav.gotoLogout() },
    ]
      .filter(({ isHidden }) => !isHidden)
      .map((tab) => ({ color: 'white', ...tab }));
  });
}
