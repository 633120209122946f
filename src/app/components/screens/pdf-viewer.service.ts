import { inject, Injectable } from '@angular/core';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { OpenReportComponent } from './open-report.component';

/** Shows the files that the cloud service makes. */
@Injectable({ providedIn: 'root' })
export class PdfViewerService {
  private readonly dialogs = inject(Dialogs);

  /** Ends when the operator has closed the file. */
  async download(url: string, title = ''): Promise<void> {
    const dialog = this.dialogs.open(OpenReportComponent, {
      label: title || 'PRINT',
      cssClass: 'modal-full',
      inputs: { title: title || 'PRINT', url },
      on: { dismiss: () => void dialog.close() },
    });
    await dialog.closed;
  }
}
