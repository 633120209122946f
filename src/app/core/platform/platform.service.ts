import { Injectable } from '@angular/core';
import { ScreenOrientation } from '@capacitor/screen-orientation';
import { isPlatform } from '@ionic/core/components';
import { build } from '../../build';
import { deployment, environment } from '../environment';
import { later } from '../later';
import { DeviceFacts, factsOf, platformFlags } from './platform.rules';

// The plug-in fetches its half for browsers when it is first asked.
later(() => ScreenOrientation.orientation());

/** What kind of device and shell the till runs on, decided once at the start. */
@Injectable({ providedIn: 'root' })
export class PlatformService {
  /** A browser plays this device: the simulator's settings ask for it at `/?device=tablet`. */
  private readonly playedFormFactor = deployment.formFactor;
  readonly flags = platformFlags(
    this.playedFormFactor ? factsOf(this.playedFormFactor, deviceFacts()) : deviceFacts(),
  );

  readonly OSName = this.flags.OSName;
  readonly isIos = this.flags.isIos;
  readonly isAndroid = this.flags.isAndroid;
  readonly isNativeShell = this.flags.isNativeShell;
  readonly isMobileWeb = this.flags.isMobileWeb;
  readonly isPhablet = this.flags.isPhablet;
  readonly isTablet = this.flags.isTablet;
  readonly isMobile = this.flags.isMobile;
  readonly isDesktopShell = this.flags.isDesktopShell;
  readonly isDesktop = this.flags.isDesktop;
  readonly isDesktopApp = this.flags.isDesktopApp;
  readonly isWeb = this.flags.isWeb;
  readonly isPos = environment.pos;
  readonly isProduction = build.production;
  /** Set from the terminal's settings with each full load of the user record. */
  forceDesktopView = false;
  /** Where this device finds a new version of the till; an installation may name no such page. */
  readonly posStore = this.isIos ? deployment.stores?.iosPos : deployment.stores?.androidPos;

  getDeviceOrientation(): string {
    if (this.playedFormFactor) return portrait().matches ? 'portrait' : 'landscape';
    return globalThis.screen?.orientation?.type ?? 'landscape';
  }

  isDeviceLandscape(): boolean {
    return this.getDeviceOrientation().includes('landscape');
  }

  isDevicePortrait(): boolean {
    return this.getDeviceOrientation().includes('portrait');
  }

  /** Locking rejects on devices that can't, such as desktop browsers. */
  setDevicePortrait(): Promise<void> {
    return ScreenOrientation.lock({ orientation: 'portrait' });
  }

  setDeviceLandscape(): Promise<void> {
    return ScreenOrientation.lock({ orientation: 'landscape' });
  }

  unlockDeviceOrientation(): Promise<void> {
    return ScreenOrientation.unlock();
  }

  /** Its `change` events tell that the device was turned; none on a device that does not know. */
  getScreenOrientation(): EventTarget | undefined {
    return this.playedFormFactor ? portrait() : globalThis.screen?.orientation;
  }

  /** Starts the till anew. */
  reload(): void {
    location.reload();
  }

  openIosManagerApp(): void {
    openStore(deployment.stores?.iosManager);
  }

  openAndroidManagerApp(): void {
    openStore(deployment.stores?.androidManager);
  }

  openIosPosApp(): void {
    openStore(deployment.stores?.iosPos);
  }

  openAndroidPosApp(): void {
    openStore(deployment.stores?.androidPos);
  }
}

function deviceFacts(): DeviceFacts {
  return {
    userAgent: navigator.userAgent,
    ios: isPlatform('ios'),
    android: isPlatform('android'),
    iphone: isPlatform('iphone'),
    tablet: isPlatform('tablet'),
    phablet: isPlatform('phablet'),
    nativeShell: isPlatform('hybrid') && !isPlatform('electron'),
    desktopShell: isPlatform('electron'),
  };
}

function portrait(): MediaQueryList {
  return matchMedia('(orientation: portrait)');
}

function openStore(address: string | undefined): void {
  if (address) window.open(address, '_blank', 'noopener');
}
