/*
 * Opens the menus of the sale page and returns the chosen action's id, so that the caller can run
 * it next. The contents come from the menu rules, fed with the facts of the bars, the open sale
 * and the operator's permissions at the moment of asking.
 */
import { inject } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import type { SelectOption } from '../../components/pickers/select-option';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { SalePageState } from '../opening/sale-page-state';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import type { SaleActionId } from './sale-actions';
import { SaleBarsService } from './sale-bars.service';
import { partyMenu, saleMenu, waiterMenu } from './sale-menus.rules';

/** Menus of further actions: what is chosen comes next. */
export const menuActions = () => {
  const bars = inject(SaleBarsService);
  const loaders = inject(LoadersService);
  const page = inject(SalePageState);
  const permissions = inject(PermissionsService);
  const selectors = inject(SelectorsService);
  const state = inject(OpenSale);

  // Takes a function rather than a list, so the facts are read after the overlays have closed. An
  // empty menu opens nothing and resolves to undefined, which means no further action. The waiter
  // menu below does not pass through here, so it neither closes overlays first nor checks for an
  // empty list.
  const choose = async (menu: () => SelectOption<SaleActionId>[]): Promise<SaleActionId | void> => {
    await loaders.closeAllOverlays();
    const options = menu();
    if (options.length) return selectors.openSelectOptionModal(options);
  };
  return {
    'open-waiter-menu': () =>
      selectors.openSelectOptionModal(waiterMenu(bars.facts()), null, { title: 'Acções:', force: true }),
    'open-sale-actions': () => {
      // In the waiter layout this action opens no menu: it switches between showing only the lines
      // and showing the rest, and yields no next action.
      if (page.layout === 'waiter') return page.showsOnlyLines.update((isShown) => !isShown);
      return choose(() =>
        saleMenu({ ...bars.facts(), canChangeGlobalDiscount: state.canChangeGlobalDiscount() }),
      );
    },
    'open-party-actions': () =>
      choose(() =>
        partyMenu({
          ...bars.facts(),
          canAddCustomer: permissions.hasPermissionNewCustomer(),
          canEditCustomer: permissions.hasPermissionChangeCustomer(),
        }),
      ),
  };
};
