/*
 * Lists the SAF-T(PT) files and carries out what the operator picks for a touched row. The row
 * gives the file, SAFT_FILE_MENU gives a key, and the `actions` table turns that key into a
 * download or into one of two server forms. Those forms validate and post through the API routes,
 * and a success message follows once the form has resolved. An action that ends well also resets
 * the list, so that its rows are read anew.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { FormsService } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import type { ListItem, ListReset } from '../../components/lists/rows/list-item';
import { MenusService } from '../../components/menus/menus.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { dropCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { SaftFile } from '../../core/records/saft-file.model';
import { cancelSections, emailRefusal, emailSections } from './saft-form.rules';
import { SAFT_FILE_MENU, type SaftFileEntry } from './safts-menu.rules';

/** The tax files that were made, and what is done with one: fetch it, send it to the accountant, cancel it. */
@Injectable({ providedIn: 'root' })
export class SaftFilesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);

  /**
   * Typed over every SaftFileEntry, so a new menu value doesn't compile until it has a handler
   * here.
   */
  private readonly actions: Record<SaftFileEntry, (file: SaftFile) => Promise<unknown>> = {
    download: async ({ id }) => this.apiRoutes.downloadSaft(id),
    'send-by-email': (file) => this.email(file),
    'cancel-saft': (file) => this.cancel(file),
  };

  /** The list stays open until the operator leaves it. */
  open(): void {
    // One subject for each opening: a reset reaches the list opened by this call and no other.
    const onReset = new Subject<ListReset>();
    this.lists.open<SaftFile>({
      title: 'Lista de SAF-T(PT)',
      button: { icon: 'refresh-outline' },
      hideSearch: true,
      onReset,
      endpoint: {
        url: this.apiRoutes.getSaftsUrl(),
        row: fileRow,
        header: { title: 'Seleccione um Ficheiro SAF-T(PT):' },
      },
      // The order matters: the reset waits for the action, or the list could be read before the
      // file has changed. A rejection from the menu or the action skips the reset and goes to
      // dropCancelled.
      itemClick: ({ _item: file }) =>
        void this.menus
          .choose(SAFT_FILE_MENU)
          .then((action) => this.actions[action](file))
          .then(() => onReset.next({ reset: true }))
          .catch(dropCancelled),
    });
  }

  private async email(file: SaftFile): Promise<void> {
    await this.forms.openServerForm({
      title: 'Enviar SAF-T(PT) por E-mail',
      subTitle: nameOf(file),
      formButtonText: 'Enviar',
      pk: file.id,
      preparing: 'Preparar Envio de SAF-T(PT)',
      // Asked without the file's id, as for a new file; the file itself is given by `pk` and in
      // the post.
      get: () => this.apiRoutes.getEmitSaft(),
      sections: emailSections,
      saving: 'Enviar SAF-T(PT)',
      // The check comes first, so refused values cause no request. Being async, it turns the
      // thrown text into a rejection of the post.
      post: async (values) => {
        const refusal = emailRefusal(values);
        if (refusal) throw refusal;
        await this.apiRoutes.emailSaft(file.id, values);
      },
    });
    // Reached only when the form resolves; a rejection goes on to the chain in `open`.
    this.loaders.showSuccessMessage('SAF-T(PT) enviado com sucesso!');
  }

  private async cancel(file: SaftFile): Promise<void> {
    await this.forms.openServerForm({
      title: 'Cancelar SAF-T(PT)',
      subTitle: nameOf(file),
      formButtonText: 'Cancelar SAF-T(PT)',
      pk: file.id,
      preparing: 'Preparar Cancelamento de SAF-T(PT)',
      get: () => this.apiRoutes.getCancelSaft(file.id),
      sections: cancelSections,
      saving: 'Cancelar SAF-T(PT)',
      post: (values) => this.apiRoutes.cancelSaft(file.id, values),
    });
    this.loaders.showSuccessMessage('SAF-T(PT) cancelado com sucesso!');
  }
}

/**
 * A file of type "X" for month 3 of 2025 is named "X - 3/2025".
 */
const nameOf = ({ _saft_file_type, file_month, file_year }: SaftFile) =>
  `${_saft_file_type} - ${file_month}/${file_year}`;

/** A file that was cancelled is only there to be read. */
function fileRow(file: SaftFile): ListItem {
  // This flag decides the id, the colours, the badge and the extra lines of the subtitle together.
  // An empty cancel reason is shown as "--".
  const isCancelled = file.is_file_canceled;
  const period = html`Desde: ${file.file_initial_date} | Até: ${file.file_final_date}`;
  return {
    id: isCancelled ? null : file.id,
    title: html`${file._saft_file_type}: ${file._file_month} / ${file.file_year}`,
    titleColor: isCancelled ? 'danger' : null,
    subTitle:
      period + (isCancelled ? html`<br />Motivo de Cancelamento:<br />${file.cancel_reason || '--'}` : ''),
    badge: isCancelled ? 'Cancelado' : 'Válido',
    badgeColor: isCancelled ? 'danger' : 'success',
  };
}
