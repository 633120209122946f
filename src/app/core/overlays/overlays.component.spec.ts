/*
 * Checks which touches end a wait and which belong to the tap that began it. Creating the
 * component puts its capturing listeners on the document; the tests then dispatch mouse events
 * with coordinates and read the outcome from the `LoadersService` that the component shares.
 */
import { TestBed } from '@angular/core/testing';
import { LoadersService } from './loaders.service';
import { OverlaysComponent } from './overlays.component';

// The last test waits on a real `setTimeout`, which would hang on the fake clock of the first.
afterEach(() => vi.useRealTimers());

it('goes on waiting when the key that began the work is pressed again, and leaves at a touch beside it', () => {
  vi.useFakeTimers();
  // jsdom knows the element, but not how it closes.
  HTMLDialogElement.prototype.close ??= () => undefined;
  const { nativeElement } = TestBed.createComponent(OverlaysComponent);
  const { indicator } = TestBed.inject(LoadersService);
  const touch = (element: Element, clientX: number) =>
    element.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX, clientY: 20 }));
  const key = document.body.appendChild(document.createElement('button'));
  // jsdom does no layout, so the key gets its place here: x = 50 lies on it, x = 150 beside it.
  key.getBoundingClientRect = () => ({ left: 0, right: 100, top: 0, bottom: 48 }) as DOMRect;

  touch(key, 50);
  indicator.show({ title: 'Novo Cliente', subtitle: '', canDismiss: true });
  vi.advanceTimersByTime(1000);
  const cover = (nativeElement as HTMLElement).querySelector('.tk-busy-cover > button')!;
  touch(cover, 50);
  expect(indicator.busy()).not.toBeNull();
  touch(cover, 150);
  expect(indicator.busy()).toBeNull();
  key.remove();
});

it('lets the second half of a double tap begin nothing, though the wait is not drawn yet', () => {
  TestBed.createComponent(OverlaysComponent);
  const { indicator } = TestBed.inject(LoadersService);
  const key = document.body.appendChild(document.createElement('button'));
  const begin = vi.fn(() => indicator.show({ title: 'Relatório', subtitle: '', canDismiss: true }));
  key.addEventListener('click', begin);
  key.click();
  // The first click has made the indicator busy, so the listener on the document stops this one
  // before it reaches the key.
  key.click();
  expect(begin).toHaveBeenCalledOnce();
  key.remove();
});

it('gives up what nobody has to wait for with the next touch, but not with the second half of a double tap', async () => {
  TestBed.createComponent(OverlaysComponent);
  const loaders = TestBed.inject(LoadersService);
  const touch = (type: string, clientX: number) =>
    document.body.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX, clientY: 20 }));
  touch('pointerdown', 50);
  touch('click', 50);
  const isGivenUp = vi.fn();
  // This work never settles, so only a touch can end the race.
  loaders.untilTouched(() => new Promise(() => undefined)).catch(isGivenUp);
  const settle = () => new Promise((done) => setTimeout(done));
  // 2 px from the last click and well within 300 ms, this counts as its second half.
  touch('pointerdown', 52);
  await settle();
  expect(isGivenUp).not.toHaveBeenCalled();
  // 100 px away is beyond the 24 px of a double tap, however soon it comes.
  touch('pointerdown', 150);
  await settle();
  expect(isGivenUp).toHaveBeenCalled();
});
