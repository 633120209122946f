/*
 * Runs the forms and questions for creating, editing and deleting a salesman, in words that suit
 * the terminal's layout. Each public method builds a `RecordKind` with `salesman()` and gives it
 * to `RecordsService`, which calls back for rights, sections and requests. Deletion has a check of
 * its own in front: where salesmen must identify themselves, the last one is to be kept.
 */
import { inject, Injectable } from '@angular/core';
import type { FormSection, FormValues } from '../../components/forms/form.model';
import type { RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Salesman } from '../../core/records/salesman.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { salesmanWords } from '../../salesman/salesman.rules';
import { fieldsOf, tabs } from '../form-field.rules';

/**
 * The sections below refer to these ids in their `tab`, so the two have to be changed together.
 */
const TABS = tabs(['tab-main', 'Geral'], ['tab-access', 'Acesso'], ['tab-contacts', 'Contactos']);

/**
 * `word` appears just in the label of the name; the other fields are given without a label here.
 */
function salesmanSections(instance: FormValues, word: string): FormSection[] {
  const field = fieldsOf(instance);
  // For a run of fields of one type without options: `all('text', 'job_title', 'company_phone1')`
  // gives those two fields in that order.
  const all = (type: string, ...ids: string[]) => ids.map((id) => field(type, id));
  return [
    {
      title: 'Informação Geral',
      tab: 'tab-main',
      fields: [field('text', 'code'), field('text', 'salesman_name', { label: `Nome do ${word}` })],
    },
    {
      title: 'Informação Fiscal',
      tab: 'tab-main',
      fields: [field('text', 'fiscal_number'), field('select', 'fiscal_country')],
    },
    {
      title: 'Contactos',
      tab: 'tab-contacts',
      fields: all(
        'text',
        'job_title',
        'company_phone1',
        'company_mobile',
        'private_mobile',
        'company_email1',
        'private_email1',
      ),
    },
    {
      title: 'Acesso',
      tab: 'tab-access',
      fields: [
        field('checkbox', 'is_staff'),
        field('password', 'pos_pin'),
        field('select', 'pos_permission_groups', { multiple: true }),
        field('select', 'pos_allowed_locations_access', { multiple: true }),
      ],
    },
  ];
}

/** Makes, changes and deletes those who sell: "vendedores", or "empregados" in a restaurant. */
@Injectable({ providedIn: 'root' })
export class SalesmenService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly settings = inject(Settings);

  showAddSalesmanModal(): Promise<Salesman> {
    return this.records.create(this.salesman());
  }

  showUpdateSalesmanModal(id: Id): Promise<Salesman> {
    return this.records.edit(this.salesman(), id);
  }

  async askDeleteSalesman(id: Id): Promise<true> {
    const { posUseSalesmanAuthentication, salesmen, terminalPosLayoutModeIsRestaurant } = this.settings;
    // True when the list holds nobody but this salesman: with ids 4 and 7, deleting 4 goes on,
    // while with 4 alone it is refused. An empty list counts as the last one too, because `every`
    // holds for it. Without authentication the number of salesmen doesn't matter.
    if (posUseSalesmanAuthentication && salesmen.every(({ value }) => isSameId(value, id))) {
      const { one } = salesmanWords(terminalPosLayoutModeIsRestaurant);
      // No `return` follows, so it is the rejection of `refuse` that has to keep the deletion
      // below from starting.
      await this.loaders.refuse(
        `Crie primeiro outro ${one}!`,
        'Este é o último: sem ele, ninguém poderia entrar em nenhum terminal.',
      );
    }
    return this.records.remove(this.salesman(), id);
  }

  private salesman(): RecordKind<Salesman> {
    const { apiRoutes, permissions } = this;
    // Read from the settings at each call, so the titles and messages follow the layout in force
    // when the form or question opens.
    const { one, many } = salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant);
    // In small letters for use inside a sentence; titles and actions take `one` as it is.
    const word = one.toLowerCase();
    return {
      rights: {
        records: many,
        newOnes: `Novos ${many}`,
        // The layout changes the words but not the rights: both names come under the same three
        // permissions.
        create: () => permissions.hasPermissionNewSalesman(),
        change: () => permissions.hasPermissionChangeSalesman(),
        remove: () => permissions.hasPermissionDeleteSalesman(),
      },
      tabs: TABS,
      // A new salesman and an existing one get the same sections; only the watched fields take
      // note of `isNew`.
      sections: (instance) => salesmanSections(instance, one),
      // Number and country each name the other as a dependency, since a fiscal number is judged by
      // its country. The entry for the country also carries `is_create`, whose value is fixed here
      // instead of being read from a field.
      watched: (isNew) => ({
        fiscal_number: { url: 'salesman-onfiscalnumber-changed', dependencies: ['fiscal_country'] },
        fiscal_country: {
          url: 'salesman-onfiscalcountry-changed',
          dependencies: ['fiscal_number', { field: 'is_create', value: isNew }],
        },
      }),
      create: {
        title: `Novo ${one}`,
        preparing: `Preparar Ficha do ${one}`,
        saving: `Criar Novo ${one}`,
        get: apiRoutes.getAddSalesman,
        post: apiRoutes.addSalesman,
      },
      edit: {
        title: `Editar ${one}`,
        preparing: `Preparar Ficha do ${one}`,
        saving: `Actualizar ${one}`,
        get: apiRoutes.getUpdateSalesman,
        post: apiRoutes.updateSalesman,
      },
      remove: {
        ask: { title: `Ao confirmar, o ${word} será eliminado e não poderá ser recuperado.` },
        action: `Apagar ${one}`,
        doing: `A Eliminar ${one}`,
        // Asks for a real deletion; `otherwise` describes what may be offered in its place if that
        // fails.
        send: (id) => apiRoutes.deleteSalesman(id),
        otherwise: {
          ask: {
            title: `Não foi possível apagar o ${word}`,
            text: `Não foi possível apagar o ${word}, contudo poderá desactivá-lo.<br>Desactivar o ${word} fará com que este não seja mostrado nem possa ser usado em vendas.`,
          },
          action: `Apagar ${one}`,
          doing: `A Desactivar ${one}`,
          // `true` asks to disable instead of delete, as with products. `refusal` words the case
          // in which this fails as well.
          send: (id) => apiRoutes.deleteSalesman(id, true, `${one} Desactivado`),
          refusal: `Não foi possível apagar o ${word}.`,
        },
      },
      // Names the salesmen as a whole without an id, whereas a change to a product also tells
      // which one it was.
      tells: () => ['salesmen'],
    };
  }
}
