/*
 * Describes a payment as an activity for the payment application and reads the answer. On the way
 * out, settings and build choose the package, and amounts become cents inside a Base64 text. On
 * the way back, resultOf reduces the extras to two texts, from which endOf judges whether money
 * moved and errorText says what to show.
 */
import { SibsAppPackage, SibsIntentKey, SibsPaymentStatus } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { Activity, ActivityResult } from '../../core/platform/device-shell';

const MAIN_SCREEN = 'pt.sibs.android.mpos.activities.MainActivity';

/** In currency units. */
export interface NetworkPayment {
  amount: number;
  /** Stands on the network's receipt. */
  reference: string;
  gratuity?: number;
}

/** Whose application takes the payment, and as whom. */
interface NetworkSettings {
  /**
   * First half of the key that finds the application's package.
   */
  readonly terminalSibsPaymentsEAT: string;
  readonly terminalSibsPaymentsTestEnvironment: boolean;
  readonly terminalSibsPaymentsLockAmount: boolean;
  readonly terminalSibsPaymentsApiToken: string;
  readonly terminalSibsPaymentsApiTokenID: string;
}

/**
 * 1.005 * 100 is slightly less than 100.5 in floating point and would round to 100. Cutting to
 * four decimals first gives 100.5, and so 101. A missing amount counts as 0.
 */
export const centsOf = (amount = 0): number => Math.round(Number((amount * 100).toFixed(4)));

export function paymentActivity(
  payment: NetworkPayment,
  settings: NetworkSettings,
  isProduction: boolean,
): Activity {
  // Real money takes both a production build and a terminal that is not set to testing.
  const isReal = isProduction && !settings.terminalSibsPaymentsTestEnvironment;
  // "SIBS" gives "SIBS_PROD" or "SIBS_DEV", so the setting has to match the names in the enum.
  const key = `${settings.terminalSibsPaymentsEAT}_${isReal ? 'PROD' : 'DEV'}` as keyof typeof SibsAppPackage;
  const application = SibsAppPackage[key];
  return {
    package: application,
    class: MAIN_SCREEN,
    flags: SibsIntentKey.FLAG_ACTIVITY_SINGLE_TOP,
    extras: {
      [SibsIntentKey.DATA_MPOS]: {
        [SibsIntentKey.PACKAGE_ID]: application,
        [SibsIntentKey.REQUEST_RESPONSE]: true,
        [SibsIntentKey.BYPASS_INSERT_VALUE]: settings.terminalSibsPaymentsLockAmount,
        [SibsIntentKey.API_TOKEN_ID]: settings.terminalSibsPaymentsApiTokenID,
        [SibsIntentKey.API_TOKEN]: settings.terminalSibsPaymentsApiToken,
        [SibsIntentKey.BASE64REFERENCE]: base64(referenceText(payment)),
        [SibsIntentKey.REQUEST_KEY]: SibsIntentKey.ACTIVITY_REQUEST_CODE,
      },
    },
  };
}

/** The application expects "ammount" so. */
const referenceText = ({ amount, reference, gratuity }: NetworkPayment): string =>
  JSON.stringify({
    reference,
    ammount: String(centsOf(amount)),
    gratuityAmount: String(centsOf(gratuity)),
  });

/**
 * btoa throws on characters above 255, such as "€", so the text is turned into UTF-8 bytes first
 * and each byte into one character.
 */
const base64 = (text: string): string => btoa(String.fromCharCode(...new TextEncoder().encode(text)));

/** How the application says that a payment ended; empty texts when it was left without an answer. */
interface NetworkResult {
  status: string;
  error: string;
}

export function resultOf({ extras }: ActivityResult): NetworkResult {
  // A missing key and missing extras both become an empty text, never "undefined".
  const text = (key: string) => String(extras?.[key] ?? '');
  return { status: text(SibsIntentKey.CALLIN_STATUS_KEY), error: text(SibsIntentKey.CALLIN_ERROR_KEY) };
}

const MESSAGES: Partial<Record<string, string>> = {
  [SibsPaymentStatus.DEVICE_ERROR]: 'Erro do Dispositivo',
  [SibsPaymentStatus.DECLINED]: 'Rejeitado',
  [SibsPaymentStatus.COMM_ERROR]: 'Erro de Comunicação',
  [SibsPaymentStatus.USER_CANCELLED]: 'Pagamento Cancelado pelo Utilizador',
  [SibsPaymentStatus.USER_TIMEOUT]: 'Tempo para Pagamento Expirou',
  [SibsPaymentStatus.MISSING_CREDENTIALS]: 'Credenciais Inválidas',
};

/**
 * The error comes from the application and is escaped; the status only selects one of the messages
 * above and is not shown itself.
 */
export const errorText = ({ error, status }: NetworkResult): string =>
  `Erro: ${escapeHtml(error || 'Unknown')}<br>Mensagem: ${MESSAGES[status] ?? 'Erro Desconhecido'}`;

/**
 * Just the ends that rule out a charge. A status left out of this list is reported as unknown, so
 * adding one here tells the cashier that no money moved.
 */
const NOT_CHARGED: readonly string[] = [
  SibsPaymentStatus.DECLINED,
  SibsPaymentStatus.USER_CANCELLED,
  SibsPaymentStatus.USER_TIMEOUT,
  SibsPaymentStatus.MISSING_CREDENTIALS,
];

/** After a broken connection or device, or without an answer, the customer may have paid all the same. */
export function endOf({ status }: NetworkResult): 'paid' | 'not-paid' | 'unknown' {
  if (status === SibsPaymentStatus.SUCCESS) return 'paid';
  return NOT_CHARGED.includes(status) ? 'not-paid' : 'unknown';
}
