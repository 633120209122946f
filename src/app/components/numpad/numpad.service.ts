import { inject, Injectable } from '@angular/core';
import { type Confirm, dialogAnswer } from '../../core/overlays/dialog-answer';
import { DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import { NumpadModalComponent } from './numpad-modal.component';
import type { NumpadData, NumpadOption } from './numpad.rules';

export interface NumpadRequest {
  options: readonly NumpadOption[];
  /** The field shown first; the first one when absent. */
  option?: string;
  /** Preset values by field. */
  data?: NumpadData;
  /** The characters typed are never shown. */
  usePin?: boolean;
  /** "Cancelar" and Escape leave the numpad (default true). */
  useDismiss?: boolean;
  formButtonText?: string;
  useButton?: boolean;
  buttonText?: string;
  buttonIcon?: string;
  buttonColor?: string;
  buttonDisabled?: boolean;
  forceEnableKeyboard?: boolean;
  /** Tests or sends the values while the numpad is dead to touches. */
  confirm?: Confirm<NumpadData>;
  /** The extra button beside the caption. */
  buttonClick?: (dialog: DialogHandle) => void;
}

@Injectable({ providedIn: 'root' })
export class NumpadService {
  private readonly dialogs = inject(Dialogs);

  /** Asks for one or several values; rejects with `Cancelled` when the operator leaves without them. */
  open({ confirm, buttonClick, ...inputs }: NumpadRequest): Promise<NumpadData> {
    return dialogAnswer<NumpadData>(
      (answer) => {
        const dialog = this.dialogs.open(NumpadModalComponent, {
          label: inputs.options[0]?.text || 'Teclado Numérico',
          inputs,
          cssClass: 'modal-numpad',
          backdropDismiss: false,
          on: {
            formButtonClick: ({ data }) => answer(data),
            buttonClick: () => buttonClick?.(dialog),
            dismiss: () => void dialog.close({ cancel: true }),
          },
        });
        return dialog;
      },
      // What is typed while the numpad fades out may be for the next one.
      { confirm, atOnce: true },
    );
  }
}
