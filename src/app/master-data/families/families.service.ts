import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id, Values } from '../../core/api-routes/cloud-requests';
import { HandlersService } from '../../core/events/handlers.service';
import { isRefused } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { SubFamily } from '../../core/records/family.model';
import type { ServerForm } from '../../core/records/server-form.model';
import { Settings } from '../../core/session/settings';
import { FAMILY_FORM, type FamilyForm, familyTabs, SUB_FAMILY_FORM } from './family-forms.rules';

/** Makes, changes and deletes families and sub-families. Every change is told on `familiesSubject`. */
@Injectable({ providedIn: 'root' })
export class FamiliesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);

  showAddFamilyModal(code?: string): Promise<SubFamily> {
    return this.openForm(FAMILY_FORM, null, {
      get: () => this.apiRoutes.getAddFamily({ code }),
      post: (values) => this.apiRoutes.addFamily(values),
    });
  }

  showUpdateFamilyModal(id: Id): Promise<SubFamily> {
    return this.openForm(FAMILY_FORM, id, {
      get: () => this.apiRoutes.getUpdateFamily(id),
      post: (values) => this.apiRoutes.updateFamily(id, values),
    });
  }

  showAddSubFamilyModal(family?: Id | null): Promise<SubFamily> {
    return this.openForm(SUB_FAMILY_FORM, null, {
      get: () => this.apiRoutes.getAddSubFamily({ family }),
      post: (values) => this.apiRoutes.addSubFamily(values),
    });
  }

  showUpdateSubFamilyModal(id: Id): Promise<SubFamily> {
    return this.openForm(SUB_FAMILY_FORM, id, {
      get: () => this.apiRoutes.getUpdateSubFamily(id),
      post: (values) => this.apiRoutes.updateSubFamily(id, values),
    });
  }

  confirmDeleteFamily(id: Id): Promise<void> {
    return this.confirmDelete('Família', () => this.apiRoutes.deleteFamily(id));
  }

  confirmDeleteSubFamily(id: Id): Promise<void> {
    return this.confirmDelete('Sub-Família', () => this.apiRoutes.deleteSubFamily(id));
  }

  private async openForm(
    { name, endpoint, sections, changes }: FamilyForm,
    pk: Id | null,
    { get, post }: { get: () => Promise<ServerForm>; post: (values: Values) => Promise<SubFamily> },
  ): Promise<SubFamily> {
    const sendsOrders = this.settings.isPosBillingSystemTables && this.settings.posUseOrders;
    const watched = changes(sendsOrders);
    const saved = await this.forms.openServerForm({
      title: `${pk ? 'Editar' : 'Nova'} ${name}`,
      preparing: pk ? `Preparar Ficha da ${name}` : `Preparar ${name}`,
      saving: pk ? `Actualizar ${name}` : `Criar Nova ${name}`,
      pk,
      endpoint,
      tabs: familyTabs(sendsOrders),
      sections: (instance) => sections(instance, sendsOrders),
      onChange: Object.keys(watched),
      onChangeEndpoints: watched,
      get,
      post,
    });
    this.handlers.familiesSubject.next(true);
    return saved;
  }

  private async confirmDelete(name: string, request: () => Promise<unknown>): Promise<void> {
    const kind = name.toLowerCase();
    const warning =
      `Ao confirmar, a ${kind} será eliminada e não poderá ser recuperada. ` +
      `Caso já tenha criado movimentos ou vendas com esta ${kind}, será dado um erro na operação.`;
    if (!(await this.loaders.confirmActionAlert('Confirma Apagar?', warning))) return;
    try {
      await this.loaders.showWhile(`A Apagar ${name}...<br>Por Favor Aguarde`, request);
    } catch (error) {
      const reason =
        `Não foi possível apagar a ${kind} porque já existem items associados ou vendas criadas sobre esta ${kind}. ` +
        `Para inactivar, deve editar ${kind} e selecionar a opção "Não Mostrar em POS - Touch".`;
      return this.loaders.handleLoadingMessageError(`Apagar ${name}`, isRefused(error) ? reason : error);
    }
    this.handlers.familiesSubject.next(true);
  }
}
