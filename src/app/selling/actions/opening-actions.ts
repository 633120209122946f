import { inject } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import { SaleCancellationService } from '../../sale/actions/sale-cancellation.service';
import { SalePageState } from '../opening/sale-page-state';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SaleOpeningService } from '../opening/sale-opening.service';
import { SalePickerService } from '../opening/sale-picker.service';

/** From this sale to another one, or to none. */
export const openingActions = () => {
  const activeSalesman = inject(ActiveSalesmanService);
  const loaders = inject(LoadersService);
  const opening = inject(SaleOpeningService);
  const picker = inject(SalePickerService);
  const cancellation = inject(SaleCancellationService);
  const page = inject(SalePageState);

  const selectBilling = () =>
    page.useTables() ? opening.gotoTables() : picker.selectTable().catch(loaders.explain('Carregar Vendas'));
  const openLite = (number: 1 | 2) => {
    page.forceTableNumber.set(number);
    return opening.retryNewSale();
  };
  return {
    'go-back': () => opening.goBack(),
    tables: selectBilling,
    'select-billing': selectBilling,
    'select-billing-1': () => openLite(1),
    'select-billing-2': () => openLite(2),
    'select-active-salesman': async () => {
      await activeSalesman.clearActiveSalesman();
      await opening.gotoTables();
    },
    'cancel-sale': () => opening.remove((sale, letGo) => cancellation.confirmCancelTable(sale, { letGo })),
  };
};
