import { inject, Injectable } from '@angular/core';
import { DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import { KeyboardModalComponent } from './keyboard-modal.component';

export interface KeyboardRequest {
  /** The touch that asks for the keyboard. */
  at: Event;
  /** The text to start from; left out of a masked keyboard. */
  input?: string;
  numeric?: boolean;
  /** Passwords and PINs: what is typed shows as dots. */
  masked?: boolean;
  /** Enter, after at least one key: the whole text. */
  onEnter: (text: string) => void;
}

@Injectable({ providedIn: 'root' })
export class KeyboardService {
  private readonly dialogs = inject(Dialogs);

  /** Whether the terminal offers the on-screen keyboard beside its text fields. */
  isKeyboardEnabled(): boolean {
    return false;
  }

  /** The handle's `closed` settles however the keyboard went; a second touch on the same button closes it. */
  open({ at, input = '', numeric = false, masked = false, onEnter }: KeyboardRequest): DialogHandle {
    const keyboard = this.dialogs.open(KeyboardModalComponent, {
      label: 'Teclado',
      at,
      backdropDismiss: false,
      animated: false,
      cssClass: numeric ? 'keyboard-numeric-modal' : 'keyboard-modal',
      inputs: { input: masked ? '' : input, numeric, masked },
      on: { onEnter, dismiss: () => void keyboard.close() },
    });
    return keyboard;
  }
}
