/*
 * Answers the list of salesmen, their form and the separate change of a PIN. Saving through the
 * form passes `check`, which covers the PIN, the tax number and the uniqueness of the code; the
 * PIN route writes to the stored row itself and shares only `checkPin` with it. Refusals are
 * thrown before anything is written.
 */
import type { Call, Routes } from '../call.ts';
import type { Salesman } from '../../../src/app/core/records/salesman.model.ts';
import type { ListPage } from '../../../src/app/core/records/list-page.model.ts';
import { entityRoutes, flag, nothing, rowOf, type Fields } from '../forms.ts';
import { listPage } from '../lists.ts';
import { refuse } from '../refusal.ts';
import type { StoredSalesman } from '../tables.ts';
import { isTaxNumber } from './tax-number.ts';

const FIELDS: Fields<StoredSalesman> = {
  code: { label: 'Código', required: true },
  salesman_name: { label: 'Nome', required: true },
  fiscal_number: { label: 'Contribuinte' },
  fiscal_country: { label: 'País Fiscal', refersTo: 'countries' },
  job_title: { label: 'Cargo' },
  company_phone1: { label: 'Telefone (Empresa)' },
  company_mobile: { label: 'Telemóvel (Empresa)' },
  private_mobile: { label: 'Telemóvel (Pessoal)' },
  company_email1: { label: 'E-mail (Empresa)' },
  private_email1: { label: 'E-mail (Pessoal)' },
  is_staff: { label: 'Staff', is: 'flag' },
  pos_pin: { label: 'PIN de Acesso ao POS' },
  pos_permission_groups: { label: 'Grupos de Permissões', refersTo: 'permission_groups', is: 'list' },
  pos_allowed_locations_access: {
    label: 'Localizações Permitidas',
    is: 'list',
    choices: (company) => company.locations.map(({ id, name }) => ({ value: id, text: name })),
  },
};

/**
 * An empty PIN passes, so a salesman can be saved without one. The PIN is text, which keeps
 * leading zeros: `0123` is accepted and `123` is refused.
 */
function checkPin(pin = ''): void {
  if (pin && !/^\d{4,8}$/.test(pin)) throw refuse('O PIN deve ter entre 4 e 8 algarismos.');
}

function check({ company }: Call, values: Partial<StoredSalesman>, row: StoredSalesman | undefined): void {
  checkPin(values.pos_pin);
  // An empty number is accepted. For 123456789 the weighted sum of the first eight digits is 156,
  // which leaves 2 when divided by 11, so the check digit must be 11 - 2 = 9.
  if (values.fiscal_number && !isTaxNumber(values.fiscal_number))
    throw refuse(`O Contribuinte ${values.fiscal_number} não é válido.`);
  // Disabled salesmen keep their codes reserved, although the list below hides them. Leaving out
  // `row` lets a salesman keep his own code.
  if (company.tables.salesmen.some((other) => other !== row && other.code === values.code))
    throw refuse(`Já existe um vendedor com o código ${values.code}.`);
}

export const salesmanRoutes: Routes = {
  'GET salesmen': ({ company, query }): ListPage<Salesman> => {
    // Callers show the whole list: without a limit it comes complete.
    if (!query.has('limit')) query.set('limit', '1000');
    // The code can be searched for but is not among the fields told.
    return listPage(
      company.tables.salesmen.filter((salesman) => !salesman.is_disabled),
      query,
      { told: ['id', 'salesman_name', 'is_staff'], searched: ['code', 'salesman_name'] },
    );
  },
  'GET salesman-onfiscalnumber-changed': () => nothing,
  'GET salesman-onfiscalcountry-changed': ({ query }) => {
    flag(query, 'is_create');
    return nothing;
  },
  'POST salesman/:id/update_pos_pin': ({ company, params, body }) => {
    // A number in the body becomes text and a missing PIN becomes empty, so the pattern always
    // gets a string.
    const pin = String(body.pos_pin ?? '');
    checkPin(pin);
    // Needed here because `checkPin` lets an empty PIN through.
    if (!pin) throw refuse('Indique o novo PIN.');
    rowOf(company, 'salesmen', params.id).pos_pin = pin;
  },
  ...entityRoutes({
    path: 'salesman',
    rows: ({ company }) => company.tables.salesmen,
    fields: FIELDS,
    // The code is only a proposal: with three salesmen it is 4, and `check` refuses it if somebody
    // has it already. A new salesman may enter all locations that exist at that moment.
    fresh: ({ company }) => ({
      code: String(company.tables.salesmen.length + 1),
      fiscal_country: 1,
      is_staff: false,
      pos_pin: '',
      pos_permission_groups: [2],
      pos_allowed_locations_access: company.locations.map(({ id }) => id),
    }),
    check,
    usedBy: (company, salesman) =>
      company.tables.documents.some((document) => document.salesman === salesman.id)
        ? 'O vendedor já tem vendas e não pode ser apagado.'
        : undefined,
  }),
};
