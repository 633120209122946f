/*
 * Checks through spies that lockWhenIdle restarts the wait for one touch and one key, and that
 * destroying its injector ends both the listening and the wait.
 */
import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActiveSalesmanService } from './active-salesman.service';
import { lockWhenIdle } from './lock-when-idle';

it('counts touches and keys as work, and forgets all when the session ends', async () => {
  const service = TestBed.inject(ActiveSalesmanService);
  const starts = vi.spyOn(service, 'startTimeoutSalesman');
  const ends = vi.spyOn(service, 'clearTimeoutSalesman');
  // Stands in for the component: destroying it runs the onDestroy callback and leaves TestBed's
  // own injector alone.
  const shell = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  runInInjectionContext(shell, lockWhenIdle);
  document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: '5', bubbles: true }));
  // The service is fetched on first use, so the calls come later than the events.
  await vi.waitFor(() => expect(starts).toHaveBeenCalledTimes(2));

  shell.destroy();
  document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  expect(ends).toHaveBeenCalledTimes(1);
  expect(starts).toHaveBeenCalledTimes(2);
});
