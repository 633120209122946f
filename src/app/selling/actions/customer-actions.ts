import { inject } from '@angular/core';
import { SaleCustomersService } from '../../payment/customers/sale-customers.service';
import { SaleOpeningService } from '../opening/sale-opening.service';
import { CheckoutService } from './checkout.service';

/** Whom the sale is for. */
export const customerActions = () => {
  const checkout = inject(CheckoutService);
  const customers = inject(SaleCustomersService);
  const opening = inject(SaleOpeningService);

  return {
    'change-customer': () => opening.change((sale) => customers.selectCustomerModal(sale)),
    'add-customer': () => opening.change((sale) => customers.addCustomerModal(sale)),
    'edit-customer': () => opening.change((sale) => customers.editCustomerModal(sale)),
    'delete-customer': () => opening.change((sale) => customers.clearCustomer(sale)),
    'change-fiscal-number': () => opening.change((sale) => customers.setFiscalNumberModal(sale)),
    'change-fiscal-number-checkout': () => {
      // The digits on the checkout's keypad are gone whatever comes of them.
      const typed = checkout.takeTyped();
      return opening.change((sale) => customers.setFiscalNumberModal(sale, typed));
    },
    'delete-fiscal-number': () => opening.change((sale) => customers.confirmDeleteFiscalNumber(sale)),
  };
};
