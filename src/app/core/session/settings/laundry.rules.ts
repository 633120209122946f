import { type Facts, setting } from './setting';

/** Laundry jobs. */
export const rows = {
  config_system__use_laundry_options: setting(false, 'useLaundryOptions'),
  config_system__ask_laundry_hanger_in_details: setting(false, 'askLaundryHangerInDetails'),
  config_system__use_automatic_hanger_numeration: setting(false, 'useAutomaticHangerNumeration'),
  config_system__exclude_saturday: setting(false, 'excludeSaturday'),
  config_system__exclude_sunday: setting(false, 'excludeSunday'),
  config_system__use_work_sheet_for_laundry: setting(false, 'useWorkSheetForLaundry'),
  config_system__hanger_description: setting('', 'hangerDescription'),
  config_system__laundry_suggest_delivery_date: setting(''),
  config_system__max_delivery_days: setting(60, 'maxDeliveryDays'),
  config_system__num_delivery_days: setting(1, 'numDeliveryDays'),
};

/** The date alone, "YYYY-MM-DD". */
export const laundrySuggestDeliveryDate = ({ record }: Facts) =>
  record.config_system__laundry_suggest_delivery_date.split('T')[0] ?? '';

export const serviceStatusChoices = ({ record }: Facts) => record.constants.service_status_choices || [];
export const subStatusChoices = ({ record }: Facts) => record.constants.sub_status_choices || [];
