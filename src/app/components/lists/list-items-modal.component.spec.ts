/*
 * Runs the list component against a fake HTTP backend or rows in memory, and checks what it draws,
 * asks for and reports. `openList` builds the component, sets its options and returns helpers that
 * act as the operator and the server would. A test on an endpoint has to call `answer` for a
 * request before its rows can appear. Each helper that changes something waits for the redraw, so
 * the expectations after it see the new state.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { html } from '../../core/formats/markup.rules';
import type { ListItemEvent, ListReset, ListRow } from './rows/list-item';
import { ListItemsModalComponent } from './list-items-modal.component';
import type { ListOptions } from './list-options';

/**
 * A timer fires after the promise callbacks that are already queued, so a load that has its answer
 * can finish before the test goes on.
 */
const settled = () => new Promise((done) => setTimeout(done));

async function openList<Row extends object = ListRow>(options: ListOptions<Row>) {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const cloud = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(ListItemsModalComponent<Row>);
  const picked: ListItemEvent<Row>[] = [];
  fixture.componentInstance.itemClick.subscribe((event) => picked.push(event));
  fixture.componentRef.setInput('options', options);
  const element = fixture.nativeElement as HTMLElement;
  const redraw = async () => {
    await settled();
    await fixture.whenStable();
  };
  await redraw();
  return {
    element,
    picked,
    redraw,
    rows: () => Array.from(element.querySelectorAll('li .tk-name'), (row) => row.textContent!.trim()),
    // Returns long before the typing pause of 500 ms is over, so with an endpoint the term has
    // changed but no request has left yet. Rows in memory are filtered by then.
    search: (text: string) => {
      const field = element.querySelector('input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      return redraw();
    },
    // Fails unless exactly one request is open. The total defaults to the number of results, which
    // means that no further page exists; the address is returned so that a test can check its
    // parameters.
    answer: async (results: object[], count_total = results.length) => {
      const request = cloud.expectOne(() => true);
      request.flush({ results, count_total });
      await redraw();
      return request.request.urlWithParams;
    },
  };
}

const products = {
  url: '/v2/products/',
  // Leaves `family` out of the drawn row on purpose: when it comes back in `_item`, the list has
  // returned the endpoint's record and not the mapped row.
  row: ({ id, description }: { id: number; description: string; family?: string }) => ({
    id,
    title: html`${description}`,
  }),
};

it('hands a touched row back with its record, whose texts are no markup', async () => {
  const list = await openList({ endpoint: products });
  await list.answer([{ id: 5, description: 'Silva <Lda>', family: 'Cafés' }]);
  expect(list.rows()).toEqual(['Silva <Lda>']);
  list.element.querySelector<HTMLElement>('li button')!.click();
  expect(list.picked).toEqual([{ item: 5, _item: { id: 5, description: 'Silva <Lda>', family: 'Cafés' } }]);
});

it('lets nobody touch the rows of an older question', async () => {
  const list = await openList({ endpoint: products });
  await list.answer([{ id: 1, description: 'Adriana' }]);
  const isTouchable = () => !list.element.querySelector('li button')!.closest('[inert]');
  expect(isTouchable()).toBe(true);
  await list.search('zulmira');
  // The old row is still drawn while the typing pause runs, but it sits inside an inert element
  // because it answers the former term.
  expect(isTouchable()).toBe(false);
});

it('starts anew without the search text when a filter changes, and keeps both when it loads again', async () => {
  const onReset = new Subject<ListReset>();
  const options = [
    { value: '', text: 'Todas' },
    { value: 'paid', text: 'Pago' },
  ];
  const list = await openList({
    searchTerm: 'abc',
    onReset,
    endpoint: { ...products, filters: [{ id: 'status', segment: true, options }] },
  });
  expect(await list.answer([])).toBe('/v2/products/?&search=abc&limit=15');
  expect(list.rows()).toEqual(['Não foram encontrados registos.']);

  list.element.querySelector<HTMLElement>('#segment-status-paid')!.click();
  await list.redraw();
  // Choosing the filter has emptied the term, so `search` is gone from the address and `status`
  // has come in.
  expect(await list.answer([])).toBe('/v2/products/?&limit=15&status=paid');
  // This reset has neither `changed` nor rows, so it loads the endpoint again with the filter
  // still chosen.
  onReset.next({ reset: true });
  await list.redraw();
  expect(await list.answer([])).toBe('/v2/products/?&limit=15&status=paid');
});

it('draws a changed record anew where its row stands, without asking for the list', async () => {
  const onReset = new Subject<ListReset>();
  const list = await openList({ onReset, endpoint: products });
  // Lines of two documents may have the same number.
  await list.answer([
    { id: 1, description: 'Casaco' },
    { id: 1, description: 'Saia' },
  ]);
  const touchLast = () => [...list.element.querySelectorAll<HTMLElement>('li button')].at(-1)!.click();
  touchLast();
  // Both records have the id 1, so only the record object that was picked can tell which row to
  // change.
  onReset.next({ touched: list.picked[0]!._item, changed: { id: 1, description: 'Saia entregue' } });
  await list.redraw();
  expect(list.rows()).toEqual(['Casaco', 'Saia entregue']);
  // The next touch must report the changed record, not the one that first came from the endpoint.
  touchLast();
  expect(list.picked[1]).toMatchObject({ _item: { description: 'Saia entregue' } });
  // Fails if a request is still open, which proves that the redraw asked the server for nothing.
  TestBed.inject(HttpTestingController).verify();
});

it('shows rows in memory a step at a time, and searches all of them', async () => {
  // One row more than the first step of 25, so a single touch on the button shows the rest and
  // makes the button go away.
  const items = Array.from({ length: 26 }, (_, at) => ({ id: at + 1, title: `Cliente ${at + 1}` }));
  const list = await openList({ pagination: {}, items });
  const more = () => list.element.querySelector<HTMLElement>('.more');
  expect(list.rows()).toHaveLength(25);
  more()!.click();
  await list.redraw();
  expect(list.rows()).toHaveLength(26);
  expect(more()).toBeNull();

  await list.search('cliente 26');
  expect(list.rows()).toEqual(['Cliente 26']);
  await list.search('ninguém');
  expect(list.rows()).toEqual(['Não foram encontrados registos.']);
});
