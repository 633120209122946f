import { isTillSessionExpired } from '../till-session.rules';
import { companyNow } from './company.rules';
import { isPosBillingSystemTables } from './orders.rules';
import { type Facts, setting } from './setting';

/** The till's session, its working day and how it is closed. */
export const rows = {
  // Session
  app_session_id: setting(0, 'appSessionId'),
  app_session: setting(''),
  app_session__description: setting(''),
  app_session__till_description: setting('', 'tillDescription'),
  app_session__session_date: setting('', 'appSessionSessionDate'),
  app_session__username: setting(''),
  app_session__full_name: setting('', 'appSessionFullName'),
  app_session__session_id: setting(0),
  app_session__working_capital: setting(0),
  app_session__user_id: setting(0, 'appSessionUserId'),
  app_ask_session_till_open_value: setting(false),
  config_system__app_ask_session_till_open_value: setting(false, 'configAppAskSessionTillOpenValue'),

  // Working day and closing
  config_system__pos_can_close_tills_with_pending_sales: setting(true, 'posCanCloseTillsWithPendingSales'),
  config_system__pos_can_close_tills_with_pending_sales_ignore_staff: setting(
    true,
    'posCanCloseTillsWithPendingSalesIgnoreStaff',
  ),
  config_system__workday_change_time: setting('', 'workdayChangeTime'),
  config_system__pos_rest_period_change_time: setting('', 'posRestPeriodChangeTime'),

  // Contents of the day report
  config_system__day_print_totals_user: setting(false, 'dayPrintTotalsUser'),
  config_system__day_print_totals_terminal: setting(false, 'dayPrintTotalsTerminal'),
  config_system__day_print_totals_salesmen: setting(false, 'dayPrintTotalsSalesmen'),
  config_system__day_print_totals_user_discounts: setting(false, 'dayPrintTotalsUserDiscounts'),
  config_system__day_print_totals_family: setting(false, 'dayPrintTotalsFamily'),
  config_system__day_print_totals_sub_family: setting(false, 'dayPrintTotalsSubFamily'),
  config_system__day_print_totals_product: setting(false, 'dayPrintTotalsProduct'),
  config_system__day_print_totals_document: setting(false, 'dayPrintTotalsDocument'),
  config_system__day_print_totals_taxes: setting(false, 'dayPrintTotalsTaxes'),
  config_system__day_print_annulled_doc_headers: setting(false, 'dayPrintAnnulledDocHeaders'),
  config_system__day_print_totals_payment_method: setting(false, 'dayPrintTotalsPaymentMethod'),
  config_system__day_print_totals_num_documents: setting(false, 'dayPrintTotalsNumDocuments'),
  config_system__day_print_rest_stats: setting(false),
};

export const appSessionIsExpired = (facts: Facts) =>
  isTillSessionExpired({
    date: facts.record.app_session__session_date,
    changeTime: facts.record.config_system__workday_change_time,
    now: companyNow(facts),
  });

export const appAskSessionTillOpenValue = ({ record }: Facts) =>
  record.config_system__app_ask_session_till_open_value && record.app_ask_session_till_open_value;

export const dayPrintRestStats = (facts: Facts) =>
  isPosBillingSystemTables(facts) && facts.record.config_system__day_print_rest_stats;
