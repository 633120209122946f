import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { failureText, isRefused, isUnanswered } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { succeeds } from '../core/utils';
import { DevicesService } from '../devices/devices.service';
import { NumberingService } from './documents/numbering.service';
import { OfflineModeService } from './offline-mode.service';
import { refusal } from './offline-failure.rules';
import { seriesToBegin } from './offline-start.rules';

const WORKS_ONLINE =
  '<br><br><span class="text-muted">A sua empresa irá utilizar o modo online para que possa continuar a trabalhar.<br>Por favor contacte o nosso suporte através dos canais disponíveis.</span>';

/** Has all stations make their documents themselves, once the master station may number them. */
@Injectable({ providedIn: 'root' })
export class OfflineStartService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly mode = inject(OfflineModeService);
  private readonly numbering = inject(NumberingService);
  private readonly settings = inject(Settings);

  /**
   * Where they may not, the operator has read why, and all sell online. Rejects when there is no answer: that says
   * nothing about the series, so the mode stays as it was, and this can be tried again.
   */
  async switchToOfflineMode(): Promise<void> {
    try {
      // Somebody may be selling already.
      await this.loaders.tellWhenSlow('A Iniciar Modo Offline...', 'Por Favor Aguarde!', async () => {
        await this.prepareSeries();
        await this.mode.turnOn();
      });
    } catch (error) {
      if (isCancelled(error) || isUnanswered(error)) throw error;
      await this.mode.turnOff();
      await this.loaders.showAlert('Erro ao Iniciar Modo Offline!', failureText(error) + WORKS_ONLINE);
      void this.mode.offerLogs();
    }
  }

  private async prepareSeries(): Promise<void> {
    const { settings, devices } = this;
    if (!(await devices.offlineStatus()))
      throw refusal('A base de dados offline do Posto Principal não está disponível.');
    const { db_path = '', db_name = '', db_created: created = '' } = await devices.offlinePath();
    const path = db_path + db_name;
    const records = await devices.documentNumbers();
    const begun = seriesToBegin(
      {
        id: settings.serieOfflineId,
        path: settings.serieOfflinePath,
        created: settings.serieOfflineCreated,
        series: settings.serieOffline,
        hasKey: !!settings.privateKey,
      },
      { path, created, records },
      { session: settings.appSessionSessionDate, today: settings.companyNow.slice(0, 10) },
    );
    // Left there, they would keep the location from ever using another series.
    const forget = async (numbers: readonly { guid: string }[]) => {
      for (const { guid } of numbers) await devices.documentNumberDelete(guid).catch(() => undefined);
    };
    for (const series of begun)
      await devices.documentNumberAdd(series).catch(async (error: unknown) => {
        if (!isUnanswered(error) && !isCancelled(error)) await forget(begun);
        throw error;
      });
    if (settings.serieOfflineId && !settings.serieOfflinePath)
      await this.register(path, created, () => {
        // Also what an earlier attempt has begun, whose answer was lost.
        const unused = records.filter(({ last_number, last_hash }) => !last_number && !last_hash);
        return forget([...begun, ...unused]);
      }).catch(explainRegistration);
    // What a station has left behind that was switched off in the middle of a document.
    for (const { guid, is_locked } of records) if (is_locked) await this.numbering.unlockAbandoned(guid);
  }

  /**
   * It may have been registered in spite of the failure, or by an earlier attempt: the cloud service says so. Only where it
   * has refused the series, and doesn't know it here, is that `refused`: a registered one could never begin again without
   * its numbers.
   */
  private async register(path: string, created: string, refused: () => Promise<void>): Promise<void> {
    try {
      await this.apiRoutes.updateConfigSerieOfflinePath(path, created);
    } catch (error) {
      if (isCancelled(error) || (isUnanswered(error) && error.isSilent)) throw error;
      const isKnown = await succeeds(this.auth.refreshOfflineSeries());
      const { serieOfflinePath, serieOfflineCreated } = this.settings;
      const isSamePath = isKnown && serieOfflinePath === path;
      // Most agents keep it under the same path: only the database's own mark tells them apart.
      if (isSamePath && created && serieOfflineCreated === created) return;
      if (isKnown && !isSamePath && isRefused(error)) await refused();
      throw error;
    }
  }
}

/** The operator reads what the cloud service has said. While it is silent, the start is tried again. */
function explainRegistration(error: unknown): never {
  if (isCancelled(error) || (isUnanswered(error) && error.isSilent)) throw error;
  throw refusal(`Erro ao concluir configuração da série offline.<br><br>Erro: ${failureText(error)}`);
}
