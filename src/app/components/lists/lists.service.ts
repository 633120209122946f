import { inject, Injectable } from '@angular/core';
import { stripHtmlTags } from '../../core/formats/markup.rules';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { type DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import type { ListDialogAction, ListItemEvent, ListRow } from './rows/list-item';
import { ListItemsModalComponent } from './list-items-modal.component';
import type { ListOptions } from './list-options';

/** What the list shows, and what happens when it is touched. */
export interface ListRequest<Row extends object = ListRow> extends ListOptions<Row> {
  title: string;
  /** Size of the dialog ("modal-large"). */
  cssClass?: string;
  /** A touch beside the list closes it (false). */
  backdropDismiss?: boolean;
  itemClick?: (event: ListItemEvent<Row>, dialog: DialogHandle) => void;
  itemAction?: (event: ListItemEvent<Row>, dialog: DialogHandle) => void;
  itemDelete?: (event: ListItemEvent<Row>, dialog: DialogHandle) => void;
  buttonClick?: (dialog: DialogHandle) => void;
  actionClick?: (id: ListDialogAction['id'], dialog: DialogHandle) => void;
  mainButtonClick?: (dialog: DialogHandle) => void;
  extraButtonClick?: (dialog: DialogHandle) => void;
  extraSecondaryButtonClick?: (dialog: DialogHandle) => void;
}

/** Opens lists with search, over a list endpoint or over rows in memory. */
@Injectable({ providedIn: 'root' })
export class ListsService {
  private readonly dialogs = inject(Dialogs);

  /** The list stays until the operator leaves it, or the host closes it. */
  open<Row extends object = ListRow>(request: ListRequest<Row>): DialogHandle {
    const { cssClass = 'modal-large', backdropDismiss = false, ...options } = request;
    const dialog = this.dialogs.open(ListItemsModalComponent<Row>, {
      label: stripHtmlTags(request.title),
      inputs: { options },
      cssClass,
      backdropDismiss,
      on: {
        itemClick: (event) => request.itemClick?.(event, dialog),
        itemAction: (event) => request.itemAction?.(event, dialog),
        itemDelete: (event) => request.itemDelete?.(event, dialog),
        buttonClick: () => request.buttonClick?.(dialog),
        actionClick: (id) => request.actionClick?.(id, dialog),
        mainButtonClick: () => request.mainButtonClick?.(dialog),
        extraButtonClick: () => request.extraButtonClick?.(dialog),
        extraSecondaryButtonClick: () => request.extraSecondaryButtonClick?.(dialog),
        dismiss: () => void dialog.close({ cancel: true }),
      },
    });
    return dialog;
  }

  /** Waits for the row that is touched first; rejects with `Cancelled` when the operator leaves without one. */
  pick<Row extends object = ListRow>(request: ListRequest<Row>): Promise<ListItemEvent<Row>> {
    return dialogAnswer((answer) => this.open({ ...request, itemClick: answer }), { atOnce: true });
  }
}
