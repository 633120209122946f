/*
 * Builds the forms for payment methods, payment terminals, printing after a charge, and tips. Two
 * of them pair a switch with a choice that depends on it: the choice starts out of use, and a
 * change of the switch makes the form ask the cloud service, since `watchedFields` lists both
 * switches under `config`. The settings decide the starting state of the provider and the
 * automatic method.
 */
import { choice, type EditorContext, deadWithout, type SettingEditors, tick } from './setting-editor';

/** How the company is paid. */
export function paymentEditors(settings: EditorContext) {
  // The provider can be seen but not used while `useTpaPaymentSystem` is off; when it is on,
  // `deadWithout` adds nothing. For tips, the explicit null keeps the record's value out of the
  // form, as `filled` lets the field's own value win. Changing anything in `use-tpa-system`
  // restarts the till, because `startsAnew` lists that key.
  return {
    'pos-payment-methods': {
      title: 'Métodos de Pagamento POS',
      section: 'Seleccione os métodos de pagamento em POS:',
      help: 'Indica quais os métodos de pagamento disponíveis em ponto de venda.',
      fields: [choice('pos_payment_methods', undefined, { multiple: true, empty: 'Nenhum' })],
    },
    'pos-auto-payment-method': {
      title: 'Método de Pagamento Automático',
      section: 'Seleccione o método de pagamento automático em POS:',
      help: 'Indica qual o método de pagamento a aplicar automaticamente em pos. Apenas se aplicam os métodos disponíveis para POS',
      fields: [
        choice('pos_auto_payment_method', undefined, {
          empty: 'Nenhum',
          value: settings.posAutoPaymentMethodId,
        }),
      ],
    },
    'use-tpa-system': {
      title: 'Configurações de Terminais de Pagamento',
      fields: [
        tick('use_sibs_payment_system'),
        tick('use_tpa_payment_system'),
        choice('tpa_payment_system_provider', undefined, deadWithout(settings.useTpaPaymentSystem)),
      ],
    },
    'alice-print-auto': {
      title: 'Iniciar impressão imediatamente após cobrança.',
      word: 'Parâmetros ALICE',
      help: 'Activar para que a impressão do documento seja iniciada automaticamente após cobrança bem sucedida no Sistema de Pagamentos ALICE',
      fields: [tick('alice_print_auto', 'Iniciar impressão imediatamente após cobrança')],
    },
    'pos-use-tips': {
      title: 'Activar o uso da gestão de gorjetas',
      word: 'Usa Gestão de Gorjetas',
      help: 'Ao activar esta opção passará a ser possível, aquando da finalização, lançar um valor referente a uma gorjeta do cliente.',
      fields: [
        tick('pos_use_tips', 'Usa Gestão de Gorjetas'),
        // The cloud service shows and sets it once tips are in use.
        choice('pos_process_tips_on_finalize', 'Processar Gorjetas', {
          hidden: true,
          disabled: true,
          value: null,
          emptyValue: false,
          options: [
            { value: true, text: 'Na Finalização dos Documentos' },
            { value: false, text: 'No Fecho de Dia' },
          ],
        }),
      ],
    },
  } satisfies SettingEditors;
}
