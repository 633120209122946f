import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { dropCancelled } from '../../core/cancelled';
import { HandlersService } from '../../core/events/handlers.service';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { RecordListsService } from '../record-lists.service';
import { linkedMessageRow, linkSections } from './linked-messages.rules';

/** Links messages to the kitchen to a product, which offers them when it is sold. */
@Injectable({ providedIn: 'root' })
export class ProductMessagesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  private readonly recordLists = inject(RecordListsService);
  private readonly renders = inject(RendersService);

  /** `onRead`: the list takes the place of what it was opened from, once there is one. */
  selectProductMessage(product: Id, onRead: () => Promise<void>): Promise<void> {
    return this.recordLists.edit({
      title: 'Lista de Mensagens do Produto',
      reading: 'Carregar Mensagens associadas ao Produto',
      read: async () => {
        const messages = await this.apiRoutes.getProductMessages(product);
        await onRead();
        return messages;
      },
      header: { title: 'Mensagens do Produto', subTitle: 'Sequência' },
      empty: 'O Produto não tem Mensagens atribuídas.',
      row: (message) =>
        linkedMessageRow(message, 'product', (price) => this.renders.renderFormatCurrency(price)),
      cssClass: 'modal-medium',
      addText: 'Atribuir Nova Mensagem ao Produto',
      add: () => this.link(product),
      remove: ({ id }) => this.unlink(product, id),
    });
  }

  private async link(product: Id): Promise<void> {
    const linked = this.forms.openServerForm({
      title: 'Associar Mensagem a Produto',
      preparing: 'Preparar Mensagens do Produto',
      saving: 'Associar Mensagem ao Produto',
      get: () => this.apiRoutes.getAddProductMessage(product),
      post: (values) => this.apiRoutes.addProductMessage(product, values),
      sections: linkSections,
    });
    await linked.then(() => this.tell(product)).catch(dropCancelled);
  }

  private async unlink(product: Id, link: Id): Promise<void> {
    await this.loaders
      .showWhile('A Remover Mensagem...<br>Por Favor Aguarde', () =>
        this.apiRoutes.deleteProductMessage(product, link),
      )
      .catch(this.loaders.explain('Remover Mensagem do Produto'))
      .finally(() => this.tell(product));
  }

  private tell(product: Id): void {
    this.handlers.productsSubject.next(Number(product));
  }
}
