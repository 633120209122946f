import { LayoutSkinColor, PosLayoutMode } from '../enums';

export interface SaleScreenFacts {
  usesKds: boolean;
  usesOrdersOffline: boolean;
  usesTabs: boolean;
  isWeb: boolean;
  isTablet: boolean;
  isPortrait: boolean;
  forcesPortrait: boolean;
  forcesLandscape: boolean;
  isCheckout: boolean;
  menuLayout: string;
  isLiteVersion: boolean;
}

export type SaleScreen = 'kds' | 'orders-offline' | 'tabs' | 'checkout' | 'simple' | 'sale';

/** Which sale screen fits the terminal; the first line that holds decides. */
export function saleScreen(facts: SaleScreenFacts): SaleScreen {
  const isHeldForTabs = !facts.isTablet || facts.isPortrait || facts.forcesPortrait;
  if (facts.usesKds) return 'kds';
  if (facts.usesOrdersOffline) return 'orders-offline';
  if (facts.usesTabs && isHeldForTabs && !facts.isWeb && !facts.forcesLandscape) return 'tabs';
  if (facts.isCheckout) return 'checkout';
  if (facts.menuLayout === 'bottom' && !facts.isLiteVersion) return 'simple';
  return 'sale';
}

interface SkinFacts {
  color: LayoutSkinColor;
  isSquare: boolean;
  isBold: boolean;
  mode: PosLayoutMode;
}

/** The body's classes that choose the colours and shapes, each with whether it is set. */
export function skinClasses({ color, isSquare, isBold, mode }: SkinFacts): Record<string, boolean> {
  const isCheckout = mode === PosLayoutMode.checkout;
  return {
    'light-mode': color === LayoutSkinColor.LIGHT,
    'dark-mode': color === LayoutSkinColor.DARK,
    'primary-mode': color === LayoutSkinColor.PRIMARY,
    square: isSquare || isCheckout,
    checkout: isCheckout,
    restaurant: mode === PosLayoutMode.restaurant,
    touch: !mode || mode === PosLayoutMode.touch,
    'use-bold': isBold,
  };
}
