/*
 * Runs the dialogs for order messages and, one level deeper, for the options of a message.
 * Messages go through `RecordDialogsService`, which signals each saved or failed change on
 * `restSubject`; options go straight to the forms and loaders, without that signal. The options
 * are reached from the edit form of an existing message: its extra button closes the form, and the
 * options list opens afterwards. Rows, sections and change endpoints come from the rules file.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService, type ServerFormRequest } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { dropCancelled } from '../../core/cancelled';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { RecordListsService } from '../../master-data/record-lists.service';
import {
  MESSAGE_CHANGES,
  messageRows,
  messageSections,
  OPTION_CHANGES,
  optionRow,
  optionSections,
} from './order-messages.rules';
import { RecordDialogsService, type RecordForm } from './record-dialogs.service';

/** Sets up what can be told to the kitchen about a dish: fixed texts, and questions with their options. */
@Injectable({ providedIn: 'root' })
export class OrderMessagesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly recordLists = inject(RecordListsService);
  private readonly dialogs = inject(RecordDialogsService);
  private readonly renders = inject(RendersService);

  /**
   * An arrow function, so that it can be handed to the row builders and still find `this.renders`.
   */
  private readonly renderPrice = (price: number) => this.renders.renderFormatCurrency(price);

  /**
   * Resolves with the id of the tapped message. Deleting a row instead ends in a rejection with
   * `Cancelled`, even when the removal succeeded, because no message was chosen; the caller has to
   * open the list again to go on.
   */
  selectOrderMessage(): Promise<number> {
    return this.dialogs.choose({
      title: 'Lista de Mensagens',
      reading: 'Carregar a Lista de Mensagens',
      read: () => this.apiRoutes.getOrderMessages(),
      items: (messages) => messageRows(messages, this.renderPrice),
      // `confirm` asks first and runs the delete call only after a yes.
      remove: (message) =>
        this.dialogs.confirm(
          'Confirma Remover?',
          'Ao confirmar, a Mensagem de Pedidos será removida de forma permanente.',
          'Apagar Mensagem de Pedidos',
          () => this.apiRoutes.deleteOrderMessage(message),
        ),
    });
  }

  showAddOrderMessageModal(): Promise<unknown> {
    return this.edit({
      title: 'Atribuir Nova Mensagem de Pedidos',
      saving: 'Atribuir Nova Mensagem de Pedidos',
      get: () => this.apiRoutes.getAddOrderMessage(),
      post: (values) => this.apiRoutes.addOrderMessage(values),
    });
  }

  /**
   * Differs from adding by the `pk` and by the way to the options, which need the id of a saved
   * message.
   */
  showUpdateOrderMessageModal(message: number): Promise<unknown> {
    return this.edit({
      title: 'Editar Mensagem de Pedidos',
      saving: 'Actualizar Mensagem de Pedidos',
      pk: message,
      leadsTo: {
        text: 'Ver Opções da Mensagem',
        // Without `has_options` in the form's instance the extra button is left out.
        when: (instance) => !!instance['has_options'],
        // Runs after the form has closed, not on top of it. The edit promise still rejects once
        // the options list is done, since that button saves nothing.
        open: () => this.showOptions(message),
      },
      get: () => this.apiRoutes.getUpdateOrderMessage(message),
      post: (values) => this.apiRoutes.updateOrderMessage(message, values),
    });
  }

  /**
   * Fills in what adding and editing share. The shared keys come after the spread, so they win
   * over a `watched` given by a caller.
   */
  private edit(form: Omit<RecordForm<unknown>, 'sections' | 'preparing'>): Promise<unknown> {
    return this.dialogs.edit({
      ...form,
      preparing: 'Preparar Dados da Mensagem de Pedidos',
      sections: messageSections,
      watched: MESSAGE_CHANGES,
    });
  }

  private showOptions(message: number): Promise<void> {
    return this.recordLists.edit({
      title: 'Lista de Opções de Mensagem',
      reading: 'Carregar Opções de Mensagem',
      // The route answers with the bare options, whereas the list expects them under `results`.
      read: async () => ({ results: await this.apiRoutes.getOrderMessageOptions(message) }),
      header: { title: 'Opções de Mensagem', subTitle: '' },
      empty: 'Ainda não existem opções definidas.',
      row: (option) => optionRow(option, this.renderPrice),
      addText: 'Criar Nova Opção',
      // Leaving the form for a new option is no failure of the list, so the rejection goes to
      // `dropCancelled` instead of straight back to the list.
      add: () =>
        this.editOption({
          title: 'Nova Opção de Mensagem',
          preparing: 'Preparar Opção de Mensagem',
          saving: 'Criar Opção de Mensagem',
          get: () => this.apiRoutes.getAddOrderMessageOption(message),
          post: (values) => this.apiRoutes.addOrderMessageOption(message, values),
        }).catch(dropCancelled),
      // Both ids are sent: option 4 of message 9 is read and saved with `(9, 4)`.
      open: ({ id }) =>
        this.editOption({
          title: 'Editar Opção de Mensagem',
          preparing: 'Preparar Opção de Mensagem',
          saving: 'Actualizar Opção de Mensagem',
          pk: id,
          get: () => this.apiRoutes.getUpdateOrderMessageOption(message, id),
          post: (values) => this.apiRoutes.updateOrderMessageOption(message, id, values),
        }),
      // Shows the wait while the call runs, and gives a failure to `explain` under the name of the
      // action.
      remove: ({ id }) =>
        this.loaders
          .showWhile('A Remover Opção de Mensagem...<br>Por Favor Aguarde', () =>
            this.apiRoutes.deleteOrderMessageOption(message, id),
          )
          .catch(this.loaders.explain('Remover Opção de Mensagem')),
    });
  }

  /** Not by way of `records`: the tables screen shows nothing of options. */
  private editOption(form: Omit<ServerFormRequest<unknown>, 'sections'>): Promise<unknown> {
    // The watched fields are taken from the keys of the endpoints, so the two cannot drift apart.
    return this.forms.openServerForm({
      ...form,
      sections: optionSections,
      onChange: Object.keys(OPTION_CHANGES),
      onChangeEndpoints: OPTION_CHANGES,
    });
  }
}
