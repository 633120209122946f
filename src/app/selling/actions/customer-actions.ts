/*
 * Maps the customer actions of the sale page to the customer service. Most run inside
 * changes.change, which supplies the sale to work on, while the two that take a fiscal number hand
 * over the changes service itself. The factory must be called in an injection context; the
 * functions it returns are run later.
 */
import { inject } from '@angular/core';
import { SaleCustomersService } from '../../payment/customers/sale-customers.service';
import { SaleChangesService } from '../opening/sale-changes.service';
import { CheckoutService } from './checkout.service';

/** Whom the sale is for. */
export const customerActions = () => {
  // Needed for the fiscal number typed at checkout alone: takeTyped runs before takeFiscalNumber
  // is called.
  const checkout = inject(CheckoutService);
  const customers = inject(SaleCustomersService);
  const changes = inject(SaleChangesService);

  return {
    'change-customer': () => changes.change((sale) => customers.selectCustomerModal(sale)),
    'add-customer': () => changes.change((sale) => customers.addCustomerModal(sale)),
    'edit-customer': () => changes.change((sale) => customers.editCustomerModal(sale)),
    'delete-customer': () => changes.change((sale) => customers.clearCustomer(sale)),
    'change-fiscal-number': () => customers.takeFiscalNumber(changes),
    // The digits on the checkout's keypad are gone whatever comes of them.
    'change-fiscal-number-checkout': () => customers.takeFiscalNumber(changes, checkout.takeTyped()),
    'delete-fiscal-number': () => changes.change((sale) => customers.confirmDeleteFiscalNumber(sale)),
  };
};
