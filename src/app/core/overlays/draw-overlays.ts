import { ApplicationRef, createComponent, EnvironmentInjector, inject } from '@angular/core';
import { DialogRoom } from './dialog-room';
import { OverlaysComponent } from './overlays.component';

/**
 * Called before the pages are there: what throws while it is drawn stops all that comes after it. So alerts and the
 * busy indicator come first, then dialogs, then the pages.
 */
export function drawOverlays(): void {
  const overlays = createComponent(OverlaysComponent, { environmentInjector: inject(EnvironmentInjector) });
  document.body.append(overlays.location.nativeElement as Node);
  inject(ApplicationRef).attachView(overlays.hostView);
  inject(DialogRoom);
}
