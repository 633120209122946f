/*
 * Shows the messages linked to one product and lets the operator add or remove a link.
 * `selectProductMessage` hands `RecordsService` a description of the list, the form and the
 * removal, with the product id bound into its callbacks. Building that description sends nothing:
 * the cloud service is asked only when a callback runs.
 */
import { inject, Injectable } from '@angular/core';
import { listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { RendersService } from '../../core/formats/renders.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { linkedMessageRow, linkSections } from './linked-messages.rules';

/** Links messages to the kitchen to a product, which offers them when it is sold. */
@Injectable({ providedIn: 'root' })
export class ProductMessagesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly records = inject(RecordsService);
  private readonly renders = inject(RendersService);

  selectProductMessage(product: Id): Promise<void> {
    return this.records.manage(this.messagesOf(product));
  }

  private messagesOf(product: Id): RecordKind<unknown> {
    const { apiRoutes, renders } = this;
    return {
      sections: linkSections,
      list: {
        title: 'Lista de Mensagens do Produto',
        reading: 'Carregar Mensagens associadas ao Produto',
        // A function rather than finished rows, so each call reads the links afresh. A failed
        // request rejects here, before a row is built.
        rows: async () =>
          listedUnder(
            { title: 'Mensagens do Produto', subTitle: 'Sequência' },
            'O Produto não tem Mensagens atribuídas.',
            (await apiRoutes.getProductMessages(product)).results,
            (message) => linkedMessageRow(message, 'product', (price) => renders.renderFormatCurrency(price)),
          ),
        cssClass: 'modal-medium',
        addText: 'Atribuir Nova Mensagem ao Produto',
      },
      create: {
        title: 'Associar Mensagem a Produto',
        preparing: 'Preparar Mensagens do Produto',
        saving: 'Associar Mensagem ao Produto',
        get: () => apiRoutes.getAddProductMessage(product),
        post: (values) => apiRoutes.addProductMessage(product, values),
      },
      remove: {
        action: 'Remover Mensagem do Produto',
        doing: 'A Remover Mensagem',
        // The caller supplies just the link to remove; the product comes from the enclosing call.
        send: (link) => apiRoutes.deleteProductMessage(product, link),
      },
      // Names this one product as changed, under the same 'products' key that
      // `ProductRecordsService` gives in its own `tells`.
      tells: () => this.changes.tell('products', product),
    };
  }
}
