/*
 * Holds the rules for a sale's journey as functions that leave the given sale unchanged: the mark
 * of a transport document, the form with its starting values, and the answers made ready for the
 * sale. The ids of the form fields are property names of the sale. That is why `transportForm` can
 * read each value by its id, and why the result of `transportData` can be spread into a sale
 * without any mapping.
 */
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import { DocumentNature } from '../../core/enums';
import type { Country } from '../../core/records/customer.model';
import type { PosSale, SaleTransport } from '../../core/records/sale.model';

/** A transport guide always travels with its goods, other documents when they are told to. */
export function withTransport(sale: PosSale, isTransport: boolean): PosSale {
  const isGuide = sale.document_nature === DocumentNature.transport_guide;
  return { ...sale, is_transport_document: isGuide || isTransport };
}

/**
 * The mark is left out because the form doesn't ask for it: `withTransport` sets it.
 */
type TransportKey = Exclude<keyof SaleTransport, 'is_transport_document'>;
/**
 * Narrows `id` to the sale's transport properties, so that a misspelt one fails to compile and
 * `sale[field.id]` below is typed.
 */
interface TransportField extends FormField {
  id: TransportKey;
}

interface Places {
  countries: readonly Country[];
  warehouses: readonly { id: number; text: string }[];
}

/** Everything that a document can say about its goods' journey. */
export function transportForm(sale: PosSale, { countries, warehouses }: Places): FormSection[] {
  const countryOptions = countries.map(({ code, country_name }) => ({ value: code, text: country_name }));
  // Both ends of the journey have the same six fields, told apart by prefix: `ship_to` gives
  // `ship_to_street1`, `ship_to_city` and so on.
  const address = (side: 'ship_from' | 'ship_to'): TransportField[] => [
    { id: `${side}_street1`, type: 'text', label: 'Morada' },
    { id: `${side}_street2`, type: 'text', label: 'Morada (continuação)' },
    { id: `${side}_zip_code`, type: 'text', label: 'Código Postal' },
    { id: `${side}_zip_locale`, type: 'text', label: 'Localidade Postal' },
    { id: `${side}_city`, type: 'text', label: 'Localidade' },
    { id: `${side}_country`, type: 'select', label: 'País', empty: '--', options: countryOptions },
  ];
  const sections: { title: string; fields: TransportField[] }[] = [
    {
      title: 'Carga',
      fields: [
        { id: 'load_date', type: 'datetime', label: 'Data e Hora de Carga' },
        { id: 'vehicle_plate', type: 'text', label: 'Matrícula' },
        {
          id: 'ship_from_warehouse',
          type: 'select',
          label: 'Armazém',
          empty: '--',
          options: warehouses.map(({ id, text }) => ({ value: id, text })),
        },
        { id: 'load_shipment', type: 'number', default: '', label: 'Nº do Local de Carga' },
        ...address('ship_from'),
      ],
    },
    {
      title: 'Descarga',
      fields: [
        { id: 'unload_date', type: 'datetime', label: 'Data e Hora de Descarga' },
        { id: 'unload_shipment', type: 'number', default: '', label: 'Nº do Local de Descarga' },
        ...address('ship_to'),
      ],
    },
  ];
  // Starting values are added here in one place, so a new field above needs only its id to show
  // what the sale holds.
  return sections.map(({ title, fields }) => ({
    title,
    size: 6,
    fields: fields.map((field) => ({ ...field, value: sale[field.id] })),
  }));
}

/** What was left empty is null for the cloud service. */
export function transportData(values: FormValues): Partial<PosSale> {
  // With `||` a 0 becomes null as well as an empty string. `{ vehicle_plate: 'AA-00-BB',
  // load_date: '' }` gives the same plate and a null date; a key that the form didn't return stays
  // absent, so spreading the result leaves that property of the sale alone.
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, value || null]));
}
