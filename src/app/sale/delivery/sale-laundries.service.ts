import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import { Cancelled } from '../../core/cancelled';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';

/** What a laundry asks. Nothing is stored here: put what comes back into the newest copy of the sale or line. */
@Injectable({ providedIn: 'root' })
export class SaleLaundriesService {
  private readonly settings = inject(Settings);
  private readonly forms = inject(FormsService);
  private readonly numpad = inject(NumpadService);

  /** Where the clothes hang. */
  async askLaundryHangerDescription(current = ''): Promise<string> {
    const { hanger_description } = await this.numpad.open({
      // A text, since hangers have labels to be scanned: a keypad for numbers refuses those.
      options: [{ field: 'hanger_description', type: 'text', text: this.settings.hangerDescription }],
      data: { hanger_description: current },
    });
    if (!hanger_description) throw new Cancelled();
    return String(hanger_description);
  }

  /** When they will be ready, and whom to call. */
  async askLaundryDetails(sale: PosSale): Promise<Pick<PosSale, 'our_reference' | 'required_delivery_date'>> {
    const { our_reference, required_delivery_date } = await this.forms.open({
      title: 'Detalhes da Entrega:',
      fields: [
        {
          title: 'Preencha os detalhes de entrega:',
          fields: [
            {
              id: 'our_reference',
              type: 'text',
              label: 'Contacto do Cliente',
              value: sale.our_reference ?? '',
            },
            {
              id: 'required_delivery_date',
              type: 'date',
              label: 'Data de Entrega',
              value: sale.required_delivery_date || this.settings.laundrySuggestDeliveryDate,
            },
          ],
        },
      ],
    });
    return {
      our_reference: String(our_reference ?? ''),
      required_delivery_date: String(required_delivery_date ?? ''),
    };
  }
}
