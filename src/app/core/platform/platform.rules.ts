/** What the device says about itself. */
export interface DeviceFacts {
  userAgent: string;
  ios: boolean;
  android: boolean;
  iphone: boolean;
  tablet: boolean;
  phablet: boolean;
  /** Inside the native app of a phone or tablet. */
  nativeShell: boolean;
  /** Inside the desktop application. */
  desktopShell: boolean;
}

interface PlatformFlags {
  OSName: string;
  isIos: boolean;
  isAndroid: boolean;
  isNativeShell: boolean;
  isMobileWeb: boolean;
  isPhablet: boolean;
  isTablet: boolean;
  isMobile: boolean;
  isDesktopShell: boolean;
  isDesktop: boolean;
  isDesktopApp: boolean;
  isWeb: boolean;
}

/** A phone or tablet browser counts as web, and as neither phone nor tablet. */
export function platformFlags(facts: DeviceFacts): PlatformFlags {
  const { ios, android, nativeShell, desktopShell } = facts;
  const isDesktop = !ios && !android;
  const isMobileWeb = !isDesktop && !nativeShell;
  const isWeb = isDesktop || isMobileWeb;
  const isPhablet = !isWeb && facts.phablet;
  const isTablet = !isWeb && facts.tablet && !isPhablet;
  return {
    OSName: osName(facts.userAgent),
    isIos: ios,
    isAndroid: android,
    isNativeShell: nativeShell,
    isMobileWeb,
    isPhablet,
    isTablet,
    isMobile: !isWeb && !isTablet && (android || facts.iphone || isPhablet),
    isDesktopShell: desktopShell,
    isDesktop,
    isDesktopApp: desktopShell && isDesktop,
    isWeb,
  };
}

/** A phone or tablet that a desktop browser can play, to show and test their screens. */
type FormFactor = 'phone' | 'tablet';

export function factsOf(formFactor: FormFactor, facts: DeviceFacts): DeviceFacts {
  return {
    ...facts,
    ios: false,
    iphone: false,
    android: true,
    nativeShell: true,
    phablet: false,
    tablet: formFactor === 'tablet',
  };
}

/** Terminals are bound to this text: all devices of one kind share it. */
export function deviceIdentifier(flags: PlatformFlags): string {
  const app = flags.isIos ? 'IOS' : 'ANDROID';
  const kind = flags.isDesktopShell ? 'ELECTRON' : flags.isWeb ? 'WEB' : app;
  const form = flags.isDesktop ? 'DESKTOP' : flags.isMobile ? 'MOBILE' : 'TABLET';
  return `ADDR:${kind}:${form}`;
}

function osName(userAgent: string): string {
  const names = [
    ['Windows', 'Windows'],
    ['Mac', 'Mac/iOS'],
    ['X11', 'UNIX'],
    ['Linux', 'Linux'],
  ] as const;
  return names.findLast(([part]) => userAgent.includes(part))?.[1] ?? 'Unknown';
}
