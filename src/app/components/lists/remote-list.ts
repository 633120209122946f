import { computed, signal } from '@angular/core';
import type { ListPage, ListRow } from './list-item';

interface Reply {
  rows: ListRow[];
  total: number;
}

type State = 'idle' | 'loading' | 'loading-more' | 'failed';

/** The rows of a list endpoint, page by page. Only the reply to the newest question counts. */
export class RemoteList {
  private readonly reply = signal<Reply | null>(null);
  private readonly state = signal<State>('idle');
  private newest = 0;
  private readonly offset = signal(0);
  private pageSize = 15;

  /** Nothing until the first reply. */
  readonly rows = computed(() => this.reply()?.rows ?? null);
  readonly isEmpty = computed(() => this.reply()?.total === 0);
  readonly hasPages = computed(() => (this.reply()?.total ?? 0) > this.pageSize);
  /** Also once beyond the end: the total may have grown. */
  readonly canAskMore = computed(() => this.hasPages() && this.offset() < this.reply()!.total);
  readonly isLoading = computed(() => this.state() === 'loading');
  readonly isLoadingMore = computed(() => this.state() === 'loading-more');
  readonly hasFailed = computed(() => this.state() === 'failed');

  constructor(private readonly ask: (offset: number, limit: number) => Promise<Reply>) {}

  /** Starts from the first page. Answers false when a newer question has made this one void. */
  load(pageSize: number): Promise<boolean> {
    this.pageSize = pageSize;
    return this.request('loading', 0, (reply) => reply);
  }

  /** Answers false when there was nothing to ask, or the answer came too late. */
  async loadMore(): Promise<boolean> {
    const shown = this.reply();
    if (!shown || this.isLoading() || this.isLoadingMore() || !this.canAskMore()) return false;
    return this.request('loading-more', this.offset() + this.pageSize, ({ rows, total }) => ({
      rows: [...shown.rows, ...rows],
      total,
    }));
  }

  private async request(state: State, offset: number, show: (reply: Reply) => Reply): Promise<boolean> {
    const question = ++this.newest;
    this.state.set(state);
    try {
      const reply = await this.ask(offset, this.pageSize);
      if (question !== this.newest) return false;
      // Moved only now: a page that failed is asked for again.
      this.offset.set(offset);
      this.reply.set(show(reply));
      this.state.set('idle');
      return true;
    } catch (error) {
      if (question !== this.newest) return false;
      this.state.set('failed');
      throw error;
    }
  }
}

/** Reads a reply whose rows and total may stand under keys of its own. */
export function readPage(
  page: ListPage | Record<string, any>,
  rowsKey: string,
  totalKey: string,
): { rows: Record<string, any>[]; total: number } {
  const found = (page as Record<string, any>)?.[rowsKey];
  const rows = Array.isArray(found) ? found : [];
  return { rows, total: Number((page as Record<string, any>)?.[totalKey]) || rows.length };
}
