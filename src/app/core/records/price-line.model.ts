/**
 * Pairs the number of a price line with its text.
 */
export interface PriceLine {
  value: number;
  text: string;
}
