/*
 * Marks a sale as a transport document, or asks for its journey in a form, and stores the result.
 * Both ways end in `save`, which passes on a function and not a finished sale, so the change is
 * made to the copy that the function receives rather than to the one held while the form was open.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { uniqueByField } from '../../core/utils/values.rules';
import { SaleService } from '../sale.service';
import { transportData, transportForm, withTransport } from './transport.rules';

/** Documents that travel with the goods. */
@Injectable({ providedIn: 'root' })
export class SaleTransportService {
  private readonly settings = inject(Settings);
  private readonly forms = inject(FormsService);
  private readonly sales = inject(SaleService);

  /** A transport guide stays one, whatever is asked for. */
  setIsTransport(sale: PosSale, isTransport: boolean): Promise<PosSale> {
    return this.save(sale, (newest) => withTransport(newest, isTransport));
  }

  /** The operator says when, from where, to where and in which vehicle. Gives the stored sale. */
  async openTransportModal(sale: PosSale): Promise<PosSale> {
    const { countries, defaultWarehouseId, defaultWarehouse } = this.settings;
    // The till's own warehouse comes first, then the sale's. A missing one becomes 0 or an empty
    // text, which the filter drops.
    const warehouses = [
      { id: defaultWarehouseId, text: defaultWarehouse },
      { id: sale.warehouse ?? 0, text: sale._warehouse ?? '' },
    ].filter(({ id, text }) => id && text);
    const values = await this.forms.open({
      title: 'Dados de Transporte',
      cssClass: 'modal-large-wide',
      formButtonText: 'Guardar',
      fields: transportForm(sale, { countries, warehouses: uniqueByField(warehouses, 'id') }),
    });
    // The answers are spread last, so they win over the stored values, and an emptied field
    // overwrites its old value with null.
    return this.save(sale, (newest) => ({ ...newest, ...transportData(values) }));
  }

  private save(sale: PosSale, change: (newest: PosSale) => PosSale): Promise<PosSale> {
    return this.sales.changePosSale(sale, change);
  }
}
