import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { OrderPrinterType } from '../../core/records/restaurant.model';
import { RecordDialogsService } from './record-dialogs.service';
import { SECTION_FORM, sectionRow } from './sections-form.rules';

/**
 * The dialogs in which sections, groups and messages of the kitchen are set up. Each rejects with `Cancelled` when it is
 * left or fails, which the operator has read.
 */
@Injectable({ providedIn: 'root' })
export class RestOrdersService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(RecordDialogsService);
  private readonly loaders = inject(LoadersService);

  selectPrinterType(): Promise<number> {
    return this.dialogs.choose({
      title: 'Lista de Secções de Pedidos',
      header: { title: 'Secção de Pedido', subTitle: 'Permitir Usar em Produtos' },
      empty: 'Não foram encontradas secções de pedidos.',
      reading: 'Secções de Pedidos',
      read: () => this.apiRoutes.getPrinterTypes(),
      row: sectionRow,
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

  selectOrderGroup(): Promise<number> {
    return this.notYet();
  }
  showAddOrderGroupModal(): Promise<unknown> {
    return this.notYet();
  }
  showUpdateOrderGroupModal(_group: number): Promise<unknown> {
    return this.notYet();
  }

  selectOrderMessage(): Promise<number> {
    return this.notYet();
  }
  showAddOrderMessageModal(): Promise<unknown> {
    return this.notYet();
  }
  showUpdateOrderMessageModal(_message: number): Promise<unknown> {
    return this.notYet();
  }

  private async notYet(): Promise<never> {
    await this.loaders.showNotYet();
    throw new Cancelled();
  }
}
