import { inject, Injectable } from '@angular/core';
import type { FormSection, FormValues } from '../../components/forms/form.model';
import { listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import type { OrderGroup } from '../../core/records/restaurant.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { fieldsOf } from '../../master-data/form-field.rules';
import { linkedMessageRow, linkSections } from '../../master-data/products/linked-messages.rules';

/** Sets up the groups of dishes that the kitchen sends out together, and the messages that all products of one offer. */
@Injectable({ providedIn: 'root' })
export class OrderGroupsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly records = inject(RecordsService);
  private readonly renders = inject(RendersService);

  private readonly group: RecordKind<OrderGroup> = {
    sections: groupSections,
    list: {
      title: 'Lista de Grupos de Pedidos',
      reading: 'Carregar Grupos de Pedidos',
      rows: async () =>
        listedUnder(
          { title: 'Grupos de Pedidos', subTitle: 'Ordem de Impressão' },
          'Não foram encontrados grupos de pedidos.',
          await this.apiRoutes.getOrderGroups(),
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
    },
    create: {
      title: 'Novo Grupo de Pedidos',
      preparing: 'Preparar Grupo de Pedidos',
      saving: 'Criar Novo Grupo de Pedidos',
      get: this.apiRoutes.getAddOrderGroup,
      post: this.apiRoutes.addOrderGroup,
    },
    edit: {
      title: 'Editar Grupo de Pedidos',
      preparing: 'Preparar Ficha do Grupo de Pedidos',
      saving: 'Actualizar Grupo de Pedidos',
      get: this.apiRoutes.getUpdateOrderGroup,
      post: this.apiRoutes.updateOrderGroup,
    },
    leadsTo: {
      text: 'Ver Mensagens de Pedidos',
      open: (group) => this.records.manage(this.messagesOf(group)),
    },
    remove: {
      ask: {
        title: 'Tem a certeza que pretende remover?',
        text: 'Ao confirmar, o Grupo de Pedidos será removido de forma permanente.',
      },
      action: 'Apagar Grupo de Pedidos',
      send: this.apiRoutes.deleteOrderGroup,
    },
    tells: () => this.changes.tell('kitchen'),
  };

  selectOrderGroup(): Promise<number> {
    return this.records.choose(this.group);
  }

  showAddOrderGroupModal(): Promise<OrderGroup> {
    return this.records.create(this.group);
  }

  showUpdateOrderGroupModal(group: number): Promise<OrderGroup> {
    return this.records.edit(this.group, group);
  }

  private messagesOf(group: Id): RecordKind<unknown> {
    const { apiRoutes, renders } = this;
    return {
      sections: linkSections,
      list: {
        title: 'Lista de Mensagens do Grupo de Pedidos',
        reading: 'Carregar Mensagens associadas ao Grupo de Pedidos',
        rows: async () =>
          listedUnder(
            { title: 'Mensagens do Grupo de Pedidos', subTitle: 'Sequência' },
            'O Grupo de Pedidos não tem Mensagens atribuídas.',
            (await apiRoutes.getOrderGroupMessages(group)).results,
            (message) =>
              linkedMessageRow(message, 'order_group', (price) => renders.renderFormatCurrency(price)),
          ),
        addText: 'Atribuir Nova Mensagem ao Grupo',
      },
      create: {
        title: 'Associar Mensagem a Grupo de Pedidos',
        preparing: 'Preparar Mensagem do Grupo de Pedidos',
        saving: 'Associar Mensagem ao Grupo de Pedidos',
        get: () => apiRoutes.getAddOrderGroupMessage(group),
        post: (values) => apiRoutes.addOrderGroupMessage(group, values),
      },
      remove: {
        action: 'Remover Mensagem do Grupo de Pedidos',
        send: (link) => apiRoutes.deleteOrderGroupMessage(group, link),
      },
      tells: () => this.changes.tell('kitchen'),
    };
  }
}

function groupSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [field('text', 'code'), field('text', 'description'), field('number', 'print_sequence_order')],
    },
  ];
}
