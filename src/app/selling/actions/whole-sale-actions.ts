import { inject } from '@angular/core';
import { AudioService } from '../../core/utils/audio.service';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SaleTransportService } from '../../sale/delivery/sale-transport.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SaleChangesService } from '../opening/sale-changes.service';

/** What holds for the sale as a whole: its document, prices, discount and texts. */
export const wholeSaleActions = () => {
  const audio = inject(AudioService);
  const changes = inject(SaleChangesService);
  const saleActions = inject(SaleActionsService);
  const state = inject(OpenSale);
  const transport = inject(SaleTransportService);

  return {
    'change-document': () => changes.change((sale) => saleActions.selectDocumentNatureModal(sale)),
    'change-salesman': () => changes.change((sale) => saleActions.selectSalesmanModal(sale)),
    'change-global-discount1': async () => {
      // The keys that lead here are on several screens: the right is tested where they meet.
      if (!state.canChangeGlobalDiscount()) return audio.tripleErrorBeep();
      await changes.change((sale) => saleActions.setGlobalDiscountModal(sale));
    },
    'change-price-line': () => changes.change((sale) => saleActions.selectPriceLineModal(sale)),
    'change-header-text': () => changes.change((sale) => saleActions.setHeaderTextModal(sale)),
    'change-transport-data': () => changes.change((sale) => transport.openTransportModal(sale)),
    'open-take-away-actions': () => changes.change((sale) => saleActions.setTakeAwayModal(sale)),
  };
};
