import { customerActions } from './customer-actions';
import { kitchenActions } from './kitchen-actions';
import { lineActions } from './line-actions';
import { menuActions } from './menu-actions';
import { openingActions } from './opening-actions';
import { otherActions } from './other-actions';
import { paymentActions } from './payment-actions';
import { wholeSaleActions } from './whole-sale-actions';

/** All that a key, a menu or a touched card of the sale page can ask for; the files beside this one list it by subject. */
export const saleActions = () => ({
  ...openingActions(),
  ...wholeSaleActions(),
  ...customerActions(),
  ...lineActions(),
  ...kitchenActions(),
  ...paymentActions(),
  ...otherActions(),
  ...menuActions(),
});

export type SaleActionId = keyof ReturnType<typeof saleActions>;
