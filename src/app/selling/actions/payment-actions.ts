import { inject } from '@angular/core';
import { PaymentService } from '../../payment/payment.service';
import { SaleTableConsultsService } from '../../restaurant/table-consults/sale-table-consults.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SaleClosingService } from '../opening/sale-closing.service';
import { SaleChangesService } from '../opening/sale-changes.service';
import { SalePageState } from '../opening/sale-page-state';

/** The bill, to look at or to pay. */
export const paymentActions = () => {
  const closing = inject(SaleClosingService);
  const changes = inject(SaleChangesService);
  const page = inject(SalePageState);
  const payment = inject(PaymentService);
  const state = inject(OpenSale);
  const tableConsults = inject(SaleTableConsultsService);

  return {
    'finalize-sale': () =>
      // What is touched after that is for the next sale, or for this one, which was not paid.
      closing.close((sale) => payment.paySale(sale).finally(() => page.isPaying.set(false))),
    'finalize-sale-with-cash': () => closing.close((sale) => payment.finalizeQuickly(sale)),
    'emit-table-consult': async () => {
      // The bill is made of the sale as it stands after the touch before.
      const sale = await state.settled();
      if (sale) await changes.showStored(tableConsults.confirmEmitTableConsult(sale));
    },
  };
};
