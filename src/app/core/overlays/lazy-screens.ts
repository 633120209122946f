import { InjectionToken, Type } from '@angular/core';
import type { InputSignal, OutputRef } from '@angular/core';

/** What a dialog opened from here tells its opener: the operator wants to leave it. */
interface ClosesItself {
  readonly dismiss: OutputRef<void>;
}

export interface ErrorNetworkScreen extends ClosesItself {
  readonly error: InputSignal<string>;
  readonly isUnauthorizedError: InputSignal<boolean>;
}

interface FunctionsMenuScreen extends ClosesItself {
  readonly isModal: InputSignal<boolean>;
}

interface ImagePreviewScreen extends ClosesItself {
  readonly url: InputSignal<string | null | undefined>;
  readonly title: InputSignal<string>;
  readonly subTitle: InputSignal<string>;
}

/** Screens of the kit and of features that services down here open, without knowing them. */
export interface LazyScreens {
  /** Comes with the first load: when it is needed, there may be no network to fetch it with. */
  errorNetwork?: Type<ErrorNetworkScreen>;
  functionsMenu?: () => Promise<Type<FunctionsMenuScreen>>;
  imagePreview?: () => Promise<Type<ImagePreviewScreen>>;
}

export const LAZY_SCREENS = new InjectionToken<LazyScreens>('LAZY_SCREENS', { factory: () => ({}) });
