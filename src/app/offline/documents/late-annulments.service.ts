import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { SaleDocumentKind } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { failureText, isExplained } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { DevicesService } from '../../devices/devices.service';
import { UnfinishedWorksService } from '../../sale/store/unfinished-works.service';
import { refusal } from '../offline-failure.rules';

interface Annulment {
  /** The document's record on the master station. */
  id: string;
  doc_key: string;
  reason: string;
}

const QUIET = { quiet: true };
const ON_ITS_WAY = refusal('O documento está a caminho do Tessaro.');

/**
 * The cloud service takes each document once, as it comes first. It may have taken one whose answer was lost, and which
 * was annulled here since: it is asked what it holds, and annuls that too. Otherwise the tax authority would hear of a
 * sale that never was.
 */
@Injectable({ providedIn: 'root' })
export class LateAnnulmentsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly works = inject(UnfinishedWorksService).of<Annulment>('annulled', (annulment) =>
    this.finish(annulment),
  );

  readonly keep = this.works.keep;

  /** Resolves also while the cloud service can't be asked: that is tried again. */
  async finishNow(): Promise<void> {
    await this.works.finishNow();
  }

  private async finish({ id, doc_key, reason }: Annulment): Promise<void> {
    const record = await this.devices.offlineSalesGet(id);
    if (record?.is_locked) throw ON_ITS_WAY;
    // Whoever sends it keeps it here once more.
    if (record && !record.synced) return;
    if ((await this.apiRoutes.checkOfflineSync()).has_pending_sale_syncs) throw ON_ITS_WAY;
    const { id: cloudId = 0 } = await this.apiRoutes.getDocumentByKey(doc_key, QUIET);
    if (cloudId <= 0) return;
    const { document } = await this.apiRoutes.getDocument(SaleDocumentKind.pos, cloudId, false, false, QUIET);
    if (!document || document.annuled) return;
    await this.annul(cloudId, reason).catch((error: unknown) => {
      if (!isExplained(error)) throw error;
      void this.loaders.showAlert(
        html`${doc_key} Continua Válido!`,
        html`O documento foi anulado neste estabelecimento, mas o Tessaro já o tinha recebido e não o anula:` +
          `<br>${failureText(error)}<br><br>Por favor anule-o em Funções -> Vendas.`,
      );
    });
  }

  private async annul(id: number, reason: string): Promise<void> {
    const { change_reason } = await this.apiRoutes.getAnnulSale(SaleDocumentKind.pos, id, QUIET);
    const choices = change_reason?.choices ?? [];
    const choice = choices.find(({ text }) => text === reason) ?? choices[0];
    const values = { change_reason: String(choice?.value ?? ''), status_reason: reason };
    const annul = (confirm?: string) =>
      this.apiRoutes.annulSale(SaleDocumentKind.pos, id, confirm ? { ...values, confirm } : values, QUIET);
    const reply = await annul();
    // Somebody has said yes when he annulled it here.
    if (reply?.error_code === 'confirmation_required') await annul(reply.code);
  }
}
