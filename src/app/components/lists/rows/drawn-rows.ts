import {
  ChangeDetectorRef,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Signal,
  signal,
  untracked,
} from '@angular/core';
import { whenSized } from '../../../core/overlays/when-shown';
import { isSameId } from '../../../core/utils/values.rules';
import { bringIntoSight } from '../../chrome/scrolling';
import type { ListItem, ListItemId } from './list-item';
import { rowWindow } from './list-window.rules';
import { scrollParent } from './scroll-parent';

interface DrawnRow {
  item: ListItem;
  index: number;
}

/** Lists of up to this many rows are drawn whole. */
export const WHOLE_LIST = 30;
/** Rows are drawn this many pixels beyond both edges of the view, so that fast scrolling meets no gaps. */
const MARGIN = 500;
const USUAL_HEIGHT = { header: 36, row: 68 };

const keyOf = ({ id, title }: ListItem): unknown => id ?? title;
const isHeader = (item: ListItem) => item.type === 'header' && !item.hidden;

/**
 * Decides which rows of a list are in the document: all of a short list, of a long one those in view. The others
 * are replaced by empty space. Its height is exact for rows that were drawn once, or the list would jump when they return.
 */
export class DrawnRows {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyed = inject(DestroyRef);
  /** By row, not by record: the records come anew whenever the list is read again. */
  private readonly measured = new Map<unknown, number>();
  private readonly view = signal({ top: 0, bottom: innerHeight });
  /** Unknown until the list is part of the page. */
  private readonly scroller = signal<HTMLElement | null>(null);

  /** One for each row; `measure` corrects them in this very array. */
  private readonly heights = computed(() => this.items().map((item) => this.heightOf(item)));
  private readonly window = computed(
    () => {
      const items = this.items();
      if (items.length <= WHOLE_LIST) return { start: 0, end: items.length, before: 0, after: 0 };
      const { top, bottom } = this.view();
      return rowWindow(this.heights(), top - MARGIN, bottom + MARGIN);
    },
    {
      equal: (a, b) => a.start === b.start && a.end === b.end && a.before === b.before && a.after === b.after,
    },
  );

  readonly rows = computed<DrawnRow[]>(() => {
    const { start, end } = this.window();
    return this.items()
      .slice(start, end)
      .map((item, position) => ({ item, index: start + position }));
  });
  /** A section's header sticks to the top while its rows scroll by, so it is drawn also when it lies far above them. */
  readonly passingHeader = computed<DrawnRow | null>(() => {
    const { start } = this.window();
    const items = this.items();
    if (!start || isHeader(items[start]!)) return null;
    const index = items.findLastIndex((item, at) => at < start && isHeader(item));
    return index < 0 ? null : { item: items[index]!, index };
  });
  readonly before = computed(() => {
    const header = this.passingHeader();
    return this.window().before - (header ? this.heightOf(header.item) : 0);
  });
  readonly after = computed(() => this.window().after);

  /** `inSight` is the id of a row that is scrolled into view when it is named, or as soon as it is there. */
  constructor(
    private readonly items: Signal<readonly ListItem[]>,
    inSight: Signal<ListItemId>,
  ) {
    whenSized(this.host, () => void this.follow());
    let shown: ListItemId = null;
    effect(() => {
      const id = inSight();
      const scroller = this.scroller();
      const index = id ? this.items().findIndex((item) => isSameId(item.id, id)) : -1;
      if (!id) shown = null;
      if (!scroller || index < 0 || shown === id) return;
      shown = id;
      untracked(() => this.show(index, scroller));
    });
  }

  private async follow(): Promise<void> {
    const scroller = await scrollParent(this.host);
    if (this.destroyed.destroyed) return;
    const onScroll = () => this.look(scroller);
    scroller.addEventListener('scroll', onScroll, { passive: true });
    this.destroyed.onDestroy(() => scroller.removeEventListener('scroll', onScroll));
    this.scroller.set(scroller);
  }

  private show(index: number, scroller: HTMLElement): void {
    const row = () => this.host.querySelector(`[data-row="${index}"]`);
    if (!row()) {
      // Its place is only guessed as long as the rows before it were never drawn.
      const before = this.heights()
        .slice(0, index)
        .reduce((sum, height) => sum + height, 0);
      const start = this.host.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
      scroller.scrollTop += start + before - scroller.clientHeight / 2;
      this.look(scroller);
    }
    const drawn = row();
    if (drawn) bringIntoSight(drawn, scroller, USUAL_HEIGHT.header);
  }

  private heightOf(item: ListItem): number {
    if (item.hidden) return 0;
    return (
      this.measured.get(keyOf(item)) ?? (item.type === 'header' ? USUAL_HEIGHT.header : USUAL_HEIGHT.row)
    );
  }

  private look(scroller: HTMLElement): void {
    const hadFocus = this.host.contains(document.activeElement);
    this.measure();
    const top = scroller.getBoundingClientRect().top - this.host.getBoundingClientRect().top;
    this.view.set({ top, bottom: top + scroller.clientHeight });
    // Angular would redraw after the browser has painted, and the operator would see empty space flash by.
    this.changes.detectChanges();
    // When the focused row is no longer drawn, the browser forgets the focus, and the arrow keys would do nothing.
    if (hadFocus && !this.host.contains(document.activeElement)) {
      this.host.querySelector('ul')?.focus({ preventScroll: true });
    }
  }

  private measure(): void {
    const items = this.items();
    const heights = this.heights();
    for (const row of this.host.querySelectorAll<HTMLElement>('[data-row]')) {
      const index = Number(row.dataset['row']);
      const item = items[index];
      if (item) this.measured.set(keyOf(item), (heights[index] = row.offsetHeight));
    }
  }
}
