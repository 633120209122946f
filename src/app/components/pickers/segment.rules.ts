export type SegmentValue = string | number | boolean | null;

export interface SegmentItem {
  /** Used instead of `value` by entries that name a field. */
  field?: string | null;
  value?: SegmentValue;
  /** Markup. */
  label?: string | null;
  /** Markup. */
  text?: string | null;
  icon?: string | null;
  color?: string | null;
  disabled?: boolean;
}

export interface SegmentKey {
  value: SegmentValue;
  label: string;
  icon: string | null;
  color: string | null;
  disabled: boolean;
}

export function segmentKeys(items: readonly (SegmentItem | string | number)[]): SegmentKey[] {
  return items.map((item) => {
    if (typeof item !== 'object')
      return { value: item, label: String(item), icon: null, color: null, disabled: false };
    const value = item.field || (item.value ?? null);
    return {
      value,
      label: item.label || item.text || String(value ?? ''),
      icon: item.icon || null,
      color: item.color === 'light' ? 'dark' : item.color || null,
      disabled: item.disabled ?? false,
    };
  });
}
