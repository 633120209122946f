import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import type { OrderGroup } from '../../core/records/restaurant.model';
import { fieldsOf } from '../../master-data/form-field.rules';
import { linkedMessageRow, linkSections } from '../../master-data/products/linked-messages.rules';
import { RecordListsService } from '../../master-data/record-lists.service';
import { dropCancelled } from '../../core/cancelled';
import { listedUnder, RecordDialogsService, type RecordForm } from './record-dialogs.service';

/** Sets up the groups of dishes that the kitchen sends out together, and the messages that all products of one offer. */
@Injectable({ providedIn: 'root' })
export class OrderGroupsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly recordLists = inject(RecordListsService);
  private readonly dialogs = inject(RecordDialogsService);
  private readonly renders = inject(RendersService);

  selectOrderGroup(): Promise<number> {
    return this.dialogs.choose({
      title: 'Lista de Grupos de Pedidos',
      reading: 'Carregar Grupos de Pedidos',
      read: () => this.apiRoutes.getOrderGroups(),
      items: listedUnder(
        { title: 'Grupos de Pedidos', subTitle: 'Ordem de Impressão' },
        'Não foram encontrados grupos de pedidos.',
        ({ description, print_sequence_order, is_system }) => ({
          title: html`${description}`,
          value: print_sequence_order,
          ...(is_system && {
            badge: 'Sistema',
            badgeColor: 'dark',
            delete: false,
            dummyIcon: 'close-outline',
          }),
        }),
      ),
      remove: (group) =>
        this.dialogs.confirm(
          'Tem a certeza que pretende remover?',
          'Ao confirmar, o Grupo de Pedidos será removido de forma permanente.',
          'Apagar Grupo de Pedidos',
          () => this.apiRoutes.deleteOrderGroup(group),
        ),
    });
  }

  showAddOrderGroupModal(): Promise<OrderGroup> {
    return this.edit({
      title: 'Novo Grupo de Pedidos',
      preparing: 'Preparar Grupo de Pedidos',
      saving: 'Criar Novo Grupo de Pedidos',
      get: () => this.apiRoutes.getAddOrderGroup(),
      post: (values) => this.apiRoutes.addOrderGroup(values),
    });
  }

  showUpdateOrderGroupModal(group: number): Promise<OrderGroup> {
    return this.edit({
      title: 'Editar Grupo de Pedidos',
      preparing: 'Preparar Ficha do Grupo de Pedidos',
      saving: 'Actualizar Grupo de Pedidos',
      pk: group,
      leadsTo: { text: 'Ver Mensagens de Pedidos', open: () => this.showMessages(group) },
      get: () => this.apiRoutes.getUpdateOrderGroup(group),
      post: (values) => this.apiRoutes.updateOrderGroup(group, values),
    });
  }

  private edit(form: Omit<RecordForm<OrderGroup>, 'sections'>): Promise<OrderGroup> {
    return this.dialogs.edit({
      ...form,
      sections: (instance) => {
        const field = fieldsOf(instance);
        return [
          {
            title: 'Informação Geral',
            fields: [
              field('text', 'code'),
              field('text', 'description'),
              field('number', 'print_sequence_order'),
            ],
          },
        ];
      },
    });
  }

  private showMessages(group: number): Promise<void> {
    return this.recordLists.edit({
      title: 'Lista de Mensagens do Grupo de Pedidos',
      reading: 'Carregar Mensagens associadas ao Grupo de Pedidos',
      read: () => this.apiRoutes.getOrderGroupMessages(group),
      header: { title: 'Mensagens do Grupo de Pedidos', subTitle: 'Sequência' },
      empty: 'O Grupo de Pedidos não tem Mensagens atribuídas.',
      row: (message) =>
        linkedMessageRow(message, 'order_group', (price) => this.renders.renderFormatCurrency(price)),
      addText: 'Atribuir Nova Mensagem ao Grupo',
      addHelp: [
        'Para que as alterações tomem efeito,',
        'deverá fazer um "Refresh" do seu ecrã,',
        'carregando em F5 ou em Ctrl+R.',
      ],
      add: () =>
        this.dialogs
          .edit({
            title: 'Associar Mensagem a Grupo de Pedidos',
            preparing: 'Preparar Mensagem do Grupo de Pedidos',
            saving: 'Associar Mensagem ao Grupo de Pedidos',
            sections: linkSections,
            get: () => this.apiRoutes.getAddOrderGroupMessage(group),
            post: (values) => this.apiRoutes.addOrderGroupMessage(group, values),
          })
          .catch(dropCancelled),
      remove: ({ id }) =>
        this.dialogs.change('Remover Mensagem do Grupo de Pedidos', () =>
          this.apiRoutes.deleteOrderGroupMessage(group, id),
        ),
    });
  }
}
