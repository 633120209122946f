import { createEnvironmentInjector, EnvironmentInjector, inject, Injectable } from '@angular/core';
import { failureText, isExplained } from '../core/http/failure.rules';
import { Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import { isSameId } from '../core/utils/values.rules';
import { Agent } from '../devices/agent/agent';
import { MasterStation } from '../devices/agent/master-station';
import { DevicesService } from '../devices/devices.service';
import { WaitingRecordsService } from './waiting-records.service';

const TRIES_AGAIN_AFTER = 1_800_000;

/**
 * The back office may name another master station, or give the location another series, while documents wait here. The
 * engine of the new master station knows nothing of them: the station that keeps them sends them itself.
 */
@Injectable({ providedIn: 'root' })
export class LeftBehindService {
  private readonly dialogs = inject(Dialogs);
  private readonly injector = inject(EnvironmentInjector);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);
  private readonly isTold = inject(UserRecordStore).perSession(false);
  private sending: Promise<void> | null = null;

  /** Until `left`. `isMaster`: the engine of this station sends those of the present series. */
  watch(isMaster: boolean, left: AbortSignal): void {
    // This part of the till has to be fetched: whoever wanted it may have signed out meanwhile.
    if (left.aborted) return;
    const send = () => void this.send(isMaster);
    send();
    const timer = setInterval(send, TRIES_AGAIN_AFTER);
    left.addEventListener('abort', () => clearInterval(timer));
  }

  /** Never rejects; whoever asks while they are on their way waits for the same. */
  send(isMaster: boolean): Promise<void> {
    return (this.sending ??= this.sendAll(isMaster)
      .catch(() => undefined)
      .finally(() => (this.sending = null)));
  }

  private async sendAll(isMaster: boolean): Promise<void> {
    const numbers = await this.asMasterOf().get(DevicesService).documentNumbers();
    for (const series of new Set(numbers.map(({ serie_id }) => serie_id)))
      if (!isMaster || !isSameId(series, this.settings.serieOfflineId)) await this.sendSeries(series);
  }

  private async sendSeries(series: number): Promise<void> {
    const waiting = this.asMasterOf(series).get(WaitingRecordsService);
    if (!(await waiting.hasDocuments())) return;
    await waiting.sendDocuments().catch((error: unknown) => {
      // Any other failure may pass by itself.
      if (isExplained(error) && !this.isTold()) void this.tell(failureText(error));
    });
  }

  private async tell(why: string): Promise<void> {
    this.isTold.set(true);
    await this.dialogs.unlocked();
    await this.loaders.showAlert(
      'Existem Vendas por Sincronizar!',
      `Este posto ainda guarda vendas offline de quando era o Posto Principal, ou de outra série, e não as consegue enviar. Por favor contacte o nosso suporte.<br><br>${why}`,
    );
  }

  /** The services that a master station of this series would have: they ask this computer's own agent. */
  private asMasterOf(series = this.settings.serieOfflineId): EnvironmentInjector {
    const { syncKey } = this.settings;
    const settings: Settings = Object.create(this.settings, {
      locationPosUseMultiStation: { value: false },
      serieOfflineId: { value: series },
      syncSalesKey: { value: `${syncKey}-${series ?? 0}` },
    });
    return createEnvironmentInjector(
      [
        { provide: Settings, useValue: settings },
        MasterStation,
        Agent,
        DevicesService,
        WaitingRecordsService,
      ],
      this.injector,
    );
  }
}
