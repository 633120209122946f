import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import type { SettingsStore } from '../../core/session/settings/setting';
import type { AuthUser } from '../../core/session/user-record.rules';
import { getSaleBillingName, saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { salesmanWords } from '../../salesman/salesman.rules';
import { locksEverybodyOut, movesSales, strandedSales } from './working-mode.rules';

const MASTER_SILENT = [
  'O Posto Principal não Responde!',
  'Não é possível saber se existem vendas em aberto. Se continuar, podem deixar de estar acessíveis.<br><br>Se for possível, ligue-o primeiro e tente novamente.',
  { color: 'danger', confirmText: 'Continuar sem Verificar' },
] as const;

/** Looks at what a change of settings would do to the people and the open sales of the tills. */
@Injectable({ providedIn: 'root' })
export class WorkingModeService {
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);

  /** Rejects with `Cancelled` where it would lock everybody out or lose sales, which the operator has read. */
  async refuseHarm(store: SettingsStore, values: Partial<AuthUser>): Promise<void> {
    const { loaders, settings } = this;
    // Others may work in another way than the terminal in hand, and share their sales with it.
    const isForOthers = store !== 'terminal' && settings.locationPosUseMultiStation;
    const usual = isForOthers ? { terminal__pos_use_lite_version: false } : {};
    const change = { store, before: settings.after(usual), after: settings.after({ ...usual, ...values }) };
    if (locksEverybodyOut(change, settings.salesmen)) {
      const { one, many } = salesmanWords(settings.terminalPosLayoutModeIsRestaurant);
      await loaders.refuse(
        `Crie primeiro um ${one}!`,
        `Ainda não existem ${many}: depois desta alteração, ninguém poderia entrar em nenhum terminal.`,
      );
    }
    if (!movesSales(change)) return;
    const sales = await this.storage.getPosSales({ ofAnyKind: true }).catch(() => null);
    // In a shop that is being set up, nobody has switched it on yet.
    if (!sales) {
      if (await loaders.confirmActionAlert(...MASTER_SILENT)) return;
      throw new Cancelled();
    }
    const stranded = strandedSales(sales, change);
    if (!stranded.length) return;
    const names = stranded.map(
      (sale) => html`<br />- ${getSaleBillingName(sale, change.before)}: <b>${sale._total_amount}</b>`,
    );
    await loaders.refuse(
      `Existem ${saleWord(change.before)}s em Aberto!`,
      `Depois desta alteração, deixariam de estar acessíveis. Feche-as primeiro:${names.join('')}`,
    );
  }
}
