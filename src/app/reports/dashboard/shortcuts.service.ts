/*
 * Lets the operator pick an entry from a list of shortcuts and carries it out. `choose` gives back
 * the whole entry, and `run` sends it on by its payload: to the PDF viewer, the ticket printer,
 * the closing of a day or a dialog of figures. Keys touched in that dialog go through `choose` and
 * `run` again.
 */
import { inject, Injectable } from '@angular/core';
import { MenusService } from '../../components/menus/menus.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { PdfViewerService } from '../../components/screens/pdf-viewer.service';
import { Cancelled } from '../../core/cancelled';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { TillClosingService } from '../../till/till-closing.service';
import { TillsPosService } from '../../till/tills-pos.service';
import { FiguresDialogComponent } from './figures-dialog.component';
import type { FiguresDialog } from './figures.rules';
import type { Shortcut, Shortcuts } from './shortcuts.rules';

/** Offers what a key of the dashboard stands for, and does what is chosen. */
@Injectable({ providedIn: 'root' })
export class ShortcutsService {
  private readonly closing = inject(TillClosingService);
  private readonly dialogs = inject(Dialogs);
  private readonly figures = inject(CompleteFiguresService);
  private readonly menus = inject(MenusService);
  private readonly pdfs = inject(PdfViewerService);
  private readonly selectors = inject(SelectorsService);
  private readonly tills = inject(TillsPosService);

  /** Rejects with `Cancelled` when nothing is chosen, or nothing may be. */
  async choose({ title, when, entries }: Shortcuts): Promise<Shortcut> {
    const { context } = this.menus;
    if (!when(context)) throw new Cancelled();
    const offered = entries.filter((entry) => !entry.when || entry.when(context));
    const id = await this.selectors.openSelectItemModal(
      offered.map(({ id, text, icon }) => ({ id, text, icon })),
      null,
      { title },
    );
    // The picker knows just id, text and icon, so the entry with its payload is looked up here.
    // The `!` rests on the answer being one of the ids offered.
    return offered.find((entry) => entry.id === id)!;
  }

  /**
   * The first payload key found decides, and `close` is what remains when the other three are
   * absent. Reports, tickets and closings are awaited, whereas figures return as soon as their
   * dialog is open.
   */
  async run(shortcut: Shortcut): Promise<void> {
    if ('endpoint' in shortcut)
      await this.figures.ask(() => this.pdfs.downloadReport(shortcut.endpoint, shortcut.params));
    else if ('show' in shortcut) this.show(shortcut.show);
    else if ('print' in shortcut)
      await this.tills.printLocationTicket(shortcut.print.location, shortcut.print.date);
    else {
      const { location, date, ...among } = shortcut.close;
      await this.closing.closeLocation(location, date, among);
    }
  }

  private show(figures: FiguresDialog): void {
    const dialog = this.dialogs.open(FiguresDialogComponent, {
      label: figures.title,
      cssClass: 'modal-large',
      inputs: { figures },
      on: {
        // When `choose` rejects, `run` is not reached and the rejection passes on to the dialog's
        // handler.
        choose: async (shortcuts) => this.run(await this.choose(shortcuts)),
        // Uses the constant that is being declared, so it may be called only after `open` has
        // returned.
        dismiss: () => void dialog.close(),
      },
    });
  }
}
