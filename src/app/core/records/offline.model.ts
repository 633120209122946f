import type { DocumentNature, SaftDocCategory } from '../enums';

/** Series and numbers with which a location issues documents of one nature while it is cut off. */
export interface OfflineSeries {
  guid: string;
  document_nature: DocumentNature;
  document_id: number;
  serie_id: number;
  document_code: string;
  serie_code: string;
  document_nature_name?: string;
  saft_doc_category?: SaftDocCategory;
  ask_payment_onclose?: boolean;
  is_hash_signed?: boolean;
  can_have_zero_net_total?: boolean;
  is_party_address_mandatory?: boolean;
  last_number?: number;
  /** Before the first document, there is none. */
  last_hash?: string | null;
  location_code?: string | number;
  /** What the tax authority calls the nature, and its code for the series. */
  document_nature_code?: string;
  at_cud?: string;
}

export interface OfflineLayout {
  print_payments?: boolean;
  print_taxes?: boolean;
  print_measure_unit?: boolean;
  print_product_code?: boolean;
}

/** A row of a receipt. Cells are as wide as their texts, and "$" makes a cell the place of a value. */
export interface ReceiptRow {
  text: string[];
  /** "$name" prints the row only where that value is there. */
  condition?: string | number | boolean;
  /** Values in capitals of twice the size. */
  big?: boolean;
  align?: 'left' | 'right' | 'center';
  /** Cells that stand for others. */
  map?: Record<string, string>;
  mapping?: Record<string, string>;
}

/** As the cloud service sends it: what is null counts as absent. */
export type TemplateRow = Omit<ReceiptRow, 'text' | 'condition'> & {
  text?: readonly (string | null)[] | null;
  condition?: ReceiptRow['condition'] | null;
};

export interface OfflineInfo {
  private_key?: string;
  date_key?: string;
  offline_serie?: { id?: number; db_path?: string; db_created?: string };
  serie_info?: OfflineSeries[];
  tax_region_id?: number;
  tax_region_code?: string;
  can_use_offline?: boolean;
  status_reasons?: { description: string }[];
  layout_info?: Record<string, OfflineLayout | undefined>;
  print_info?: Record<string, TemplateRow[] | undefined>;
}
