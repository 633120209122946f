import { environment } from '../../environment';
import type { CloudConstants } from '../../records/cloud-constants.model';
import { isKnownZone, wallClock } from '../till-session.rules';
import { type Facts, setting } from './setting';

/** Whose till this is, and where it stands. */
export const rows = {
  // Company
  is_official_demo_company: setting(false, 'isOfficialDemoCompany'),
  is_demo: setting(false, 'isDemo'),
  company_code: setting('', 'companyCode'),
  company_name: setting('', 'companyName'),
  commercial_name: setting('', 'commercialName'),
  fiscal_number: setting('', 'companyFiscalNumber'),
  conservatory: setting('', 'conservatory'),
  social_capital: setting('', 'socialCapital'),
  at_certificate_number_pt: setting('', 'atCertificateNumberPt'),
  registration_number: setting('', 'registrationNumber'),
  registration_date: setting('', 'registrationDate'),
  street1: setting('', 'street1'),
  street2: setting('', 'street2'),
  zip_code: setting('', 'zipCode'),
  zip_locale: setting('', 'zipLocale'),
  city: setting('', 'city'),
  companies: setting([] as unknown[]),
  company_time_zone: setting('', 'companyTimeZone'),

  // Location, terminal and till
  location: setting('', 'location'),
  terminal: setting('', 'terminal'),
  till: setting('', 'till'),
  location_id: setting(0, 'locationId'),
  terminal_id: setting(0, 'terminalId'),
  till_id: setting(0, 'tillId'),
  location_is_active: setting(false),

  // The record itself and the version
  updated_at: setting(''),
  version: setting(''),
  version_date: setting(''),
  created: setting(''),
  token: setting(''),
  today_str: setting('', 'todayStr'),
  version_app: setting('', 'versionApp'),
  is_active: setting(false),
  is_ready: setting(false, 'isReady'),
  constants: setting({} as CloudConstants),
  show_pos_options: setting(false),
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
