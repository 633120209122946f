/*
 * Serves rows in memory through a chain of signals: sorted, searched, cut to a limit, then put
 * under letter headings. `showMore` only raises the limit, and the rest follows from it.
 */
import { computed, linkedSignal, Signal } from '@angular/core';
import type { ListItem } from '../rows/list-item';
import type { ListPagination } from '../list-options';
import { searchOver, sortedBy, withLetterHeaders } from '../filters/list-search.rules';

const USUAL_LIMIT = 25;

/** Rows in memory: searched, and a page at a time when there is a pagination. */
export class LocalList {
  /**
   * Kept apart from `found`, so that typing doesn't sort the rows again.
   */
  private readonly search = computed(() => {
    const { orderBy, orderDirection } = this.pagination() ?? {};
    return searchOver(orderBy ? sortedBy(this.all(), orderBy, orderDirection) : this.all());
  });
  private readonly found = computed(() => this.search()(this.term()));
  private readonly step = computed(() => {
    const pagination = this.pagination();
    return pagination ? (pagination.limit ?? USUAL_LIMIT) : Infinity;
  });
  /**
   * Falls back to one page whenever the found rows change. With 60 found and the usual step, it
   * goes 25, 50, 75, and then `hasMore` is false.
   */
  private readonly limit = linkedSignal({ source: this.found, computation: () => this.step() });

  readonly hasMore = computed(() => this.limit() < this.found().length);
  /**
   * Headings are added after the cut, so they don't count towards the limit.
   */
  readonly rows = computed(() => {
    const { orderBy, useHeaders } = this.pagination() ?? {};
    const shown = this.hasMore() ? this.found().slice(0, this.limit()) : this.found();
    return useHeaders && orderBy ? withLetterHeaders(shown, orderBy) : shown;
  });

  constructor(
    private readonly all: Signal<readonly ListItem[]>,
    private readonly term: Signal<string>,
    private readonly pagination: Signal<ListPagination | undefined>,
  ) {}

  showMore(): void {
    if (this.hasMore()) this.limit.update((limit) => limit + this.step());
  }
}
