/*
 * Every path here starts with a zip that DevicesService fetches as a Blob. That zip is then saved
 * under a name built from the company code and the current time, posted as the attachment of a
 * form, or opened in memory to be read day by day. When reading, the zip is fetched once and kept
 * while the operator moves between the choice of a day and the list of that day, and a day is
 * unpacked just when it is opened. The class holds no state of its own between calls, so two calls
 * fetch twice.
 */
import { inject, Injectable } from '@angular/core';
import { strFromU8, unzipSync } from 'fflate';
import { FormsService } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { saveFile } from '../../core/api-routes/save-file';
import { dropCancelled } from '../../core/cancelled';
import { DatesService } from '../../core/formats/dates.service';
import { dayLabel } from '../../core/formats/dates.rules';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { DevicesService } from '../devices.service';
import { dayOfLog, logRows } from './log-rows.rules';

/**
 * Shown both while the zip is fetched and while one day of it is unpacked, so the operator sees
 * one and the same wait.
 */
const READING = 'A Carregar Histórico de Actividade...<br>Por Favor Aguarde.';

/** What goes to support by e-mail, and how it is called there. */
interface Mail {
  title: string;
  message: string;
  /**
   * A function, because the name carries the time: it is asked for when the attachment is ready,
   * not when the form opens.
   */
  fileName: () => string;
  wait: string;
  /**
   * Called anew on each confirmation, so a second try after a failure sends fresh data.
   */
  fetch: () => Promise<Blob>;
}

/**
 * The activity log and the databases of the master station's agent: to be looked at, saved, or sent to support. Nothing
 * here rejects: the operator has read what went wrong.
 */
@Injectable({ providedIn: 'root' })
export class AgentLogsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly forms = inject(FormsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);

  /**
   * At 18:05:00 on 31 March 2025 the name ends in "_until_20250331_180500.zip".
   */
  getPosLogsFilename(): string {
    const [day, time] = this.digitsOfNow();
    return `logs_${this.settings.companyCode}_until_${day}_${time}.zip`;
  }

  /**
   * Joins day and time without a separator, as in "20250331180500", unlike the name of the logs.
   */
  getPosSyncDbsFilename(): string {
    return `sync_data_${this.settings.companyCode}_${this.digitsOfNow().join('')}.zip`;
  }

  async downloadPosLogs(): Promise<void> {
    const logs = await this.fetchLogs('Descarregar Logs');
    // After a failed fetch there is no blob, and the operator has already been told, so nothing is
    // saved.
    if (logs) saveFile(logs, this.getPosLogsFilename());
  }

  /** The days of the log; each of them leads back here. */
  async openPosLogsModal(): Promise<void> {
    const logs = await this.fetchLogs('Ver Lista Detalhada');
    if (!logs) return;
    try {
      const zip = new Uint8Array(await logs.arrayBuffer());
      // The loop has no exit of its own. Choosing comes first, since its result is an argument of
      // showDay, which returns when the list is closed; then the choice is offered again. Whatever
      // rejects in either of them ends the loop through the catch below.
      for (;;) await this.showDay(zip, await this.chooseDay(zip));
    } catch (error) {
      this.loaders.handleLoadingMessageError('Ver Lista Detalhada', error);
    }
  }

  emailPosLogs(): Promise<void> {
    const { companyName, todayStr } = this.settings;
    return this.email({
      title: 'Envio de Logs POS',
      message: `Histórico de Actividade (Logs) da empresa "${companyName}" até ${todayStr}`,
      fileName: () => this.getPosLogsFilename(),
      wait: 'A Enviar Histórico de Actividade...<br>Por Favor Aguarde.',
      fetch: () => this.devices.getPosLogs(),
    });
  }

  emailPosSyncDbs(): Promise<void> {
    const { companyName } = this.settings;
    return this.email({
      title: 'Envio de Bases de Dados Offline',
      message: `As Bases de Dados Offline da empresa '${companyName}' para análise encontram-se em anexo a este e-mail.`,
      fileName: () => this.getPosSyncDbsFilename(),
      wait: 'A Enviar Dados com Sincronização Offline Pendente...<br>Por Favor Aguarde.',
      fetch: () => this.devices.getPosSyncDbs(),
    });
  }

  /**
   * Both callers have to test the result: after a failure the error goes to the loaders under the
   * name of the action, and the promise resolves without a blob instead of rejecting.
   */
  private fetchLogs(action: string): Promise<Blob | void> {
    return this.loaders
      .showWhile(READING, () => this.devices.getPosLogs())
      .catch((error) => this.loaders.handleLoadingMessageError(action, error));
  }

  /** "20250331" and "180500" */
  private digitsOfNow(): string[] {
    // "2025-03-31 18:05:00" loses its dashes and colons and is then split at the blank, so the
    // blank has to survive the replacement.
    return this.dates.getLocalDateTimeStr(true).replace(/[-:]/g, '').split(' ');
  }

  private chooseDay(zip: Uint8Array): Promise<string> {
    // Names that hold no day are dropped first, which is what lets later steps rely on dayOfLog.
    // Year, month and day stand in that order with fixed widths, so sorting the names as text
    // sorts them by date, and reversing puts the newest day on top.
    const days = fileNames(zip)
      .filter(dayOfLog)
      .sort()
      .reverse()
      .map((file) => ({
        id: file,
        title: this.dates.getLocaleDateString(dayOfLog(file), {
          weekday: 'long',
          day: 'numeric',
          month: 'numeric',
        }),
        value: this.labelOf(file),
        icon: 'calendar-outline',
      }));
    return this.selectors.openSelectItemModal(days, null, { title: 'Histórico de Actividade' });
  }

  private async showDay(zip: Uint8Array, file: string): Promise<void> {
    const rows = await this.loaders.showWhile(READING, async () => {
      // A busy day takes a moment, in which nothing is drawn: first the wait has to be.
      await delay(50);
      // The filter unpacks this one file and skips the rest. The name has to come from the same
      // zip, as it does from chooseDay, or there would be no entry to decode.
      const text = strFromU8(unzipSync(zip, { filter: ({ name }) => name === file })[file]!);
      return logRows(text, (amount) => this.renders.renderFormatCurrency(amount));
    });
    const heading = { type: 'header', title: `Data: ${dayOfLog(file)}`, subTitle: this.labelOf(file) };
    const dialog = this.lists.open({
      title: html`Histórico de Actividade - ${this.settings.companyName}`,
      cssClass: 'modal-large-wide',
      tappable: false,
      items: [heading, ...rows],
    });
    // Waits for the list to be closed; without this the loop of openPosLogsModal would put the
    // next choice over it at once.
    await dialog.closed;
  }

  /**
   * Used for the choice and for the heading of the list, so that a day is called the same in both.
   */
  private labelOf(file: string): string {
    return dayLabel(Number(this.dates.inDays(this.dates.todayStr, dayOfLog(file))), 'Em');
  }

  /** The form stays until everything has arrived, so that nobody types the address twice. */
  private async email(mail: Mail): Promise<void> {
    // Answers the form whether it is done: true after sending, false after a failure, which leaves
    // the address in place for another try.
    const confirm = async ({ email_address: address }: Record<string, unknown>): Promise<boolean> => {
      try {
        await this.loaders.showWhile(mail.wait, () => this.send(mail, String(address ?? '')), {
          noDismiss: true,
        });
        return true;
      } catch (error) {
        this.loaders.handleLoadingMessageError('Enviar E-Mail', error);
        return false;
      }
    };
    await this.forms
      .open({
        title: 'Indique Endereço de E-mail:',
        formButtonText: 'Confirmar',
        cssClass: 'modal-small modal-auto',
        fields: [
          {
            title: '(caso não defina, serão enviados para o nosso suporte)',
            fields: [{ id: 'email_address', type: 'email', label: 'Endereço de E-mail' }],
          },
        ],
        confirm,
      })
      .catch(dropCancelled);
  }

  private async send({ title, message, fileName, fetch }: Mail, address: string): Promise<void> {
    const { companyName, fullName } = this.settings;
    // Fetched before the form is filled, so a failure here ends in the catch of `confirm` with
    // nothing sent.
    const attachment = await fetch();
    const form = new FormData();
    form.append('subject', `${title} - ${companyName}`);
    form.append('title', title);
    form.append('name', companyName);
    form.append('contact', fullName);
    // An address left blank arrives as an empty text, which the form announces as meaning support.
    form.append('email_address', address);
    form.append('attachment', attachment, fileName());
    form.append('message', message);
    await this.apiRoutes.emailSupport(form);
  }
}

/** Unpacks nothing: the texts of months would fill the memory of a small till. */
function fileNames(zip: Uint8Array): string[] {
  const names: string[] = [];
  const note = ({ name }: { name: string }) => {
    names.push(name);
    return false;
  };
  // The filter is used for its side effect: it notes each name and refuses the entry, so the
  // object that unzipSync returns stays empty and is ignored.
  unzipSync(zip, { filter: note });
  return names;
}
