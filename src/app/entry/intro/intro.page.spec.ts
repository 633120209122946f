/*
 * Starts the intro page on fake timers and counts how often it enters the till, whether the user
 * record comes early or late.
 */
import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { NavService } from '../../core/navigation/nav.service';
import { AuthService } from '../../core/session/auth.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { IntroPage } from './intro.page';

describe('the start', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['before', 100],
    ['after', 4000],
  ])('enters the till once, with a record that comes %s the animation ends', async (_when, comesAfter) => {
    vi.useFakeTimers();
    TestBed.inject(UserRecordStore).replace(aUserRecord({ has_access_pos: true }));
    vi.spyOn(TestBed.inject(AuthService), 'loadUser').mockImplementation(
      () => new Promise((resolve) => setTimeout(() => resolve(true), comesAfter)),
    );
    const enter = vi.spyOn(TestBed.inject(NavService), 'navigateTo').mockReturnValue();
    TestBed.createComponent(IntroPage).detectChanges();
    // The last timer fires after 4 × 750 = 3000 ms. A record after 100 ms enters first and clears
    // it; one after 4000 ms finds the timers gone and doesn't enter again.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(enter).toHaveBeenCalledExactlyOnceWith('pos');
  });
});
