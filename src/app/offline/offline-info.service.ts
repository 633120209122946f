/*
 * Shows the operator whether the offline mode is on and what it means, then tries to bring it back
 * if documents can't be made offline. The cloud service is asked first whether the mode is
 * allowed, and only then does a countdown lead to a reload, which gives the till a fresh start.
 */
import { inject, Injectable } from '@angular/core';
import { OfflineStatus } from '../core/enums';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { delay } from '../core/utils';
import { OfflineModeService } from './offline-mode.service';
import { SyncService } from './sync.service';
import { SyncState } from './sync-state';

/** Says what the offline mode is, and starts it again where it has ended. */
@Injectable({ providedIn: 'root' })
export class OfflineInfoService {
  private readonly loaders = inject(LoadersService);
  private readonly mode = inject(OfflineModeService);
  private readonly nav = inject(NavService);
  private readonly state = inject(SyncState);
  private readonly sync = inject(SyncService);

  async open(): Promise<void> {
    const isOn = this.state.offline() === OfflineStatus.on;
    await this.loaders.showAlert(
      `Modo Offline: ${isOn ? 'Ligado' : 'Desligado'}`,
      'O modo offline permite ao seu negócio continuar a facturar mesmo que o seu serviço de internet esteja indisponível no momento do fecho de conta. <br><br>Neste modo, as vendas serão sincronizadas no seu backoffice a cada 30 minutos e apenas poderá fechar e iniciar novo dia quando todas as vendas estiverem sincronizadas.<br><br> Para mais informação, por favor contacte o nosso suporte através dos canais disponíveis.',
      { color: 'primary' },
    );
    // The mode is asked for again instead of using `isOn`, which was read before the alert; this
    // call can also refresh the shared state from the agent.
    if (await this.mode.canUseOfflineSale()) return;
    // Without the cloud service, a till that starts anew could not sell at all.
    if (!(await this.sync.isAllowed({ isPressed: true })) || !this.mode.isAllowed) return;
    // The dialogs follow one another, 3, 2, 1, at 1000 ms each, so the reload comes after about
    // three seconds.
    for (const seconds of [3, 2, 1])
      await this.loaders.showWhile(
        `A Reiniciar Modo Offline em ${seconds}s...<br>Por Favor Aguarde.`,
        () => delay(1000),
        { noDismiss: true },
      );
    this.nav.reloadPos();
  }
}
