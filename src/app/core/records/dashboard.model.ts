/** Every figure is a text for the screen; its twin in `_raw` is the number. */
type Figures<Name extends string> = { [K in Name]: string } & { [K in `${Name}_raw`]: number };

export interface DashboardLocation {
  value: number;
  text: string;
  /** In the daily figures: the day is open, and yesterday's still is. */
  is_open_day?: boolean;
  is_open_yesterday?: boolean;
}

type DayFigure =
  | 'cash_sales_company'
  | 'credit_sales_company'
  | 'receipts_company'
  | 'till_amount_company'
  | `till_amount_location_${number}`;
export interface DailyResume {
  today_str: string;
  yesterday_str: string;
  /** Where the operator works. */
  location_id: number;
  locations: DashboardLocation[];
  stats: Figures<`${'daily' | 'yesterday'}_${DayFigure}`>;
}

type Week = 'current_week' | 'last_week' | 'last_2weeks';
export interface WeeklyResume {
  days: number[];
  days_label: Record<number, string>;
  stats: Figures<`${Week}_daily_company_sales${'' | `_day_${number}`}`>;
}

type MonthFigure = 'total_amount' | 'cost_total_amount' | 'total_vat_amount' | 'profit_amount';
export interface MonthlyInvoicing {
  month_label: string;
  month: number;
  last_month: number;
  year: number;
  last_year: number;
  locations: DashboardLocation[];
  /** Of the company, and by location. */
  stats: Figures<`${'current' | 'last'}_month_${MonthFigure}${'' | `_id_${number}`}`>;
}

type YearFigure = 'total' | `${number}` | `${'total_profit_amount' | 'total_vat_amount'}${'' | `_${number}`}`;
export interface AnnualInvoicing {
  year: number;
  last_year: number;
  month: number;
  last_month: number;
  months_ids: number[];
  /** Of the year, and by month. */
  stats: Figures<`invoicing_${'' | 'last_year_'}${YearFigure}`> & { [K in `${number}_label`]: string };
}

export type DebtAge = 'to_value1' | 'from_value1_to_value2' | 'from_value2_to_value3' | 'from_value3';
export interface CustomerDebts {
  month_label: string;
  /** Limits of the ages, in days. */
  working_balance_value1: number;
  working_balance_value2: number;
  working_balance_value3: number;
  stats: Figures<'total_cust_debt' | `balance_${'debt' | 'to_receive'}_${DebtAge}`> & {
    top_cust_debtors?: ({ customer_name: string } & Figures<'cust_debt'>)[] | null;
    /** Who bought most this month, where the cloud service says so. */
    top_customers?: ({ customer_name: string } & Figures<'total_amount'>)[] | null;
  };
}

export interface ProductSales {
  month_label: string;
  stats: Figures<`${'monthly' | 'last_month'}_products_${'sold' | 'average_price'}`> & {
    top_selling_products: {
      code: string;
      description: string;
      product_average_price: string;
      monthly_top_5_products: string;
      physical_qty: string;
    }[];
    top_selling_families: { description: string; monthly_top_5_families: string }[];
  };
}
