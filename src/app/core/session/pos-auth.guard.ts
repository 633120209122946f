import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { ErrorNetworkType } from '../enums';
import { LoadersService } from '../overlays/loaders.service';
import { UserRecordStore } from './user-record.store';

/** Nobody sells without a session, a company and a till; nor beneath the screen that refuses the session. */
export const posAuthGuard: CanActivateFn = async () => {
  const loaders = inject(LoadersService);
  const store = inject(UserRecordStore);
  await store.firstRecord;
  if (loaders.isSessionDenied) return false;

  const { token, company_code, terminal_id, till_id } = store.record();
  if (token && company_code && terminal_id && till_id) return true;
  void loaders.showErrorNetworkModal(ErrorNetworkType.denied, true);
  return false;
};
