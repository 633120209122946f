/** A salesman as the user record lists him, for choosing and signing in at the till. */
export interface SalesmanEntry {
  /** The salesman's id. */
  value: number;
  /** The salesman's name. */
  text: string;
  code?: string;
  pin?: string;
  is_staff?: boolean;
  salesman_name?: string;
}

export interface Salesman {
  id: number;
  salesman_name: string;
  is_staff?: boolean;
}

/** Goods that salesmen took for themselves. */
export interface InternalConsumptions {
  salesmen: { salesman_name: string; total_amount: number; document_date: string }[];
  total_amount: number;
  details: InternalConsumption[];
}
export interface InternalConsumption {
  document_id: number;
  document_key: string;
  document_date: string;
  document_time: string;
  product_description: string;
  quantity: number;
  salesman_name: string;
  total_amount: number;
}
