/*
 * Draws a section's side menu beside an outlet for its pages and keeps the marked key in step with
 * the router. SectionAccess supplies the section, its context and its facts. Each finished
 * navigation changes the address, from which the keys are computed again, while card and lines are
 * worked out from context and facts. A click in the menu comes back as an id, which either runs
 * that entry's action or navigates to its page.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  EnvironmentInjector,
  inject,
  runInInjectionContext,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { filter, map } from 'rxjs';
import { NavService } from '../../core/navigation/nav.service';
import { Settings } from '../../core/session/settings';
import { SectionMenuComponent } from '../chrome/section-menu.component';
import { DownloadAppComponent } from '../panels/download-app.component';
import { SectionAccess } from './section-access';
import { sectionKeys } from './section.rules';

/** The frame of a section: its side menu, and the page of the chosen entry beside it. */
@Component({
  selector: 'app-section',
  imports: [DownloadAppComponent, IonRouterOutlet, SectionMenuComponent],
  template: `
    <component-section-menu
      [section]="section.name"
      [title]="section.title"
      [keys]="keys()"
      [card]="card()"
      [lines]="lines()"
      (keyClick)="open($event.id!)"
    >
      <ion-router-outlet [id]="section.name" [animated]="false" />
      @if (section.offersApp && settings.isStaff) {
        <component-download-app below />
      }
    </component-section-menu>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionPage {
  private readonly access = inject(SectionAccess);
  private readonly injector = inject(EnvironmentInjector);
  private readonly nav = inject(NavService);
  private readonly router = inject(Router);
  protected readonly settings = inject(Settings);

  protected readonly section = this.access.section;
  /**
   * The router's present URL serves until the first NavigationEnd is heard, so the keys have an
   * address from the start.
   */
  private readonly address = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((event) => event.urlAfterRedirects),
    ),
    { initialValue: this.router.url },
  );
  protected readonly keys = computed(() => {
    // Query and fragment go first, or they would stick to the id: "/pos/settings/offline?a=1#b"
    // gives "offline". A bare "/pos/settings" gives "settings", which marks a key only if an entry
    // answers to that word.
    const tab = this.address().split(/[?#]/)[0]!.split('/').at(-1)!;
    return sectionKeys(this.access.offered(), this.access.context, tab);
  });
  protected readonly card = computed(() =>
    this.section.card?.(this.access.context, this.access.facts() as never),
  );
  protected readonly lines = computed(
    () => this.section.lines?.(this.access.context, this.access.facts() as never) ?? [],
  );

  protected open(id: string): void {
    // A click handler runs outside an injection context, where an action that calls `inject` would
    // throw; hence the injector kept above.
    const act = this.access.offered().find((item) => item.id === id)?.act;
    if (act) runInInjectionContext(this.injector, act);
    else void this.nav.gotoPosTab(null, this.section.name, id);
  }
}
