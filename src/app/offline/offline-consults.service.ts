import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { DevicesService } from '../devices/devices.service';
import { SyncService } from './sync.service';
import { SEND_AT_MASTER } from './unsent-documents.service';

/** The bills that a table was shown while the cloud service was out of reach. Their entries are "$" and their keys. */
@Injectable({ providedIn: 'root' })
export class OfflineConsultsService {
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);
  private readonly sync = inject(SyncService);

  /** An invoice names the bills of its table, so the cloud service must have them before it makes one. */
  async refuseUnsent(sale: PosSale): Promise<void> {
    if (!(await this.hasOfflineTableConsultsToSync(sale))) return;
    await this.loaders.showAlert(
      'Consultas de Mesa por Sincronizar!',
      'Para finalizar a venda, deve sincronizar todas as consultas de mesa associadas à mesa.<br> Para mais informação, por favor contacte o nosso suporte.',
      { confirmText: 'Ok, Sincronizar' },
    );
    await this.sendUnsent(sale);
    // Other stations don't send anything.
    if (await this.hasOfflineTableConsultsToSync(sale)) await this.loaders.refuse(...SEND_AT_MASTER);
    throw new Cancelled();
  }

  async sendUnsent(sale: PosSale): Promise<void> {
    if (!(await this.hasOfflineTableConsultsToSync(sale))) return;
    // A run with a screen of its own would wait until the payment has been left.
    await this.loaders.showWhile('Sincronização de Vendas em Curso...<br>Por Favor Aguarde!', () =>
      this.sync.syncAll({ quiet: true }),
    );
  }

  private async hasOfflineTableConsultsToSync({ table_consults = [] }: PosSale): Promise<boolean> {
    if (!this.settings.locationPosMultiStationOffline) return false;
    const keys = table_consults.map(String).filter((consult) => consult.startsWith('$'));
    for (const key of keys) {
      // Those that were sent stay on the master station for some time.
      const filters = { doc_key: key.slice(1), synced: false };
      if ((await this.devices.offlineSalesList(filters, { limit: 1 })).length) return true;
    }
    return false;
  }
}
