export interface BarState {
  /** Which of its fields has the focus. */
  focus: 'code' | 'quantity' | null;
  useBarcode: boolean;
  text: string;
  quantity: string;
  /** The quantity field is there. */
  hasQuantity: boolean;
  isCheckout: boolean;
}

export type KeyMeaning = 'enter' | 'clear' | 'toggle' | 'to-quantity' | 'to-code' | 'type';

/**
 * "3*" and then a scanner: what stands before the star, in the field for codes, is how many. Up to two digits always are,
 * also where a product has them as its code. What is longer and may be a code waits there for its own quantity: 1025 units
 * would be sold without a question.
 */
export function quantityBefore(
  { focus, text, quantity }: BarState,
  isCode: (text: string) => boolean,
): string {
  const isQuantity = /^\d{1,2}$/.test(text) || (/^\d{1,3}([.,]\d+)?$/.test(text) && !isCode(text));
  return focus === 'quantity' && !quantity && isQuantity ? text : '';
}

/** What a key does to the bar; null: it is for somebody else, such as the list of lines. */
export function keyMeaning(key: string, bar: BarState): KeyMeaning | null {
  const { focus, useBarcode, text, quantity } = bar;
  if (key === 'F4') return bar.isCheckout ? null : 'toggle';
  if (focus && key === 'Escape') return 'clear';
  if (focus && key === 'Enter') return focus === 'code' || text ? 'enter' : 'to-code';
  if ([...key].length !== 1) return null;
  // Many press it twice.
  if (focus === 'quantity') return key === '*' ? 'to-quantity' : 'type';

  // They change the selected line, unless they stand in a code or in a search.
  if ((key === '+' || key === '-') && useBarcode && !text) return null;
  // 3 times something: the quantity may be typed first, or after the code.
  if (key === '*' && bar.hasQuantity && !quantity) return 'to-quantity';
  // No code begins with a blank, and the blank presses what has the focus.
  return focus || key !== ' ' ? 'type' : null;
}
