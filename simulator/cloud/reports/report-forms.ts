/*
 * Describes the forms in which reports are asked for: their fields, their opening values and what
 * a changed field means for others. `reportForm` looks up a report's field names, takes each
 * field's description from a shared table and fills in defaults, which the values in the query
 * override. `reportChange` answers one change with just the parts of the form it affects. Both
 * take choices and dates from the company and its working day at the time of the call, so neither
 * keeps anything between requests.
 */
import { DateRange } from '../../../src/app/core/enums/reports.ts';
import type { Call } from '../call.ts';
import { find, type Company } from '../company.ts';
import { datesOf, RANGE_CHOICES } from '../date-ranges.ts';
import {
  choicesOf,
  instance,
  metadata,
  type Field,
  type FieldChoice,
  type Fields,
  type ServerForm,
} from '../forms.ts';
import { today } from '../session/till-sessions.ts';
import { dueUntil } from './questions.ts';
import { DEBT_AGES } from './report-lines.ts';

/**
 * Gives back a function because a field's choices are asked for when the form is built. A plain
 * text serves as value and label alike, a pair names them separately.
 */
const choices =
  (...entries: (string | [value: string, text: string])[]) =>
  (): FieldChoice[] =>
    entries.map((entry) =>
      typeof entry === 'string' ? { value: entry, text: entry } : { value: entry[0], text: entry[1] },
    );
/**
 * The choice with an empty value is left out, and the custom interval is put last.
 */
const ranges = choices(...RANGE_CHOICES.filter(([value]) => value), [
  DateRange.range,
  'Intervalo Personalizado',
]);
const tick = (label: string): Field => ({ label, is: 'flag' });

const MONTHS = Array.from({ length: 12 }, (_, index) => ({ value: index + 1, text: String(index + 1) }));

const LETTERS = {
  pt_PT: { subject: 'Relatório', text: 'Junto enviamos o relatório pedido.' },
  en_US: { subject: 'Report', text: 'Please find the report attached.' },
};

/**
 * Shared by the reports, so a field looks alike wherever it appears; `fieldsOf` copies a
 * description before adding to it. `satisfies` checks the entries but keeps their exact keys, from
 * which `FieldName` is made.
 */
const FIELDS = {
  location: {
    label: 'Localização',
    is: 'number',
    choices: ({ locations }) => locations.map(({ id, name }) => ({ value: id, text: name })),
  },
  warehouse: { label: 'Armazém', is: 'number', choices: ({ tables }) => choicesOf(tables.warehouses) },
  party_group: {
    label: 'Grupo de Entidade',
    choices: choices(['companies', 'Empresas'], ['private', 'Particulares']),
  },
  party_id: { label: 'Cliente', is: 'number', choices: ({ tables }) => choicesOf(tables.customers) },
  product: { label: 'Produto', is: 'number', choices: ({ tables }) => choicesOf(tables.products) },
  family: { label: 'Família', is: 'number', choices: ({ tables }) => choicesOf(tables.families) },
  sub_family: { label: 'Sub-Família', is: 'number', choices: ({ tables }) => choicesOf(tables.sub_families) },
  salesman: { label: 'Vendedor', is: 'number', choices: ({ tables }) => choicesOf(tables.salesmen) },
  order_by: { label: 'Ordenar por', choices: choices(['name', 'Nome'], ['total', 'Total']) },
  document_sub_status: {
    label: 'Estado',
    choices: choices(['pending', 'Pendente'], ['settled', 'Satisfeito']),
  },
  include_details: tick('Incluir Detalhes'),
  show_only_pending_products: tick('Mostrar Apenas Produtos Pendentes'),
  code__gte: { label: 'Do Código' },
  code__lte: { label: 'Até ao Código' },
  payment_term: {
    label: 'Condição de Pagamento',
    is: 'number',
    // `all` goes in front although the other values are numbers; `valuesOf` later turns it into an
    // empty value, which means no filter.
    choices: ({ tables }) => [{ value: 'all', text: 'Todas' }, ...choicesOf(tables.payment_terms)],
  },
  include_balance_column: tick('Incluir Coluna de Saldo'),
  include_credit_notes: tick('Incluir Notas de Crédito'),
  group_customers: tick('Agrupar Clientes'),
  show_details: tick('Mostrar Detalhes'),
  include_subfamilies: tick('Incluir Sub-Famílias'),
  price_line: {
    label: 'Linha de Preços',
    is: 'number',
    choices: ({ tables }) => choicesOf(tables.price_lines),
  },
  show_subtotals: tick('Mostrar Sub-Totais'),
  party_class: { label: 'Tipo', choices: choices(['customer', 'Clientes'], ['supplier', 'Fornecedores']) },
  entity_group: { label: 'Grupo', choices: choices(['companies', 'Empresas'], ['private', 'Particulares']) },
  zone: {
    label: 'Zona',
    // The `Set` keeps each city once, and customers without a city add nothing. The call at the
    // end is needed because `choices` returns a function and not the list itself.
    choices: ({ tables }) =>
      choices(...new Set(tables.customers.flatMap(({ city }) => (city ? [city] : []))))(),
  },
  year: { label: 'Ano', is: 'number', required: true },
  month: { label: 'Mês', is: 'number', choices: () => MONTHS },
  document_date_range: { label: 'Período', choices: ranges },
  movement_range: { label: 'Período', choices: ranges },
  document_date__gte: { label: 'Data Inicial' },
  document_date__lte: { label: 'Data Final' },
  movement_date__lte: { label: 'Saldos à data de' },
  due_date_helper: {
    label: 'Vencidos',
    choices: choices(
      [DateRange.today, 'Até Hoje'],
      ...DEBT_AGES.map((days, index): [string, string] => [
        `working_balance_value${index + 1}`,
        `Até ${days} Dias`,
      ]),
      [DateRange.range, 'Data Personalizada'],
    ),
  },
  due_date__lte: { label: 'Com Vencimento até' },
  send_email: tick('Enviar por E-mail'),
  email_address: { label: 'Endereço de E-mail' },
  email_bcc: { label: 'Com Conhecimento a', is: 'list' },
  email_subject: { label: 'Assunto' },
  email_message: { label: 'Mensagem' },
  email_language: { label: 'Idioma', choices: choices(['pt_PT', 'Português'], ['en_US', 'Inglês']) },
} satisfies Record<string, Field>;
type FieldName = keyof typeof FIELDS;

/**
 * Names parted by single spaces, as `fieldsOf` splits them; two spaces in a row would produce a
 * field without a name.
 */
const RANGE = 'document_date_range document_date__gte document_date__lte';
/**
 * `send_email` has to come first: its handler drops the first name and switches the remaining ones
 * on or off.
 */
const EMAIL = 'send_email email_address email_bcc email_subject email_message email_language';
const SALES = `location warehouse party_group party_id family sub_family salesman ${RANGE}`;
const STOCK = 'price_line show_subtotals location warehouse family sub_family product order_by';
const ENTITIES = 'party_class code__gte code__lte location salesman order_by';

/** What each report is asked, by the name in its address. */
const FORMS: Record<string, string> = {
  'monthly-invoicing-totals': 'location year',
  'product-sales-per-customer': SALES,
  'discriminated-sales-by-customer': SALES,
  'customer-sales-summary': `location warehouse party_id family sub_family salesman order_by ${RANGE}`,
  'product-sales-summary': `location warehouse product family sub_family salesman order_by ${RANGE}`,
  'estimate-status-by-customer': `location party_id document_sub_status include_details salesman ${RANGE}`,
  'purchase-orders-status-by-customer': `location party_id document_sub_status show_only_pending_products salesman ${RANGE}`,
  'sales-vat-map': `location ${RANGE} ${EMAIL}`,
  'customers-balance-summary': 'code__gte code__lte order_by movement_date__lte',
  'customers-pending-invoices': `party_id payment_term include_balance_column salesman order_by due_date_helper due_date__lte ${EMAIL}`,
  'customers-monthly-summary': 'party_id salesman year month',
  'customer-pending-invoices-advice': `party_id include_credit_notes ${EMAIL}`,
  'emited-receipts-rg':
    'location party_id group_customers show_details salesman movement_range document_date__gte document_date__lte',
  'salesman-sales-per-month': 'location salesman year month',
  'salesman-sales-per-family': 'location include_subfamilies salesman year month',
  'salesman-internal-consumption': `location salesman include_details ${RANGE}`,
  'stock-exit-product-list': `location warehouse family sub_family product include_credit_notes order_by ${RANGE}`,
  'avail-stck-prods-avrg-price': STOCK,
  'negative-stck-prods-avrg-price': STOCK,
  'entities-info': `${ENTITIES} entity_group`,
  'entities-by-zone-info': `${ENTITIES} zone`,
};

/** These take several customers. */
const OF_CUSTOMERS = [
  'estimate-status-by-customer',
  'purchase-orders-status-by-customer',
  'customers-pending-invoices',
  'customers-monthly-summary',
  'emited-receipts-rg',
];

function fieldsOf(name: string, year: number): Fields {
  // The cast means the compiler does not notice a misspelt field name in `FORMS`, so new entries
  // have to be checked against `FIELDS` by hand.
  const names = (FORMS[name] ?? '').split(' ') as FieldName[];
  // In 2025 the form offers 2025 and 2024, counted from the company's day and not from the
  // machine's clock.
  const years = [year, year - 1].map((value) => ({ value, text: String(value) }));
  // Reports on entities can be sorted by name or code, the others by name or total. The fields of
  // the letter start disabled to agree with `send_email`, which opens as false; that tick does not
  // begin with `email_` itself and so stays usable.
  return Object.fromEntries(
    names.map((field): [string, Field] => [
      field,
      field === 'year'
        ? { ...FIELDS.year, choices: () => years }
        : field === 'order_by' && name.startsWith('entities')
          ? { ...FIELDS.order_by, choices: choices(['name', 'Nome'], ['code', 'Código']) }
          : { ...FIELDS[field], disabled: field.startsWith('email_') },
    ]),
  );
}

/** What the values that were chosen say about others. */
function periodOf(query: URLSearchParams, day: string): Record<string, string> {
  // The document range wins if both names are given. A range without an end date yields no values
  // at all, so dates that were chosen by hand are left alone.
  const [from, to] = datesOf(query.get('document_date_range') || query.get('movement_range') || '', day);
  return to ? { document_date__gte: from, document_date__lte: to } : {};
}

/** The form as it opens; where a change has no address of its own, it comes here with all values. */
export function reportForm(name: string, { world, company, query }: Call): ServerForm {
  const day = today(world, company);
  const fields = fieldsOf(name, Number(day.slice(0, 4)));
  const party = query.get('party_id');
  // The order of the spreads decides: defaults first, then the query, then the dates of a chosen
  // range, which therefore replace dates in the query as well. The customer comes last because the
  // query holds it as text: `7` becomes 7, or a list with 7 for the reports in `OF_CUSTOMERS`.
  return {
    form: metadata(company, fields),
    instance: instance(company, fields, {
      year: Number(day.slice(0, 4)),
      document_date_range: DateRange.current_month,
      movement_range: DateRange.current_month,
      due_date_helper: DateRange.today,
      document_date__gte: `${day.slice(0, 7)}-01`,
      document_date__lte: day,
      movement_date__lte: day,
      due_date__lte: day,
      send_email: false,
      email_address: find(company, 'customers', Number(party))?.email1 ?? '',
      email_bcc: [],
      ...letter(null),
      email_language: 'pt_PT',
      party_class: 'customer',
      order_by: 'name',
      payment_term: 'all',
      price_line: company.tables.price_lines[0]?.id,
      ...Object.fromEntries(query),
      ...periodOf(query, day),
      ...(party && { party_id: OF_CUSTOMERS.includes(name) ? [Number(party)] : Number(party) }),
    }),
  };
}

/**
 * A filter that is missing or 0 becomes a falsy number and lets each product pass; otherwise the
 * row has to match. With family 3 and no sub-family, just the family is compared.
 */
const products = (company: Company, query: URLSearchParams): FieldChoice[] =>
  choicesOf(
    company.tables.products.filter((row) =>
      (['family', 'sub_family'] as const).every(
        (key) => !Number(query.get(key)) || row[key] === Number(query.get(key)),
      ),
    ),
  );

type Answer = (call: Call) => ServerForm;
/**
 * Serves both kinds of range, since `periodOf` looks for either name in the query.
 */
const period: Answer = ({ world, company, query }) => ({
  instance: periodOf(query, today(world, company)),
});
/**
 * Standing below `reportForm` does no harm, as that function runs only after the module has
 * loaded. No language, or one that `LETTERS` does not have, gives the Portuguese letter.
 */
const letter = (language: string | null): ServerForm['instance'] => {
  const { subject, text } = LETTERS[language as keyof typeof LETTERS] ?? LETTERS.pt_PT;
  return { email_subject: subject, email_message: text };
};

/** After these changes there is something to say about other fields. */
const CHANGES: Partial<Record<FieldName, Answer>> = {
  document_date_range: period,
  movement_range: period,
  // Where the choice leads to no date, the answer is empty and the date already in the form
  // remains.
  due_date_helper: ({ world, company, query }) => {
    const until = dueUntil(query.get('due_date_helper') ?? '', today(world, company));
    return { instance: until ? { due_date__lte: until } : {} };
  },
  // Without a family the full list of sub-families returns. The products are narrowed by the
  // sub-family in the query as well, so both lists have to be sent anew.
  family: ({ company, query }) => {
    const family = Number(query.get('family'));
    const subFamilies = company.tables.sub_families.filter((row) => !family || row.family === family);
    return {
      form: {
        sub_family: { choices: choicesOf(subFamilies) },
        product: { choices: products(company, query) },
      },
    };
  },
  // Narrows the products alone; the family above it keeps its choices and its value.
  sub_family: ({ company, query }) => ({ form: { product: { choices: products(company, query) } } }),
  // Ticking shows and enables the letter's fields and fills in the customer's address and the
  // Portuguese text; of these fields only the address is required. Unticking hides them but sends
  // no values, so what was typed is not overwritten.
  send_email: ({ company, query }) => {
    // Values in a query are text, and the text `false` would count as true, hence the comparison.
    const isSent = query.get('send_email') === 'true';
    const fields = (EMAIL.split(' ') as FieldName[]).slice(1);
    const customer = find(company, 'customers', Number(query.get('party_id')));
    return {
      form: Object.fromEntries(
        fields.map((name) => [
          name,
          { disabled: !isSent, visible: isSent, required: isSent && name === 'email_address' },
        ]),
      ),
      instance: isSent ? { email_address: customer?.email1 ?? '', ...letter(null) } : {},
    };
  },
  // Replaces subject and message together, including any wording typed before the language was
  // changed.
  email_language: ({ query }) => ({ instance: letter(query.get('email_language')) }),
};

/** `change`: "onfamily-changed". */
export function reportChange(change: string, call: Call): ServerForm {
  // Field names lose their underscores on the way, and these cannot be put back, so each key is
  // flattened and compared instead: `due_date_helper` matches `onduedatehelper-changed`.
  const field = Object.keys(CHANGES).find((name) => change === `on${name.replaceAll('_', '')}-changed`);
  // The two empty parts come first so that both are present even when a handler returns one of
  // them. An unknown change finds no handler, and spreading undefined adds nothing, which leaves
  // an answer that changes nothing.
  return { form: {}, instance: {}, ...CHANGES[field as FieldName]?.(call) };
}

/**
 * Taken from the keys of `FORMS`, so a report added there appears here by itself.
 */
export const REPORT_NAMES = Object.keys(FORMS);
