import { LayoutSkinColor, PosLayoutMode } from '../../enums';
import type { TextKey } from '../../translations/dictionary.rules';
import { LARGEST_LETTERS, SMALLEST_LETTERS } from '../layout.rules';
import { type Facts, setting } from './setting';

/** What the terminal looks like: skin, language and layout. */
export const rows = {
  // Looks
  posConfirmationBeep: setting('config_system__pos_confirmation_beep', false),
  terminalPosLayoutSkinSquare: setting('terminal__pos_layout_skin_square', false),
  terminalPosUseFontBold: setting('terminal__pos_use_font_bold', false),
  terminalPosUseVirtualKeyboard: setting('terminal__pos_use_virtual_keyboard', true),
  terminalPosLang: setting('terminal__pos_language', 'pt'),
  terminalPosLayoutSkinColor: setting('terminal__pos_layout_skin_color', LayoutSkinColor.AUTO),

  // Layout
  posHideSearchBar: setting('config_system__pos_hide_search_bar', false),
  posUseLiteVersion: setting('config_system__pos_use_lite_version', false),
  terminalPosForcePortraitView: setting('terminal__pos_terminal_force_portrait_view', false),
  terminalPosForceLandscapeView: setting('terminal__pos_terminal_force_landscape_view', false),
  terminalPosForceDesktopView: setting('terminal__pos_terminal_force_desktop_view', false),
  terminalPosForceMobileView: setting('terminal__pos_terminal_force_mobile_view', false),
  terminalPosUseSearchBarRestaurant: setting('terminal__pos_use_search_bar_restaurant', false),
  terminalPosLayoutMode: setting('terminal__pos_layout_mode', PosLayoutMode.touch),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  terminal__pos_enable_high_contrast: false,
  terminal__pos_font_size: 0,
  terminal__pos_use_lite_version: false,
  terminal__pos_menu_layout: 'right',
};

/** In px: the largest that fits where more was stored, and 0, for the usual one, where nobody could read it. */
export function terminalPosFontSize({ record }: Facts): number {
  const stored = Number(record.terminal__pos_font_size);
  return stored >= SMALLEST_LETTERS ? Math.min(stored, LARGEST_LETTERS) : 0;
}

export const terminalPosUseLiteVersion = ({ record }: Facts) =>
  record.config_system__pos_use_lite_version || record.terminal__pos_use_lite_version;

const layoutMode = ({ record }: Facts) => record.terminal__pos_layout_mode || PosLayoutMode.touch;
export const terminalPosLayoutModeIsTouch = (facts: Facts) => layoutMode(facts) === PosLayoutMode.touch;
export const terminalPosLayoutModeIsRestaurant = (facts: Facts) =>
  layoutMode(facts) === PosLayoutMode.restaurant;
/** Phones have no room for it: they sell by touch, whatever the counter's terminal does. */
export const terminalPosLayoutModeIsCheckout = (facts: Facts) =>
  layoutMode(facts) === PosLayoutMode.checkout && !terminalPosShowsTabs(facts);

export const terminalPosMenuLayout = ({ record, device }: Facts) =>
  device.isMobile || device.isTablet ? 'right' : record.terminal__pos_menu_layout;

/** The tabs layout of phones and tablets; no browser has it. */
export function terminalPosUseLayoutTabs(facts: Facts): boolean {
  const { record, device } = facts;
  if (device.isWeb || record.terminal__pos_terminal_force_desktop_view) return false;
  return (
    record.terminal__pos_terminal_force_mobile_view ||
    !device.isTablet ||
    (terminalPosLayoutModeIsRestaurant(facts) && record.terminal__pos_use_layout_orders)
  );
}

/** A tablet has room for it only upright: held sideways, it sells like the counter's terminal. */
export function terminalPosShowsTabs(facts: Facts): boolean {
  const { record, device } = facts;
  if (!terminalPosUseLayoutTabs(facts) || record.terminal__pos_terminal_force_landscape_view) return false;
  return !device.isTablet || record.terminal__pos_terminal_force_portrait_view || device.isDevicePortrait();
}

export const posUseSearchBar = (facts: Facts) =>
  facts.device.isWeb &&
  (!terminalPosLayoutModeIsRestaurant(facts) || facts.record.terminal__pos_use_search_bar_restaurant) &&
  !facts.record.config_system__pos_hide_search_bar &&
  !facts.record.terminal__pos_use_layout_orders;

const LANGUAGES: Record<string, TextKey> = {
  en: 'COMMON.LANGUAGE.EN',
  fr: 'COMMON.LANGUAGE.FR',
  es: 'COMMON.LANGUAGE.ES',
};
export const terminalPosLangText = ({ record, text }: Facts) =>
  text(LANGUAGES[record.terminal__pos_language] ?? 'COMMON.LANGUAGE.PT');

const LAYOUT_MODES: Record<PosLayoutMode, TextKey> = {
  [PosLayoutMode.touch]: 'COMMON.LAYOUT_MODE.TOUCH',
  [PosLayoutMode.restaurant]: 'COMMON.LAYOUT_MODE.REST',
  [PosLayoutMode.checkout]: 'COMMON.LAYOUT_MODE.CHECKOUT',
};
export const terminalPosLayoutModeDescription = (facts: Facts) =>
  facts.text(LAYOUT_MODES[layoutMode(facts)] ?? 'COMMON.UNKNOWN');

const SKINS: Partial<Record<LayoutSkinColor, string>> = {
  [LayoutSkinColor.LIGHT]: 'Light',
  [LayoutSkinColor.DARK]: 'Dark',
  [LayoutSkinColor.PRIMARY]: 'Primary',
};
export const terminalPosLayoutSkinColorLabel = ({ record }: Facts) =>
  SKINS[record.terminal__pos_layout_skin_color] ?? 'Automático';

/** The colour of touch buttons that have none of their own. */
export function terminalPosDefaultColor({ record }: Facts): string {
  const skin = record.terminal__pos_layout_skin_color;
  const body = globalThis.document?.body?.classList;
  if (skin === LayoutSkinColor.LIGHT || body?.contains('light-mode')) return 'medium';
  if (skin === LayoutSkinColor.DARK || body?.contains('dark-mode')) return 'tertiary';
  return 'primary';
}
