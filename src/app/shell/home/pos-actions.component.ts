/*
 * Draws home's keys from homeActions and runs the one that is touched. Most values go straight to
 * the shell's actions. Two of them first open a choice, and the answer is the action that runs.
 * The menus and the shell's actions are fetched apart from this component, so each use awaits the
 * service before calling it.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { entriesFor, type MenuContext } from '../../components/menus/menu.rules';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { injectLater, later } from '../../core/later';
import { PlatformService } from '../../core/platform/platform.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { fetchShellActions } from '../menus/fetch-shell-actions';
import { DASHBOARD_REPORTS_MENU, homeActions } from './home-actions.rules';

const fetchMenus = later(() =>
  import('../../components/menus/menus.service').then((file) => file.MenusService),
);
const fetchMenuPos = later(() => import('../menus/menu-pos.service').then((file) => file.MenuPosService));

/** Home's column of keys. It follows the rights of whoever works at the terminal. */
@Component({
  selector: 'component-pos-actions',
  imports: [IconComponent, MarkupDirective],
  template: `
    @for (action of actions(); track action.value) {
      <button
        type="button"
        class="tk-key is-column"
        [class.is-apart]="action.value === 'safts'"
        (click)="onActionClick(action.value!)"
      >
        <tk-icon class="ink-{{ action.iconColor }}" [name]="action.icon!" aria-hidden="true" />
        <span [markup]="action.text"></span>
      </button>
    }
  `,
  styleUrl: './pos-actions.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PosActionsComponent {
  /**
   * Holds the services themselves and no copies of their values, so the conditions of the entries
   * read the rights and settings as they are when the keys are worked out.
   */
  private readonly context: MenuContext = {
    rights: inject(PermissionsService),
    settings: inject(Settings),
    isWeb: inject(PlatformService).isWeb,
  };
  private readonly menuPos = injectLater(fetchMenuPos);
  private readonly menus = injectLater(fetchMenus);
  private readonly shellActions = injectLater(fetchShellActions);

  protected readonly actions = computed(() => homeActions(this.context));

  /**
   * The type leaves out undefined, which an entry's value may be; the template vouches for that
   * with its exclamation mark. 'other-tables' and 'dashboard-reports' have to be turned into an
   * action of the shell before run can take them.
   */
  protected async onActionClick(action: ReturnType<typeof homeActions>[number]['value'] & string) {
    const shell = await this.shellActions();
    if (action === 'other-tables') await shell.run(await this.askTable());
    else if (action === 'dashboard-reports') await shell.run(await this.askReport());
    else await shell.run(action);
  }

  private async askTable() {
    const table = await (await this.menuPos()).openOtherTables();
    // The menu answers with its own values, the shell knows others: 'consult-products' becomes
    // 'products'. An entry added to that menu needs its line here too.
    const tables = {
      'consult-customers': 'customers',
      'consult-products': 'products',
      'consult-families': 'families',
    } as const;
    return tables[table];
  }

  /** The only choice is taken at once. */
  private async askReport() {
    const offered = entriesFor(DASHBOARD_REPORTS_MENU, this.context);
    // Happens for those who see the dashboard but no reports: their list is just 'dashboard'.
    // Seeing reports brings two entries or more, and then the menu opens. An empty list doesn't
    // come up, as the key itself is hidden by the same conditions.
    if (offered.length === 1) return offered[0]!.value!;
    return (await this.menus()).choose(DASHBOARD_REPORTS_MENU);
  }
}
