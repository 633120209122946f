import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { OrderPrinterType } from '../../core/records/restaurant.model';
import { listedUnder, RecordDialogsService } from './record-dialogs.service';
import { SECTION_FORM, sectionRow } from './sections-form.rules';

/**
 * The dialogs in which the sections of the kitchen are set up. Each rejects with `Cancelled` when it is
 * left or fails, which the operator has read.
 */
@Injectable({ providedIn: 'root' })
export class RestOrdersService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(RecordDialogsService);

  selectPrinterType(): Promise<number> {
    return this.dialogs.choose({
      title: 'Lista de Secções de Pedidos',
      reading: 'Secções de Pedidos',
      read: () => this.apiRoutes.getPrinterTypes(),
      items: listedUnder(
        { title: 'Secção de Pedido', subTitle: 'Permitir Usar em Produtos' },
        'Não foram encontradas secções de pedidos.',
        sectionRow,
      ),
      remove: (id) => this.confirmDeletePrinterType(id),
    });
  }
  showAddPrinterTypeModal(): Promise<OrderPrinterType> {
    return this.dialogs.edit({
      ...SECTION_FORM,
      title: 'Nova Secção de Pedidos',
      preparing: 'Preparar Secção de Pedidos',
      saving: 'Criar Nova Secção de Pedidos',
      get: () => this.apiRoutes.getAddPrinterType(),
      post: (values) => this.apiRoutes.addPrinterType(values),
    });
  }
  showUpdatePrinterTypeModal(section: number): Promise<OrderPrinterType> {
    return this.dialogs.edit({
      ...SECTION_FORM,
      pk: section,
      title: 'Editar Secção de Pedidos',
      preparing: 'Preparar Ficha da Secção de Pedidos',
      saving: 'Actualizar Secção de Pedidos',
      get: () => this.apiRoutes.getUpdatePrinterType(section),
      post: (values) => this.apiRoutes.updatePrinterType(section, values),
    });
  }
  confirmDeletePrinterType(section: number): Promise<true> {
    return this.dialogs.confirmRemoval({
      what: 'a Secção de Pedidos',
      removing: 'Apagar Secção de Pedido',
      remove: () => this.apiRoutes.deletePrinterType(section),
    });
  }
}
