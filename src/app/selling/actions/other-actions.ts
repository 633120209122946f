/*
 * Gathers the actions that do not change the open sale: consulting documents, credit notes, the
 * till, the drawer, synchronising and further actions. Nearly all pass straight to one service;
 * reopening the last sale is the one with steps of its own.
 */
import { inject } from '@angular/core';
import { ConsultDocsType } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { ConsultDocsService } from '../../documents/consult-docs.service';
import { SaleEmissionsService } from '../../documents/emissions/sale-emissions.service';
import { SalePageState } from '../opening/sale-page-state';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';
import { SyncAllService } from './sync-all.service';

/** What is done beside the open sale: earlier documents, the till, its drawer. */
export const otherActions = () => {
  const documents = inject(ConsultDocsService);
  const emissions = inject(SaleEmissionsService);
  const loaders = inject(LoadersService);
  const navService = inject(NavService);
  const peripherals = inject(SalePeripheralsService);
  const page = inject(SalePageState);
  const syncing = inject(SyncAllService);

  return {
    'consult-sales': () => documents.consultDocs(ConsultDocsType.sales),
    'open-last-sale': async () => {
      // The last sale is refreshed before it is read, as lastSale could otherwise still hold an
      // earlier one.
      await page.resetLastSale();
      const last = page.lastSale();
      if (last) return documents.openConsultDocModal(ConsultDocsType.sales, last.document);
      // Reached when there is still no last sale after the refresh: the operator gets a message,
      // and no document is opened.
      loaders.handleLoadingMessageError(
        'Carregar Última Venda',
        'Não foi possível encontrar a última venda efectuada. Confirme se foi criada e finalizada neste terminal.',
      );
    },
    'emit-credit-note': () => emissions.emitCreditNote(),
    'current-till': () => navService.gotoTill(),
    'open-cash-drawer': () => peripherals.openCashDrawer(),
    'sync-all': () => syncing.syncAll(),
    'open-other-actions': () => navService.gotoActions(),
  };
};
