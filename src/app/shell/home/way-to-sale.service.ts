import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavService } from '../../core/navigation/nav.service';
import { AuthService } from '../../core/session/auth.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';

/** From home to the sale screen. */
@Injectable({ providedIn: 'root' })
export class WayToSaleService {
  private readonly authService = inject(AuthService);
  private readonly master = inject(MasterConnectionService);
  private readonly navService = inject(NavService);
  private readonly router = inject(Router);

  /** Nobody gets there while the location's sales can't be reached, or before the till's opening value is known. */
  async go(): Promise<void> {
    if (!(await this.master.checkServerConnection(true))) return;
    if (this.authService.appAskSessionTillOpenValue) return this.navService.gotoTill(true);
    // The operator may have gone elsewhere meanwhile.
    if (this.navService.isHomeRoute(this.router.url)) this.authService.gotoPosSale();
  }
}
