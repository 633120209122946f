/*
 * Runs the menu of tax files: ordering one, listing and downloading them, and explaining them.
 * `gotoSafts` clears the screen, settles on an entry and starts its method. Ordering goes through
 * a server form whose `post` checks the values, asks for the file, and then keeps asking about the
 * task until it is completed, has failed or the questions run out. Each of those failures is
 * thrown as a `refused` object for the form to deal with, whereas a failed download is reported
 * here.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../components/forms/forms.service';
import type { FormValues } from '../components/forms/form.model';
import { ItemsService } from '../components/lists/sources/items.service';
import { ListsService } from '../components/lists/lists.service';
import { MenusService } from '../components/menus/menus.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import type { QueryValues } from '../core/api-routes/cloud-requests';
import { html } from '../core/formats/markup.rules';
import type { Failure } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import type { SaftFile } from '../core/records/saft-file.model';
import { delay } from '../core/utils';
import { SAFT_CHANGES, SAFT_TABS, saftSections } from './saft-form.rules';
import { SAFTS_MENU, type SaftsEntry } from './safts-menu.rules';

/**
 * In milliseconds, counted from one answer to the next question: 300 pauses of 2 seconds make the
 * ten minutes, and the time that the answers take comes on top.
 */
const BETWEEN_QUESTIONS = 2_000;
/** After these ten minutes the operator is sent to the list of files, where a slow one turns up. */
const MOST_QUESTIONS = 300;

/** The files that the tax authority wants each month. */
@Injectable({ providedIn: 'root' })
export class SaftsPosService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly formsService = inject(FormsService);
  private readonly itemsService = inject(ItemsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);

  /** Opens the entry given, or asks for one. A form that fails has told the operator itself, so nothing rejects here. */
  async gotoSafts(entry?: SaftsEntry): Promise<SaftsEntry> {
    // Has to come first: once the menu or a form is open, this would close it again.
    await this.loaders.closeAllOverlays();
    const choice = entry ?? (await this.menus.choose(SAFTS_MENU));
    // Functions, so that only the chosen one runs. Each `SaftsEntry` needs a key here, or the
    // lookup below doesn't compile.
    const open = {
      'add-saft': () => this.openEmitSaftModal(),
      'view-safts': () => this.openSaftsModal(),
      'info-saft': () => this.openSaftInfo(),
    };
    // Waits only as long as the chosen method does: for a new file until its making has begun, for
    // the list until it is shown.
    await open[choice]().catch(() => undefined);
    return choice;
  }

  /**
   * Resolves when the cloud service has begun to make the file. The form stays open until the file is ready; when that
   * fails, the operator can change the form and send it again.
   */
  openEmitSaftModal(): Promise<true> {
    // Two waits overlap here: this promise settles once the task exists, while `post` stays
    // pending until the file is ready. A promise settles once, so a rejection from the form after
    // `resolve(true)` no longer reaches the caller.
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
          post: async (values) => {
            // Stands before the loader and the order, so an unconfirmed address stops everything
            // before a file is asked for.
            checkEmail(values);
            const work = values['send_saft_by_email'] ? 'A Gerar e a Enviar' : 'A Gerar';
            await this.loaders.showWhile(
              `${work} SAF-T(PT)...<br>Por Favor Aguarde.`,
              async () => {
                const taskId = await this.order(values);
                // Only reached with a task id. When `order` throws, the outer promise stays
                // pending, so sending the form again can still resolve it.
                resolve(true);
                // Awaited inside the loader's work, which keeps the message up and the form
                // waiting for the whole time.
                await this.waitUntilReady(taskId, values);
              },
              { noDismiss: true },
            );
          },
        })
        .catch(reject);
    });
  }

  /** Resolves as soon as the list is shown. */
  async openSaftsModal(): Promise<void> {
    this.lists.open<SaftFile>({
      title: 'Lista de SAF-T(PT)',
      button: { icon: 'refresh-outline' },
      hideSearch: true,
      endpoint: {
        url: this.apiRoutes.getSaftsUrl(),
        // A cancelled file gets a null id, the same mark that the document lists use for rows that
        // open nothing.
        row: (file) => ({
          id: file.is_file_canceled ? null : file.id,
          title: this.fileTitle(file),
          subTitle: this.filePeriod(file),
        }),
        header: { title: 'Seleccione um Ficheiro SAF-T(PT):' },
      },
      // Takes the id from the file's record, since the drawn row may hold null instead.
      itemClick: ({ _item }) => void this.download(_item.id),
    });
  }

  async openSaftInfo(): Promise<void> {
    await this.loaders.confirmActionAlert(
      'Sabia que...',
      'O ficheiro SAF-T Mensal é o formato indicado para envio à Autoridade Tributária, e tem como base a facturação mensal da empresa.' +
        '<br><br>Deve ser gerado e submetido até ao dia 5 de cada mês - Prazo Definido no <b>Artº 3º, Nº 2 do Decreto-Lei nº 198/2012</b>, de 24 de Agosto.' +
        '<br><br>O ficheiro SAF-T irá ser gerado no formato definido pela Portaria nº 198/2012 de 2 de Dezembro (versao 1.04_01).',
      { hideCancel: true, confirmText: 'Ok, Compreendi!' },
    );
  }

  private async order(values: FormValues): Promise<string> {
    const { task_id } = await this.apiRoutes.emitSaft(values);
    // Without a task id there is nothing to ask about later, so such an answer counts as a failure
    // although the request went through.
    if (!task_id) throw refused('O ficheiro não começou a ser gerado. Por favor tente novamente.');
    return task_id;
  }

  private async waitUntilReady(taskId: string, values: FormValues): Promise<void> {
    // Asks at once and pauses only after an unfinished answer. Any status other than failed or
    // completed counts as still running, and a request that rejects ends the waiting.
    for (let question = 0; question < MOST_QUESTIONS; question++) {
      const task = await this.apiRoutes.checkSaft(taskId, values as QueryValues);
      if (task.saft_status === 'failed') {
        throw refused(task.saft_error_message || 'Ocorreu um erro ao gerar o SAF-T(PT)');
      }
      if (task.saft_status === 'completed') {
        const done = values['send_saft_by_email'] ? 'gerado e enviado' : 'gerado';
        return this.loaders.showSuccessMessage(`SAF-T(PT) ${done} com sucesso!`);
      }
      await delay(BETWEEN_QUESTIONS);
    }
    // Thrown like a failure so that `post` doesn't count as done, although the file may still be
    // finished later.
    throw refused('O ficheiro ainda está a ser gerado. Consulte a Lista de SAF-T(PT) dentro de momentos.');
  }

  /**
   * Catches its own errors because the list starts it with `void`, where a rejection would go
   * unhandled.
   */
  private async download(id: number): Promise<void> {
    try {
      await this.loaders.showWhile('A Descarregar SAF-T(PT)...<br>Por Favor Aguarde.', () =>
        this.apiRoutes.downloadSaft(id),
      );
    } catch (error) {
      this.loaders.handleLoadingMessageError('Descarregar SAF-T(PT)', error);
    }
  }

  private fileTitle(file: SaftFile): string {
    return this.itemsService.getItemTitle({
      title: html`${file._saft_file_type}: ${file._file_month} / ${file.file_year}`,
      titleColor: file.is_file_canceled ? 'danger-shadow' : null,
      titleRight: file.is_file_canceled ? 'Cancelado' : 'Válido',
      titleRightColor: file.is_file_canceled ? 'danger-shadow' : 'success-shadow',
    });
  }

  /**
   * Cancelled files get a second line with the reason, or '--' when none is recorded. Spreading
   * `false` adds nothing for the others.
   */
  private filePeriod(file: SaftFile): string {
    return this.itemsService.getItemSubTitle({
      line1Label: 'Desde',
      line1: html`${file.file_initial_date}`,
      line1RightLabel: 'Até',
      line1Right: html`${file.file_final_date}`,
      ...(file.is_file_canceled && {
        line2Label: 'Motivo de Cancelamento',
        line2: html`${file.cancel_reason || '--'}`,
      }),
    });
  }
}

/**
 * The confirmation matters only when the file is to be sent by e-mail; otherwise it may stay
 * empty.
 */
function checkEmail(values: FormValues): void {
  if (values['send_saft_by_email'] && !values['confirm_email_address']) {
    throw refused(
      'Caso pretenda enviar o SAF-T(PT) por e-mail, por favor confirme o campo "Confirmo E-mails para envio*".',
    );
  }
}

/**
 * A plain object and no `Error`: it has no stack, and handlers must go by `kind`, as `instanceof
 * Error` is false. The constant may stand below the class because it is read only when a method
 * runs.
 */
const refused = (message: string): Failure => ({ kind: 'refused', message });
