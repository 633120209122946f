/*
 * Connects the quantity and product search actions to the services that carry them out. The step
 * actions change a quantity by one, and both searches use up what was typed on the checkout
 * keypad.
 */
import { inject } from '@angular/core';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { LineChangesService } from '../../sale-view/line-changes/line-changes.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { CheckoutService } from './checkout.service';

/** Finding products, and how many of them. */
export const lineActions = () => {
  const checkout = inject(CheckoutService);
  const lines = inject(LineChangesService);
  const prompts = inject(SalePromptsService);
  const state = inject(OpenSale);

  return {
    'detail-decrement-qty': () => lines.stepDetail(null, -1, true),
    'detail-increment-qty': () => lines.stepDetail(null, 1, true),
    'detail-edit-qty': () => lines.openEditDetail(null, 'base_qty', true),
    'new-detail-edit-qty': async () => {
      // Offers the present quantity for editing. An answer of 0 or none at all becomes 1, so the
      // next product never starts from an empty quantity.
      const quantity = await prompts.askQuantityModal(state.detailQty());
      state.detailQty.set(quantity || 1);
    },
    'search-code': () => checkout.searchCode(),
    'search-touch': () => checkout.searchTouch(),
  };
};
