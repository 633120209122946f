import type { FiscalStatusType } from '../enums';

export interface Country {
  id: number;
  /** "PT" */
  code: string;
  country_name: string;
}

export interface Customer {
  id: number;
  code?: number | string;
  customer_name: string;
  commercial_name?: string;
  fiscal_number?: string;
  /** A country's id, like `country`. */
  fiscal_country?: number | null;
  fiscal_status_type?: FiscalStatusType;
  street1?: string;
  street2?: string;
  zip_code?: string;
  zip_locale?: string;
  city?: string;
  country?: number | null;
  country__code?: string;
  price_line?: number | null;
  price_line__id?: number | null;
  price_line__description?: string;
  /** The same in the lists that the user record brings. */
  price_line_id?: number | null;
  price_line_description?: string;
  contact1?: string;
  job_title1?: string;
  email1?: string;
  mobile1?: string;
  phone1?: string;
  fax1?: string;
}

/** A customer as the cloud service's own search shows it. */
export interface CustomerRow extends Customer {
  current_balance?: number;
  show_account_movements?: boolean;
}

/** What the taxpayer registry knows about a tax number. */
export interface NifInfo {
  /** Empty when the number is not valid. */
  nif: string;
  has_results?: boolean;
  name?: string;
  street?: string;
  street1?: string;
  street2?: string;
  zip_code?: string;
  zip_locale?: string;
  fiscal_number?: string;
  fiscal_country?: string;
}
