import { LayoutSkinColor, PosLayoutMode } from '../enums';
import type { Settings } from './settings';

export type ScreenSettings = Pick<
  Settings,
  | 'terminalPosUseLayoutKds'
  | 'terminalPosUseLayoutOrdersOffline'
  | 'terminalPosShowsTabs'
  | 'terminalPosLayoutModeIsCheckout'
  | 'terminalPosMenuLayout'
  | 'terminalPosUseLiteVersion'
>;

export type SaleScreen = 'kds' | 'orders-offline' | 'tabs' | 'checkout' | 'simple' | 'sale';

/** Which sale screen fits the terminal; the first line that holds decides. */
export function saleScreen(settings: ScreenSettings): SaleScreen {
  if (settings.terminalPosUseLayoutKds) return 'kds';
  if (settings.terminalPosUseLayoutOrdersOffline) return 'orders-offline';
  if (settings.terminalPosShowsTabs) return 'tabs';
  if (settings.terminalPosLayoutModeIsCheckout) return 'checkout';
  if (settings.terminalPosMenuLayout === 'bottom' && !settings.terminalPosUseLiteVersion) return 'simple';
  return 'sale';
}

type SkinSettings = Pick<
  Settings,
  | 'terminalPosLayoutSkinColor'
  | 'terminalPosLayoutSkinSquare'
  | 'terminalPosLayoutMode'
  | 'terminalPosUseFontBold'
>;

/** The body's classes that choose the colours and shapes, each with whether it is set. */
export function skinClasses(settings: SkinSettings): Record<string, boolean> {
  const color = settings.terminalPosLayoutSkinColor || LayoutSkinColor.AUTO;
  const mode = settings.terminalPosLayoutMode || PosLayoutMode.touch;
  const isCheckout = mode === PosLayoutMode.checkout;
  return {
    'light-mode': color === LayoutSkinColor.LIGHT,
    'dark-mode': color === LayoutSkinColor.DARK,
    'primary-mode': color === LayoutSkinColor.PRIMARY,
    square: settings.terminalPosLayoutSkinSquare || isCheckout,
    checkout: isCheckout,
    restaurant: mode === PosLayoutMode.restaurant,
    touch: mode === PosLayoutMode.touch,
    'use-bold': settings.terminalPosUseFontBold,
  };
}

/** In px: 0 for the usual one, else what can be read and leaves room for the row that changes it. */
export const FONT_SIZE = /^(0|1\d|2[0-4])$/;
export const [SMALLEST_LETTERS, LARGEST_LETTERS] = [10, 24];
