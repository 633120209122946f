/*
 * Builds the forms for tables and zones, and the one that asks which table numbers to create. The
 * functions depend only on their arguments: settings and the new or existing state are passed in
 * by `RestTablesService`. The tabs, sections and change endpoints of a zone are tied together by
 * tab values and field ids, which have to match.
 */
import type { FormChangeEndpoint, FormSection, FormTab, FormValues } from '../../components/forms/form.model';
import type { RestZone } from '../../core/records/restaurant.model';
import { fieldsOf } from '../../master-data/form-field.rules';

export function tableSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  // Built before the list of fields, because its own value decides whether it may be changed. A
  // table that already has a zone shows it locked; without a value the select stays open.
  const zone = field('select', 'pos_zone');
  return [
    {
      title: 'Informação Geral',
      fields: [
        { ...zone, readonly: !!zone.value },
        // The rest of the floor plan, such as a pillar, has neither number nor seats.
        ...(instance['is_table']
          ? [field('number', 'table_number'), field('number', 'number_of_seats')]
          : []),
        field('text', 'description'),
      ],
    },
  ];
}

/**
 * The values are what the sections name in `tab`; a section with another value would belong to
 * neither tab.
 */
export const ZONE_TABS: FormTab[] = [
  { value: 'general', text: 'Geral' },
  { value: 'prices', text: 'Taxas e Preços' },
];

/**
 * What the form cannot read from the instance itself.
 */
interface ZoneFacts {
  isNew: boolean;
  usesInternalConsumption: boolean;
  sendsOrders: boolean;
}

/**
 * Fields that do not apply are left out altogether, not shown as disabled. Internal consumption
 * and prepayment depend on the settings, automatic creation of tables on the zone being new.
 */
export function zoneSections(
  instance: FormValues,
  { isNew, usesInternalConsumption, sendsOrders }: ZoneFacts,
): FormSection[] {
  const field = fieldsOf(instance);
  // Turns a run of ids into checkboxes, in the order given.
  const flags = (...ids: string[]) => ids.map((id) => field('checkbox', id));
  return [
    {
      title: 'Informação Geral',
      tab: 'general',
      fields: [
        field('text', 'description'),
        ...flags('is_default_zone', 'ask_customer_count', 'force_layout_cards'),
      ],
    },
    {
      title: 'Propriedades',
      tab: 'general',
      fields: flags(
        'is_delivery',
        ...(usesInternalConsumption ? ['is_internal_consumption'] : []),
        ...(sendsOrders ? ['is_pre_payment', 'pre_payment_print_orders_separately'] : []),
      ),
    },
    {
      title: 'Mesas',
      tab: 'general',
      fields: [
        field('number', 'table_number_range_min', { label: 'Início de Numeração' }),
        field('number', 'table_number_range_max', { label: 'Fim de Numeração' }),
        ...(isNew
          ? [field('checkbox', 'create_tables_auto', { label: 'Criar Mesas Automaticamente', value: false })]
          : []),
      ],
    },
    {
      title: 'Preços e Taxas',
      tab: 'prices',
      fields: [
        field('select', 'price_line', { empty: 'Valor por Defeito' }),
        field('checkbox', 'fallback_to_base_price_line', {
          label: 'Usar Preço Base quando não estiver Definido',
        }),
        field('select', 'vat_tax_type', { empty: 'Valor por Defeito' }),
      ],
    },
  ];
}

/**
 * The two range fields name each other as dependencies, since neither limit means much without the
 * other. They are watched for new zones only; an existing zone can still have its range edited,
 * without that call.
 */
export const zoneChanges = (isNew: boolean): Record<string, FormChangeEndpoint> => ({
  is_delivery: { url: 'poszone-onisdelivery-changed' },
  is_internal_consumption: { url: 'poszone-onisinternalconsumption-changed' },
  is_pre_payment: { url: 'poszone-onisprepayment-changed' },
  price_line: { url: 'poszone-onpriceline-changed' },
  ...(isNew && {
    table_number_range_min: {
      url: 'poszone-ontablenumberrangemin-changed',
      dependencies: ['table_number_range_max'],
    },
    table_number_range_max: {
      url: 'poszone-ontablenumberrangemax-changed',
      dependencies: ['table_number_range_min'],
    },
  }),
});

/**
 * Proposes the zone's own range: 20 to 40 opens with 20 and 40. A missing or zero start becomes 1,
 * the lowest number accepted, while a missing or zero end stays blank and has to be filled in, as
 * both fields are required.
 */
export const numbersToFill = ({
  table_number_range_min,
  table_number_range_max,
}: RestZone): FormSection[] => [
  {
    title: 'Definições das Mesas:',
    fields: [
      {
        id: 'min',
        type: 'number',
        label: 'Nº. Mesa Inicial',
        value: table_number_range_min || 1,
        min: 1,
        required: true,
      },
      {
        id: 'max',
        type: 'number',
        label: 'Nº. Mesa Final',
        value: table_number_range_max || null,
        min: 1,
        required: true,
      },
    ],
  },
];
