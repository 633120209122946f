/*
 * Asks where a summary should go, and shows it on the screen if that is the choice. The two
 * methods do not call each other: the caller asks first, and opens the preview with the reply it
 * has fetched.
 */
import { inject, Injectable } from '@angular/core';
import { Dialogs } from '../../core/overlays/dialogs.service';
import type { PrintReply } from '../../core/records/print-reply.model';
import { SelectorsService } from '../pickers/selectors.service';
import { PrintablePreviewComponent } from './printable-preview.component';

type ReportOutput = 'ticket' | 'html';

/** Where a summary of the cloud service goes: to the receipt printer, or on the screen. */
@Injectable({ providedIn: 'root' })
export class ReportOutputService {
  private readonly dialogs = inject(Dialogs);
  private readonly selectors = inject(SelectorsService);

  askReportOutput(): Promise<ReportOutput> {
    return this.selectors.openSelectOptionModal<ReportOutput>([
      { value: 'ticket', text: 'Em Talão', icon: 'receipt-outline' },
      { value: 'html', text: 'No Ecrã', icon: 'desktop-outline' },
    ]);
  }

  /** Ends when the operator has closed the preview. */
  async openReportPreview(title: string, reply: PrintReply): Promise<void> {
    // The reply is either the list itself or an object that holds it in `printable`. If that is
    // missing, the list is empty and the preview says that there are no records. Entries that are
    // not text are dropped below, since the preview joins them as markup.
    const pieces = Array.isArray(reply) ? reply : (reply.printable ?? []);
    const dialog = this.dialogs.open(PrintablePreviewComponent, {
      label: title,
      cssClass: 'modal-printable-preview',
      inputs: { title, pieces: pieces.filter((piece) => typeof piece === 'string') },
      on: { dismiss: () => void dialog.close() },
    });
    await dialog.closed;
  }
}
