/*
 * Brings the till up to date on request: it checks the network, loads the user anew behind a
 * loading message and then reloads what the sale page depends on. If the network or the user
 * fails, nothing is reloaded and the operator is asked to check his connection.
 */
import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { AuthService } from '../../core/session/auth.service';
import { injectSync } from '../../offline/fetch-sync';
import { SaleChangesService } from '../opening/sale-changes.service';

/** Fetches what has changed at the cloud service, when the operator asks for it. */
@Injectable()
export class SyncAllService {
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly changes = inject(SaleChangesService);
  private readonly sync = injectSync();

  async syncAll(): Promise<void> {
    // The user is not asked for without a network, so that failure shows at once, with no loading
    // message before it.
    const isDone = (await this.network.checkNetworkStatus()) && (await this.reloadUser());
    if (isDone) {
      await this.changes.reload();
      // Not awaited: the success message speaks for the reload above and does not wait for this.
      void this.sync((engine) => engine.syncAllIfMaxSalesExceeded());
      this.loaders.showSuccessMessage('Sincronização Concluída!');
      return;
    }
    this.loaders.handleLoadingMessageError(
      'Sincronizar Dados',
      'Por favor verifique a ligação à internet e tente novamente. Caso tenha alguma dúvida por favor contacte-nos através dos canais disponíveis.',
    );
  }

  private reloadUser(): Promise<boolean> {
    return this.loaders.showWhile(
      'A Sincronizar Dados...<br>Por Favor Aguarde.',
      () => this.auth.loadUser(true),
      { goesOn: true },
    );
  }
}
