/*
 * Checks which rows and controls report a touch, and which markup of a title gets drawn. `show`
 * collects the three outputs in one array of texts, so the tests can compare their order as well
 * as their content.
 */
import { TestBed } from '@angular/core/testing';
import type { ListItem } from './rows/list-item';
import { ListItemsComponent } from './list-items.component';

function show(items: ListItem[]) {
  const fixture = TestBed.createComponent(ListItemsComponent);
  const reports: string[] = [];
  fixture.componentInstance.itemClick.subscribe((id) => reports.push(`touched ${id}`));
  fixture.componentInstance.itemAction.subscribe((id) => reports.push(`action ${id}`));
  fixture.componentInstance.itemDelete.subscribe((id) => reports.push(`delete ${id}`));
  fixture.componentRef.setInput('items', items);
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return {
    element,
    reports,
    // Clicks in document order, which is why the first test expects the row, then its action, then
    // its delete.
    touchAll: () => element.querySelectorAll('button').forEach((button) => button.click()),
  };
}

it('reports each control of a row by itself', () => {
  const { reports, touchAll } = show([
    { id: 7, title: 'Café', action: true, canDelete: true, image: 'assets/a.png' },
  ]);
  touchAll();
  expect(reports).toEqual(['touched 7', 'action 7', 'delete 7']);
});

it('reports nothing of rows that cannot be chosen', () => {
  // Each row fails for its own reason: an id of 0, no id, disabled, hidden, or a header without a
  // usable id. Only the hidden one must also stay out of the drawing.
  const { element, reports, touchAll } = show([
    { id: 0, title: 'Sem identificação' },
    { title: 'Texto' },
    { id: 1, title: 'Desactivada', disabled: true, canDelete: true, action: true },
    { id: 2, title: 'Escondida', hidden: true },
    { type: 'header', id: 0, title: 'Secção' },
  ]);
  touchAll();
  expect(reports).toEqual([]);
  expect(element.textContent).toContain('Sem identificação');
  expect(element.textContent).not.toContain('Escondida');
});

it('draws only our own markup', () => {
  const { element } = show([
    { title: '<b>Total</b> <img src=x onerror=alert(1)> <a href="//evil.test">aqui</a>' },
  ]);
  expect(element.querySelector('b')?.textContent).toBe('Total');
  // The bold tag survives, but the image and the link must not become elements.
  expect(element.querySelector('img, a')).toBeNull();
});
