/*
 * Turns an owner's texts, requests and rights into a description that the shared records service
 * can manage as a list. The owner key picks an entry from the table of owners, and the entry's
 * request key picks four API calls. The owner's id is bound into each of them, so the records
 * service deals only with messages and form values.
 */
import { inject, Injectable } from '@angular/core';
import { keptBy, listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { RendersService } from '../../core/formats/renders.service';
import type { MessageOwner } from '../../core/records/order-message.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { linkedMessageRow, linkSections } from './linked-messages.rules';
import { MESSAGE_OWNERS, messageRequests } from './message-owners';

/**
 * Links messages to the kitchen to a product, or to all products of a family or of an order group. They are offered when
 * such a product is sold.
 */
@Injectable({ providedIn: 'root' })
export class LinkedMessagesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly renders = inject(RendersService);

  /** Ends when the operator leaves the list. */
  open(owner: MessageOwner, id: Id): Promise<void> {
    return this.records.manage(this.messagesOf(owner, id));
  }

  private messagesOf(owner: MessageOwner, id: Id): RecordKind<unknown> {
    // What remains in "kind" is just the request key, the one thing that the next call needs; for
    // a product it leads to getProductMessages, addProductMessage and so on.
    const { it, of, ofIt, to, toIt, linkedTo, changes, mayChange, ...kind } = MESSAGE_OWNERS[owner];
    const { list, prepare, link, unlink } = messageRequests(this.apiRoutes, kind);
    return {
      rights: keptBy(() => mayChange(this.permissions), 'Mensagens', 'Novas Mensagens'),
      sections: linkSections,
      list: {
        title: `Lista de Mensagens ${of}`,
        reading: `Carregar Mensagens associadas ${to}`,
        // Reads from the cloud each time it is called. The owner is passed to each row so that
        // inherited links can be told from its own.
        rows: async () =>
          listedUnder(
            { title: `Mensagens ${ofIt}`, subTitle: 'Sequência' },
            `${it} não tem Mensagens atribuídas.`,
            (await list(id)).results,
            (message) =>
              linkedMessageRow(message, owner, (price) => this.renders.renderFormatCurrency(price)),
          ),
        cssClass: 'modal-medium',
        addText: `Atribuir Nova Mensagem ${toIt}`,
      },
      create: {
        title: `Associar Mensagem ${linkedTo}`,
        preparing: `Preparar Mensagens ${of}`,
        saving: `Associar Mensagem ${to}`,
        get: () => prepare(id),
        post: (values) => link(id, values),
      },
      remove: {
        action: `Remover Mensagem ${of}`,
        doing: 'A Remover Mensagem',
        // Needs both sides: the owner's id and the message whose link is removed.
        send: (message) => unlink(id, message),
      },
      // Only a product passes its own id along; for the other owners the second entry is
      // undefined.
      tells: () => [changes, owner === 'product' ? id : undefined],
    };
  }
}
