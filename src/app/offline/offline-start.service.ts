import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { failureText, isUnanswered } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import { Settings } from '../core/session/settings';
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
    const forget = async (error: unknown) => {
      // Left there, they would keep the location from ever using another series. But a series that may be registered needs
      // them: without its numbers it could never begin again.
      if (!isUnanswered(error) && !isCancelled(error))
        for (const { guid } of begun) await devices.documentNumberDelete(guid).catch(() => undefined);
      throw error;
    };
    for (const series of begun) await devices.documentNumberAdd(series).catch(forget);
    if (settings.serieOfflineId && !settings.serieOfflinePath)
      await this.apiRoutes
        .updateConfigSerieOfflinePath(path, created)
        .catch(forget)
        .catch(explainRegistration);
    // What a station has left behind that was switched off in the middle of a document.
    for (const { guid, is_locked } of records) if (is_locked) await this.numbering.unlockAbandoned(guid);
  }
}

/** The operator reads what the cloud service has said. While it is silent, the start is tried again. */
function explainRegistration(error: unknown): never {
  if (isCancelled(error) || (isUnanswered(error) && error.isSilent)) throw error;
  throw refusal(`Erro ao concluir configuração da série offline.<br><br>Erro: ${failureText(error)}`);
}
