/*
 * Frames the till tabs with a section menu around an inner router outlet. Each finished navigation
 * updates `address`, whose last part goes to `tillsMenu` to make the `entries`. A tapped entry
 * only navigates; the menu follows from the navigation that results.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { filter, map } from 'rxjs';
import { type SectionEntry, SectionMenuComponent } from '../components/chrome/section-menu.component';
import { MenusService } from '../components/menus/menus.service';
import { NavService } from '../core/navigation/nav.service';
import { tillsMenu } from './till-tabs.rules';

/** The tills: the open one, the day, what was put in and taken out, and the sessions before. */
@Component({
  selector: 'app-tills-pos',
  imports: [IonRouterOutlet, SectionMenuComponent],
  template: `
    <component-section-menu section="tills" title="Caixa" [entries]="entries()" (entryClick)="open($event)">
      <ion-router-outlet id="tills" [animated]="false" />
    </component-section-menu>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TillsPosPage {
  private readonly context = inject(MenusService).context;
  private readonly nav = inject(NavService);
  private readonly router = inject(Router);

  /**
   * The router's present address is the starting value, because the events alone would give none
   * until the next navigation ends.
   */
  private readonly address = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((event) => event.urlAfterRedirects),
    ),
    { initialValue: this.router.url },
  );
  /**
   * Query and fragment are cut off first: an address ending in `tills/daily-2025-03-14?x=1` gives
   * `daily-2025-03-14`.
   */
  protected readonly entries = computed(() =>
    tillsMenu(this.context, this.address().split(/[?#]/)[0]!.split('/').at(-1)!),
  );

  protected open({ id }: SectionEntry): void {
    void this.nav.gotoPosTab(null, 'tills', id);
  }
}
