/*
 * Opens the page that moves lines between two sales in a dialog and answers with both sales once
 * confirmed.
 */
import { inject } from '@angular/core';
import { later } from '../../core/later';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { Dialogs } from '../../core/overlays/dialogs.service';
import type { LineMover } from '../../sale/tables/line-mover';

const mover = later(() =>
  import('./sale-partial-pos.component').then((file) => file.SalePartialPosComponent),
);

/**
 * inject runs here, once; each call of the returned function opens a dialog of its own.
 */
export function lineMoverDialog(): LineMover {
  const dialogs = inject(Dialogs);
  return (move) =>
    dialogAnswer((answer) => {
      const dialog = dialogs.open(mover(), {
        label: move.title,
        cssClass: 'modal-large-wide',
        inputs: { move },
        on: { formButtonClick: answer, dismiss: () => void dialog.close() },
      });
      return dialog;
    });
}
