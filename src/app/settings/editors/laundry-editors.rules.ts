/*
 * Describes the forms that change how a laundry works: hangers, payment on reception, work sheets
 * and delivery dates. Nothing in them depends on the session, so they are a plain object, where
 * the layout or payment editors come from a function of the settings. SettingsStoresService finds
 * an entry by its key, gives each field the value that the user record holds under the field's id,
 * and opens the form.
 */
import { choices, number, type SettingEditors, text, tick } from './setting-editor';

/**
 * The wait puts "Carregar" before it, so the operator reads "Carregar Parâmetros de Lavandaria".
 * An entry without a `word` would show its own title there.
 */
const LAUNDRY = 'Parâmetros de Lavandaria';

/**
 * Keys and field ids can't be swapped: `num-delivery-days` finds the editor, while
 * `num_delivery_days` is read from the record and sent. `satisfies` checks the entries and still
 * keeps their exact keys in the type. The hanger choice holds real booleans, so `false` stands for
 * an answer there, not for a missing one.
 */
export const LAUNDRY_EDITORS = {
  'use-laundry-options': {
    title: 'Activar o uso das Opções de Lavandaria',
    word: LAUNDRY,
    help: 'Activar esta opção disponibiliza todas as opções de Lavandaria.',
    fields: [tick('use_laundry_options', 'Usar Opções para Lavandarias')],
  },
  'hanger-description': {
    title: 'Alterar Designação do Cabide',
    word: 'Designação do Cabide',
    help: 'Esta opção permite atribuir uma designação diferente aos Cabides.',
    fields: [text('hanger_description', 'Designação do Cabide')],
  },
  'ask-laundry-hanger-in-details': {
    title: 'Pedir Número de Cabide',
    word: LAUNDRY,
    help: 'Activar esta opção disponibiliza todas as opções de Lavandaria.',
    fields: [
      choices('ask_laundry_hanger_in_details', {
        required: true,
        options: [
          { value: false, text: 'No Início do Documento' },
          { value: true, text: 'Linha a Linha' },
        ],
      }),
    ],
  },
  'use-automatic-hanger-numeration': {
    title: 'Usa Numerador de Cabide Automático',
    word: LAUNDRY,
    help: 'Activar esta opção faz com que o Número do Cabide seja gerado automaticamente ao criar um novo Documento.',
    fields: [tick('use_automatic_hanger_numeration', 'Usa Numerador de Cabide Automático')],
  },
  'use-ask-payment-onclose-docs-only': {
    title: 'Obriga Pagamento na Recepção da Roupa',
    word: LAUNDRY,
    help: 'Activar esta opção faz com que apenas possa emitir Documentos de pagamento imediato (ex: Factura-Recibo).',
    fields: [tick('use_ask_payment_onclose_docs_only', 'Obriga Pagamento na Recepção da Roupa')],
  },
  'use-work-sheet-for-laundry': {
    title: 'Usa Folhas de Obra',
    word: LAUNDRY,
    help: 'Activar esta opção possibilita a utilização de Folhas de Obra em contexto de Lavandaria.',
    fields: [tick('use_work_sheet_for_laundry', 'Usa Folhas de Obra')],
  },
  'max-delivery-days': {
    title: 'Número de Dias limite para Entrega',
    word: LAUNDRY,
    help: 'Este valor estabelece o limite máximo de dias para efectuar a entrega.',
    fields: [choices('max_delivery_days', { label: 'Número de Dias limite para Entrega' })],
  },
  'num-delivery-days': {
    title: 'Dias de Entrega por Defeito',
    word: LAUNDRY,
    help: 'Defina o número de dias sugerido para efectuar a entrega.',
    fields: [number('num_delivery_days', 'Dias de Entrega por Defeito')],
  },
  'exclude-saturday': {
    title: 'Excluir Sábados',
    word: LAUNDRY,
    help: 'Quando activa, esta opção faz com que os Sábados não sejam considerados no cálculo do dia de Entrega.',
    fields: [tick('exclude_saturday', 'Excluir Sábados')],
  },
  'exclude-sunday': {
    title: 'Excluir Domingos',
    word: LAUNDRY,
    help: 'Quando activa, esta opção faz com que os Domingos não sejam considerados no cálculo do dia de Entrega.',
    fields: [tick('exclude_sunday', 'Excluir Domingos')],
  },
} satisfies SettingEditors;
