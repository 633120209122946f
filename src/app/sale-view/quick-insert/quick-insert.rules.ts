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

/** What a key does to the bar; null: it is for somebody else, such as the list of lines. */
export function keyMeaning(key: string, bar: BarState): KeyMeaning | null {
  const { focus, useBarcode, text, quantity } = bar;
  if (key === 'F4') return bar.isCheckout ? null : 'toggle';
  if (focus && key === 'Escape') return 'clear';
  if (focus && key === 'Enter') return focus === 'code' || text ? 'enter' : 'to-code';
  if ([...key].length !== 1) return null;
  const isTimes = key === '*' || key === 'X';
  // Many press it twice.
  if (focus === 'quantity') return isTimes ? 'to-quantity' : 'type';

  // They change the selected line, unless they stand in a code or in a search.
  if ((key === '+' || key === '-') && useBarcode && !text) return null;
  // 3 times something: the quantity may be typed first, or after the code.
  if (isTimes && bar.hasQuantity && !quantity) return 'to-quantity';
  // No code begins with a blank, and the blank presses what has the focus.
  return focus || key !== ' ' ? 'type' : null;
}
