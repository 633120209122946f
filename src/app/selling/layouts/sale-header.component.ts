import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { SessionHeaderPosComponent } from '../../header/session-header-pos.component';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { SalePageState } from '../opening/sale-page-state';

/** The bar above the sale. It leads back to the tables, and from there, or where there are none, to home. */
@Component({
  selector: 'component-sale-header',
  imports: [SessionHeaderPosComponent],
  template: `
    <component-session-header-pos
      [forceTime]="isWeb"
      [showHome]="!leadsToTables()"
      [showTables]="leadsToTables()"
      [showMore]="showsMenus()"
      (tablesClick)="actions.onSaleActionClick('go-back')"
      (onMoreClick)="actions.onSaleActionClick('open-sale-actions')"
      (onMore2Click)="actions.onSaleActionClick('select-billing')"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleHeaderComponent {
  protected readonly actions = inject(SalePageActionsService);
  private readonly settings = inject(Settings);
  protected readonly isWeb = inject(PlatformService).isWeb;
  private readonly page = inject(SalePageState);

  protected readonly leadsToTables = computed(() => this.page.useTables() && !this.page.showTables());
  /** Phones have no room for the keys of the sale: two menus hold them. */
  protected readonly showsMenus = computed(
    () => this.settings.terminalPosUseLayoutTabs && !this.page.showTables(),
  );
}
