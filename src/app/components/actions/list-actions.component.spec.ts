/*
 * Draws the grid, clicks its keys through the DOM and checks two things: which ids are emitted and
 * which keys bear the mark.
 */
import { inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ActionButton } from './action-button';
import { ListActionsComponent } from './list-actions.component';

const zones = (open?: string): ActionButton[] =>
  ['room', 'terrace'].map((id) => ({ id, text: id, active: id === open }));

/**
 * `actions` is a signal, so that a test can hand over a new list as a screen would; the grid shows
 * it after the next `draw()`.
 */
function draw(first: ActionButton[], timeout?: number) {
  const actions = signal(first);
  const touched: unknown[] = [];
  const fixture = TestBed.createComponent(ListActionsComponent, {
    bindings: [
      inputBinding('actions', actions),
      inputBinding('timeout', () => timeout),
      outputBinding('actionClick', (id) => touched.push(id)),
    ],
  });
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return {
    actions,
    touched,
    draw: () => fixture.detectChanges(),
    touch: (id: string) => {
      // Throws when no such key is drawn, so a test cannot pass merely because its key is absent.
      element.querySelector<HTMLElement>(`[data-id="${id}"]`)!.click();
      fixture.detectChanges();
    },
    chosen: () => [...element.querySelectorAll('.is-chosen')].map((key) => key.getAttribute('data-id')),
  };
}

describe('a grid of action keys', () => {
  // Without a `timeout` of 0 a press sets no lasting mark, so the chosen key follows `active` in
  // the list alone.
  it('keeps the mark of the open zone while its screen works on the touched one', () => {
    const grid = draw(zones('room'));
    grid.touch('terrace');
    expect(grid.touched).toEqual(['terrace']);
    expect(grid.chosen()).toEqual(['room']);

    grid.actions.set(zones('terrace'));
    grid.draw();
    expect(grid.chosen()).toEqual(['terrace']);
  });

  // The touched id outranks the `active` room. Setting a new list resets that mark to null, and as
  // `zones()` has no active key, nothing stays chosen.
  it('marks the last touched key for good where the screen asks for it, until it hands over new keys', () => {
    const grid = draw(zones('room'), 0);
    grid.touch('terrace');
    expect(grid.chosen()).toEqual(['terrace']);

    grid.actions.set(zones());
    grid.draw();
    expect(grid.chosen()).toEqual([]);
  });

  // `press` emits without a check of its own, so the touch has to be stopped before it gets there.
  it('hands back nothing for a key that cannot be pressed', () => {
    const grid = draw([{ id: 'pay', text: 'Pagar', withOpacity: true }]);
    grid.touch('pay');
    expect(grid.touched).toEqual([]);
  });
});
