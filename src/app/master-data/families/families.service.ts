/*
 * Describes families and sub-families to the shared records service, which runs the dialogs and
 * requests. Each public method builds a fresh description and hands it over with an id or starting
 * values. The two descriptions share their tabs, sections and notifications, and differ in rights,
 * requests and texts. From either form a button leads on to the messages linked to that record.
 */
import { inject, Injectable } from '@angular/core';
import type { RecordChange, RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import type { SubFamily } from '../../core/records/family.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { SHOW_MESSAGES } from '../messages/linked-messages.rules';
import { LinkedMessagesService } from '../messages/linked-messages.service';
import { FAMILY_FORM, type FamilyForm, familyTabs, SUB_FAMILY_FORM } from './family-forms.rules';

/** Makes, changes and deletes families and sub-families. */
@Injectable({ providedIn: 'root' })
export class FamiliesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly messages = inject(LinkedMessagesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly settings = inject(Settings);

  showAddFamilyModal(code?: string): Promise<SubFamily> {
    // The code may be undefined; the key is passed on all the same.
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

  /**
   * Built anew on each call, so a dialog opened later follows the settings of that moment. The
   * requests are handed over as bare functions, so they must work without being called on the
   * routes service.
   */
  private family(): RecordKind<SubFamily> {
    const { apiRoutes, permissions } = this;
    return {
      ...this.kept(FAMILY_FORM),
      rights: {
        records: 'Famílias',
        newOnes: 'Novas Famílias',
        // Wrapped in a function, so the right is looked up when the records service asks and not
        // when the description is built.
        create: () => permissions.hasPermissionNewFamily(),
        change: () => permissions.hasPermissionChangeFamily(),
        remove: () => permissions.hasPermissionDeleteFamily(),
      },
      create: { ...creating('Família'), get: apiRoutes.getAddFamily, post: apiRoutes.addFamily },
      edit: { ...editing('Família'), get: apiRoutes.getUpdateFamily, post: apiRoutes.updateFamily },
      leadsTo: { field: SHOW_MESSAGES, open: (id) => this.messages.open('family', id) },
      remove: deletion('Família', apiRoutes.deleteFamily),
    };
  }

  /**
   * Same shape as for a family, but its message button opens the list under the owner key
   * "sub_family", which selects other requests and texts.
   */
  private subFamily(): RecordKind<SubFamily> {
    const { apiRoutes, permissions } = this;
    return {
      ...this.kept(SUB_FAMILY_FORM),
      rights: {
        records: 'Sub-Famílias',
        newOnes: 'Novas Sub-Famílias',
        create: () => permissions.hasPermissionNewSubFamily(),
        change: () => permissions.hasPermissionChangeSubFamily(),
        remove: () => permissions.hasPermissionDeleteSubFamily(),
      },
      create: { ...creating('Sub-Família'), get: apiRoutes.getAddSubFamily, post: apiRoutes.addSubFamily },
      edit: { ...editing('Sub-Família'), get: apiRoutes.getUpdateSubFamily, post: apiRoutes.updateSubFamily },
      leadsTo: { field: SHOW_MESSAGES, open: (id) => this.messages.open('sub_family', id) },
      remove: deletion('Sub-Família', apiRoutes.deleteSubFamily),
    };
  }

  /**
   * The part that both kinds have in common, taken from the form passed in.
   */
  private kept({ sections, watched }: FamilyForm): RecordKind<SubFamily> {
    // Both settings must be on. The value is read once, so that the tabs, sections and watched
    // fields of one dialog agree with each other.
    const sendsOrders = this.settings.isPosBillingSystemTables && this.settings.posUseOrders;
    return {
      tabs: familyTabs(sendsOrders),
      // The records service knows nothing of kitchen orders, so the flag is slipped in between its
      // two arguments.
      sections: (instance, isNew) => sections(instance, sendsOrders, isNew),
      watched: () => watched(sendsOrders),
      // Sub-families are announced under "families" as well; there is no separate name for them
      // here.
      tells: () => ['families'],
    };
  }
}

/**
 * The name must be a feminine noun, as "Nova" is fixed: "Família" gives "Nova Família" and "Criar
 * Nova Família".
 */
const creating = (name: string) => ({
  title: `Nova ${name}`,
  preparing: `Preparar ${name}`,
  saving: `Criar Nova ${name}`,
});

const editing = (name: string) => ({
  title: `Editar ${name}`,
  preparing: `Preparar Ficha da ${name}`,
  saving: `Actualizar ${name}`,
});

function deletion(name: string, send: RecordChange['send']): RecordChange {
  // Lower case for use within a sentence: "Sub-Família" becomes "sub-família", while the action
  // keeps the capitals.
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
