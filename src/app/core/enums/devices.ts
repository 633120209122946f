/**
 * Holds the codes for attached devices and the vocabulary of the payment terminals: actions,
 * states, acquirers, app packages and intent keys. The numeric kinds travel in hardware requests
 * as `type` or `pos_device_type`, so a changed number changes what the cloud service is asked for.
 * The acquirer keys and the package names depend on each other by spelling.
 */
export enum PosDeviceType {
  pos_printer = 3001,
  customer_display = 3002,
  cash_drawer = 3003,
  barcode_scanner = 3004,
  weight_scale = 3005,
  magnetic_reader = 3006,
  biometric_reader = 3007,
  tpa = 3008,
}

export enum TpaProvider {
  ingenico = 'ingenico',
}

export enum TpaAction {
  STATUS = 'status',
  START_PERIOD = 'start_period',
  END_PERIOD = 'end_period',
  TPA_TOTALS = 'tpa_totals',
  OPEN_MAIN_MENU = 'open_main_menu',
  OPEN_MAINTENANCE_MENU = 'open_maintenance_menu',
  OPEN_SUPERVISOR_MENU = 'open_supervisor_menu',
  COMMUNICATION_TEST = 'communication_test',
  PURCHASE = 'purchase',
  CANCEL_PURCHASE = 'cancel_purchase',
  TICKETS = 'tickets',
  REFUND = 'refund',
  REPEAT_LAST_RECEIPT = 'repeat_last_receipt',
  INQUIRY_LAST_TRANSACTION = 'inquiry_last_transaction',
  INQUIRY_LAST_POS = 'inquiry_last_pos',
  SOFTWARE_UPDATE = 'software_update',
}

/**
 * `POS_ID_MISSING` is 0 and therefore falsy: a plain truth test cannot tell it from a state that
 * was never set.
 */
export enum TpaPosState {
  POS_ID_MISSING = 0,
  CLOSED = 1,
  OPEN = 2,
}

/** The setting stores the key; the value is only shown. */
export enum SibsEat {
  SIBS = 'SIBSPagamentos',
  MBCP = 'Millenium BCP',
  BST = 'Santander',
  CGD = 'CGD - Caixa Geral de Depósitos',
  MONTEPIO = 'Banco Montepio',
  REDUNICRE = 'Redunicre',
  NB = 'Novo Banco',
  SIBSPAGAMENTOSPL = 'PayTel',
}

/** Looked up by acquirer key and environment: `BST_PROD`. */
export enum SibsAppPackage {
  /**
   * Each key of `SibsEat` needs a `_DEV` and a `_PROD` entry here, or the lookup gives undefined.
   * The package names follow no common pattern, as `MBCP_PROD` and `BST_PROD` show, so they cannot
   * be built from the key.
   */
  SIBS_DEV = 'pt.sibs.android.mpos.sibsPagamentosQly.NexGo',
  SIBS_PROD = 'pt.sibs.android.mpos.sibsPagamentosPrd.NexGo',
  MBCP_DEV = 'pt.sibs.android.mpos.bcpqly.NexGo',
  MBCP_PROD = 'pt.sibs.android.mpos.NexGo',
  BST_DEV = 'pt.sibs.android.mpos.bstqly.NexGo',
  BST_PROD = 'pt.sibs.android.mposBST.NexGo',
  CGD_DEV = 'pt.sibs.android.mpos.cgdqly.NexGo',
  CGD_PROD = 'pt.sibs.android.mposCGD.NexGo',
  MONTEPIO_DEV = 'pt.sibs.android.mpos.montepioQLY.NexGo',
  MONTEPIO_PROD = 'pt.sibs.android.mpos.montepioPRD.NexGo',
  REDUNICRE_DEV = 'pt.sibs.android.mpos.redunicreQLY.NexGo',
  REDUNICRE_PROD = 'pt.sibs.android.mpos.redunicrePRD.NexGo',
  NB_DEV = 'pt.sibs.android.mpos.nbqly.NexGo',
  NB_PROD = 'pt.sibs.android.mpos.nb.NexGo',
  SIBSPAGAMENTOSPL_DEV = 'pt.sibs.android.mpos.sibsPagamentosPLQLY.NexGo',
  SIBSPAGAMENTOSPL_PROD = 'pt.sibs.android.mpos.sibsPagamentosPLPRD.NexGo',
}

/**
 * Several names differ from their values, such as `BYPASS_INSERT_VALUE` for `lockAmountValue`; the
 * value is what counts outside this code. `as const` keeps every value a literal, which the type
 * below relies on.
 */
export const SibsIntentKey = {
  SIBS: 'SIBS',
  PAYTEL: 'PAYTEL',
  MOOVE: 'MOOVE',
  BST: 'BST',
  UNICRE: 'UNICRE',
  DATA_MPOS: 'DATA_MPOS',
  PACKAGE_ID: 'PACKAGE_ID',
  BASE64REFERENCE: 'BASE64REFERENCE',
  REQUEST_RESPONSE: 'RETURN_VALUE_BOOLEAN',
  REQUEST_KEY: 'REQUEST_KEY',
  BYPASS_INSERT_VALUE: 'lockAmountValue',
  EDITABLE_REFERENCE: 'EDITABLE_REFERENCE',
  CALL_IN_APP_FECHO: 'performAutomaticClose',
  API_TOKEN: 'API_TOKEN',
  API_TOKEN_ID: 'API_TOKEN_ID',
  CALLIN_ERROR_KEY: 'CALL_IN_ERROR',
  CALLIN_STATUS_KEY: 'CALL_IN_STATUS',
  CALLIN_AMOUNT_KEY: 'CALL_IN_AMOUNT',
  CALLIN_DATE_KEY: 'CALL_IN_DATE',
  CALLIN_REF: 'CALL_IN_REF',
  CALLIN_PAYMENT_RESPONSE: 'CALLIN_PAYMENT_RESPONSE',
  CALLIN_REFRESH_TOKEN_EXP_DATE: 'CALLIN_REFRESH_TOKEN_EXP_DATE',
  CALLIN_GRATUITY_VALUE: 'CALLIN_GRATUITY_VALUE',
  CALLIN_MBWAY_CLIENT_DATA: 'CALLIN_MBWAY_CLIENT_DATA',
  ACTIVITY_REQUEST_CODE: 100,
  FLAG_ACTIVITY_SINGLE_TOP: 536870912,
  RESPONSE_TO_CORE: 'RESPONSE_TO_CORE',
  TO_CORE: 'TO_CORE',
} as const;
/**
 * The union of all the values, under the same name as the object. It includes the numbers 100 and
 * 536870912, so it cannot be used where a string is required.
 */
export type SibsIntentKey = (typeof SibsIntentKey)[keyof typeof SibsIntentKey];

/**
 * The comparison is exact, capitals included: `Success` matches and `success` does not.
 */
export enum SibsPaymentStatus {
  DEVICE_ERROR = 'DeviceError',
  SUCCESS = 'Success',
  DECLINED = 'Declined',
  COMM_ERROR = 'CommError',
  USER_CANCELLED = 'UserCancelled',
  USER_TIMEOUT = 'UserTimeout',
  MISSING_CREDENTIALS = 'MissingCredentials',
}
