/*
 * Draws one tab of the dashboard, a segment at a time, for the route's `tab` parameter. Replies
 * are kept per source and not per segment, so segments with a common source share its last reply
 * and its pending request. Opening the page, the refresh keys, a pull and most choices lead to
 * `refresh`, which records its request in `sources`; the computed signals derive from that map
 * what is drawn and whether the page is busy. A reply counts only while its request is still the
 * one recorded for its source.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { RefresherCustomEvent } from '@ionic/angular';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { MenusService } from '../../components/menus/menus.service';
import { NoPermissionsComponent } from '../../components/panels/no-permissions.component';
import { SegmentComponent } from '../../components/pickers/segment.component';
import { Stay } from '../../components/section/stay';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { RendersService } from '../../core/formats/renders.service';
import { recordWith } from '../../core/http/failure.rules';
import { IconComponent } from '../../core/icons/icon.component';
import { LoadersService } from '../../core/overlays/loaders.service';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { DashboardFiguresComponent } from './dashboard-figures.component';
import { DashboardLoadingComponent } from './dashboard-loading.component';
import { DASHBOARD_TABS, type Source } from './dashboard-tabs';
import type { Shortcuts } from './shortcuts.rules';
import { ShortcutsService } from './shortcuts.service';

/** What the cloud service has said last, and what it is asked now. */
interface Asked {
  /**
   * Stays during a later request and after its failure, so that the older figures remain on show.
   */
  reply?: object;
  /**
   * Set while an answer is awaited. It is compared by identity, to tell the latest request from
   * one that it has replaced.
   */
  request?: Promise<object>;
}

/** One tab of the dashboard: its figures, as the cloud service has worked them out. */
@Component({
  selector: 'app-dashboard-pos-details',
  imports: [
    DashboardFiguresComponent,
    DashboardLoadingComponent,
    FooterScrollerPosComponent,
    IconComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    NoPermissionsComponent,
    PageHeaderComponent,
    SegmentComponent,
  ],
  template: `
    <component-page-header
      [options]="{
        title: tab.title,
        home: true,
        useMenu: true,
        button: { icon: 'refresh-outline' },
      }"
      (buttonClick)="refresh()"
    />
    @if (!maySee()) {
      <component-no-permissions />
    } @else {
      @if (segments().length > 1) {
        <component-segment
          [scrollable]="true"
          segmentId="dashboard"
          [label]="tab.title"
          [items]="segments()"
          [value]="segment().value"
          (changed)="show($event)"
        />
      }
      <!-- \`ion-refresher\` works only in an \`ion-content\`; the figures scroll in the element below. -->
      <ion-content [scrollY]="false">
        <ion-refresher slot="fixed" (ionRefresh)="onPulled($event)"><ion-refresher-content /></ion-refresher>
        <div
          #body
          class="ion-content-scroll-host tk-scroll"
          [class.tk-waiting]="asked()?.request"
          [attr.aria-busy]="!!asked()?.request"
        >
          @if (sections(); as sections) {
            <component-dashboard-figures [sections]="sections" (choose)="choose($event)" />
          } @else if (asked()?.request) {
            <component-dashboard-loading rows="2" subRows="3" />
          } @else {
            <div class="tk-empty">
              Não foi possível carregar os valores.
              <button type="button" class="tk-key" (click)="refresh()">
                <tk-icon name="refresh-outline" aria-hidden="true" />Tentar Novamente
              </button>
            </div>
          }
        </div>
      </ion-content>
      <component-footer-scroller-pos useScroll="when-needed" [content]="body" />
    }
  `,
  providers: [Stay],
  host: { class: 'ion-page' },
  styles: `
    :host {
      gap: var(--tk-gap);
      padding: var(--tk-gap);
    }
    ion-content {
      --background: transparent;
      flex: 1;
      min-height: 0;
    }
    .tk-scroll {
      display: flex;
      flex-direction: column;
      height: 100%;
      border-radius: var(--tk-r-tile);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardPosDetailsPage {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly context = inject(MenusService).context;
  private readonly figures = inject(CompleteFiguresService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);
  private readonly shortcuts = inject(ShortcutsService);
  /**
   * Provided by this component itself, so `isOver` speaks of this page alone.
   */
  private readonly stay = inject(Stay);

  /**
   * Taken from the snapshot, so the tab is fixed for as long as this page lives.
   */
  protected readonly tab = tabOf(inject(ActivatedRoute).snapshot.params['tab']);
  protected readonly segment = signal(this.tab.segments[0]!);
  /**
   * Changed by putting a new map in place: a signal would not tell its readers of a map altered in
   * place.
   */
  private readonly sources = signal<ReadonlyMap<Source, Asked>>(new Map());
  protected readonly asked = computed(() => this.sources().get(this.segment().source));

  /** Somebody else may have identified himself at the terminal meanwhile. */
  protected readonly maySee = computed(() => this.tab.when(this.context));
  /**
   * A condition is given the last reply of the segment's own source, undefined until one has come.
   * A segment that depends on the reply thus appears only after it.
   */
  protected readonly segments = computed(() =>
    this.tab.segments.filter(
      ({ when, source }) => !when || when(this.context, this.sources().get(source)?.reply as never),
    ),
  );
  /**
   * Undefined without a reply, which leaves the template to choose between the loading rows and
   * the key for trying again.
   */
  protected readonly sections = computed(() => {
    const reply = this.asked()?.reply;
    return reply && this.segment().draw(reply as never, this.context, (text) => this.renders.getFloat(text));
  });

  /**
   * The fields are set before this body runs, so `tab`, `segment` and `sources` are ready for the
   * first request.
   */
  constructor() {
    void this.refresh();
  }

  /**
   * The source is read once, before the wait: if another segment is chosen meanwhile, the reply
   * still goes to the source that was asked. A failed request is dealt with here, so callers need
   * not catch it.
   */
  protected async refresh(): Promise<void> {
    if (!this.maySee()) return;
    const { source } = this.segment();
    // `recordWith` is part of the chain, so whatever it throws takes the path of a failed request
    // and the earlier reply stays. For the daily source it is given `stats` and `locations`.
    const request = this.figures
      .ask(() => source.ask(this.apiRoutes))
      .then((reply) => recordWith(reply as Record<string, unknown>, 'stats', ...(source.needs ?? [])));
    // Must come before the wait, as `isWanted` looks for this very request in the map.
    this.keep(source, { request });
    // Who has asked once more meanwhile, or has left, is not told of this one any more.
    const isWanted = () => !this.stay.isOver && this.sources().get(source)?.request === request;
    try {
      const reply = await request;
      // `request: undefined` has to be spelled out: `keep` spreads the change over the old entry,
      // so a key left out would leave the finished request there and the page busy.
      if (isWanted()) this.keep(source, { reply, request: undefined });
    } catch (error) {
      // A request that was replaced fails in silence. Clearing `request` for it would end the
      // waiting state of its successor.
      if (!isWanted()) return;
      this.keep(source, { request: undefined });
      this.loaders.handleLoadingMessageError(`Carregar ${source.action}`, error);
    }
  }

  protected async onPulled({ target }: RefresherCustomEvent): Promise<void> {
    await this.refresh();
    await target.complete();
  }

  protected show(value: unknown): void {
    const segment = this.segments().find((candidate) => candidate.value === value)!;
    this.segment.set(segment);
    // `asked` already follows the segment set above. A quick segment asks only if its source has
    // never been asked: going from Totais to Caixas asks nothing, while Vendas Semana asks each
    // time. After a failure the entry still exists, so the key for trying again is shown instead.
    if (!segment.isQuick || !this.asked()) void this.refresh();
  }

  /**
   * If the choice itself is rejected, the `try` is never entered: nothing is run and nothing asked
   * again.
   */
  protected async choose(shortcuts: Shortcuts): Promise<void> {
    const shortcut = await this.shortcuts.choose(shortcuts);
    try {
      await this.shortcuts.run(shortcut);
    } finally {
      // After a failure too: a close that got no answer may have been done.
      if ('close' in shortcut && !this.stay.isOver) void this.refresh();
    }
  }

  /**
   * Merges the change into the entry of this source and leaves the other sources as they are.
   */
  private keep(source: Source, change: Asked): void {
    this.sources.update((all) => new Map(all).set(source, { ...all.get(source), ...change }));
  }
}

/**
 * The id has to be that of a listed tab, as the `!` checks nothing at run time. Standing below the
 * class is no problem: the field calls this only when a page is made.
 */
const tabOf = (id: string) => DASHBOARD_TABS.find((tab) => tab.id === id)!;
