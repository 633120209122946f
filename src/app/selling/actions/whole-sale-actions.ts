import { inject } from '@angular/core';
import { AudioService } from '../../core/utils/audio.service';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SaleTransportService } from '../../sale/delivery/sale-transport.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SaleOpeningService } from '../opening/sale-opening.service';

/** What holds for the sale as a whole: its document, prices, discount and texts. */
export const wholeSaleActions = () => {
  const audio = inject(AudioService);
  const opening = inject(SaleOpeningService);
  const saleActions = inject(SaleActionsService);
  const state = inject(OpenSale);
  const transport = inject(SaleTransportService);

  return {
    'change-document': () => opening.change((sale) => saleActions.selectDocumentNatureModal(sale)),
    'change-salesman': () => opening.change((sale) => saleActions.selectSalesmanModal(sale)),
    'change-global-discount1': async () => {
      // The keys that lead here are on several screens: the right is tested where they meet.
      if (!state.canChangeGlobalDiscount()) return audio.tripleErrorBeep();
      await opening.change((sale) => saleActions.setGlobalDiscountModal(sale));
    },
    'change-price-line': () => opening.change((sale) => saleActions.selectPriceLineModal(sale)),
    'change-header-text': () => opening.change((sale) => saleActions.setHeaderTextModal(sale)),
    'change-transport-data': () => opening.change((sale) => transport.openTransportModal(sale)),
    'open-take-away-actions': () => opening.change((sale) => saleActions.setTakeAwayModal(sale)),
  };
};
