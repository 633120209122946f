/*
 * Turns rows held in memory into the rows a list shows: sorted, then filtered by the term, then
 * cut to a limit that grows on request. Each step is a signal fed by the one before, so typing a
 * term filters again without sorting again.
 */
import { computed, linkedSignal, Signal } from '@angular/core';
import type { ListItem } from './list-item';
import { searchOver, sortedBy, withLetterHeaders } from './list-search.rules';

export interface LocalPaging {
  step: number;
  orderBy: string;
  direction: string;
  useHeaders: boolean;
}

/** Rows in memory: searched, and a page at a time when there is a paging. */
export class LocalList {
  private readonly search = computed(() => {
    const { orderBy = '', direction = 'asc' } = this.paging() ?? {};
    return searchOver(orderBy ? sortedBy(this.all(), orderBy, direction) : this.all());
  });
  private readonly found = computed(() => this.search()(this.term()));
  /**
   * Falls back to one step whenever the found rows change: with a step of 25 it goes 25, 50, 75,
   * and a new term starts at 25 again.
   */
  private readonly limit = linkedSignal({
    source: this.found,
    computation: () => this.paging()?.step ?? Infinity,
  });

  readonly hasMore = computed(() => this.limit() < this.found().length);
  readonly rows = computed(() => {
    const paging = this.paging();
    if (!paging) return this.found();
    const shown = this.found().slice(0, this.limit());
    // Headers are added after the cut, so they don't use up the limit.
    return paging.useHeaders ? withLetterHeaders(shown, paging.orderBy) : shown;
  });

  constructor(
    private readonly all: Signal<readonly ListItem[]>,
    private readonly term: Signal<string>,
    private readonly paging: Signal<LocalPaging | null>,
  ) {}

  showMore(): void {
    if (this.hasMore()) this.limit.update((limit) => limit + (this.paging()?.step ?? 0));
  }
}
