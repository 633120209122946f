import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { SaleDocumentKind } from '../../core/enums';
import { injectLater } from '../../core/later';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { DocumentHeader } from '../../core/records/document.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { fetchOfflineSales } from '../../offline/fetch-offline-sales';
import { paidReceiptPrinter } from '../../sale/printing/print-options.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';

/**
 * Further copies of a document that has just been made: on paper or by e-mail. Both settle as soon as the next customer
 * can come: once the operator has said what he wants, or has read a file.
 */
@Injectable({ providedIn: 'root' })
export class DocumentCopiesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly offlineSales = injectLater(fetchOfflineSales);
  private readonly prints = inject(SalePrintsService);

  print(sale: PosSale): Promise<void> {
    return this.explained('Imprimir', async () => {
      const usual = this.prints.getPrintData();
      // It was printed when it was made, or is about to be: a second issue is offered in any case.
      const chosen = await this.prints.openPrintSaleModal(
        { ...bareHeader(sale), number_of_prints: 1 },
        usual,
      );
      if (!sale.id) {
        // It has no document of the cloud service yet: this till made it.
        const offline = await this.offlineSales();
        return void offline.printAgain(sale.doc_key ?? '', chosen);
      }
      const isTicket =
        chosen.layout_print_type === this.settings.printPosPrintData.layout_print_type_ticket_default;
      const printed = this.prints.sendBeside(
        'Imprimir',
        SaleDocumentKind.pos,
        sale.id,
        {
          ...chosen,
          print_mode: isTicket ? 'receipt_printer' : 'browser',
          use_rest_printer: Boolean(sale.table),
          rest_zone_id: sale.table_zone,
        },
        { noCashDrawer: true, isMachineCash: paidReceiptPrinter(sale, this.settings).isMachineCash },
      );
      if (!isTicket) await printed;
    });
  }

  email(sale: PosSale): Promise<void> {
    return this.explained('Enviar E-mail', async () => {
      if (!sale.id) return;
      const { document } = await this.apiRoutes.getDocument(SaleDocumentKind.pos, sale.id);
      const header = { ...bareHeader(sale), ...document };
      const options = await this.prints.openEmailSaleModal(SaleDocumentKind.pos, header, {
        ...this.prints.getPageData(),
        is_email: true,
        print_copies: 2,
      });
      void this.prints
        .sendBeside('Enviar E-mail', SaleDocumentKind.pos, sale.id, options)
        .then((isSent) => isSent && this.loaders.showSuccessMessage('E-mail Enviado com Sucesso!'));
    });
  }

  private async explained(action: string, work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (error) {
      this.loaders.handleLoadingMessageError(action, error);
    }
  }
}

const bareHeader = ({ document_nature, document_name = '' }: PosSale): DocumentHeader => ({
  document_key: '',
  document_name,
  document_nature,
});
