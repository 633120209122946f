/** A printer, display, drawer, scale or card terminal of the company. */
export interface Hardware {
  id: number;
  description: string;
  port_address?: string;
}
