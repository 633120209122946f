/*
 * Describes two kinds of record, order messages and the options of one message, and hands them to
 * the records service, which runs the lists and forms. A kind bundles rights, form sections,
 * requests and texts; this service holds no records itself. The kind for messages is built once,
 * whereas the one for options is made per message, since its requests need the message's id. The
 * way from the one to the other is the `leadsTo` entry.
 */
import { inject, Injectable } from '@angular/core';
import { keptBy, listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { RendersService } from '../../core/formats/renders.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import {
  MESSAGE_CHANGES,
  messageRows,
  messageSections,
  OPTION_CHANGES,
  optionRow,
  optionSections,
} from './order-messages.rules';

/** Sets up what can be told to the kitchen about a dish: fixed texts, and questions with their options. */
@Injectable({ providedIn: 'root' })
export class MessageRecordsService {
  /**
   * These fields must stay above `message`: its initialiser reads them while the service is being
   * constructed, and fields are set in the order they are written.
   */
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly renders = inject(RendersService);

  /**
   * A function and not a stored value, so the right is looked up when it is called. Messages and
   * their options depend on the same one.
   */
  private readonly mayKeep = () => this.permissions.hasPermissionPosAllowZonesConfig();
  /**
   * Wraps the renderer so that it can be passed on to the row builders without losing `this`.
   */
  private readonly renderPrice = (price: number) => this.renders.renderFormatCurrency(price);

  private readonly message: RecordKind<unknown> = {
    rights: keptBy(this.mayKeep, 'Mensagens de Pedidos', 'Novas Mensagens de Pedidos'),
    sections: messageSections,
    watched: () => MESSAGE_CHANGES,
    list: {
      title: 'Lista de Mensagens',
      reading: 'Carregar a Lista de Mensagens',
      // Fetches anew at each call, so the rows show what the cloud service holds then. The price
      // renderer is passed in because the row rules have no access to services.
      rows: async () => messageRows(await this.apiRoutes.getOrderMessages(), this.renderPrice),
    },
    create: {
      title: 'Atribuir Nova Mensagem de Pedidos',
      preparing: 'Preparar Dados da Mensagem de Pedidos',
      saving: 'Atribuir Nova Mensagem de Pedidos',
      get: this.apiRoutes.getAddOrderMessage,
      post: this.apiRoutes.addOrderMessage,
    },
    edit: {
      title: 'Editar Mensagem de Pedidos',
      preparing: 'Preparar Dados da Mensagem de Pedidos',
      saving: 'Actualizar Mensagem de Pedidos',
      get: this.apiRoutes.getUpdateOrderMessage,
      post: this.apiRoutes.updateOrderMessage,
    },
    leadsTo: {
      text: 'Ver Opções da Mensagem',
      // The way to the options depends on the `has_options` value of the instance; the double
      // negation turns a missing one into false.
      when: (instance) => !!instance['has_options'],
      // The kind for the options is made only at this point, when the id of the message is known.
      open: (message) => this.records.manage(this.optionsOf(message)),
    },
    remove: {
      ask: {
        title: 'Confirma Remover?',
        text: 'Ao confirmar, a Mensagem de Pedidos será removida de forma permanente.',
      },
      action: 'Apagar Mensagem de Pedidos',
      send: this.apiRoutes.deleteOrderMessage,
    },
    tells: () => ['kitchen'],
  };

  /**
   * Choosing, creating and editing share the one description above, so a change to it reaches all
   * three.
   */
  selectOrderMessage(): Promise<number> {
    return this.records.choose(this.message);
  }

  showAddOrderMessageModal(): Promise<unknown> {
    return this.records.create(this.message);
  }

  /**
   * Opens the form for one message directly by its id, without going through the list.
   */
  showUpdateOrderMessageModal(message: number): Promise<unknown> {
    return this.records.edit(this.message, message);
  }

  /**
   * Returns a new description at each call, with the message's id held in its closures. It must
   * therefore not be reused for another message.
   */
  private optionsOf(message: Id): RecordKind<unknown> {
    const { apiRoutes } = this;
    return {
      rights: keptBy(this.mayKeep, 'Opções de Mensagens', 'Novas Opções de Mensagens'),
      sections: optionSections,
      watched: () => OPTION_CHANGES,
      list: {
        title: 'Lista de Opções de Mensagem',
        reading: 'Carregar Opções de Mensagem',
        // The rows are put under a heading, and the second argument is the text for a message that
        // has no options yet.
        rows: async () =>
          listedUnder(
            { title: 'Opções de Mensagem' },
            'Ainda não existem opções definidas.',
            await apiRoutes.getOrderMessageOptions(message),
            (option) => optionRow(option, this.renderPrice),
          ),
        addText: 'Criar Nova Opção',
      },
      create: {
        title: 'Nova Opção de Mensagem',
        preparing: 'Preparar Opção de Mensagem',
        saving: 'Criar Opção de Mensagem',
        // The records service knows nothing of the message above, so these closures add its id;
        // the messages' own requests need no such wrapping and are passed directly.
        get: () => apiRoutes.getAddOrderMessageOption(message),
        post: (values) => apiRoutes.addOrderMessageOption(message, values),
      },
      edit: {
        title: 'Editar Opção de Mensagem',
        preparing: 'Preparar Opção de Mensagem',
        saving: 'Actualizar Opção de Mensagem',
        // The message's id comes first and the option's second, here as in the requests to update
        // and delete. Keep that order when changing a call.
        get: (option) => apiRoutes.getUpdateOrderMessageOption(message, option),
        post: (option, values) => apiRoutes.updateOrderMessageOption(message, option, values),
      },
      remove: {
        action: 'Remover Opção de Mensagem',
        // Removes a single option by both ids. Unlike the kind for messages, this one brings no
        // question of its own to confirm with.
        send: (option) => apiRoutes.deleteOrderMessageOption(message, option),
      },
      tells: () => ['kitchen'],
    };
  }
}
