import type { PrintOptions } from './print-options.model';

/** How the terminal prints, unless somebody chooses otherwise. */
export interface PrintData extends Pick<
  PrintOptions,
  'layout' | 'layout_print_type' | 'print_mode' | 'print_copies' | 'print_action_type'
> {
  print_action_type_email?: number;
  /** Of a first issue, and of a second one. */
  print_copy_type_1_document?: number;
  print_copy_type_2_document?: number;
  is_layout_ticket?: boolean;
  layout_ticket_default?: number;
  layout_print_type_ticket_default?: number;
  layout_a4_default?: number;
  layout_print_type_a4_default?: number;
  email_message_receipt?: string;
  email_message_document?: string;
}
