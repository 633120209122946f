import { inject, Injectable } from '@angular/core';
import { DocumentNature, OfflineStatus } from '../core/enums';
import { injectLater, later } from '../core/later';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import { DevicesService } from '../devices/devices.service';
import { SyncState } from './sync-state';

const fetchLogs = later(() =>
  import('../devices/logs/agent-logs.service').then((file) => file.AgentLogsService),
);

const MADE_OFFLINE: readonly DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.simplified_invoice,
  DocumentNature.invoice_receipt,
  DocumentNature.table_consult,
  DocumentNature.internal_document,
];

const WILL_END =
  'O modo offline será desligado e iremos activar o modo de funcionamento online.<br><br> O modo de funcionamento offline tentará iniciar novamente quando o posto principal sair e voltar a entrar da aplicação.';

/** Whether the stations of the location make their documents themselves. The master station's agent keeps the switch. */
@Injectable({ providedIn: 'root' })
export class OfflineModeService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly logs = injectLater(fetchLogs);
  private readonly state = inject(SyncState);
  private readonly isWithdrawn = inject(UserRecordStore).perSession(false);
  private readonly isGivenUp = inject(UserRecordStore).perSession(false);

  /** What the cloud service said last holds on while it can't be asked. */
  get isAllowed(): boolean {
    return this.settings.locationPosMultiStationOffline && !this.isWithdrawn();
  }

  /** The cloud service has been asked. */
  async setAllowed(isAllowed: boolean): Promise<void> {
    this.isWithdrawn.set(!isAllowed);
    // Whoever has asked goes on: a till that nobody looks at would wait here all night.
    if (!isAllowed && (await this.canUseOfflineSale())) void this.switchToOnlineMode();
  }

  /** Whether a document is made here now: that of the sale or, without one, any. */
  async canUseOfflineSale(sale?: PosSale): Promise<boolean> {
    if (!this.settings.locationPosMultiStationOffline || (await this.isBetterOnline()))
      this.state.offline.set(OfflineStatus.off);
    // A station that can't ask goes on as it was.
    else await this.readStatus().catch(() => undefined);
    return (
      this.state.offline() === OfflineStatus.on && (!sale || MADE_OFFLINE.includes(sale.document_nature))
    );
  }

  /** The master station may be in order again by the next outage, when nobody else makes a document. */
  private async isBetterOnline(): Promise<boolean> {
    return this.isGivenUp() && this.network.isStillThere();
  }

  /** For all stations. */
  async turnOn(): Promise<void> {
    await this.turn(OfflineStatus.on);
    this.isGivenUp.set(false);
  }

  /** For all stations. Where the agent doesn't keep it, its disk being full, this one at least sells online. */
  async turnOff(): Promise<void> {
    await this.turn(OfflineStatus.off).catch(() => {
      this.isGivenUp.set(true);
      this.state.offline.set(OfflineStatus.off);
    });
  }

  /**
   * For all stations. It starts again when the master station is left and entered once more. First of all it ends: the
   * others would go on with a broken series until somebody has read why.
   */
  async switchToOnlineMode(why = WILL_END): Promise<void> {
    await this.loaders.showWhile('A Desligar Modo Offline...<br>Por Favor Aguarde.', () => this.turnOff(), {
      goesOn: true,
    });
    await this.loaders.showAlert('Modo Offline com Erros Críticos!', why);
    void this.offerLogs();
  }

  /** After what only the support can find out about. */
  async offerLogs(): Promise<void> {
    const isWanted = await this.loaders.confirmActionAlert(
      'Deseja Enviar os Logs para Suporte?',
      'Para que o possamos ajudar com o problema, deve enviar os logs da sua base de dados local para que possamos identificar e corrigir o problema. Obrigado pela compreensão.',
      { color: 'danger', confirmText: 'Sim, Enviar Logs' },
    );
    if (isWanted) await (await this.logs()).emailPosSyncDbs();
  }

  private async turn(to: OfflineStatus): Promise<void> {
    await this.devices.setOfflineStatus(to);
    await this.readStatus();
    if (this.state.offline() !== to) throw new Error(`The agent does not turn the offline mode ${to}`);
  }

  private async readStatus(): Promise<void> {
    this.state.offline.set(await this.devices.getOfflineStatus());
  }
}
