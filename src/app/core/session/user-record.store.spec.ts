import { aUserRecord } from '../../../testing/a-user-record';
import { TestBed } from '@angular/core/testing';
import { UserRecordStore } from './user-record.store';

it.each([
  ['the same person at the same till', { company_name: 'Café Novo' }, false],
  ['another person', { id: 2 }, true],
  ['another company', { company_code: 'BAR' }, true],
  ['another location', { location_id: 2 }, true],
  ['another terminal', { terminal_id: 2 }, true],
  ['another till', { till_id: 2 }, true],
])('is another session with %s: %o', (_who, change, isAnother) => {
  const store = TestBed.inject(UserRecordStore);
  store.replace(aUserRecord());
  const noticesShown = store.perSession(false);
  noticesShown.set(true);
  const session = store.session();

  store.replace(aUserRecord(change));
  expect(session.aborted).toBe(isAnother);
  expect(noticesShown()).toBe(!isAnother);
});
