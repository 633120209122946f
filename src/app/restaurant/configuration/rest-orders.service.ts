/*
 * Describes the kitchen sections to the shared record dialogs, in one `RecordKind` object that
 * covers rights, list, forms and removal. The methods pass this object to `RecordsService` to
 * choose, add or edit a section, and return its promise unchanged. Rows and form fields come from
 * the section rules, while the calls to the cloud come from `ApiRoutesService`. No section is kept
 * in this service.
 */
import { inject, Injectable } from '@angular/core';
import { keptBy, listedUnder, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { OrderPrinterType } from '../../core/records/restaurant.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { sectionRow, sectionSections } from './sections-form.rules';

/** Sets up the sections of the kitchen: what is cooked at the grill, what comes from the bar. */
@Injectable({ providedIn: 'root' })
export class RestOrdersService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);

  /**
   * Built once with the service, after the injected fields it reads. Texts, routes and rules are
   * therefore the same for each dialog; the permission is the part asked later, through its arrow
   * function.
   */
  private readonly section: RecordKind<OrderPrinterType> = {
    rights: keptBy(
      () => this.permissions.hasPermissionPosAllowZonesConfig(),
      'Secções de Pedidos',
      'Novas Secções de Pedidos',
    ),
    sections: sectionSections,
    // Takes no account of whether the section is new, so the mirror checkbox is followed up in the
    // same way when adding and when editing.
    watched: () => ({ use_mirror_order_print: { url: 'rest-printer-type-onusemirrororderprint-changed' } }),
    list: {
      title: 'Lista de Secções de Pedidos',
      reading: 'Carregar Secções de Pedidos',
      // Reads the sections on each call. `sectionRow` supplies the code and the Sim or Não badge
      // that the header's subtitle announces.
      rows: async () =>
        listedUnder(
          { title: 'Secção de Pedido', subTitle: 'Permitir Usar em Produtos' },
          'Não foram encontradas secções de pedidos.',
          await this.apiRoutes.getPrinterTypes(),
          sectionRow,
        ),
    },
    create: {
      title: 'Nova Secção de Pedidos',
      preparing: 'Preparar Secção de Pedidos',
      saving: 'Criar Nova Secção de Pedidos',
      get: this.apiRoutes.getAddPrinterType,
      post: this.apiRoutes.addPrinterType,
    },
    edit: {
      title: 'Editar Secção de Pedidos',
      preparing: 'Preparar Ficha da Secção de Pedidos',
      saving: 'Actualizar Secção de Pedidos',
      get: this.apiRoutes.getUpdatePrinterType,
      post: this.apiRoutes.updatePrinterType,
    },
    remove: {
      ask: {
        title: 'Confirma Remover?',
        text: 'Ao confirmar, a Secção de Pedidos será removida de forma permanente.',
      },
      action: 'Apagar Secção de Pedido',
      send: this.apiRoutes.deletePrinterType,
    },
    tells: () => ['kitchen'],
  };

  /**
   * Resolves with the id of the section, not with its record.
   */
  selectPrinterType(): Promise<number> {
    return this.records.choose(this.section);
  }

  showAddPrinterTypeModal(): Promise<OrderPrinterType> {
    return this.records.create(this.section);
  }

  showUpdatePrinterTypeModal(section: number): Promise<OrderPrinterType> {
    return this.records.edit(this.section, section);
  }
}
