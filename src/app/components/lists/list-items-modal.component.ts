import { HttpClient } from '@angular/common/http';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  linkedSignal,
  OnDestroy,
  output,
  OutputEmitterRef,
  untracked,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import type { RefresherCustomEvent } from '@ionic/angular';
import { firstValueFrom } from 'rxjs';
import { DatesService } from '../../core/formats/dates.service';
import { escapeHtml } from '../../core/formats/markup.rules';
import { ImagesService } from '../../core/images/images.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { whenPresented } from '../../core/overlays/when-shown';
import { PlatformService } from '../../core/platform/platform.service';
import { isSameId } from '../../core/utils/values.rules';
import { CardInfoComponent } from '../cards/card-info.component';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import { ListDialogOptions } from './list-dialog-options';
import { ListExtraComponent } from './list-extra.component';
import { FilterChoice, ListFiltersComponent } from './list-filters.component';
import { GroupDates, withGroupHeaders } from './list-groups.rules';
import type {
  ListDialogAction,
  ListItem,
  ListItemEvent,
  ListItemId,
  ListPage,
  ListReset,
  ListRow,
} from './list-item';
import { ListItemsComponent } from './list-items.component';
import { listRow } from './list-mapping.rules';
import { listAddress } from './list-query.rules';
import { ListSearchComponent } from './list-search.component';
import { LocalList } from './local-list';
import { readPage, RemoteList } from './remote-list';

const TYPING_PAUSE = 500;
const NEAR_THE_END = 100;
const NOTHING_FOUND: ListItem = { title: 'Não foram encontrados registos.', align: 'center' };

/**
 * A list with search, over a list endpoint or over rows in memory. It only reports what was touched:
 * whoever opened it decides, and closes it.
 */
@Component({
  selector: 'component-list-items-modal',
  imports: [
    CardInfoComponent,
    FooterScrollerPosComponent,
    IonContent,
    IonIcon,
    IonRefresher,
    IonRefresherContent,
    ListExtraComponent,
    ListFiltersComponent,
    ListItemsComponent,
    ListSearchComponent,
    PageHeaderComponent,
  ],
  templateUrl: './list-items-modal.component.html',
  styleUrl: './list-items-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(keydown.escape)': 'useDismiss() && !isRoute() && dismiss.emit()' },
})
export class ListItemsModalComponent extends ListDialogOptions implements OnDestroy {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly http = inject(HttpClient);
  private readonly dates = inject(DatesService);
  private readonly images = inject(ImagesService);
  private readonly loaders = inject(LoadersService);
  protected readonly platform = inject(PlatformService);
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  private readonly search = viewChild(ListSearchComponent);

  readonly itemClick = output<ListItemEvent>();
  readonly itemAction = output<ListItemEvent>();
  readonly itemDelete = output<ListItemEvent>();
  readonly buttonClick = output();
  readonly actionClick = output<ListDialogAction['id']>();
  readonly mainButtonClick = output();
  readonly extraButtonClick = output();
  readonly extraSecondaryButtonClick = output();
  readonly dismiss = output();

  protected readonly term = linkedSignal(() => this.searchTerm());
  protected readonly filters = linkedSignal(() => this.searchItemsFilters());
  protected readonly isOn = linkedSignal(() => this.toggleOn());
  /** The host's rows, until it sends others on `onReset`. */
  private readonly given = linkedSignal(() => (this.usePagination() ? this.all() : this.items()));

  private readonly groupDates: GroupDates = {
    daysFromToday: (date) => Number(this.dates.inDays(this.dates.todayStr, date)),
    longDate: (date) => this.dates.getLocaleDateString(date),
  };

  protected readonly isRemote = computed(() => this.useSearch() && !!this.searchUrl());
  protected readonly remote = new RemoteList((offset, limit) => this.askPage(offset, limit));
  protected readonly local = new LocalList(this.given, this.term, this.paging);
  protected readonly hasMore = computed(() =>
    this.isRemote() ? this.remote.hasPages() : this.local.hasMore(),
  );
  protected readonly canAskMore = computed(() =>
    this.isRemote() ? this.remote.canAskMore() : this.local.hasMore(),
  );
  private readonly remoteRows = computed<readonly ListItem[]>(() => {
    const rows = this.remote.rows();
    if (!rows) return this.given();
    const header: ListItem = {
      type: 'header',
      title: this.searchItemHeaderTitle(),
      subTitle: this.searchItemHeaderSubTitle(),
    };
    return [
      ...(this.useSearchItemHeader() ? [header] : []),
      ...withGroupHeaders(rows, this.grouping(), this.groupDates),
    ];
  });
  protected readonly rows = computed(() => {
    const rows = this.isRemote() ? this.remoteRows() : this.local.rows();
    return this.isEmpty() ? [...rows, NOTHING_FOUND] : rows;
  });
  private readonly isEmpty = computed(() =>
    this.isRemote()
      ? this.remote.isEmpty()
      : this.term()
        ? !this.local.rows().some((row) => row.type !== 'header')
        : !this.local.rows().length && !this.isRoute(),
  );

  private typingPause?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    whenPresented(this.host, () => {
      const search = this.platform.isWeb ? this.search() : undefined;
      if (search) search.focus();
      else this.body().nativeElement.focus();
    });
    effect(() => {
      if (this.isRemote()) untracked(() => void this.load());
    });
    effect((onCleanup) => {
      const listening = this.onReset()?.subscribe((reset) => this.reset(reset));
      onCleanup(() => listening?.unsubscribe());
    });
  }

  ngOnDestroy(): void {
    clearTimeout(this.typingPause);
  }

  /** Rows in memory follow each key; a list endpoint is asked when the typing pauses. */
  protected onTyped(text: string): void {
    this.term.set(text);
    if (!this.isRemote()) return this.scrollToTop();
    clearTimeout(this.typingPause);
    this.typingPause = setTimeout(() => void this.load(), TYPING_PAUSE);
  }

  protected onFilter({ filter, value }: FilterChoice): void {
    this.filters.update((filters) => filters.map((one) => (one === filter ? { ...one, model: value } : one)));
    this.term.set('');
    if (this.isRemote()) void this.load();
  }

  protected async load(): Promise<void> {
    clearTimeout(this.typingPause);
    try {
      if (!(await this.remote.load(this.platform.isTablet ? 20 : 15))) return;
      this.scrollToTop();
      this.focusSearch();
    } catch (error) {
      this.showFailure(error);
    }
  }

  protected async loadMore(): Promise<void> {
    if (!this.isRemote()) return this.local.showMore();
    try {
      if (await this.remote.loadMore()) this.focusSearch();
    } catch (error) {
      this.showFailure(error);
    }
  }

  protected async onPulled(event: RefresherCustomEvent): Promise<void> {
    await this.load();
    await event.target.complete();
  }

  protected onScroll(scroller: HTMLElement): void {
    const isNearTheEnd = scroller.scrollHeight - scroller.scrollTop - scroller.clientHeight < NEAR_THE_END;
    // After a failure only the button asks again, or every movement of the finger would bring the next alert.
    if (isNearTheEnd && this.canAskMore() && !this.remote.hasFailed()) void this.loadMore();
  }

  protected onHeaderButton(): void {
    if (this.buttonIcon() === 'refresh-outline') this.refresh();
    this.buttonClick.emit();
  }

  protected report(to: OutputEmitterRef<ListItemEvent>, id: ListItemId): void {
    this.search()?.closeKeyboard();
    const _item = (this.rows().find((row) => isSameId(row.id, id)) ?? {}) as ListRow;
    to.emit({ item: id, _item, ...(this.useToggleButton() && { toggleOn: this.isOn() }) });
  }

  protected onMainButton(): void {
    this.search()?.closeKeyboard();
    this.mainButtonClick.emit();
  }

  protected asMarkup(lines: readonly string[]): string[] {
    return lines.map(escapeHtml);
  }

  private reset(reset: ListReset): void {
    if (this.isRemote()) return this.refresh();
    if (Array.isArray(reset)) this.given.set(reset);
  }

  private refresh(): void {
    if (!this.isRemote()) return;
    void this.loaders.showWhile('A Carregar Items...<br>Por Favor Aguarde.', () => this.load());
  }

  private async askPage(offset: number, limit: number): Promise<{ rows: ListRow[]; total: number }> {
    const address = listAddress(this.searchUrl(), {
      search: this.term(),
      limit,
      offset,
      filters: this.filters(),
      orderBy: this.searchItemsOrderBy(),
      orderDirection: this.searchItemsOrderDirection(),
    });
    const page = await firstValueFrom(this.http.get<ListPage>(address));
    const { rows, total } = readPage(page, this.searchItemsKey(), this.searchItemsCountKey());
    const imagePath = (reference: string) => this.images.getImagePath(reference);
    return { rows: rows.map((row) => listRow(row, this.rowMapping(), imagePath)), total };
  }

  private showFailure(error: unknown): void {
    this.loaders.handleLoadingMessageError(this.title() || 'Registos', error);
  }

  private scrollToTop(): void {
    this.body().nativeElement.scrollTop = 0;
  }

  /** So that typing or a scanner goes on searching; never away from what the keyboard is on, nor from another dialog. */
  private focusSearch(): void {
    const focused = document.activeElement;
    const overlays = 'ion-modal, ion-popover, ion-alert';
    const isElsewhere =
      focused && focused !== document.body && focused.closest(overlays) !== this.host.closest(overlays);
    if (this.platform.isWeb && !isElsewhere && !focused?.matches(':focus-visible')) this.search()?.focus();
  }
}
