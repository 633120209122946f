import { PosBillingSystem } from '../../enums';
import type { PermissionMap } from '../../records/permission.model';
import type { SalesmanEntry } from '../../records/salesman.model';
import type { StartUpAlert } from '../../records/start-up-alert.model';
import { type Facts, setting } from './setting';

/** Who is signed in, who works at the till, and what they may do. */
export const rows = {
  // The signed-in user
  username: setting('username', ''),
  fullName: setting('full_name', ''),
  isSalesman: setting('is_salesman', false),
  userId: setting('id', 0),

  // Rights and notices
  hasFeatureAccounts: setting('has_feature_accounts', false),
  hasAccessBackoffice: setting('has_access_backoffice', false),
  alerts: setting('alerts', [] as StartUpAlert[]),
  permissions: setting('permissions', {} as PermissionMap),
  permissionsPerSalesman: setting('permissions_per_salesman', {} as Record<string, PermissionMap>),
  hasAlerts: setting('has_alerts', false),

  // Salesmen
  defaultSalesmanId: setting('default_salesman_id', 0),
  defaultSalesman: setting('default_salesman', ''),
  salesmen: setting('salesmen', [] as SalesmanEntry[]),
  askSalesmanInPos: setting('config_system__ask_salesman_in_pos', false),
  posUnbindSalesmanAfterSale: setting('config_system__pos_unbind_salesman_after_sale', false),
  posUpdateSalesmanOnFinalize: setting('config_system__pos_update_salesman_on_finalize', false),
  posSaveSalesmanActions: setting('config_system__pos_save_salesman_actions', false),
  posUnbindSalesmanAfterTimeout: setting('config_system__pos_unbind_salesman_after_timeout', 60),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  first_name: '',
  valid_email: '',
  role: '',
  photo_image_path: '',
  salesman_id: 0,
  is_staff: false,
  has_feature_pos: false,
  has_feature_auto_sale: false,
  has_feature_pre_sale: false,
  has_feature_pos_price_check: false,
  has_feature_pos_stocks_counter: false,
  has_access_pos: false,
  has_access_pos_touch: false,
  has_access_pos_list: false,
  has_access_pos_pre_sale: false,
  has_access_pos_auto_sale: false,
  has_access_pos_price_check: false,
  has_access_pos_stocks_counter: false,
  config_system__enable_feature_pos: false,
  config_system__ask_salesman_in_mobile: false,
  config_system__pos_use_salesman_authentication: false,
  terminal__salesman_id: 0,
  terminal__salesman: '',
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

/** False while a salesman has still to say who he is. A kitchen display asks nobody. */
export const isSomebodyHere = (facts: Facts) =>
  activeSalesmanId(facts) > 0 ||
  !posUseSalesmanAuthentication(facts) ||
  facts.record.terminal__pos_use_layout_kds;

const hasIdentifiedSalesman = (facts: Facts) =>
  posUseSalesmanAuthentication(facts) && activeSalesmanId(facts) !== 0;

export const isStaff = (facts: Facts) =>
  facts.record.is_staff || (hasIdentifiedSalesman(facts) && activeSalesmanIsStaff(facts));

export const permissionsActiveSalesman = (facts: Facts): PermissionMap | null =>
  (hasIdentifiedSalesman(facts) && facts.record.permissions_per_salesman[activeSalesmanId(facts)]) || null;
