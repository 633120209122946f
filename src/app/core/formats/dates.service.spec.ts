/*
 * Checks, with a set clock, that the service follows the zone in the user record and works out
 * today anew at each reading.
 */
import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { UserRecordStore } from '../session/user-record.store';
import { DatesService } from './dates.service';

describe('today', () => {
  // Only `Date` is replaced; real timers keep running.
  beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }));
  afterEach(() => vi.useRealTimers());

  it("changes at the company's midnight, not at the device's, while the till goes on running", () => {
    TestBed.inject(UserRecordStore).beginSession(aUserRecord({ company_time_zone: 'Atlantic/Azores' }));
    const dates = TestBed.inject(DatesService);

    // The Azores are at UTC-1 in January, so this is 23:59 on the 15th; the next setting is
    // midnight.
    vi.setSystemTime('2025-01-16T00:59:00Z');
    expect([dates.todayStr, dates.getInDays('2025-01-16', true)]).toEqual(['2025-01-15', 'Amanhã']);

    vi.setSystemTime('2025-01-16T01:00:00Z');
    expect([dates.todayStr, dates.getInDays('2025-01-16')]).toEqual(['2025-01-16', '2025-01-16 [ Hoje ]']);
    expect(dates.getInDays('2025-01-15T23:30:00', true)).toBe('Ontem');
    expect(dates.getLocaleDateString('2025-01-15')).toBe('15 de janeiro de 2025');
  });
});
