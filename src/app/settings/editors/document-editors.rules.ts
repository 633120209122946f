/*
 * Describes, as data keyed by settings row, the forms that decide which totals are printed on
 * closing tickets and which e-mail addresses are kept for the SAF-T file. Nearly everything is
 * fixed; `settings` is consulted for a single tick, the restaurant statistics. `EDITORS` spreads
 * the result among the forms of the `config` store, so a row name used here must not occur in
 * another group of that store.
 */
import { type EditorContext, type SettingEditors, text, tick, time } from './setting-editor';

/**
 * Common `word` of the three general totals forms; the restaurant totals use their own.
 */
const TICKETS = 'Configurações de Impressão de Talões';

/** What the tickets of a closed till or day tell, and who gets the tax file. */
export function documentEditors(settings: EditorContext) {
  // The restaurant statistics depend on `isPosBillingSystemTables`. When it is false, the spread
  // adds `value: false`, so the tick is handed an explicit off whatever is stored. When it is
  // true, the spread adds nothing and the field is left without an override. The hour at which
  // lunch turns into dinner is offered in both cases. `accountant-email` has no title, only a
  // `word`.
  return {
    'pos-totals-by-user': {
      title: 'Impressão de Totais por Utilizador',
      word: TICKETS,
      help: 'Opções de impressão por utilizador, terminal, vendedor e totais de descontos.',
      fields: [
        tick('day_print_totals_user', 'Imprimir Totais por Utilizador'),
        tick('day_print_totals_terminal', 'Imprimir Totais por Terminal'),
        tick('day_print_totals_salesmen', 'Imprimir Totais por Vendedor'),
        tick('day_print_totals_user_discounts', 'Imprimir Totais Desconto por Utilizador'),
      ],
    },
    'pos-totals-by-family-product': {
      title: 'Totais por Família e Produto',
      word: TICKETS,
      help: 'Opções de impressão de totais por família, sub-família e produtos.',
      fields: [
        tick('day_print_totals_family', 'Imprimir Totais por Família'),
        tick('day_print_totals_sub_family', 'Imprimir Totais por Sub-família'),
        tick('day_print_totals_product', 'Imprimir Totais por Produto'),
      ],
    },
    'pos-totals-by-document': {
      title: 'Totais por Documento',
      word: TICKETS,
      help: 'Opções de impressão de totais por documento, taxas, método de pagamento e documentos anulados.',
      fields: [
        tick('day_print_totals_document', 'Imprimir Totais por Documento'),
        tick('day_print_totals_taxes', 'Imprimir Totais por Imposto'),
        tick('day_print_annulled_doc_headers', 'Imprimir Totais Documentos Anulados'),
        tick('day_print_totals_payment_method', 'Imprimir Totais por Forma Pagamento'),
        tick('day_print_totals_num_documents', 'Imprimir Nº de Documentos'),
      ],
    },
    'pos-totals-rest': {
      title: 'Totais de Restauração',
      word: 'Configurações de Restauração',
      help: 'Opções de impressão de estatísticas de restauração no talão de fecho de caixa/dia.',
      fields: [
        tick('day_print_rest_stats', 'Imprimir Estatísticas de Restauração', {
          ...(!settings.isPosBillingSystemTables && { value: false }),
        }),
        time('pos_rest_period_change_time', 'Hora de Mudança Almoço/Jantar'),
      ],
    },
    'saft-email': {
      title: 'Endereço e-mail primário para envio do ficheiro SAF-T',
      word: 'Parâmetros SAF-T(PT)',
      fields: [text('saft_email')],
    },
    'accountant-email': { word: 'Parâmetros SAF-T(PT)', fields: [text('accountant_email')] },
  } satisfies SettingEditors;
}
