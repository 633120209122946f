export type SegmentValue = string | number | boolean | null;

export interface SegmentItem {
  /** The value of a tab that stands for a field; it wins over `value`. */
  field?: string | null;
  value?: SegmentValue;
  /** Markup. */
  label?: string | null;
  /** Markup. */
  text?: string | null;
  icon?: string | null;
  color?: string | null;
  /** A family's colour: painted in the corner, and all over the key while it is chosen. */
  corner?: string | null;
  disabled?: boolean;
}

export interface SegmentKey {
  value: SegmentValue;
  label: string;
  icon: string | null;
  color: string | null;
  corner: string | null;
  disabled: boolean;
}

export function segmentKeys(items: readonly (SegmentItem | string | number)[]): SegmentKey[] {
  return items.map((item) => {
    if (typeof item !== 'object')
      return { value: item, label: String(item), icon: null, color: null, corner: null, disabled: false };
    const value = item.field || (item.value ?? null);
    return {
      value,
      label: item.label || item.text || String(value ?? ''),
      icon: item.icon || null,
      color: item.color === 'light' ? 'dark' : item.color || null,
      corner: item.corner || null,
      disabled: item.disabled ?? false,
    };
  });
}

const ARROWS: Readonly<Record<string, 1 | -1>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

/** Where an arrow key leads: to the nearest key that can be chosen, around the ends of the row. */
export function keyBeside(keys: readonly SegmentKey[], from: number, arrow: string): number | null {
  const step = ARROWS[arrow];
  if (!step) return null;
  for (let moves = 1; moves < keys.length; moves++) {
    const index = (from + step * moves + keys.length) % keys.length;
    if (!keys[index]!.disabled) return index;
  }
  return null;
}
