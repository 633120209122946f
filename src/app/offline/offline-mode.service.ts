import { inject, Injectable } from '@angular/core';
import { DocumentNature, OfflineStatus } from '../core/enums';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import { DevicesService } from '../devices/devices.service';

const MADE_OFFLINE: readonly DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.simplified_invoice,
  DocumentNature.invoice_receipt,
  DocumentNature.table_consult,
  DocumentNature.internal_document,
];

/** Whether the stations of the location make their documents themselves. The master station's agent keeps the switch. */
@Injectable({ providedIn: 'root' })
export class OfflineModeService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly known = inject(UserRecordStore).perSession(OfflineStatus.off);

  /** The switch as this station last saw it. */
  readonly status = this.known.asReadonly();

  /** Whether a document is made here now: that of the sale or, without one, any. */
  async canUseOfflineSale(sale?: PosSale): Promise<boolean> {
    if (!this.settings.locationPosMultiStationOffline) this.known.set(OfflineStatus.off);
    // A station that can't ask goes on as it was.
    else await this.readStatus().catch(() => undefined);
    return this.known() === OfflineStatus.on && (!sale || MADE_OFFLINE.includes(sale.document_nature));
  }

  async readStatus(): Promise<void> {
    this.known.set(await this.devices.getOfflineStatus());
  }

  /** For all stations. It starts again when the master station is left and entered once more. */
  async switchToOnlineMode(why: string): Promise<void> {
    await this.loaders.showAlert('Modo Offline com Erros Críticos!', why);
    try {
      await this.loaders.showWhile('A Desligar Modo Offline...<br>Por Favor Aguarde.', async () => {
        await this.devices.setOfflineStatus(OfflineStatus.off);
        await this.readStatus();
        if (this.known() !== OfflineStatus.off) throw new Error('The agent keeps the offline mode');
      });
    } catch {
      await this.loaders.showAlert(
        'Erro ao Desligar Modo Offline',
        'Iremos reiniciar o seu pos para que todas as configurações sejam repostas e o modo online activado.',
        { confirmText: 'Ok, Reiniciar POS' },
      );
      this.platform.reload();
    }
  }
}
