/*
 * Serves the customers of a company: the list, the answers a form asks for while it is being
 * filled, and, through `entityRoutes`, the single customer with its defaults, checks and reasons
 * against deletion. The rows lie in the company's tables; debts and the names beside the ids are
 * worked out from other tables at each request. One field table feeds both the entity routes and
 * the handlers that read a half-filled form from the query. Values that fail a check end in a
 * thrown refusal.
 */
import { REGISTRY } from '../../data/people.ts';
import { FiscalStatusType } from '../../../src/app/core/enums/documents.ts';
import type { CustomerRow, NifInfo } from '../../../src/app/core/records/customer.model.ts';
import type { ListPage } from '../../../src/app/core/records/list-page.model.ts';
import type { Call, Routes } from '../call.ts';
import { find, type Company } from '../company.ts';
import { askNext, entityRoutes, flag, nothing, readQuery, type Fields, type ServerForm } from '../forms.ts';
import { listPage } from '../lists.ts';
import { round } from '../money.ts';
import { refuse } from '../refusal.ts';
import { rightsOfUser } from '../rights.ts';
import type { StoredCustomer } from '../tables.ts';
import { isTaxNumber } from './tax-number.ts';

const FIELDS: Fields<StoredCustomer> = {
  code: { label: 'Código', is: 'number', required: true },
  fiscal_number: { label: 'Contribuinte' },
  fiscal_country: { label: 'País Fiscal', refersTo: 'countries', required: true },
  customer_name: { label: 'Nome', required: true },
  commercial_name: { label: 'Designação Comercial' },
  street1: { label: 'Morada' },
  street2: { label: 'Morada (2ª Linha)' },
  zip_code: { label: 'Código Postal' },
  zip_locale: { label: 'Localidade' },
  country: { label: 'País', refersTo: 'countries', required: true },
  contact1: { label: 'Contacto' },
  job_title1: { label: 'Cargo' },
  email1: { label: 'E-mail' },
  mobile1: { label: 'Telemóvel' },
  phone1: { label: 'Telefone' },
  fax1: { label: 'Fax' },
};

/**
 * A country that is not found counts as Portugal, so a form without one is checked by the
 * Portuguese rules.
 */
const countryCode = (company: Company, id: unknown): string => find(company, 'countries', id)?.code ?? 'PT';

/**
 * The new values are laid over the stored row, so a change of the fiscal country alone also checks
 * the number that was stored before. An empty number or e-mail passes.
 */
function check({ company }: Call, values: Partial<StoredCustomer>, row: StoredCustomer | undefined): void {
  const { fiscal_number, fiscal_country, code, email1 } = { ...row, ...values };
  if (fiscal_number && !isTaxNumber(fiscal_number, countryCode(company, fiscal_country)))
    throw refuse(`O Contribuinte ${fiscal_number} não é válido.`);
  if (email1 && !/^\S+@\S+\.\S+$/.test(email1)) throw refuse(`O E-mail ${email1} não é válido.`);
  // The row itself is left out by identity, not by id: `row` must be the very object in the table,
  // or a customer saved with its code unchanged would clash with itself.
  if (company.tables.customers.some((other) => other !== row && other.code === code))
    throw refuse(`Já existe um cliente com o código ${code}.`);
}

/** What he has not paid yet. */
export const debtOf = ({ tables: { documents } }: Company, { id }: StoredCustomer): number =>
  round(documents.reduce((sum, { party, due }) => (party === id ? sum + due : sum), 0));

/**
 * The code shown is that of the address country, not of the fiscal one, and the balance is summed
 * from the documents, so it can't lag behind them.
 */
const withNames = (company: Company, customer: StoredCustomer): CustomerRow => ({
  ...customer,
  country__code: countryCode(company, customer.country),
  current_balance: debtOf(company, customer),
  price_line__id: customer.price_line,
  price_line__description: find(company, 'price_lines', customer.price_line)?.description ?? '',
});

/** Fills name and address from the registry, as soon as the number is known there. */
function onFiscalNumber({ company, query }: Call): ServerForm {
  const { fiscal_number, fiscal_country } = readQuery(FIELDS, query);
  if (!fiscal_number) return nothing;
  if (!isTaxNumber(fiscal_number, countryCode(company, fiscal_country)))
    throw refuse(`O Contribuinte ${fiscal_number} não é válido.`);
  // An entry also empties the second address line, which would otherwise stay behind from another
  // address. A valid number without an entry changes nothing in the form.
  const entry = REGISTRY[fiscal_number];
  return entry
    ? {
        form: {},
        instance: {
          customer_name: entry.name,
          street1: entry.street1,
          street2: '',
          zip_code: entry.zip_code,
          zip_locale: entry.zip_locale,
        },
      }
    : nothing;
}

/** A new customer lives where it pays its taxes, until somebody says otherwise. */
function onFiscalCountry({ query }: Call): ServerForm {
  // Only while the customer is being created: later the address may differ from the fiscal country
  // on purpose and is left alone.
  const isNew = flag(query, 'is_create');
  const { fiscal_country } = readQuery(FIELDS, query);
  return isNew
    ? {
        form: askNext('country'),
        instance: { country: fiscal_country, country_id: fiscal_country },
      }
    : nothing;
}

/**
 * Postal code and locality are required for Portugal alone; both are always told, so that a change
 * to another country lifts the demand again.
 */
function onCountry({ company, query }: Call): ServerForm {
  const isPortugal = countryCode(company, readQuery(FIELDS, query).country) === 'PT';
  return { form: { zip_code: { required: isPortugal }, zip_locale: { required: isPortugal } }, instance: {} };
}

/**
 * Returns the number as it was asked in `fiscal_number`, but leaves `nif` empty when it is not
 * valid. Results are claimed only for a valid number with an entry in the registry.
 */
function taxNumberData({ query }: Call): { nif_info: NifInfo } {
  const number = query.get('fiscal_number') ?? '';
  // The question names no country: letters tell a foreign number.
  const isValid = isTaxNumber(number, /[A-Z]/i.test(number) ? 'other' : 'PT');
  const entry = REGISTRY[number];
  return {
    nif_info: {
      nif: isValid ? number : '',
      fiscal_number: number,
      fiscal_country: 'PT',
      has_results: isValid && Boolean(entry),
      ...entry,
    },
  };
}

function list({ world, company, user, query }: Call): ListPage<CustomerRow> {
  // The right counts by the presence of its key, whatever value it holds. It is the same for the
  // whole list, so it is looked up once.
  const show_account_movements = 'customer_current_accounts' in rightsOfUser(world, user);
  const rows = company.tables.customers.map((customer) => ({
    ...withNames(company, customer),
    show_account_movements,
  }));
  return listPage<CustomerRow>(rows, query, {
    told: [
      'id',
      'code',
      'customer_name',
      'fiscal_number',
      'street1',
      'street2',
      'price_line',
      'price_line__description',
      'current_balance',
      'show_account_movements',
    ],
    searched: ['code', 'customer_name', 'commercial_name', 'fiscal_number'],
  });
}

export const customerRoutes: Routes = {
  'GET customers': list,
  'GET customer-onfiscalnumber-changed': onFiscalNumber,
  'GET customer-onfiscalcountry-changed': onFiscalCountry,
  'GET customer-oncountry-changed': onCountry,
  'GET get-nif-data': taxNumberData,
  'GET get-last-customer': ({ company }) => ({ id: company.tables.customers.at(-1)?.id ?? 0 }),
  'GET countries': ({ company }) => company.tables.countries,
  ...entityRoutes({
    path: 'customer',
    rows: ({ company }) => company.tables.customers,
    fields: FIELDS,
    // One above the highest code, not the number of rows: codes 1, 2 and 7 give 8. This needs at
    // least one customer in the table.
    fresh: ({ company }) => ({
      code: Math.max(...company.tables.customers.map((customer) => customer.code)) + 1,
      fiscal_country: 1,
      country: 1,
      fiscal_status_type: FiscalStatusType.unknown,
      city: '',
      price_line: null,
    }),
    check,
    saved: (_company, { id, customer_name, fiscal_number }) => ({ id, customer_name, fiscal_number }),
    // A text is the reason against deletion, undefined means there is none. The final consumer is
    // known by its place as first row, so the table must keep its order.
    usedBy: (company, customer) => {
      if (customer === company.tables.customers[0]) return 'O consumidor final não pode ser apagado.';
      return company.tables.documents.some((document) => document.party === customer.id)
        ? 'O cliente já tem documentos e não pode ser apagado.'
        : undefined;
    },
  }),
};
