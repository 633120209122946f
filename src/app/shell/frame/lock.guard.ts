import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { fetchActiveSalesman, fetchScreensaver } from '../../salesman/fetch-lock';
import { fetchFrames } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';

/** A lock that would have to be fetched when it is to close leaves the till open on a broken connection: it comes first. */
export const lockGuard: CanActivateFn = async () => {
  if (!inject(Settings).posUseSalesmanAuthentication) return true;
  const loaders = inject(LoadersService);
  try {
    await Promise.all([fetchActiveSalesman(), fetchScreensaver(), fetchFrames()]);
    return true;
  } catch {
    void loaders.showErrorNetworkModal('');
    return false;
  }
};
