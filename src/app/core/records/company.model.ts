/** A company that the user may enter, with its tills. */
export interface CompanyEntry {
  code: string;
  company_name: string;
  /** The till that the user worked at last; 0 when none. */
  last_till_id?: number;
  tills?: TillEntry[];
}

export interface TillEntry {
  id: number;
  code: string;
  terminal: string;
  description: string;
  location: string;
}
