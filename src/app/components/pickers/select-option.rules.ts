/*
 * Pure functions that turn a caller's options into what the pickers need: an identity, a choice
 * that can be made without asking, the entries to draw and the classes of the dialog.
 * `gridOptions` uses one identity both to mark the current choice and as the value to answer with,
 * so the two agree. The caller's records are only read.
 */
import { isSameId } from '../../core/utils/values.rules';
import type { GridOption, OptionValue, SelectItem, SelectOption, SelectOptionDialog } from './select-option';

const NO_IDENTITY = -1;

/** What the grid answers with. */
export function gridIdentity(option: SelectOption): OptionValue {
  // Because of `||`, 0 and an empty text count as missing: `value` 0 with `id` 7 gives 7.
  return option.value || option.id || option.pk || NO_IDENTITY;
}

/** What the list answers with. */
export function listIdentity(item: SelectItem): OptionValue | null {
  return item.id || item.pk || item.value || null;
}

export function isCurrent(identity: OptionValue | null, current: OptionValue | null | undefined): boolean {
  // The null check comes first so that an entry without identity is never marked when there is no
  // current choice.
  return identity !== null && isSameId(identity, current);
}

export function pickerTitle(title = ''): string {
  const text = title || 'Seleccione uma Opção';
  // 'Turno' becomes 'Turno:', while a title that ends in a colon, question mark or exclamation
  // mark stays as it is.
  return /[:?!]$/.test(text) ? text : `${text}:`;
}

/** The choice that needs no dialog: the one asked for, or the only one there is. */
export function choiceWithoutAsking(
  options: readonly SelectOption[],
  { auto, force }: SelectOptionDialog,
): OptionValue | null {
  // Comes before all other checks, so it wins over `force` and isn't looked up among the options.
  if (auto) return auto;
  const [only, ...others] = options;
  // Any `type` rules the option out, so a lone header is never chosen.
  if (!only || others.length || force || only.disabled || only.type) return null;
  // Only `value` counts here; an option known by `id` alone gives null, and the dialog opens.
  return only.value || null;
}

export function gridOptions(
  options: readonly SelectOption[],
  current: OptionValue | null | undefined,
  { option: commonSize, color: commonColor }: SelectOptionDialog,
  isUprightPhone: boolean,
): GridOption[] {
  // In twelfths: 6 puts at most two keys in a row, 3 at most four. The count includes entries that
  // the filter below drops.
  const smallest = options.length <= 2 ? 6 : isUprightPhone ? 6 : 3;
  // Raises numeric sizes to the minimum, also when they come as text: '4' becomes 6 where the
  // smallest is 6. A size that isn't a number passes unchanged.
  const widened = (size: number | string) =>
    Number.isFinite(Number(size)) ? Math.max(Number(size), smallest) : size;

  return options
    .filter((option) => !option.type || option.type === 'header')
    .map((option) => {
      const value = gridIdentity(option);
      // Either the caller's flag or a match with the current choice is enough, and an active
      // option turns `primary` whatever colour was asked for.
      const active = option.active || isCurrent(value, current);
      return {
        value,
        isHeader: option.type === 'header',
        text: option.text || option.title || '--',
        icon: option.icon || null,
        iconLarge: option.iconLarge ?? false,
        iconColor: option.iconColor || null,
        icon2: option.icon2 || null,
        icon2Large: option.icon2Large ?? false,
        icon2Color: option.icon2Color || null,
        image: option.image || null,
        size: widened(commonSize || option.size || 4),
        active,
        class: option.class || null,
        color: active ? 'primary' : commonColor || option.color || 'secondary',
        caption: option.caption || null,
        disabled: option.disabled ?? false,
      };
    });
}

export function gridDialogClass(
  count: number,
  { rows = 0, cssClass, size }: SelectOptionDialog,
  isTablet: boolean,
): string {
  // `rows` can only widen the dialog: 3 entries with 2 rows get 'wide', while 8 entries stay
  // 'medium-wide' with any `rows`.
  const width =
    count > 9
      ? 'large-wide'
      : count > 6 || rows === 3
        ? 'medium-wide'
        : count > 3 || rows === 2
          ? 'wide'
          : 'small-wide';
  return [
    `modal-${width}`,
    cssClass && `modal-${cssClass} ${cssClass}`,
    size && `modal-${size}`,
    isTablet && count <= 6 && 'modal-tablet-options',
  ]
    .filter(Boolean)
    .join(' ');
}
