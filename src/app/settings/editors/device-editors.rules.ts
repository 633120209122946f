/*
 * Describes the forms for the Bluetooth printer, the ALICE receipt printer and SIBS payments as
 * data keyed by settings row. The field helpers take the setting's key first, then a label, then
 * extras; nothing is read from a device or saved here. Two choices take their current value from
 * the `settings` argument, so the function has to be called again to see a later change. The
 * literal keys survive through `satisfies` and become part of `EditorId`.
 */
import { SibsEat } from '../../core/enums';
import {
  choice,
  type EditorContext,
  number,
  secret,
  type SettingEditors,
  text,
  tick,
} from './setting-editor';

/**
 * Title of every SIBS form, which are told apart by their help and fields; none of them sets a
 * `word`.
 */
const SMART_POS = 'Configurações SmartPOS';
/**
 * Serves as `section` for both Bluetooth forms, but as `word` for the first only, since the second
 * names its Bluetooth mode there.
 */
const BLUETOOTH = 'Impressora Bluetooth';

/** The printers and payment devices that this terminal alone uses. */
export function deviceEditors(settings: EditorContext) {
  // Both `alice_printer` and `sibs_payments_eat` are given their value explicitly, from settings
  // whose names differ from the field keys. For the latter, each `SibsEat` entry turns into an
  // option with the enum's key as `value` and the enum's value as visible text: an entry `A: 'B'`
  // would be offered as "B" and chosen as "A". Where a label is `undefined`, it only holds the
  // place so that the extras stay the third argument. The API token uses `secret`, unlike its id,
  // which is a plain `text`.
  return {
    'edit-mobile-printer': {
      title: 'Indique a Impressora Bluetooth:',
      word: BLUETOOTH,
      section: BLUETOOTH,
      help: 'Esta impressora irá ser usada para todas as impressões em talão de documentos, caixas, relatórios...',
      fields: [
        text('mobile_printer_name', 'Impressora'),
        text('mobile_printer_address', 'Endereço'),
        choice('mobile_printer_model', 'Modelo', { required: true }),
        choice('mobile_printer_font', 'Fonte'),
        choice('mobile_printer_columns', 'Colunas'),
        number('mobile_printer_timeout_to_disconnect', 'Timeout para Desconectar (ms)'),
        number('mobile_printer_timeout_between_actions', 'Timeout entre Acções (ms)'),
        tick('mobile_printer_copy_by_copy', 'Imprimir Linha de Teste ao Finalizar'),
      ],
    },
    'edit-mobile-printer-use-ble': {
      title: 'Seleccione o Modo Bluetooth:',
      word: 'Modo de Bluetooth da Impressora',
      section: BLUETOOTH,
      help: 'Indique se deseja conectar à impressora através do modo clássico ou ble (low energy).',
      fields: [
        tick('mobile_printer_use_ble', 'Usa Bluetooth LE'),
        text('mobile_printer_ble_service', 'Serviço - Bluetooth LE'),
        text('mobile_printer_ble_feature', 'Característica - Bluetooth LE'),
      ],
    },
    'use-alice-printer': {
      title: 'Impressora de Talões para pagamentos ALICE',
      word: 'Parâmetros ALICE',
      help: 'Estas opções permitem-lhe definir uma Impressora de Talões, diferente da usada por defeito pelo seu Terminal, para imprimir o Talão sempre que um pagamento ALICE for concluído com sucesso.',
      fields: [
        tick('use_alice_printer', 'Usa Impressora de Talões específica'),
        choice('alice_printer', 'Impressora de Talões ALICE', {
          empty: 'Nenhum',
          value: settings.terminalAlicePrinterId,
        }),
        text('alice_printer_address', 'Endereço da Impressora de Talões ALICE'),
      ],
    },
    'use-sibs-payments': {
      title: SMART_POS,
      fields: [
        tick('use_sibs_payments', 'Usa dispositivo SmartPOS'),
        choice('sibs_payments_eat', undefined, {
          value: settings.terminalSibsPaymentsEAT,
          options: Object.entries(SibsEat).map(([value, name]) => ({ value, text: name })),
        }),
        text('sibs_payments_api_token_id', undefined, { placeholder: 'API_TOKEN_ID' }),
        secret('sibs_payments_api_token', undefined, { placeholder: 'API_TOKEN' }),
        tick('sibs_payments_test_environment'),
      ],
    },
    'sibs-payments-lock-amount': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que o valor do pagamento definido automaticamente não possa ser alterado.',
      fields: [tick('sibs_payments_lock_amount')],
    },
    'sibs-payments-auto-payment': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que na finalização o pagamento SIBS inicie automaticamente.',
      fields: [tick('sibs_payments_auto_payment')],
    },
    'sibs-payments-allow-cash': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que na finalização seja possível pagar em dinheiro.',
      fields: [tick('sibs_payments_allow_cash')],
    },
    'sibs-payments-allow-others': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que na finalização seja possível pagar com os outros métodos de pagamento disponíveis, definidos em:<br><b>Empresa → Métodos de Pagamento em POS</b>',
      fields: [tick('sibs_payments_allow_others')],
    },
  } satisfies SettingEditors;
}
