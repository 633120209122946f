import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { injectLater, later } from '../../core/later';
import { NavService } from '../../core/navigation/nav.service';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { MasterConnectionService } from '../../sale/store/master-connection.service';

const fetchCardTerminal = later(() =>
  import('../../devices/card-terminal/ingenico.service').then((file) => file.IngenicoService),
);
/** The terminal's answer is read before the sale screen comes up. */
const START_SHOWN_FOR = 2000;

/** From home to the sale screen. */
@Injectable({ providedIn: 'root' })
export class WayToSaleService {
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly cardTerminal = injectLater(fetchCardTerminal);
  private readonly master = inject(MasterConnectionService);
  private readonly navService = inject(NavService);
  private readonly platform = inject(PlatformService);
  private readonly router = inject(Router);

  /** Nobody gets there while the location's sales can't be reached, or before the till's opening value is known. */
  async go(): Promise<void> {
    // The kitchen's display waits for the master station by itself: on its wall nobody tries again.
    const waitsItself = this.settings.terminalPosUseLayoutKds;
    if (!waitsItself && !(await this.master.checkServerConnection(true))) return;
    if (await this.auth.isOpeningValueMissing()) return this.navService.gotoTill(true);
    await this.startCardTerminal();
    // The operator may have gone elsewhere meanwhile.
    if (this.navService.isHomeRoute(this.router.url)) this.auth.gotoPosSale();
  }

  /** Once a session, so that the first customer who pays by card doesn't wait for it. */
  private async startCardTerminal(): Promise<void> {
    const { useTpaPaymentSystem, terminalUseTpaPaymentSystem, terminalTpaPaymentSystemAskedStart } =
      this.settings;
    if (!this.platform.isWeb || !useTpaPaymentSystem || !terminalUseTpaPaymentSystem) return;
    if (terminalTpaPaymentSystemAskedStart) return;
    const ingenico = await this.cardTerminal().catch(() => null);
    if (!ingenico || ingenico.statusIsOpen()) return;
    void ingenico.startTpa();
    await delay(START_SHOWN_FOR);
    this.settings.terminalTpaPaymentSystemAskedStart = true;
  }
}
