import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { PlatformService } from '../platform/platform.service';
import { succeeds } from '../utils';

/**
 * Most of the till is fetched after its first screen. When the connection breaks before, or a newer version has taken the place
 * of the files, a key would do nothing: the operator reads why, and how he gets on.
 */
@Injectable({ providedIn: 'root' })
export class MissingPartService {
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly platform = inject(PlatformService);
  private isTold = false;

  /** `again` fetches it, once the connection is back. */
  async tell(again: () => Promise<unknown>): Promise<void> {
    if (this.isTold) return;
    this.isTold = true;
    try {
      while (await this.wantsToTry()) {
        if (!(await this.network.checkNetworkStatus(true))) continue;
        // The files of an older version never come back.
        if (!(await succeeds(again()))) this.platform.reload();
        return;
      }
    } finally {
      this.isTold = false;
    }
  }

  private wantsToTry(): Promise<boolean> {
    return this.loaders.confirmActionAlert(
      'Falta uma Parte do POS!',
      'A ligação falhou antes de o POS estar todo carregado, ou há uma versão mais recente.<br><br>Por favor verifique a ligação de internet e tente novamente.',
      { confirmText: 'Tentar Novamente', cancelText: 'Voltar' },
    );
  }
}
