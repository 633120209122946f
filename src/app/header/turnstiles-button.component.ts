/*
 * Shows a button for the turnstiles' program on the master station and nothing elsewhere. On
 * creation it waits to learn whether this station is the master, then reads whether the program is
 * open and, on the home route, opens it if it isn't. From then on each touch opens or closes it,
 * and the label and colour follow isOpen.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IconComponent } from '../core/icons/icon.component';
import { injectLater } from '../core/later';
import { NavService } from '../core/navigation/nav.service';
import { StationService } from '../devices/station.service';
import { fetchTickets } from '../devices/turnstiles/fetch-tickets';

/** Opens and closes the turnstiles' program, which runs on the master station only. */
@Component({
  selector: 'app-turnstiles-button',
  imports: [IconComponent],
  template: `
    @if (isMaster()) {
      <button
        type="button"
        class="tk-key is-low is-clear color-{{ isOpen() ? 'success' : 'danger' }}"
        [attr.aria-label]="text()"
        (click)="toggle()"
      >
        <tk-icon name="ticket-outline" aria-hidden="true" /><span>{{ text() }}</span>
      </button>
    }
  `,
  styles: `
    span {
      white-space: nowrap;
    }
    @media (width < 600px) {
      span {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TurnstilesButtonComponent {
  private readonly nav = inject(NavService);
  private readonly router = inject(Router);
  private readonly station = inject(StationService);
  private readonly tickets = injectLater(fetchTickets);

  protected readonly isMaster = signal(false);
  protected readonly isOpen = signal(false);
  protected readonly text = computed(() => `Tickets: ${this.isOpen() ? 'ON' : 'OFF'}`);

  constructor() {
    // Aborted when the component is destroyed, so that the wait for the station's role can end
    // with it.
    const left = new AbortController();
    inject(DestroyRef).onDestroy(() => left.abort());
    void this.start(left.signal);
  }

  /** Where the day begins, the turnstiles begin too. */
  private async start(left: AbortSignal): Promise<void> {
    // Any other station stops here: the tickets service is not asked for and the button stays
    // hidden.
    if (!(await this.station.isPosMasterOnceKnown(left))) return;
    this.isMaster.set(true);
    const tickets = await this.tickets();
    const isOpen = await tickets.isAppOpen();
    // The order saves a needless start: openApp() runs only if the program is closed and the route
    // is home. Elsewhere a closed program stays closed until touched.
    this.isOpen.set(isOpen || (this.nav.isHomeRoute(this.router.url) && (await tickets.openApp())));
  }

  protected async toggle(): Promise<void> {
    const tickets = await this.tickets();
    // The answer of either call becomes the new state, so closeApp() has to give false once the
    // program is closed.
    this.isOpen.set(this.isOpen() ? await tickets.closeApp() : await tickets.openApp());
  }
}
