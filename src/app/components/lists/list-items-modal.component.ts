/*
 * Joins two sources of rows, an endpoint and an array in memory, behind one set of signals for the
 * template; whether the options hold an endpoint url decides which one is used. Typing, filters,
 * scrolling and resets change the term or the source, and loads from the endpoint pass through
 * `load` or `loadMore`, which show failures and give the focus back. What the operator types or
 * switches lives in linked signals over the host's options. Touches go out through `report`
 * together with the record behind the row.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  OnDestroy,
  output,
  OutputEmitterRef,
  untracked,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IconComponent } from '../../core/icons/icon.component';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import type { RefresherCustomEvent } from '@ionic/angular';
import { LoadersService } from '../../core/overlays/loaders.service';
import { whenPresented } from '../../core/overlays/when-shown';
import { PlatformService } from '../../core/platform/platform.service';
import { isSameId } from '../../core/utils/values.rules';
import { CardInfoComponent } from '../cards/card-info.component';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import { EndpointList } from './sources/endpoint-list';
import { ListExtraComponent } from './list-extra.component';
import { type FilterChoice, ListFiltersComponent } from './filters/list-filters.component';
import type {
  ListDialogAction,
  ListItem,
  ListItemEvent,
  ListItemId,
  ListReset,
  ListRow,
} from './rows/list-item';
import { ListItemsComponent } from './list-items.component';
import type { ListOptions } from './list-options';
import { ListSearchComponent } from './filters/list-search.component';
import { ListTilesComponent } from './rows/list-tiles.component';
import { LocalList } from './sources/local-list';

const TYPING_PAUSE = 500;
const NEAR_THE_END = 100;
/**
 * Has no id, so a touch on it isn't reported as a choice.
 */
const NOTHING_FOUND: ListItem = { title: 'Não foram encontrados registos.', align: 'center' };
/**
 * One shared array, so new options without items give the same reference. A fresh `[]` each time
 * would count as a change and throw away rows that came through `onReset`.
 */
const NO_ITEMS: readonly ListItem[] = [];

/**
 * A list with search, over a list endpoint or over rows in memory: opened by `ListsService`, or the body
 * of a page. It only reports what was touched: whoever shows it decides what happens.
 */
@Component({
  selector: 'component-list-items-modal',
  imports: [
    CardInfoComponent,
    FooterScrollerPosComponent,
    IonContent,
    IconComponent,
    IonRefresher,
    IonRefresherContent,
    ListExtraComponent,
    ListFiltersComponent,
    ListItemsComponent,
    ListSearchComponent,
    ListTilesComponent,
    PageHeaderComponent,
  ],
  templateUrl: './list-items-modal.component.html',
  styleUrl: './list-items-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(keydown.escape)': 'canLeave() && dismiss.emit()' },
})
export class ListItemsModalComponent<Row extends object = ListRow> implements OnDestroy {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loaders = inject(LoadersService);
  protected readonly isWeb = inject(PlatformService).isWeb;
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  private readonly search = viewChild(ListSearchComponent);

  readonly options = input.required<ListOptions<Row>>();

  readonly itemClick = output<ListItemEvent<Row>>();
  readonly itemAction = output<ListItemEvent<Row>>();
  readonly itemDelete = output<ListItemEvent<Row>>();
  readonly buttonClick = output();
  readonly actionClick = output<ListDialogAction['id']>();
  readonly mainButtonClick = output();
  readonly extraButtonClick = output();
  readonly extraSecondaryButtonClick = output();
  /** The operator wants to leave without a choice; whoever opened the list closes it. */
  readonly dismiss = output();

  /**
   * Leaving is allowed unless the options forbid it, but a list that is the body of a page can't
   * be dismissed whatever `useDismiss` says.
   */
  protected readonly canLeave = computed(() => {
    const { useDismiss = true, isRoute } = this.options();
    return useDismiss && !isRoute;
  });
  /**
   * The order of the parts matters: the options may replace the white subtitle, while `useDismiss`
   * comes last so that the options can't overrule `canLeave`.
   */
  protected readonly header = computed(() => ({
    subTitleColor: 'white',
    ...this.options(),
    useDismiss: this.canLeave(),
  }));

  // The host may hand over its options anew at any time: what the operator has typed and switched stays.
  private readonly givenTerm = computed(() => this.options().searchTerm ?? '');
  /**
   * The computed in between stops equal values. If the host gives 'abc' again after the operator
   * has typed 'abcd', nothing has changed and 'abcd' stays; only another given term replaces it.
   */
  protected readonly term = linkedSignal(() => this.givenTerm());
  private readonly givenToggle = computed(() => this.options().toggleButton?.on ?? false);
  protected readonly isOn = linkedSignal(() => this.givenToggle());
  /**
   * Arrays are compared by reference, so a host that builds a new array for each change of its
   * options also replaces the rows.
   */
  private readonly givenItems = computed(() => this.options().items ?? NO_ITEMS);
  /** The host's rows, until it sends others on `onReset`. */
  private readonly items = linkedSignal(() => this.givenItems());
  /** A list of choices opens where the present one is. */
  protected readonly current = computed(() => this.items().find((item) => item.active)?.id);

  private readonly url = computed(() => this.options().endpoint?.url);
  protected readonly remote = new EndpointList<Row>(
    computed(() => this.options().endpoint),
    this.term,
  );
  private readonly local = new LocalList(
    this.items,
    this.term,
    computed(() => this.options().pagination),
  );
  protected readonly isRemote = computed(() => !!this.url());
  /** Rows that answer an older question can't be touched: they are about to change under the finger. */
  protected readonly isWaiting = computed(
    () => this.remote.pages.isLoading() || this.remote.pages.isOutdated(),
  );
  /**
   * A failed request for the next page doesn't count here while the rows still answer the present
   * question; a failed first load or a failed new search does.
   */
  protected readonly isUnanswered = computed(() => {
    const { hasFailed, rows, isOutdated } = this.remote.pages;
    return hasFailed() && (!rows() || isOutdated());
  });
  protected readonly hasMore = computed(() =>
    this.isRemote() ? this.remote.pages.hasPages() : this.local.hasMore(),
  );
  protected readonly canAskMore = computed(() =>
    this.isRemote() ? this.remote.pages.canAskMore() : this.local.hasMore(),
  );
  protected readonly rows = computed(() => {
    // Until the endpoint has given rows, the host's own items stand in for them.
    const rows = this.isRemote() ? (this.remote.rows() ?? this.items()) : this.local.rows();
    return this.isEmpty() ? [...rows, NOTHING_FOUND] : rows;
  });
  /**
   * A search in memory that leaves only headers counts as empty, so the notice goes below them.
   * Without a term, a page with no rows in memory stays blank, while a dialog shows the notice.
   */
  private readonly isEmpty = computed(() => {
    if (this.isRemote()) return this.remote.pages.isEmpty();
    if (this.term()) return !this.local.rows().some((row) => row.type !== 'header');
    return !this.local.rows().length && !this.options().isRoute;
  });

  private typingPause?: ReturnType<typeof setTimeout>;

  constructor() {
    // Waits until the list is presented. The search field takes the focus only on the web;
    // elsewhere, or without a search field, the body takes it.
    whenPresented(this.host, () => {
      const search = this.isWeb ? this.search() : undefined;
      if (search) search.focus();
      else this.body().nativeElement.focus();
    });
    effect(() => {
      // Loads at the start and whenever the url itself changes. Without `untracked`, signals that
      // `load` reads before its first wait would become dependencies, and a typed letter could ask
      // at once instead of after the pause.
      if (this.url()) untracked(() => void this.load());
    });
    // Narrows the options to the stream itself, so new options with the same stream keep the
    // subscription.
    const onReset = computed(() => this.options().onReset);
    effect((onCleanup) => {
      const listening = onReset()?.subscribe((reset) => this.reset(reset));
      onCleanup(() => listening?.unsubscribe());
    });
  }

  ngOnDestroy(): void {
    // A pause that is still running would otherwise start a load for a list that is gone.
    clearTimeout(this.typingPause);
  }

  /** Rows in memory follow each key; a list endpoint is asked when the typing pauses. */
  protected onTyped(text: string): void {
    this.term.set(text);
    if (!this.isRemote()) return this.scrollToTop();
    // Each key starts the pause again, so three quick letters lead to one request, with the term
    // as it stands at the end.
    clearTimeout(this.typingPause);
    this.typingPause = setTimeout(() => void this.load(), TYPING_PAUSE);
  }

  protected onFilter({ filter, value }: FilterChoice): void {
    this.remote.choose(filter.id, value);
    // The choice and the empty term are both set before the load, so one request carries both.
    this.term.set('');
    void this.load();
  }

  protected async load(keepsPlace = false): Promise<void> {
    // This load already uses the present term; a timer left running would ask the same thing a
    // second time.
    clearTimeout(this.typingPause);
    try {
      // A falsy result leaves the scroll position and the focus as they are.
      if (!(await (keepsPlace ? this.remote.reload() : this.remote.load()))) return;
      if (!keepsPlace) this.scrollToTop();
      this.focusSearch();
    } catch (error) {
      this.showFailure(error);
    }
  }

  protected async loadMore(): Promise<void> {
    if (!this.isRemote()) return this.local.showMore();
    try {
      if (await this.remote.pages.loadMore()) this.focusSearch();
    } catch (error) {
      this.showFailure(error);
    }
  }

  protected async onPulled(event: RefresherCustomEvent): Promise<void> {
    await this.load();
    // `load` catches its own errors, so the refresher is also closed after a failure.
    await event.target.complete();
  }

  protected onScroll(scroller: HTMLElement): void {
    // With a content height of 2000, a view of 700 and a scroll position of 1250, 50 pixels are
    // left and the next page is asked for.
    const isNearTheEnd = scroller.scrollHeight - scroller.scrollTop - scroller.clientHeight < NEAR_THE_END;
    // After a failure only the button asks again, or every movement of the finger would bring the next alert.
    if (isNearTheEnd && this.canAskMore() && !this.remote.pages.hasFailed()) void this.loadMore();
  }

  protected onHeaderButton(): void {
    // The icon decides: a refresh button loads the endpoint from the top, and the host hears of
    // the touch in either case.
    if (this.options().button?.icon === 'refresh-outline') this.refresh();
    this.buttonClick.emit();
  }

  protected rowOf(id: ListItemId): ListItem | undefined {
    // Gives the first match when several rows share an id; a caller that has the row itself should
    // report that.
    return this.rows().find((row) => isSameId(row.id, id));
  }

  protected report(to: OutputEmitterRef<ListItemEvent<Row>>, item: ListItem | undefined): void {
    // The keyboard closes even when no row is found and nothing is emitted.
    this.search()?.closeKeyboard();
    if (!item) return;
    // A row in memory is its host's own record.
    const _item = this.remote.recordOf(item) ?? (item as Row);
    // `toggleOn` is present only when the toggle has a text for its on state; otherwise the key is
    // missing, not false.
    to.emit({ item: item.id, _item, ...(this.options().toggleButton?.onText && { toggleOn: this.isOn() }) });
  }

  protected onMainButton(): void {
    this.search()?.closeKeyboard();
    this.mainButtonClick.emit();
  }

  private reset(reset: ListReset): void {
    // A changed record comes first and touches just its own row. Any other reset makes an endpoint
    // list load again in its place, even if it brings rows; a list in memory takes an array and
    // ignores the rest.
    if ('changed' in reset) return this.remote.redraw(reset.touched as Row, reset.changed as Row);
    if (this.isRemote()) return this.refresh(true);
    if (Array.isArray(reset)) this.items.set(reset);
  }

  private refresh(keepsPlace = false): void {
    if (!this.isRemote()) return;
    void this.loaders.showWhile('A Carregar Items...<br>Por Favor Aguarde.', () => this.load(keepsPlace));
  }

  private showFailure(error: unknown): void {
    this.loaders.handleLoadingMessageError('Carregar a Lista', error);
  }

  private scrollToTop(): void {
    this.body().nativeElement.scrollTop = 0;
  }

  /**
   * Typing and scanners go on searching after a load. The focus stays where somebody works with the keyboard, and in a
   * dialog that was opened above the list.
   */
  private focusSearch(): void {
    const focused = document.activeElement;
    const overlays = 'ion-modal, ion-popover, ion-alert';
    // Outside any overlay `closest` gives null for both, which counts as the same place. A list in
    // a page whose focus lies in an alert compares null with that alert, so the focus stays there.
    const isElsewhere =
      focused && focused !== document.body && focused.closest(overlays) !== this.host.closest(overlays);
    // `:focus-visible` spares a control reached by keyboard, while a button that was just clicked
    // with the mouse normally gives the focus up to the search.
    if (this.isWeb && !isElsewhere && !focused?.matches(':focus-visible')) this.search()?.focus();
  }
}
