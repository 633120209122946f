/*
 * Checks that a page's `when` decides on preloading by the operator's record as it stands at each
 * call.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { aUserRecord } from '../../../testing/a-user-record';
import { fetchWhatWaits } from '../later';
import { UserRecordStore } from '../session/user-record.store';
import { type OfferedPage, PreloadsPages } from './preloads-pages';

it('fetches a page ahead only where somebody may open it, once he is there', () => {
  const data: OfferedPage = { when: ({ settings }) => settings.isStaff };
  const load = vi.fn(() => of(null));
  const preload = () => TestBed.inject(PreloadsPages).preload({ data }, load);
  fetchWhatWaits();
  preload();
  expect(load).not.toHaveBeenCalled();
  TestBed.inject(UserRecordStore).replace(aUserRecord({ is_staff: true }));
  // Nothing is awaited here, so `load` has to run within this call; the count covers the refused
  // first call too.
  preload();
  expect(load).toHaveBeenCalledOnce();
});
