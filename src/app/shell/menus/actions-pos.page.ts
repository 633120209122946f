/*
 * Lists the functions of the till in groups and runs the one that is picked. The groups come from
 * functionsMenu, fed with the shared menu context and with whether there is a last sale. That is
 * asked for when the page is made, so the groups are worked out again once the answer is there.
 * The page serves as a screen or, with isModal, inside a modal that closes on dismiss.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { MenusService } from '../../components/menus/menus.service';
import { Settings } from '../../core/session/settings';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { functionsMenu } from './functions-menu.rules';
import type { ShellAction } from './shell-action';
import { ShellActionsService } from './shell-actions.service';

/** All that the till does beside selling, group by group. */
@Component({
  selector: 'app-actions-pos',
  imports: [IconComponent, PageHeaderComponent],
  templateUrl: './actions-pos.page.html',
  styleUrl: './actions-pos.page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionsPosPage {
  readonly isModal = input(false);
  readonly dismiss = output();

  private readonly actions = inject(ShellActionsService);
  private readonly settings = inject(Settings);
  private readonly menus = inject(MenusService);
  /**
   * False until the answer arrives, so the entry for the last sale may join the menu a moment
   * after the rest.
   */
  private readonly hasLastSale = signal(false);

  protected readonly isWeb = this.menus.context.isWeb;
  protected readonly isList = computed(() => this.settings.terminalPosUseLayoutTabs);
  protected readonly groups = computed(() =>
    functionsMenu({ ...this.menus.context, hasLastSale: this.hasLastSale() }),
  );

  constructor() {
    const salesmen = inject(ActiveSalesmanService);
    // With nobody signed on at the terminal, the salesmen's screen saver comes up over the menu.
    if (!this.settings.isSomebodyHere) void salesmen.openScreenSaverPos(true);
    void inject(LastSaleService)
      .getPosLastSale()
      .then((sale) => this.hasLastSale.set(sale !== null));
  }

  /**
   * Dismisses first and then runs, so the modal doesn't stay open over what the action shows,
   * however long that takes.
   */
  protected async pick(action: ShellAction): Promise<void> {
    this.dismiss.emit();
    await this.actions.run(action);
  }
}
