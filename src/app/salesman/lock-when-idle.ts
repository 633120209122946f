import { DestroyRef, inject } from '@angular/core';
import { injectLater } from '../core/later';
import type { ActiveSalesmanService } from './active-salesman.service';
import { fetchActiveSalesman } from './fetch-lock';

/**
 * Lets go of the salesman, and locks the terminal, when nobody has touched it for a while; as long as the component
 * that calls this stands. Keys count too: who only scans is at work.
 */
export function lockWhenIdle(): void {
  const fetchService = injectLater(fetchActiveSalesman);
  const end = new AbortController();
  let service: ActiveSalesmanService | undefined;
  const atWork = async () => {
    // On a broken connection the next touch tries again.
    service ??= await fetchService().catch(() => undefined);
    if (!end.signal.aborted) service?.startTimeoutSalesman();
  };
  for (const type of ['pointerdown', 'keydown'])
    addEventListener(type, () => void atWork(), { capture: true, passive: true, signal: end.signal });
  inject(DestroyRef).onDestroy(() => {
    end.abort();
    service?.clearTimeoutSalesman();
  });
}
