/*
 * Shows a full-height button with logo and version, and turns a touch on it into one step back,
 * chosen from the router's current address. A selling address hands the touch to that screen
 * through a subject, any other address that is not home goes to the home tab, and home itself ends
 * in the salesman service unless the KDS layout is on. The checks run in that order, so at most
 * one of these steps happens per touch.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '../core/environment';
import { HandlersService } from '../core/events/handlers.service';
import { injectLater } from '../core/later';
import { NavService } from '../core/navigation/nav.service';
import { Settings } from '../core/session/settings';
import { fetchActiveSalesman } from './fetch-lock';
import { LogoComponent } from '../components/chrome/logo.component';

/** The strip at the left of the till. A touch leads home, and from there to the screensaver. */
@Component({
  selector: 'component-pos-sidebar',
  imports: [LogoComponent],
  template: `
    <button type="button" aria-label="Início" (click)="onBackHome()">
      <component-logo />
      <small>v{{ version }}</small>
      <span>Tessaro</span>
    </button>
  `,
  styles: `
    :host {
      display: block;
      width: 64px;
      height: 100%;
    }
    button {
      display: flex;
      flex-direction: column;
      align-items: center;
      width: 100%;
      height: 100%;
      padding: 12px 0 16px;
      border: 0;
      background: none;
      color: var(--tk-text);
      cursor: pointer;
    }
    button:focus-visible {
      outline-offset: -4px;
    }
    .is-pressed {
      opacity: 0.6;
    }
    component-logo {
      font-size: 29px;
    }
    small {
      margin-top: 7px;
      color: var(--tk-muted);
      font-size: var(--tk-tiny);
    }
    span {
      margin-top: auto;
      font-size: 1.3125rem;
      font-weight: 600;
      writing-mode: vertical-rl;
      rotate: 180deg;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PosSidebarComponent {
  private readonly router = inject(Router);
  private readonly handlers = inject(HandlersService);
  private readonly navService = inject(NavService);
  private readonly settings = inject(Settings);
  /**
   * Holds a function, not the service: the service is awaited in the last branch, so touches that
   * only signal or navigate do not wait for it.
   */
  private readonly salesmanService = injectLater(fetchActiveSalesman);

  protected readonly version = environment.VERSION;

  protected async onBackHome(): Promise<void> {
    const address = this.router.url;
    // A selling screen first deals with its open sale, so it decides where this leads.
    if (address.includes('pos/sale') || address.includes('pos/orders')) {
      // Only a signal: nothing is awaited and no navigation happens here. An address such as
      // /pos/sale/12 contains 'pos/sale' and stops at this branch, even though it is not a home
      // route either.
      this.handlers.posSidebarSaleSubject.next(true);
    } else if (!this.navService.isHomeRoute(address)) {
      await this.navService.gotoPosTab(null, 'home');
    } else if (!this.settings.terminalPosUseLayoutKds) {
      // Reached only on a home route without the KDS layout. With salesman authentication the
      // active salesman is cleared; without it there is nobody to sign out, so the screensaver is
      // opened directly.
      const salesmanService = await this.salesmanService();
      if (this.settings.posUseSalesmanAuthentication) await salesmanService.clearActiveSalesman(true);
      else await salesmanService.openScreenSaverPos(false);
    }
  }
}
