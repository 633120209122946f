/*
 * Holds the payment settings and works out which methods this till offers and which one it picks
 * by itself. The fintech codes come first: they identify the special methods in the stored list.
 * posPaymentMethods passes them, with the device and terminal flags, to the shared payment method
 * rules, and the cash id and quick finalising depend on the list that comes back. Nothing is
 * cached, so each call reflects the current facts.
 */
import type { PaymentMethod, PaymentTerm } from '../../records/payment.model';
import { cardMethod, cashMethod, offeredPaymentMethods } from '../payment-methods.rules';
import { terminalHasTpaPaymentSystem } from './devices.rules';
import { type Facts, setting } from './setting';

/** How customers pay, and on which devices. */
export const rows = {
  // Payment methods
  paymentMethods: setting('payment_methods', [] as PaymentMethod[]),
  paymentTerms: setting('payment_terms', [] as PaymentTerm[]),
  posUseTips: setting('config_system__pos_use_tips', false),
  useAskPaymentOncloseDocsOnly: setting('config_system__use_ask_payment_onclose_docs_only', false),
  posPaymentMethodsIds: setting('config_system__pos_payment_methods', [] as number[]),
  terminalPosAllowQuickFinalizeAutoPrint: setting('terminal__pos_allow_quick_finalize_auto_print', false),
  terminalPosAllowQuickFinalizeAskConfirmation: setting(
    'terminal__pos_allow_quick_finalize_ask_confirmation',
    false,
  ),
  terminalPosCustomerDisplayOnFinalize: setting('terminal__pos_customer_display_on_finalize', false),

  // Cash machine
  useAlicePaymentSystem: setting('config_system__use_alice_payment_system', false),
  alicePrintAuto: setting('config_system__alice_print_auto', false),
  aliceAllowAsyncPrint: setting('config_system__alice_allow_async_print', false),
  aliceAllowOtherPaymentMethods: setting('config_system__alice_allow_other_payment_methods', false),

  // Payment network
  useSibsPaymentSystem: setting('config_system__use_sibs_payment_system', false),
  terminalUseSibsPayments: setting('terminal__use_sibs_payments', false),
  terminalSibsPaymentsLockAmount: setting('terminal__sibs_payments_lock_amount', false),
  terminalSibsPaymentsAutoPayment: setting('terminal__sibs_payments_auto_payment', false),
  terminalSibsPaymentsAllowCash: setting('terminal__sibs_payments_allow_cash', false),
  terminalSibsPaymentsAllowOthers: setting('terminal__sibs_payments_allow_others', false),
  terminalSibsPaymentsApiToken: setting('terminal__sibs_payments_api_token', 'API_TOKEN', 'never empty'),
  terminalSibsPaymentsApiTokenID: setting(
    'terminal__sibs_payments_api_token_id',
    'API_TOKEN_ID',
    'never empty',
  ),
  terminalSibsPaymentsEAT: setting('terminal__sibs_payments_eat', 'SIBS', 'never empty'),
  terminalSibsPaymentsTestEnvironment: setting('terminal__sibs_payments_test_environment', false),

  // Card terminal
  useTpaPaymentSystem: setting('config_system__use_tpa_payment_system', false),
  tpaPaymentSystemProvider: setting('config_system__tpa_payment_system_provider', ''),
  terminalTpaPrintTicket: setting('terminal__tpa_print_ticket_on_receipt_printer', true),
  terminalTpaPrintMerchantTicket: setting('terminal__tpa_print_merchant_ticket_on_receipt_printer', false),
  terminalTpaPrintContactlessLogo: setting('terminal__tpa_print_contactless_logo_on_receipt_printer', true),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  config_system__pos_process_tips_on_finalize: false,
  config_system__pos_auto_payment_method_id: 0,
  terminal__pos_allow_quick_finalize: false,
  terminal__tpa_payment_system_asked_start: false,
};

/**
 * The constant from the cloud service wins; a missing or empty one falls back to 'alice'. The cash
 * lookup and the list of offered methods both use this, so they agree on the code.
 */
export const alicePaymentMethodFintechCode = ({ record }: Facts) =>
  record.constants.ALICE_PAYMENT_METHOD_FINTECH_CODE || 'alice';
/**
 * Feeds both the id lookup and the offered list, which must look for the same code.
 */
export const sibsPaymentMethodFintechCode = ({ record }: Facts) =>
  record.constants.TPA_SIBS_PAYMENT_METHOD_FINTECH_CODE || 'tpa_sibs';
/**
 * Falls back in the same way, here to 'tpa_sibs''s counterpart for the card terminal.
 */
export const tpaPaymentMethodFintechCode = ({ record }: Facts) =>
  record.constants.TPA_INGENICO_PAYMENT_METHOD_FINTECH_CODE || 'tpa_ingenico';

/** This device takes payments through the payment network's own application. */
export const isSibsTablet = ({ record, device }: Facts) =>
  !device.isWeb && record.config_system__use_sibs_payment_system && record.terminal__use_sibs_payments;

/**
 * Searches all stored methods and not just the offered ones, so an id here doesn't prove that the
 * till offers the method. No match gives null.
 */
export const posPaymentMethodSibsId = (facts: Facts) =>
  cardMethod(facts.record.payment_methods, sibsPaymentMethodFintechCode(facts))?.id ?? null;
/**
 * Also searches the full stored list, with the card terminal's code.
 */
export const posPaymentMethodTpaId = (facts: Facts) =>
  cardMethod(facts.record.payment_methods, tpaPaymentMethodFintechCode(facts))?.id ?? null;
/**
 * Searches the offered methods, unlike the two lookups above: where the till withholds cash, this
 * is null even if a cash method is stored.
 */
export const posPaymentMethodCashId = (facts: Facts) =>
  cashMethod(posPaymentMethods(facts), alicePaymentMethodFintechCode(facts))?.id ?? null;

/** The methods that this till offers. */
export function posPaymentMethods(facts: Facts): PaymentMethod[] {
  // Kept whole as well as unpacked, because the code and device rules below take all the facts.
  const { record } = facts;
  // useSibs and isSibsTablet are separate on purpose: the installation may use the payment network
  // while this device, being a browser or lacking the terminal's own flag, doesn't take such
  // payments.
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
  // Away from a payment network tablet the configured id counts: 12 gives 12, and 0 becomes null
  // for "none". It isn't compared with the offered methods here.
  if (!isSibsTablet(facts)) return facts.record.config_system__pos_auto_payment_method_id || null;
  // On such a tablet the configured id is ignored. Null means either that automatic payment is off
  // or that no stored method matches the network's code.
  return facts.record.terminal__sibs_payments_auto_payment ? posPaymentMethodSibsId(facts) : null;
}

/**
 * The flag alone isn't enough: the till must also offer a cash method. With the flag on, cash id 3
 * gives true and null gives false, so taking cash off the offered list also ends quick finalising.
 */
export const terminalPosAllowQuickFinalize = (facts: Facts) =>
  facts.record.terminal__pos_allow_quick_finalize && Boolean(posPaymentMethodCashId(facts));
