import { inject, Injectable } from '@angular/core';
import type { RecordChange, RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import type { SubFamily } from '../../core/records/family.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { SHOW_MESSAGES } from '../messages/linked-messages.rules';
import { LinkedMessagesService } from '../messages/linked-messages.service';
import { FAMILY_FORM, familyTabs, SUB_FAMILY_FORM } from './family-forms.rules';

/** Makes, changes and deletes families and sub-families. */
@Injectable({ providedIn: 'root' })
export class FamiliesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly messages = inject(LinkedMessagesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly settings = inject(Settings);

  showAddFamilyModal(code?: string): Promise<SubFamily> {
    return this.records.create(this.family(), { code });
  }

  showUpdateFamilyModal(id: Id): Promise<SubFamily> {
    return this.records.edit(this.family(), id);
  }

  showAddSubFamilyModal(family?: Id | null): Promise<SubFamily> {
    return this.records.create(this.subFamily(), { family });
  }

  showUpdateSubFamilyModal(id: Id): Promise<SubFamily> {
    return this.records.edit(this.subFamily(), id);
  }

  confirmDeleteFamily(id: Id): Promise<true> {
    return this.records.remove(this.family(), id);
  }

  confirmDeleteSubFamily(id: Id): Promise<true> {
    return this.records.remove(this.subFamily(), id);
  }

  private family(): RecordKind<SubFamily> {
    const { apiRoutes, permissions, sendsOrders } = this;
    return {
      rights: {
        records: 'Famílias',
        newOnes: 'Novas Famílias',
        create: () => permissions.hasPermissionNewFamily(),
        change: () => permissions.hasPermissionChangeFamily(),
        remove: () => permissions.hasPermissionDeleteFamily(),
      },
      tabs: familyTabs(sendsOrders),
      sections: (instance, isNew) => FAMILY_FORM.sections(instance, sendsOrders, isNew),
      watched: () => FAMILY_FORM.watched(sendsOrders),
      create: {
        title: 'Nova Família',
        preparing: 'Preparar Família',
        saving: 'Criar Nova Família',
        get: apiRoutes.getAddFamily,
        post: apiRoutes.addFamily,
      },
      edit: {
        title: 'Editar Família',
        preparing: 'Preparar Ficha da Família',
        saving: 'Actualizar Família',
        get: apiRoutes.getUpdateFamily,
        post: apiRoutes.updateFamily,
      },
      leadsTo: { field: SHOW_MESSAGES, open: (id) => this.messages.open('family', id) },
      remove: deletion('Família', apiRoutes.deleteFamily),
      tells: () => this.changes.tell('families'),
    };
  }

  private subFamily(): RecordKind<SubFamily> {
    const { apiRoutes, permissions, sendsOrders } = this;
    return {
      rights: {
        records: 'Sub-Famílias',
        newOnes: 'Novas Sub-Famílias',
        create: () => permissions.hasPermissionNewSubFamily(),
        change: () => permissions.hasPermissionChangeSubFamily(),
        remove: () => permissions.hasPermissionDeleteSubFamily(),
      },
      tabs: familyTabs(sendsOrders),
      sections: (instance, isNew) => SUB_FAMILY_FORM.sections(instance, sendsOrders, isNew),
      watched: () => SUB_FAMILY_FORM.watched(sendsOrders),
      create: {
        title: 'Nova Sub-Família',
        preparing: 'Preparar Sub-Família',
        saving: 'Criar Nova Sub-Família',
        get: apiRoutes.getAddSubFamily,
        post: apiRoutes.addSubFamily,
      },
      edit: {
        title: 'Editar Sub-Família',
        preparing: 'Preparar Ficha da Sub-Família',
        saving: 'Actualizar Sub-Família',
        get: apiRoutes.getUpdateSubFamily,
        post: apiRoutes.updateSubFamily,
      },
      leadsTo: { field: SHOW_MESSAGES, open: (id) => this.messages.open('sub_family', id) },
      remove: deletion('Sub-Família', apiRoutes.deleteSubFamily),
      tells: () => this.changes.tell('families'),
    };
  }

  private get sendsOrders(): boolean {
    return this.settings.isPosBillingSystemTables && this.settings.posUseOrders;
  }
}

function deletion(name: string, send: RecordChange['send']): RecordChange {
  const kind = name.toLowerCase();
  return {
    ask: {
      title: 'Confirma Apagar?',
      text:
        `Ao confirmar, a ${kind} será eliminada e não poderá ser recuperada. ` +
        `Caso já tenha criado movimentos ou vendas com esta ${kind}, será dado um erro na operação.`,
    },
    action: `Apagar ${name}`,
    send,
    refusal:
      `Não foi possível apagar a ${kind} porque já existem items associados ou vendas criadas sobre esta ${kind}. ` +
      `Para inactivar, deve editar ${kind} e selecionar a opção "Não Mostrar em POS - Touch".`,
  };
}
