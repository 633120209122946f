import type { PaymentMethod, PaymentTerm } from '../../records/payment.model';
import { cardMethod, cashMethod, offeredPaymentMethods } from '../payment-methods.rules';
import { terminalHasTpaPaymentSystem } from './devices.rules';
import { type Facts, setting } from './setting';

/** How customers pay, and on which devices. */
export const rows = {
  // Payment methods
  payment_methods: setting([] as PaymentMethod[], 'paymentMethods'),
  payment_terms: setting([] as PaymentTerm[], 'paymentTerms'),
  config_system__pos_use_tips: setting(false, 'posUseTips'),
  config_system__pos_process_tips_on_finalize: setting(false),
  config_system__use_ask_payment_onclose_docs_only: setting(false, 'useAskPaymentOncloseDocsOnly'),
  config_system__pos_payment_methods: setting([] as number[], 'posPaymentMethodsIds'),
  config_system__pos_auto_payment_method_id: setting(0),
  terminal__pos_allow_quick_finalize: setting(false),
  terminal__pos_allow_quick_finalize_auto_print: setting(false, 'terminalPosAllowQuickFinalizeAutoPrint'),
  terminal__pos_allow_quick_finalize_ask_confirmation: setting(
    false,
    'terminalPosAllowQuickFinalizeAskConfirmation',
  ),
  terminal__pos_customer_display_on_finalize: setting(false, 'terminalPosCustomerDisplayOnFinalize'),

  // Cash machine
  config_system__use_alice_payment_system: setting(false, 'useAlicePaymentSystem'),
  config_system__alice_print_auto: setting(false, 'alicePrintAuto'),
  config_system__alice_allow_async_print: setting(false, 'aliceAllowAsyncPrint'),
  config_system__alice_allow_other_payment_methods: setting(false, 'aliceAllowOtherPaymentMethods'),

  // Payment network
  config_system__use_sibs_payment_system: setting(false, 'useSibsPaymentSystem'),
  terminal__use_sibs_payments: setting(false, 'terminalUseSibsPayments'),
  terminal__sibs_payments_lock_amount: setting(false, 'terminalSibsPaymentsLockAmount'),
  terminal__sibs_payments_auto_payment: setting(false, 'terminalSibsPaymentsAutoPayment'),
  terminal__sibs_payments_allow_cash: setting(false, 'terminalSibsPaymentsAllowCash'),
  terminal__sibs_payments_allow_others: setting(false, 'terminalSibsPaymentsAllowOthers'),
  terminal__sibs_payments_api_token: setting('API_TOKEN', 'terminalSibsPaymentsApiToken', 'never empty'),
  terminal__sibs_payments_api_token_id: setting(
    'API_TOKEN_ID',
    'terminalSibsPaymentsApiTokenID',
    'never empty',
  ),
  terminal__sibs_payments_eat: setting('SIBS', 'terminalSibsPaymentsEAT', 'never empty'),
  terminal__sibs_payments_test_environment: setting(false, 'terminalSibsPaymentsTestEnvironment'),

  // Card terminal
  config_system__use_tpa_payment_system: setting(false, 'useTpaPaymentSystem'),
  config_system__tpa_payment_system_provider: setting('', 'tpaPaymentSystemProvider'),
  terminal__tpa_payment_system_asked_start: setting(false),
  terminal__tpa_print_ticket_on_receipt_printer: setting(true, 'terminalTpaPrintTicket'),
  terminal__tpa_print_merchant_ticket_on_receipt_printer: setting(false, 'terminalTpaPrintMerchantTicket'),
  terminal__tpa_print_contactless_logo_on_receipt_printer: setting(true, 'terminalTpaPrintContactlessLogo'),
};

export const alicePaymentMethodFintechCode = ({ record }: Facts) =>
  record.constants.ALICE_PAYMENT_METHOD_FINTECH_CODE || 'alice';
export const sibsPaymentMethodFintechCode = ({ record }: Facts) =>
  record.constants.TPA_SIBS_PAYMENT_METHOD_FINTECH_CODE || 'tpa_sibs';
export const tpaPaymentMethodFintechCode = ({ record }: Facts) =>
  record.constants.TPA_INGENICO_PAYMENT_METHOD_FINTECH_CODE || 'tpa_ingenico';

/** This device takes payments through the payment network's own application. */
export const isSibsTablet = ({ record, device }: Facts) =>
  !device.isWeb && record.config_system__use_sibs_payment_system && record.terminal__use_sibs_payments;

export const posPaymentMethodSibsId = (facts: Facts) =>
  cardMethod(facts.record.payment_methods, sibsPaymentMethodFintechCode(facts))?.id ?? null;
export const posPaymentMethodTpaId = (facts: Facts) =>
  cardMethod(facts.record.payment_methods, tpaPaymentMethodFintechCode(facts))?.id ?? null;
export const posPaymentMethodCashId = (facts: Facts) =>
  cashMethod(posPaymentMethods(facts), alicePaymentMethodFintechCode(facts))?.id ?? null;

/** The methods that this till offers. */
export function posPaymentMethods(facts: Facts): PaymentMethod[] {
  const { record } = facts;
  return offeredPaymentMethods({
    methods: record.payment_methods,
    chosenIds: record.config_system__pos_payment_methods,
    fintechCodes: {
      alice: alicePaymentMethodFintechCode(facts),
      sibs: sibsPaymentMethodFintechCode(facts),
      tpa: tpaPaymentMethodFintechCode(facts),
    },
    useSibs: record.config_system__use_sibs_payment_system,
    isSibsTablet: isSibsTablet(facts),
    hasCardTerminal: terminalHasTpaPaymentSystem(facts),
    sibsAllowsCash: record.terminal__sibs_payments_allow_cash,
    sibsAllowsOthers: record.terminal__sibs_payments_allow_others,
  });
}

/** The method that a sale is finalised with when nobody chooses one. */
export function posAutoPaymentMethodId(facts: Facts): number | null {
  if (!isSibsTablet(facts)) return facts.record.config_system__pos_auto_payment_method_id || null;
  return facts.record.terminal__sibs_payments_auto_payment ? posPaymentMethodSibsId(facts) : null;
}

export const terminalPosAllowQuickFinalize = (facts: Facts) =>
  facts.record.terminal__pos_allow_quick_finalize && Boolean(posPaymentMethodCashId(facts));
