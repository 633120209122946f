import { PosBillingSystem } from '../../enums';
import type { PermissionMap } from '../../records/permission.model';
import type { SalesmanEntry } from '../../records/salesman.model';
import type { StartUpAlert } from '../../records/start-up-alert.model';
import { type Facts, setting } from './setting';

/** Who is signed in, who works at the till, and what they may do. */
export const rows = {
  // The signed-in user
  username: setting('', 'username'),
  first_name: setting(''),
  full_name: setting('', 'fullName'),
  valid_email: setting(''),
  role: setting(''),
  photo_image_path: setting(''),
  is_salesman: setting(false, 'isSalesman'),
  id: setting(0, 'userId'),
  salesman_id: setting(0),
  is_staff: setting(false),

  // Rights and notices
  has_feature_pos: setting(false),
  has_feature_auto_sale: setting(false),
  has_feature_pre_sale: setting(false),
  has_feature_pos_price_check: setting(false),
  has_feature_pos_stocks_counter: setting(false),
  has_feature_accounts: setting(false, 'hasFeatureAccounts'),
  has_access_pos: setting(false),
  has_access_pos_touch: setting(false),
  has_access_pos_list: setting(false),
  has_access_pos_pre_sale: setting(false),
  has_access_pos_auto_sale: setting(false),
  has_access_pos_price_check: setting(false),
  has_access_pos_stocks_counter: setting(false),
  has_access_backoffice: setting(false, 'hasAccessBackoffice'),
  alerts: setting([] as StartUpAlert[], 'alerts'),
  permissions: setting({} as PermissionMap, 'permissions'),
  permissions_per_salesman: setting({} as Record<string, PermissionMap>, 'permissionsPerSalesman'),
  has_alerts: setting(false, 'hasAlerts'),
  config_system__enable_feature_pos: setting(false),

  // Salesmen
  default_salesman_id: setting(0, 'defaultSalesmanId'),
  default_salesman: setting('', 'defaultSalesman'),
  salesmen: setting([] as SalesmanEntry[], 'salesmen'),
  config_system__ask_salesman_in_pos: setting(false, 'askSalesmanInPos'),
  config_system__ask_salesman_in_mobile: setting(false),
  config_system__pos_use_salesman_authentication: setting(false),
  config_system__pos_unbind_salesman_after_sale: setting(false, 'posUnbindSalesmanAfterSale'),
  config_system__pos_update_salesman_on_finalize: setting(false, 'posUpdateSalesmanOnFinalize'),
  config_system__pos_save_salesman_actions: setting(false, 'posSaveSalesmanActions'),
  config_system__pos_unbind_salesman_after_timeout: setting(60, 'posUnbindSalesmanAfterTimeout'),
  terminal__salesman_id: setting(0),
  terminal__salesman: setting(''),
};

export const hasAccessPos = ({ record }: Facts) => record.has_access_pos && record.has_access_pos_touch;

/** Tables always want it, also where the lite version sells without them. */
export const posUseSalesmanAuthentication = ({ record }: Facts) =>
  record.config_system__pos_use_salesman_authentication ||
  record.config_system__pos_billing_system === PosBillingSystem.tables;

export const activeSalesmanId = ({ salesman }: Facts) => Number(salesman?.value ?? 0);
export const activeSalesmanCode = ({ salesman }: Facts) => salesman?.code ?? '';
/** The active salesman's name. */
export const activeSalesman = ({ salesman }: Facts) => salesman?.text ?? '';
export const activeSalesmanIsStaff = ({ salesman }: Facts) => salesman?.is_staff ?? false;

const hasIdentifiedSalesman = (facts: Facts) =>
  posUseSalesmanAuthentication(facts) && activeSalesmanId(facts) !== 0;

export const isStaff = (facts: Facts) =>
  facts.record.is_staff || (hasIdentifiedSalesman(facts) && activeSalesmanIsStaff(facts));

export const permissionsActiveSalesman = (facts: Facts): PermissionMap | null =>
  (hasIdentifiedSalesman(facts) && facts.record.permissions_per_salesman[activeSalesmanId(facts)]) || null;
