/** A month's invoicing as the tax authority wants it. */
export interface SaftFile {
  id: number;
  saft_file_type: string;
  _saft_file_type: string;
  file_year: number;
  file_month: number;
  _file_month: string;
  file_initial_date: string;
  file_final_date: string;
  is_file_canceled?: boolean;
  cancel_reason?: string;
}

export interface SaftTask {
  saft_status: 'running' | 'completed' | 'failed';
  saft_error_message?: string;
}
