/*
 * Checks against the real store which changed fields end a session, and whether the active
 * salesman outlasts a new list of salesmen. Each case first puts in a full record, so that the
 * change meets known values.
 */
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
  // Taken before the second record: after a change of session `store.session()` gives the next
  // signal, which is not aborted.
  const session = store.session();

  store.replace(aUserRecord(change));
  expect(session.aborted).toBe(isAnother);
  expect(noticesShown()).toBe(!isAnother);
});

const [ana, rui] = [
  { value: 7, text: 'Ana', pin: '12', is_staff: true },
  { value: 8, text: 'Rui' },
];
it.each([
  ['goes on while others come and go', [ana], 'Ana'],
  ['has his new name, and his new rights', [{ ...ana, text: 'Ana Sá' }, rui], 'Ana Sá'],
  ['is gone once he was dismissed', [rui], undefined],
  ['has to identify himself with his new PIN', [{ ...ana, pin: '34' }, rui], undefined],
])('whoever works at the terminal %s', (_title, salesmen, name) => {
  const store = TestBed.inject(UserRecordStore);
  store.replace(aUserRecord({ salesmen: [ana, rui] }));
  store.activeSalesman.set(ana);
  // Only the list changes, so the session goes on and the outcome hangs on `value` and `pin`: with
  // '34' in place of '12' the entry is found but not accepted, and the signal falls to null.
  store.merge({ salesmen });
  expect(store.activeSalesman()?.text).toBe(name);
});
