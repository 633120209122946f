/**
 * Gives the dashboard's cards, sections, scopes and tabs their string values, which code compares
 * or passes on as they stand.
 */
export enum DashboardItem {
  my_resume = 'my-resume',
  company_resume = 'company-resume',
  monthly_invoicing = 'monthly-invoicing',
  annual_invoicing = 'annual-invoicing',
  monthly_products = 'monthly-products',
  top_monthly_products = 'top-monthly-products',
  top_monthly_families = 'top-monthly-families',
  cust_debtors = 'cust-debtors',
  balances_incomes = 'balances-incomes',
}

/**
 * `monthly-invoicing` and `annual-invoicing` also occur in `DashboardItem`, but TypeScript does
 * not let one enum stand in for the other.
 */
export enum DashboardSection {
  daily_resume = 'daily-resume',
  monthly_invoicing = 'monthly-invoicing',
  annual_invoicing = 'annual-invoicing',
  top_cust_debtors = 'top-cust-debtors',
  top_selling_products = 'top-selling-products',
  others = 'others',
  no_permissions = 'no_permissions',
}

export enum DashboardScope {
  only_me = 'only-me',
  company = 'company',
}

/**
 * `totals` is the same text in all three tab enums, so the text alone does not tell which tab is
 * meant.
 */
export enum DashboardDailyTab {
  totals = 'totals',
  tills = 'tills',
  weekly_sales = 'weekly_sales',
}

export enum DashboardMonthlyTab {
  totals = 'totals',
  profits = 'profits',
  per_location = 'per_location',
}

export enum DashboardAnnualTab {
  totals = 'totals',
  profits = 'profits',
  per_month = 'per_month',
}
