/*
 * Describes the customer form: its sections, its tabs and the questions sent when certain fields
 * change. The three parts are tied together by plain strings, with nothing to check them at
 * compile time.
 */
import type { FormSection, FormValues } from '../../components/forms/form.model';

/** Labels, choices and what is required come from the cloud service. */
export function customerSections(values: FormValues): FormSection[] {
  // One text field for each id, in the order given. An id that values doesn't have gives a field
  // with undefined as its value.
  const texts = (...ids: string[]) => ids.map((id) => ({ id, type: 'text', value: values[id] }));
  return [
    {
      title: 'Informação Geral',
      tab: 'tab-main',
      fields: [
        { id: 'code', type: 'number', value: values['code'] },
        ...texts('fiscal_number'),
        {
          id: 'fiscal_country',
          type: 'select',
          value: values['fiscal_country_id'] ?? values['fiscal_country'],
        },
      ],
    },
    { title: 'Dados do Cliente', tab: 'tab-main', fields: texts('customer_name', 'commercial_name') },
    {
      title: 'Morada Fiscal',
      tab: 'tab-address',
      fields: [
        ...texts('street1', 'street2'),
        { id: 'zip_code', type: 'text', placeholder: 'Ex: 8800-379', value: values['zip_code'] },
        ...texts('zip_locale'),
        { id: 'country', type: 'select', value: values['country_id'] ?? values['country'] },
      ],
    },
    {
      title: 'Contacto Financeiro',
      tab: 'tab-contacts',
      fields: texts('contact1', 'job_title1', 'email1', 'mobile1', 'phone1', 'fax1'),
    },
  ];
}

/**
 * Each value here is the tab of at least one section above; renaming one means renaming both.
 */
export const CUSTOMER_TABS = [
  { value: 'tab-main', text: 'Geral' },
  { value: 'tab-address', text: 'Morada' },
  { value: 'tab-contacts', text: 'Contactos' },
];

/**
 * The keys are field ids from customerSections(). The number and its country depend on each other,
 * so each names the other as a dependency.
 */
export const CUSTOMER_QUESTIONS = {
  fiscal_number: { url: 'customer-onfiscalnumber-changed', dependencies: ['fiscal_country'] },
  fiscal_country: {
    url: 'customer-onfiscalcountry-changed',
    dependencies: ['fiscal_number', '$$is_create'],
  },
  country: { url: 'customer-oncountry-changed' },
};
