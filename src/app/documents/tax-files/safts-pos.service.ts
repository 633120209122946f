import { inject, Injectable } from '@angular/core';
import type { FormValues } from '../../components/forms/form.model';
import { FormsService } from '../../components/forms/forms.service';
import { MenusService } from '../../components/menus/menus.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id, QueryValues } from '../../core/api-routes/cloud-requests';
import { CloudTasks, taskIdOf } from '../../core/api-routes/cloud-tasks.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { SaftFilesService } from './saft-files.service';
import { emailRefusal, SAFT_CHANGES, SAFT_TABS, saftSections } from './saft-form.rules';
import { SAFTS_MENU, type SaftsEntry } from './safts-menu.rules';

const BETWEEN_QUESTIONS = 2_000;
/** After this quarter of an hour the operator gets his till back: a slow file turns up in the list. */
const MOST_QUESTIONS = 450;

const LAW = 'https://data.dre.pt/eli/dec-lei/198/2012/08/24/p/dre/pt/html';

/** The files that the tax authority wants each month. */
@Injectable({ providedIn: 'root' })
export class SaftsPosService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly figures = inject(CompleteFiguresService);
  private readonly files = inject(SaftFilesService);
  private readonly formsService = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly tasks = inject(CloudTasks);

  private readonly handlers: Record<SaftsEntry, () => unknown> = {
    'add-saft': () => this.openEmitSaftModal(),
    'view-safts': () => this.files.open(),
    'info-saft': () => this.openSaftInfo(),
  };

  /** Opens the entry given, or asks for one. A form that fails has told the operator itself, so nothing rejects here. */
  async gotoSafts(entry?: SaftsEntry): Promise<SaftsEntry> {
    await this.loaders.closeAllOverlays();
    const choice = entry ?? (await this.menus.choose(SAFTS_MENU));
    try {
      await this.handlers[choice]();
    } catch {
      // The operator knows.
    }
    return choice;
  }

  /**
   * Resolves when the cloud service has begun to make the file. The form stays open until the file is ready; when that
   * fails, the operator can change the form and send it again.
   */
  openEmitSaftModal(): Promise<true> {
    return new Promise((resolve, reject) => {
      this.formsService
        .openServerForm({
          title: 'Novo SAF-T(PT)',
          subTitle: 'Preencha os dados do SAF-T(PT)',
          tabs: SAFT_TABS,
          onChange: Object.keys(SAFT_CHANGES),
          onChangeEndpoints: SAFT_CHANGES,
          formButtonText: 'Emitir',
          preparing: 'Preparar Emissão',
          get: () => this.apiRoutes.getEmitSaft(),
          sections: saftSections,
          saving: 'Emitir SAF-T(PT)',
          post: (values) => this.emit(values, () => resolve(true)),
        })
        .catch(reject);
    });
  }

  private async emit(values: FormValues, onBegun: () => void): Promise<void> {
    const isSent = !!values['send_saft_by_email'];
    const refusal = isSent && emailRefusal(values);
    if (refusal) throw refusal;
    const isReady = await this.loaders.showWhile(
      `A Gerar ${isSent ? 'e a Enviar ' : ''}SAF-T(PT)...<br>Por Favor Aguarde.`,
      async () => {
        const task = taskIdOf(await this.figures.ask(() => this.apiRoutes.emitSaft(values)));
        onBegun();
        return this.waitUntilReady(task, values);
      },
      { noDismiss: true },
    );
    if (isReady)
      this.loaders.showSuccessMessage(`SAF-T(PT) gerado ${isSent ? 'e enviado ' : ''}com sucesso!`);
    else
      void this.loaders.showAlert(
        'SAF-T(PT) em Curso',
        'O ficheiro ainda está a ser gerado. Quando estiver pronto, aparece na Lista de SAF-T(PT).',
        { color: 'primary' },
      );
  }

  /** False when the cloud service is still at work after a long time. */
  private async waitUntilReady(taskId: Id, values: FormValues): Promise<boolean> {
    const task = await this.tasks.follow({
      ask: () => this.apiRoutes.checkSaft(taskId, values as QueryValues),
      isOver: ({ saft_status }) => saft_status !== 'running',
      every: BETWEEN_QUESTIONS,
      most: MOST_QUESTIONS,
    });
    if (!task || task.saft_status === 'running') return false;
    if (task.saft_status === 'completed') return true;
    this.loaders.showErrorMessage('Ocorreu um erro ao gerar o SAF-T(PT)');
    // Without a reason the alert is a warning that the file could not be made.
    throw task.saft_error_message ?? '';
  }

  private async openSaftInfo(): Promise<void> {
    await this.loaders.confirmActionAlert(
      'Sabia que...',
      'O ficheiro SAF-T Mensal é o formato indicado para envio à Autoridade Tributária, e tem como base a facturação mensal da empresa.' +
        `<br><br>Deve ser gerado e submetido até ao dia 5 de cada mês - Prazo Definido no <a href="${LAW}" target="_blank">Artº 3º, Nº 2 do Decreto-Lei nº 198/2012</a>, de 24 de Agosto.` +
        '<br><br>O ficheiro SAF-T irá ser gerado no formato definido pela Portaria nº 198/2012 de 2 de Dezembro (versão 1.04_01).',
      { hideCancel: true, confirmText: 'Ok, Compreendi!' },
    );
  }
}
