import { type Facts, setting } from './setting';

/** Laundry jobs. */
export const rows = {
  useLaundryOptions: setting('config_system__use_laundry_options', false),
  askLaundryHangerInDetails: setting('config_system__ask_laundry_hanger_in_details', false),
  useAutomaticHangerNumeration: setting('config_system__use_automatic_hanger_numeration', false),
  excludeSaturday: setting('config_system__exclude_saturday', false),
  excludeSunday: setting('config_system__exclude_sunday', false),
  useWorkSheetForLaundry: setting('config_system__use_work_sheet_for_laundry', false),
  hangerDescription: setting('config_system__hanger_description', ''),
  maxDeliveryDays: setting('config_system__max_delivery_days', 60),
  numDeliveryDays: setting('config_system__num_delivery_days', 1),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  config_system__laundry_suggest_delivery_date: '',
};

/** The date alone, "YYYY-MM-DD". */
export const laundrySuggestDeliveryDate = ({ record }: Facts) =>
  record.config_system__laundry_suggest_delivery_date.split('T')[0] ?? '';

export const serviceStatusChoices = ({ record }: Facts) => record.constants.service_status_choices || [];
export const subStatusChoices = ({ record }: Facts) => record.constants.sub_status_choices || [];
