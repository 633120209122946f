import { inject, Injectable } from '@angular/core';
import { later } from '../../core/later';
import { DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';

const fetchKeyboard = later(() =>
  import('./keyboard-modal.component').then((file) => file.KeyboardModalComponent),
);

export interface KeyboardRequest {
  /** The touch that asks for the keyboard. */
  at: Event;
  /** The text to start from; left out of a masked keyboard. */
  input?: string;
  numeric?: boolean;
  /** Passwords and PINs: what is typed shows as dots. */
  masked?: boolean;
  /** Scanned codes are typed here, too (default true); else they are refused. */
  takesCodes?: boolean;
  /** Enter, after at least one key: the whole text. */
  onEnter: (text: string) => void;
}

export interface KeyboardHandle extends DialogHandle {
  /** Closes the keyboard as Enter does: what was typed so far counts. */
  accept(): void;
}

@Injectable({ providedIn: 'root' })
export class KeyboardService {
  private readonly dialogs = inject(Dialogs);
  private readonly platform = inject(PlatformService);
  private readonly settings = inject(Settings);

  /** Whether the terminal offers the on-screen keyboard beside its text fields; phones and tablets have their own. */
  isKeyboardEnabled(): boolean {
    return this.platform.isWeb && this.settings.terminalPosUseVirtualKeyboard;
  }

  /** The handle's `closed` settles however the keyboard went. */
  open({
    at,
    input = '',
    numeric = false,
    masked = false,
    takesCodes = true,
    onEnter,
  }: KeyboardRequest): KeyboardHandle {
    let typed: string | null = null;
    const touched = at.target instanceof Element ? at.target.getBoundingClientRect().top : 0;
    const side = touched > window.innerHeight / 2 ? ' is-above' : '';
    const keyboard = this.dialogs.open(fetchKeyboard(), {
      label: 'Teclado',
      at,
      backdrop: false,
      backdropDismiss: false,
      animated: false,
      cssClass: (numeric ? 'keyboard-numeric-modal' : 'keyboard-modal') + side,
      inputs: { input: masked ? '' : input, numeric, masked, takesCodes },
      on: { typed: (text) => (typed = text), enter: onEnter, dismiss: () => void keyboard.close() },
    });
    const accept = () => {
      if (typed !== null) onEnter(typed);
      typed = null;
      void keyboard.close();
    };
    return { ...keyboard, accept };
  }
}
