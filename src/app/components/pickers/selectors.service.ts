import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { Dialogs } from '../../core/overlays/dialogs.service';
import type {
  OptionValue,
  SelectItem,
  SelectItemDialog,
  SelectOption,
  SelectOptionDialog,
} from './select-option';
import { SelectOptionModalComponent } from './select-option-modal.component';
import { choiceWithoutAsking, gridDialogClass, gridOptions, pickerTitle } from './select-option.rules';

/** Turns a choice into one wait: it ends with the chosen value, or as cancelled. */
@Injectable({ providedIn: 'root' })
export class SelectorsService {
  private readonly dialogs = inject(Dialogs);

  /** `inGrid` keeps the choice a plain set of buttons on phones too, where it would else be a list. */
  async openSelectOptionModal<V extends OptionValue>(
    options: readonly SelectOption<V>[],
    current?: OptionValue | null,
    dialog: SelectOptionDialog = {},
    _inGrid = false,
  ): Promise<V> {
    const choice = choiceWithoutAsking(options, dialog);
    if (choice !== null) return choice as V;

    return new Promise<V>((resolve, reject) => {
      const title = pickerTitle(dialog.title);
      const handle = this.dialogs.open(SelectOptionModalComponent, {
        label: title,
        inputs: { title, options: gridOptions(options, current, dialog, false), option: current ?? null },
        on: {
          optionClick: (value) => {
            resolve(value as V);
            if (!dialog.skipDismiss) void handle.close();
          },
        },
        cssClass: gridDialogClass(options.length, dialog, false),
      });
      void handle.closed.then(() => reject(new Cancelled()));
    });
  }

  openSelectItemModal<V extends OptionValue>(
    items: readonly SelectItem<V>[],
    current?: OptionValue | null,
    dialog: SelectItemDialog = {},
  ): Promise<V> {
    return this.openSelectOptionModal(items as readonly SelectOption<V>[], current, {
      ...dialog,
      force: true,
    });
  }
}
