/*
 * Describes order groups to the shared record dialogs: one `RecordKind` object holds the rights,
 * list, forms, removal and the link to a group's messages. The public methods add no logic of
 * their own; they hand that object to `RecordsService`, with a group id where one is edited, and
 * return its promise. `ApiRoutesService` supplies the calls that read and write, and
 * `groupSections` turns the form's instance into the fields on screen.
 */
import { inject, Injectable } from '@angular/core';
import type { FormSection, FormValues } from '../../components/forms/form.model';
import { keptBy, listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { html } from '../../core/formats/markup.rules';
import type { OrderGroup } from '../../core/records/restaurant.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { fieldsOf } from '../../master-data/form-field.rules';
import { LinkedMessagesService } from '../../master-data/messages/linked-messages.service';

/** Sets up the groups of dishes that the kitchen sends out together, and the messages that all products of one offer. */
@Injectable({ providedIn: 'root' })
export class OrderGroupsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly messages = inject(LinkedMessagesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);

  /**
   * Has to stay below the injected fields: initialisers run from top to bottom, and routes such as
   * `this.apiRoutes.getAddOrderGroup` are read at once while the service is built. The permission
   * sits inside an arrow function, so it is asked when that function is called and not fixed at
   * start-up.
   */
  private readonly group: RecordKind<OrderGroup> = {
    rights: keptBy(
      () => this.permissions.hasPermissionPosAllowZonesConfig(),
      'Grupos de Pedidos',
      'Novos Grupos de Pedidos',
    ),
    sections: groupSections,
    list: {
      title: 'Lista de Grupos de Pedidos',
      reading: 'Carregar Grupos de Pedidos',
      // The groups are fetched anew on each call. Spreading `is_system && {...}` adds nothing for
      // an ordinary group: one with sequence 2 gives just its description and the value 2. A
      // system group gets the badge as well, and `delete: false`.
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
      // The kind goes along with the group, because a bare id would not say what sort of record
      // the messages belong to.
      open: (group) => this.messages.open('order_group', group),
    },
    remove: {
      ask: {
        title: 'Tem a certeza que pretende remover?',
        text: 'Ao confirmar, o Grupo de Pedidos será removido de forma permanente.',
      },
      action: 'Apagar Grupo de Pedidos',
      send: this.apiRoutes.deleteOrderGroup,
    },
    tells: () => ['kitchen'],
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
}

/**
 * `print_sequence_order` is the number that the list shows beside each group.
 */
function groupSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [field('text', 'code'), field('text', 'description'), field('number', 'print_sequence_order')],
    },
  ];
}
