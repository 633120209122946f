/*
 * Declares the record keys behind the till's session, its working day and the day report, and
 * derives three settings from them. `rows` and `unnamed` hold only keys and initial values, which
 * `subjects.rules.ts` spreads into the tables of all subjects. The functions get the `Facts` on
 * each call and keep nothing themselves. Two of them also need another subject's rule: the
 * company's clock for the expiry, table billing for `dayPrintRestStats`.
 */
import { isTillSessionExpired } from '../till-session.rules';
import { companyNow } from './company.rules';
import { isPosBillingSystemTables } from './orders.rules';
import { type Facts, setting } from './setting';

/** The till's session, its working day and how it is closed. */
export const rows = {
  // Session
  appSessionId: setting('app_session_id', 0),
  tillDescription: setting('app_session__till_description', ''),
  appSessionSessionDate: setting('app_session__session_date', ''),
  appSessionFullName: setting('app_session__full_name', ''),
  appSessionUserId: setting('app_session__user_id', 0),
  configAppAskSessionTillOpenValue: setting('config_system__app_ask_session_till_open_value', false),

  // Working day and closing
  posCanCloseTillsWithPendingSales: setting('config_system__pos_can_close_tills_with_pending_sales', true),
  posCanCloseTillsWithPendingSalesIgnoreStaff: setting(
    'config_system__pos_can_close_tills_with_pending_sales_ignore_staff',
    true,
  ),
  workdayChangeTime: setting('config_system__workday_change_time', ''),
  posRestPeriodChangeTime: setting('config_system__pos_rest_period_change_time', ''),

  // Contents of the day report
  dayPrintTotalsUser: setting('config_system__day_print_totals_user', false),
  dayPrintTotalsTerminal: setting('config_system__day_print_totals_terminal', false),
  dayPrintTotalsSalesmen: setting('config_system__day_print_totals_salesmen', false),
  dayPrintTotalsUserDiscounts: setting('config_system__day_print_totals_user_discounts', false),
  dayPrintTotalsFamily: setting('config_system__day_print_totals_family', false),
  dayPrintTotalsSubFamily: setting('config_system__day_print_totals_sub_family', false),
  dayPrintTotalsProduct: setting('config_system__day_print_totals_product', false),
  dayPrintTotalsDocument: setting('config_system__day_print_totals_document', false),
  dayPrintTotalsTaxes: setting('config_system__day_print_totals_taxes', false),
  dayPrintAnnulledDocHeaders: setting('config_system__day_print_annulled_doc_headers', false),
  dayPrintTotalsPaymentMethod: setting('config_system__day_print_totals_payment_method', false),
  dayPrintTotalsNumDocuments: setting('config_system__day_print_totals_num_documents', false),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  app_session: '',
  app_session__description: '',
  app_session__username: '',
  app_session__session_id: 0,
  app_session__working_capital: 0,
  app_ask_session_till_open_value: false,
  config_system__day_print_rest_stats: false,
};

/**
 * Day and hour both start as "", which counts as expired, so no session is valid before the record
 * brings them. With "2024-05-10" and "06:00:00" the session holds until the company's clock shows
 * "2024-05-11 06:00:00".
 */
export const appSessionIsExpired = (facts: Facts) =>
  isTillSessionExpired({
    date: facts.record.app_session__session_date,
    changeTime: facts.record.config_system__workday_change_time,
    now: companyNow(facts),
  });

/**
 * Needs both keys, with and without the `config_system__` prefix. Each starts as false, so a
 * record that sets only one of them still gives false.
 */
export const appAskSessionTillOpenValue = ({ record }: Facts) =>
  record.config_system__app_ask_session_till_open_value && record.app_ask_session_till_open_value;

/**
 * The key alone is not enough: without table billing the answer is false even when it is set.
 */
export const dayPrintRestStats = (facts: Facts) =>
  isPosBillingSystemTables(facts) && facts.record.config_system__day_print_rest_stats;
