/*
 * Builds the forms for the company's identity, from its names to its address, as plain data keyed
 * by settings row. No current setting is needed to build them, so the function takes no argument
 * and still fits the table in `EDITORS`. `satisfies` checks the shape yet keeps the literal keys,
 * from which `EditorId` is derived.
 */
import { date, type SettingEditors, text } from './setting-editor';

/**
 * Shared as `word` by all these forms, so a change here shows in each of them.
 */
const COMPANY = 'Dados da Empresa';

/** Who the company is, as its documents say. */
export const companyEditors = () =>
  ({
    'company-name': { title: 'Nome da Empresa', word: COMPANY, fields: [text('company_name')] },
    'commercial-name': { title: 'Designação Comercial', word: COMPANY, fields: [text('commercial_name')] },
    conservatory: {
      title: 'Conservatória do Registo Comercial (ou Localidade Fiscal)',
      word: COMPANY,
      fields: [text('conservatory', 'Conservatória')],
    },
    'social-capital': { title: 'Capital Social', word: COMPANY, fields: [text('social_capital')] },
    registration: {
      title: 'Dados do Registo Comercial',
      word: COMPANY,
      fields: [text('registration_number', 'Nº de Registo'), date('registration_date', 'Data de Registo')],
    },
    street: {
      title: 'Morada',
      word: COMPANY,
      fields: [text('street1', 'Linha #1'), text('street2', 'Linha #2')],
    },
    'zip-code': { title: 'Código Postal', word: COMPANY, fields: [text('zip_code')] },
    'zip-locale': { title: 'Localidade', word: COMPANY, fields: [text('zip_locale')] },
    city: { title: 'Cidade', word: COMPANY, fields: [text('city')] },
  }) satisfies SettingEditors;
