/*
 * Keeps at most one progress dialog in hand: the first step opens it, later ones reach it through
 * a subject, and after a close the next step opens a new one.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { SyncLoaderModalPage, type SyncProgress } from '../components/screens/sync-loader-modal.page';
import { type DialogHandle, Dialogs } from '../core/overlays/dialogs.service';

/** Shows how far a synchronisation has come, in one dialog. */
@Injectable({ providedIn: 'root' })
export class SyncProgressService {
  private readonly dialogs = inject(Dialogs);
  private shown: { dialog: DialogHandle; steps: Subject<SyncProgress> } | null = null;

  show(progress: number, message: string): void {
    const step = { progress, message };
    if (this.shown) return this.shown.steps.next(step);
    const steps = new Subject<SyncProgress>();
    const dialog = this.dialogs.open(SyncLoaderModalPage, {
      label: 'Sincronização',
      cssClass: 'sync-loader modal-status-wide',
      backdropDismiss: false,
      inputs: { ...step, onReset: steps },
    });
    this.shown = { dialog, steps };
    void dialog.closed.then(() => {
      // An old dialog may report its end after a new one was opened; without this comparison it
      // would clear the new one, and the next step would open another.
      if (this.shown?.dialog === dialog) this.shown = null;
    });
  }

  close(): void {
    void this.shown?.dialog.close();
    this.shown = null;
  }
}
