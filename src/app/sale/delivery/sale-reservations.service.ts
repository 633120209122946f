/*
 * Asks the operator for the date of a delivery or reservation, or for a name and contact, and
 * hands the answers back as strings without changing the sale it was given. Each method fills its
 * form from the sale, waits for the form, and then deals with empty answers in its own way: an
 * empty date is refused with a beep and a message, while an empty name or contact falls back to
 * what the sale already had.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { isSameId } from '../../core/utils/values.rules';

/**
 * One date field serves both meanings. `invalid` is read straight after "Deve indicar uma data",
 * so it has to continue that sentence.
 */
const DATES = {
  reservation: { word: 'Reserva', label: 'Reservar Até', invalid: 'de reserva válida' },
  delivery: { word: 'Entrega', label: 'Data de Entrega', invalid: 'de entrega válida' },
};

/**
 * What must be known before goods are kept or delivered. Nothing is stored here: put what comes back into the newest
 * copy of the sale.
 */
@Injectable({ providedIn: 'root' })
export class SaleReservationsService {
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);

  /** Gives "YYYY-MM-DD", for `required_delivery_date`. */
  async askRequiredDeliveryDate(sale: PosSale): Promise<string> {
    // A sale without the reservation mark counts as a delivery.
    const { word, label, invalid } = DATES[sale.is_reservation ? 'reservation' : 'delivery'];
    const { required_delivery_date: date } = await this.forms.open({
      title: `Data de ${word}:`,
      fields: [
        {
          title: `Indique a Data de ${word}:`,
          fields: [
            { id: 'required_delivery_date', type: 'date', label, value: sale.required_delivery_date ?? '' },
          ],
        },
      ],
    });
    // A cleared field is refused, even when the sale had a date before: the old one is not quietly
    // kept.
    if (date) return String(date);
    this.audio.tripleErrorBeep();
    return this.loaders.refuse(`Data de ${word} Inválida!`, `Deve indicar uma data ${invalid}.`);
  }

  /** Who the goods are kept for. Only the final consumer is given a name here: a customer has his own. */
  async askReservationData(sale: PosSale): Promise<Pick<PosSale, 'party_name' | 'our_reference'>> {
    const { party_name = '', our_reference = '' } = sale;
    // Locks the name field for any customer other than the final consumer.
    const isNamed = !isSameId(sale.party_id, this.settings.finalCustomerId);
    const values = await this.forms.open({
      title: 'Detalhes da Reserva:',
      fields: [
        {
          title: 'Preencha os detalhes da reserva:',
          fields: [
            {
              id: 'party_name',
              type: 'text',
              label: 'Nome do Cliente',
              value: party_name,
              disabled: isNamed,
              visible: true,
            },
            { id: 'our_reference', type: 'text', label: 'Contacto do Cliente', value: our_reference },
          ],
        },
      ],
    });
    // `||` gives the sale's own value back for an empty answer: where the contact was "Rui" and
    // the field is cleared, "Rui" is returned.
    return {
      party_name: String(values['party_name'] || party_name),
      our_reference: String(values['our_reference'] || our_reference),
    };
  }
}
