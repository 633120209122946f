import type { DateRange } from '../enums';

/** A report in the making. `errors` counts before `status`. */
export interface ReportTask {
  task_id?: number | string;
  /** "completed", "failed"; anything else is still at work. */
  status?: string;
  report_url?: string;
  errors?: unknown;
}

/** What a report for the receipt printer is asked for. 0 takes all; keys with "_" are the chosen texts. */
export interface ReportTicketParameters {
  report: string;
  date_range: DateRange;
  _date_range: string;
  initial_date: string;
  end_date: string;
  salesman: number;
  _salesman: string;
  product: number;
  _product: string;
  customer: number;
  _customer: string;
}
