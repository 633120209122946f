import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { QueryValues, Values } from '../../core/api-routes/cloud-requests';
import { CloudTasks, taskIdOf } from '../../core/api-routes/cloud-tasks.service';
import { environment } from '../../core/environment';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ReportTask } from '../../core/records/report.model';
import { OpenReportComponent } from './open-report.component';
import { reportAddress } from './report-address.rules';

const BETWEEN_QUESTIONS = 500;

/** Shows the files that the cloud service makes, and has it make reports. */
@Injectable({ providedIn: 'root' })
export class PdfViewerService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly tasks = inject(CloudTasks);

  /**
   * Has a report made from its values and shows it; ends when the operator has closed it. A report that goes out by
   * mail (`send_email`) may have no file to show. The operator reads of each failure, which then rejects with `Cancelled`.
   */
  async downloadReport(endpoint: string, query?: QueryValues, body?: Values): Promise<void> {
    try {
      const { report_url: url } = await this.loaders.showWhile(
        'A Gerar Relatório...<br>Por Favor Aguarde.',
        () => this.generate(endpoint, query, body),
      );
      if (url || !body?.['send_email']) await this.download(url, 'REPORT');
    } catch (error) {
      this.loaders.explain('Imprimir Relatório')(error);
    }
  }

  /** Ends when the operator has closed the file. */
  async download(url: string | undefined, title = ''): Promise<void> {
    // The viewer loads only what comes from the cloud service: it would stay empty.
    if (!reportAddress(url, environment.BASE_URL))
      throw 'O ficheiro não pode ser aberto, porque não tem um endereço válido.';
    const dialog = this.dialogs.open(OpenReportComponent, {
      label: title || 'PRINT',
      cssClass: 'modal-full',
      inputs: { title: title || 'PRINT', url },
      on: { dismiss: () => void dialog.close() },
    });
    await dialog.closed;
  }

  private async generate(endpoint: string, query?: QueryValues, body?: Values): Promise<ReportTask> {
    const begun = await this.apiRoutes.postReport(endpoint, query, body);
    const task = isOver(begun) ? begun : await this.follow(taskIdOf(begun));
    if (task.errors || task.status === 'failed') throw task.errors || '';
    return task;
  }

  private async follow(id: string | number): Promise<ReportTask> {
    const ask = () => this.apiRoutes.getReportStatus(id);
    return (await this.tasks.follow({ ask, isOver, every: BETWEEN_QUESTIONS }))!;
  }
}

const isOver = ({ errors, status }: ReportTask) => !!errors || status === 'completed' || status === 'failed';
