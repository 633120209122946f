/*
 * Checks on fake timers that a delayed hide ends the start message but spares a newer one.
 */
import { TestBed } from '@angular/core/testing';
import { LoadersService } from './loaders.service';

it('ends the message of the start after a while, but none that has taken its place', () => {
  vi.useFakeTimers();
  try {
    const loaders = TestBed.inject(LoadersService);
    const startUp = () => {
      loaders.presentLoadingMessage('Ponto de Venda');
      loaders.timeoutLoadingUser = setTimeout(() => loaders.hideLoadingMessage(), 3000);
    };

    startUp();
    vi.advanceTimersByTime(3000);
    expect(loaders.indicator.busy()).toBeNull();

    startUp();
    // Replaces the start message while its 3000 ms timer is still pending.
    loaders.presentLoadingMessage('A Imprimir', true);
    vi.advanceTimersByTime(3000);
    expect(loaders.indicator.busy()?.title).toBe('A Imprimir');
  } finally {
    // Runs after a failed expectation too, so later tests get real timers.
    vi.useRealTimers();
  }
});
