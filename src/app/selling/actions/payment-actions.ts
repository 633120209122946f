import { inject } from '@angular/core';
import type { PosSale } from '../../core/records/sale.model';
import type { PaymentOutcome } from '../../payment/payment-outcome.model';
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

  /** What is touched after that is for the next sale, or for this one, which was not paid. */
  const close = (pay: (sale: PosSale) => Promise<PaymentOutcome>) =>
    closing.close((sale) => pay(sale).finally(() => page.isPaying.set(false)));

  return {
    'finalize-sale': () => close((sale) => payment.paySale(sale)),
    'finalize-sale-with-cash': () => close((sale) => payment.finalizeQuickly(sale)),
    'emit-table-consult': async () => {
      // The bill is made of the sale as it stands after the touch before.
      const sale = await state.settled();
      if (sale) await changes.showStored(tableConsults.confirmEmitTableConsult(sale));
    },
  };
};
