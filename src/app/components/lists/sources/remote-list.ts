import { computed, signal, type Signal, untracked } from '@angular/core';

interface Reply<Row> {
  rows: Row[];
  total: number;
  question: string;
}

type State = 'idle' | 'loading' | 'loading-more' | 'failed';

/** The rows of a list endpoint, page by page. Only the reply to the newest question counts. */
export class RemoteList<Row> {
  private readonly reply = signal<Reply<Row> | null>(null);
  private readonly state = signal<State>('idle');
  private newest = 0;
  private readonly offset = signal(0);
  private pageSize = 15;

  /** Nothing until the first reply. */
  readonly rows = computed(() => this.reply()?.rows ?? null);
  /** The operator has typed or filtered since: these rows answer his previous question. */
  readonly isOutdated = computed(() => {
    const reply = this.reply();
    return !!reply && reply.question !== this.question();
  });
  readonly isEmpty = computed(() => this.reply()?.total === 0);
  readonly hasPages = computed(() => (this.reply()?.total ?? 0) > this.pageSize);
  /** One page beyond the known end is asked for too: rows may have been added since the total was told. */
  readonly canAskMore = computed(() => this.hasPages() && this.offset() < this.reply()!.total);
  readonly isLoading = computed(() => this.state() === 'loading');
  readonly isLoadingMore = computed(() => this.state() === 'loading-more');
  readonly hasFailed = computed(() => this.state() === 'failed');

  /** `question` is all that is asked for except the page: search text, filters, order. */
  constructor(
    private readonly question: Signal<string>,
    private readonly ask: (offset: number, limit: number) => Promise<{ rows: Row[]; total: number }>,
  ) {}

  /** Starts from the first page. Answers false when a newer question has made this one void. */
  load(pageSize: number): Promise<boolean> {
    this.pageSize = pageSize;
    return this.request('loading', 0, pageSize, []);
  }

  /** Reads all rows anew that are there, so that the operator finds himself where he was. */
  reload(pageSize: number): Promise<boolean> {
    this.pageSize = pageSize;
    const shown = this.isOutdated() ? 0 : (this.rows()?.length ?? 0);
    return this.request('loading', 0, Math.max(shown, pageSize), []);
  }

  /** Answers false when there was nothing to ask, or the answer came too late. */
  async loadMore(): Promise<boolean> {
    const shown = this.rows();
    if (!shown || this.isLoading() || this.isLoadingMore() || this.isOutdated() || !this.canAskMore()) {
      return false;
    }
    return this.request('loading-more', this.offset() + this.pageSize, this.pageSize, shown);
  }

  /** Draws rows anew where they stand. */
  redraw(draw: (row: Row) => Row): void {
    this.reply.update((reply) => reply && { ...reply, rows: reply.rows.map(draw) });
  }

  private async request(
    state: State,
    offset: number,
    limit: number,
    before: readonly Row[],
  ): Promise<boolean> {
    const number = ++this.newest;
    const question = untracked(this.question);
    this.state.set(state);
    try {
      const { rows, total } = await this.ask(offset, limit);
      if (number !== this.newest) return false;
      // Only a page that has arrived counts, so that one that failed is asked for again.
      this.offset.set(state === 'loading' ? Math.max(0, rows.length - this.pageSize) : offset);
      this.reply.set({ rows: [...before, ...rows], total, question });
      this.state.set('idle');
      return true;
    } catch (error) {
      if (number !== this.newest) return false;
      this.state.set('failed');
      throw error;
    }
  }
}
