/*
 * Opens the editor for kitchen notes in a dialog and answers with the notes confirmed there; its
 * component comes through a dynamic import.
 */
import { inject } from '@angular/core';
import { later } from '../../core/later';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { Dialogs } from '../../core/overlays/dialogs.service';
import type { MessagesEditor } from '../../sale/kitchen/messages-editor';

const editor = later(() =>
  import('./sale-detail-messages-pos.component').then((file) => file.SaleDetailMessagesPosComponent),
);

/**
 * Call it where inject works; the function it returns no longer needs that, as it holds the
 * dialogs service.
 */
export function messagesEditorDialog(): MessagesEditor {
  const dialogs = inject(Dialogs);
  return ({ title, line, activePriceLine }) =>
    dialogAnswer((answer) => {
      const dialog = dialogs.open(editor(), {
        label: title,
        cssClass: 'modal-large-wide',
        inputs: { title, detail: line, activePriceLine },
        on: { mainButtonClick: answer, dismiss: () => void dialog.close() },
      });
      return dialog;
    });
}
