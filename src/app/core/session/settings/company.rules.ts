import { environment } from '../../environment';
import type { CloudConstants } from '../../records/cloud-constants.model';
import { isKnownZone, wallClock } from '../till-session.rules';
import { type Facts, setting } from './setting';

/** Whose till this is, and where it stands. */
export const rows = {
  // Company
  isOfficialDemoCompany: setting('is_official_demo_company', false),
  isDemo: setting('is_demo', false),
  companyCode: setting('company_code', ''),
  companyName: setting('company_name', ''),
  commercialName: setting('commercial_name', ''),
  companyFiscalNumber: setting('fiscal_number', ''),
  conservatory: setting('conservatory', ''),
  socialCapital: setting('social_capital', ''),
  atCertificateNumberPt: setting('at_certificate_number_pt', ''),
  registrationNumber: setting('registration_number', ''),
  registrationDate: setting('registration_date', ''),
  street1: setting('street1', ''),
  street2: setting('street2', ''),
  zipCode: setting('zip_code', ''),
  zipLocale: setting('zip_locale', ''),
  city: setting('city', ''),
  companyTimeZone: setting('company_time_zone', ''),

  // Location, terminal and till
  location: setting('location', ''),
  terminal: setting('terminal', ''),
  till: setting('till', ''),
  locationId: setting('location_id', 0),
  terminalId: setting('terminal_id', 0),
  tillId: setting('till_id', 0),

  // The record itself and the version
  todayStr: setting('today_str', ''),
  versionApp: setting('version_app', ''),
  isReady: setting('is_ready', false),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  companies: [] as unknown[],
  location_is_active: false,
  updated_at: '',
  version: '',
  version_date: '',
  created: '',
  token: '',
  is_active: false,
  constants: {} as CloudConstants,
  show_pos_options: false,
};

export const ptCode = () => 'PT';
export const versionNum = () => environment.VERSION;
export const versionDate = () => environment.VERSION_DATE;

/** The company's time zone; the device's own ("local") where the company has none that is known. */
export const companyZone = ({ record }: Facts) =>
  isKnownZone(record.company_time_zone) ? record.company_time_zone : 'local';

/** What the clocks at the company show: "2024-05-10 06:00:00". */
export const companyNow = ({ record, now }: Facts) => wallClock(record.company_time_zone, now());

export const rangeDatesChoices = ({ record }: Facts) => record.constants.range_dates_choices || [];
export const rangeDatesHelpers = ({ record }: Facts) => record.constants.range_dates_helper || {};
