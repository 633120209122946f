import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { QueryValues, Values } from '../../core/api-routes/cloud-requests';
import { CloudTasks, taskIdOf } from '../../core/api-routes/cloud-tasks.service';
import { Cancelled } from '../../core/cancelled';
import { environment } from '../../core/environment';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ReportTask } from '../../core/records/report.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { OpenReportComponent } from './open-report.component';
import { reportAddress } from './report-address.rules';

const BETWEEN_QUESTIONS = 500;
/** Names the work in alerts. */
const ACTION = 'Imprimir Relatório';

/** Shows the files that the cloud service makes, and has it make reports. */
@Injectable({ providedIn: 'root' })
export class PdfViewerService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly record = inject(UserRecordStore);
  private readonly router = inject(Router);
  private readonly tasks = inject(CloudTasks);

  /**
   * Has a report made from its values and shows it; ends when the operator has closed it. A report that goes out by
   * mail (`send_email`) may have no file to show. The operator reads of each failure, which then rejects with `Cancelled`.
   */
  async downloadReport(
    endpoint: string,
    query?: QueryValues,
    body?: Values,
    onMail?: () => void,
  ): Promise<void> {
    const page = this.router.url;
    const askerIsThere = this.waitForAsker();
    const { report_url: url } = await this.makeReport(endpoint, query, body);
    if (!url && body?.['send_email']) return;
    await askerIsThere();
    // Some take minutes, and who has gone on meanwhile may be selling.
    const ready = ['O Relatório está Pronto!', 'Deseja vê-lo agora?'] as const;
    if (
      this.router.url !== page &&
      !(await this.loaders.confirmActionAlert(...ready, { confirmText: 'Ver' }))
    )
      throw new Cancelled();
    await this.download(url, 'REPORT', onMail).catch(this.loaders.explain(ACTION));
  }

  /** The same without showing it. */
  async makeReport(endpoint: string, query?: QueryValues, body?: Values): Promise<ReportTask> {
    const askerIsThere = this.waitForAsker();
    try {
      return await this.loaders.showWhile(
        'A Gerar Relatório...<br>Por Favor Aguarde.',
        () => this.generate(endpoint, query, body),
        { goesOn: true },
      );
    } catch (error) {
      await askerIsThere();
      return this.loaders.fail(ACTION, error);
    }
  }

  /**
   * To be called as the work begins, and what it gives before anything of that work is shown: this waits until the till
   * is unlocked, and rejects with `Cancelled` if a colleague has done so, who may have no right to these figures.
   */
  private waitForAsker(): () => Promise<void> {
    const isStillHere = this.record.rememberOperator();
    return async () => {
      await this.dialogs.unlocked();
      if (!isStillHere()) throw new Cancelled();
    };
  }

  /** Ends when the operator has closed the file. With `onMail`, it can be mailed from there. */
  async download(url: string | undefined, title = '', onMail?: () => void): Promise<void> {
    // The viewer loads only what comes from the cloud service: it would stay empty.
    if (!reportAddress(url, environment.BASE_URL))
      throw 'O ficheiro não pode ser aberto, porque não tem um endereço válido.';
    const dialog = this.dialogs.open(OpenReportComponent, {
      label: title || 'PRINT',
      cssClass: 'modal-document',
      inputs: { title: title || 'PRINT', url, canMail: !!onMail },
      on: { dismiss: () => void dialog.close(), mail: () => onMail?.() },
    });
    await dialog.closed;
  }

  private async generate(endpoint: string, query?: QueryValues, body?: Values): Promise<ReportTask> {
    const begun = await this.apiRoutes.postReport(endpoint, query, body);
    const isMadeAtOnce = !begun.task_id && !!begun.report_url;
    const task = isMadeAtOnce || isOver(begun) ? begun : await this.follow(taskIdOf(begun));
    if (task.errors || task.status === 'failed') throw task.errors || '';
    return task;
  }

  private async follow(id: string | number): Promise<ReportTask> {
    const ask = () => this.apiRoutes.getReportStatus(id);
    return (await this.tasks.follow({ ask, isOver, every: BETWEEN_QUESTIONS }))!;
  }
}

const isOver = ({ errors, status }: ReportTask) => !!errors || status === 'completed' || status === 'failed';
