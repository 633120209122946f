/*
 * Leads away from the open sale: back a step, to the tables, to another sale, or to its
 * cancellation. Whether the page uses tables decides most routes, and salesman authentication
 * decides what lies behind the tables. Cancelling runs inside leaving.remove, which supplies the
 * sale and the letGo callback that the confirmation receives.
 */
import { inject } from '@angular/core';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { SaleCancellationService } from '../../sale/actions/sale-cancellation.service';
import { SalePageState } from '../opening/sale-page-state';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SaleLeavingService } from '../opening/sale-leaving.service';
import { SalePickerService } from '../opening/sale-picker.service';

/** From this sale to another one, or to none. */
export const openingActions = () => {
  const activeSalesman = inject(ActiveSalesmanService);
  const leaving = inject(SaleLeavingService);
  const loaders = inject(LoadersService);
  const navService = inject(NavService);
  const picker = inject(SalePickerService);
  const cancellation = inject(SaleCancellationService);
  const page = inject(SalePageState);
  const settings = inject(Settings);

  const explain = loaders.explain('Carregar Vendas');
  // Shared by two action ids. Without tables a picker opens instead, and its failure goes to the
  // handler titled 'Carregar Vendas'; the route to the tables has no such handler here.
  const selectBilling = () => (page.useTables() ? leaving.gotoTables() : picker.selectTable().catch(explain));
  return {
    /** One step towards home. */
    'go-back': async () => {
      // From a sale at a table the first press shows the tables; a second press, with the tables
      // showing, goes on to the checks below.
      if (page.useTables() && !page.showTables()) return leaving.gotoTables();
      if (settings.posUseSalesmanAuthentication) return activeSalesman.clearActiveSalesman(true);
      navService.gotoHome();
    },
    tables: selectBilling,
    'select-billing': selectBilling,
    'select-billing-1': () => picker.openNumber(1).catch(explain),
    'select-billing-2': () => picker.openNumber(2).catch(explain),
    'select-active-salesman': async () => {
      // Awaited first, so that the tables are not requested while the previous salesman is still
      // being cleared.
      await activeSalesman.clearActiveSalesman();
      await leaving.gotoTables();
    },
    'cancel-sale': () => leaving.remove((sale, letGo) => cancellation.confirmCancelTable(sale, { letGo })),
  };
};
