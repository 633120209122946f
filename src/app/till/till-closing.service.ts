import { inject, Injectable } from '@angular/core';
import { isCancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { mayCloseWithOpenSales } from './till-closing.rules';

/** Keeps a till from being closed while somebody still has to pay. */
@Injectable({ providedIn: 'root' })
export class TillClosingService {
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly saleStorage = inject(SaleStorageService);

  /**
   * Whether no open sale keeps a till from being closed. When nobody can tell, the operator reads why and
   * the closing ends as cancelled.
   */
  async canCloseTills(): Promise<boolean> {
    if (mayCloseWithOpenSales(this.settings)) return true;
    try {
      const count = await this.loaders.showWhile(
        `A Verificar ${this.salesWord} em Aberto...<br>Por Favor Aguarde.`,
        () => this.saleStorage.countActivePosSales(),
      );
      return count === 0;
    } catch (error) {
      if (isCancelled(error)) throw error;
      return this.loaders.fail(
        `Verificar ${this.salesWord} em Aberto`,
        'Não foi possível ler as vendas em curso. Verifique a ligação ao posto principal e tente novamente.',
      );
    }
  }

  async alertCanCloseTills(): Promise<void> {
    const word = this.salesWord;
    await this.loaders.confirmActionAlert(
      `Existem ${word} Abertas!`,
      `Não tem permissões para fechar caixas com ${word} em curso.<br><br>Antes de sair da aplicação, deve garantir que não deixa nenhuma em aberto.`,
      { hideCancel: true, confirmText: 'Ok, Compreendi' },
    );
    this.auth.gotoPosSale();
  }

  private get salesWord(): 'Mesas' | 'Vendas' {
    return this.settings.isPosBillingSystemTables ? 'Mesas' : 'Vendas';
  }
}
