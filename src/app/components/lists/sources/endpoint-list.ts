/*
 * Joins a list endpoint's description, the search text and the chosen filters into an address, and
 * the replies into rows ready to draw. `RemoteList` keeps the pages and their state; this class
 * tells it what to ask and turns each record into an item, while `rows` adds the headings on top.
 * A new term or filter only marks the rows as outdated: they are replaced once the owner calls
 * `load`.
 */
import { HttpClient } from '@angular/common/http';
import { computed, inject, type Signal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DatesService } from '../../../core/formats/dates.service';
import { ImagesService } from '../../../core/images/images.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { endpointRow, type EndpointRow, readPage } from './endpoint-row.rules';
import { type GroupDates, withGroupHeaders } from '../rows/list-groups.rules';
import type { ListFilter, ListItem } from '../rows/list-item';
import type { ListEndpoint } from '../list-options';
import { listAddress } from './list-query.rules';
import { RemoteList } from './remote-list';

/** The rows of a list endpoint as a list draws them: searched, filtered, and under headings. */
export class EndpointList<Row extends object> {
  private readonly http = inject(HttpClient);
  private readonly dates = inject(DatesService);
  private readonly images = inject(ImagesService);
  private readonly pageSize = inject(PlatformService).isTablet ? 20 : 15;

  /** What the operator has chosen since, by the filter's id. */
  private readonly chosen = signal<Readonly<Record<string, ListFilter['model']>>>({});
  /**
   * `in` rather than a check of the value, so that a filter the operator has emptied doesn't fall
   * back to the model that the endpoint came with.
   */
  readonly filters = computed<readonly ListFilter[]>(() => {
    const chosen = this.chosen();
    return (this.endpoint()?.filters ?? []).map((filter) =>
      filter.id in chosen ? { ...filter, model: chosen[filter.id] } : filter,
    );
  });

  /**
   * With offset and limit 0, `listAddress` leaves both out: what remains is the question without
   * its page, and a change in it makes the rows outdated.
   */
  readonly pages = new RemoteList<EndpointRow<Row>>(
    computed(() => this.address(0, 0)),
    (offset, limit) => this.ask(offset, limit),
  );
  /**
   * Null until there are an endpoint and a first reply, which differs from an empty list.
   */
  readonly rows = computed<readonly ListItem[] | null>(() => {
    const endpoint = this.endpoint();
    const rows = this.pages.rows();
    if (!endpoint || !rows) return null;
    const header: ListItem[] = endpoint.header ? [{ type: 'header', ...endpoint.header }] : [];
    return [...header, ...withGroupHeaders(rows, endpoint, this.groupDates)];
  });

  private readonly groupDates: GroupDates = {
    daysFromToday: (date) => Number(this.dates.inDays(this.dates.todayStr, date)),
    longDate: (date) => this.dates.getLocaleDateString(date),
  };

  constructor(
    private readonly endpoint: Signal<ListEndpoint<Row> | undefined>,
    private readonly term: Signal<string>,
  ) {}

  choose(filter: string, value: ListFilter['model']): void {
    this.chosen.update((chosen) => ({ ...chosen, [filter]: value }));
  }

  load(): Promise<boolean> {
    return this.pages.load(this.pageSize);
  }

  reload(): Promise<boolean> {
    return this.pages.reload(this.pageSize);
  }

  /** The record has changed: its row shows that where it stands, and lights up. */
  redraw(touched: Row, record: Row): void {
    const changed = this.draw(record);
    const item = { ...changed.item, isSaved: true };
    // Found by identity: `touched` has to be the very object that the list holds, not a copy of
    // it.
    this.pages.redraw((row) => (row.record === touched ? { record, item } : row));
  }

  /**
   * Compares by identity too. An item that isn't one of the pages' own, such as the header made in
   * `rows`, gives undefined.
   */
  recordOf(item: ListItem): Row | undefined {
    return this.pages.rows()?.find((row) => row.item === item)?.record;
  }

  private address(offset: number, limit: number): string {
    const { url = '', orderBy, orderDirection } = this.endpoint() ?? {};
    const query = { search: this.term(), filters: this.filters(), orderBy, orderDirection, offset, limit };
    return listAddress(url, query);
  }

  private async ask(offset: number, limit: number): Promise<{ rows: EndpointRow<Row>[]; total: number }> {
    // Needs an endpoint: without one this throws, and the load rejects. So does a reply that
    // `readPage` refuses.
    const { itemsKey, countKey } = this.endpoint()!;
    const reply = await firstValueFrom(this.http.get<unknown>(this.address(offset, limit)));
    const { rows, total } = readPage<Row>(reply, itemsKey, countKey);
    return { rows: rows.map((row) => this.draw(row)), total };
  }

  private draw(record: Row): EndpointRow<Row> {
    return endpointRow(record, this.endpoint()!.row, (reference) => this.images.getImagePath(reference));
  }
}
