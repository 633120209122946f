/** One item of what a printer is sent, carried out in the order of the list. */
export interface PrintCommand {
  command: string;
  args?: unknown;
  args2?: unknown;
}
/** A bare text is printed as it is. */
export type PrintItem = PrintCommand | string;

/** Items for a receipt printer, the address of a PDF, or pieces of markup for the screen: as was asked for. */
export interface PrintOutput {
  print_commands?: PrintItem | PrintItem[];
  report_url?: string;
  filename?: string;
  printable?: string[];
}
/** Some endpoints answer the list itself. */
export type PrintReply = PrintOutput | PrintItem[];
