import type { KdsOrderStatus } from '../enums';
import type { DetailOrderMessage } from './sale.model';

/** What a kitchen display shows of one order number in one section. It reaches the display with the stored sale. */
export interface KdsOrder {
  sale_guid: string;
  /** Four digits. */
  number: string;
  status: KdsOrderStatus;
  /** ISO 8601, UTC. */
  created: string;
  elapsed: string;
  /** The section. */
  printer_type: string;
  _printer_type: string;
  prioritize: boolean;
  details: readonly KdsOrderDetail[];
  table_number?: number;
  table_description?: string;
  /** The zone's id, and below it the zone's name: the sale itself has them under other keys. */
  table_zone_id?: number;
  table_zone?: string;
  table_number_of_seats: number;
  salesman?: number | null;
  _salesman?: string;
}

export interface KdsOrderDetail {
  /** What tells the dish from the others of its order. */
  hash: string;
  status: KdsOrderStatus;
  quantity: number;
  _quantity: string;
  description: string;
  long_description?: string;
  messages?: readonly DetailOrderMessage[];
  is_menu?: boolean;
  is_menu_child?: boolean;
  group_id?: number | string;
  group_print_sequence_order?: number;
  group_description?: string;
}
