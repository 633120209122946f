/*
 * Lays out the forms of families and sub-families as data. Each form turns a record's values into
 * three groups of fields, which a shared helper places under their tabs. One flag, whether the
 * terminal sends orders, decides in the tabs, the sections and the watched fields alike, so
 * callers must pass the same value to all three. Sub-family fields can be left empty to follow the
 * family.
 */
import type { FormChangeEndpoint, FormSection, FormTab, FormValues } from '../../components/forms/form.model';
import { fieldsOf, tabs, YES_OR_NO } from '../form-field.rules';
import { showMessages } from '../messages/linked-messages.rules';

export interface FamilyForm {
  sections: (instance: FormValues, sendsOrders: boolean, isNew: boolean) => FormSection[];
  /**
   * Keyed by field id; each entry names the endpoint to ask when that field changes.
   */
  watched: (sendsOrders: boolean) => Record<string, FormChangeEndpoint>;
}

/**
 * The tab keys must equal those that the sections carry, or a section would belong to no tab. The
 * middle tab drops out when its third entry is false.
 */
export const familyTabs = (sendsOrders: boolean): FormTab[] =>
  tabs(
    ['tab-general', 'Geral'],
    ['tab-rest', 'Gestão de Pedidos', sendsOrders],
    ['tab-defaults', 'Valores por Defeito'],
  );

const OF_THE_FAMILY = 'Usar definições da Família';

export const FAMILY_FORM: FamilyForm = {
  sections: (instance, sendsOrders, isNew) => {
    const field = fieldsOf(instance);
    return inTabs(sendsOrders, isNew, {
      general: [field('text', 'code'), field('text', 'description'), ...buttonFields(instance)],
      orders: [
        field('select', 'order_group', { label: 'Grupo de Pedidos', empty: 'Nenhum' }),
        field('checkbox', 'print_order'),
        field('select', 'order_printer_type'),
      ],
      defaults: [
        ...['product_type', 'measure_unit', 'vat_tax', 'vat2_tax', 'buy_tax'].map((id) =>
          field('select', id),
        ),
        ...['profit_margin', 'max_discount'].map((id) => field('number', id)),
        ...['do_stock_management', 'can_have_negative_stock'].map((id) => field('checkbox', id)),
      ],
    });
  },
  // Spreading false adds nothing, so without orders the print field isn't watched, just as it
  // isn't in the form.
  watched: (sendsOrders) => ({
    product_type: { url: 'family-onproducttype-changed' },
    do_stock_management: { url: 'family-ondostockmanagement-changed' },
    is_laundry: { url: 'family-islaundry-changed' },
    ...(sendsOrders && { print_order: { url: 'family-onprintorder-changed', dependencies: ['family'] } }),
  }),
};

export const SUB_FAMILY_FORM: FamilyForm = {
  // Printing is a select here and not a checkbox, because it has three states: yes, no, and the
  // empty value that leaves it to the family.
  sections: (instance, sendsOrders, isNew) => {
    const field = fieldsOf(instance);
    return inTabs(sendsOrders, isNew, {
      general: [
        field('text', 'code'),
        field('select', 'family'),
        field('text', 'description'),
        ...buttonFields(instance),
      ],
      orders: [
        field('select', 'order_group', { label: 'Grupo de Pedidos', empty: OF_THE_FAMILY }),
        field('select', 'print_order', { options: [{ value: '', text: OF_THE_FAMILY }, ...YES_OR_NO] }),
        field('select', 'order_printer_type'),
      ],
      defaults: ['vat_tax', 'vat2_tax', 'buy_tax'].map((id) => field('select', id, { empty: OF_THE_FAMILY })),
    });
  },
  watched: (sendsOrders) => ({
    family: { url: 'sub_family-onfamily-changed' },
    ...(sendsOrders && { print_order: { url: 'sub_family-onprintorder-changed', dependencies: ['family'] } }),
  }),
};

type Fields = FormSection['fields'];

/**
 * The defaults replace the value read from the record. They also step in for 0 and an empty
 * string, not just for a missing value: a sequence number of 0 shows as 999.
 */
function buttonFields(instance: FormValues): Fields {
  const field = fieldsOf(instance);
  return [
    field('checkbox', 'is_disable_touch'),
    field('select', 'button_background_color', {
      label: 'Cor dos botões',
      value: instance['button_background_color'] || 1,
    }),
    field('number', 'pos_sequence_number', {
      label: 'Ordenação',
      value: instance['pos_sequence_number'] || 999,
    }),
  ];
}

function inTabs(
  sendsOrders: boolean,
  isNew: boolean,
  { general, orders, defaults }: Record<'general' | 'orders' | 'defaults', Fields>,
): FormSection[] {
  // The order fields are built in either case and dropped here when unused. The button to the
  // messages shares their tab, so it goes with them; for a new record it is there but disabled.
  return [
    { title: 'Informação Geral', tab: 'tab-general', fields: general },
    ...(sendsOrders
      ? [{ title: 'Gestão de Pedidos', tab: 'tab-rest', fields: orders }, showMessages(isNew)]
      : []),
    { title: 'Valores por Defeito', tab: 'tab-defaults', fields: defaults },
  ];
}
