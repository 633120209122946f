import { TestBed } from '@angular/core/testing';
import { MissingPart } from '../../core/later';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { AudioService } from '../../core/utils/audio.service';
import { StationService } from '../../devices/station.service';
import { aUserRecord } from '../../../testing/a-user-record';
import { ShellStartService } from './shell-start.service';
import { startUp } from './start-up';

it('begins nothing more once the shell is left, and a failed step holds up no other', async () => {
  const shell = new AbortController();
  const done: string[] = [];
  // Set when the third step runs. Until the test calls it, startUp hangs in that step, which
  // leaves time to abort in the middle.
  let answer!: () => void;
  const steps = [
    { name: 'fails', run: () => Promise.reject('no agent') },
    { name: 'unwanted', when: () => false, run: () => done.push('unwanted') },
    { name: 'waits', run: () => new Promise<void>((resolve) => (answer = resolve)) },
    { name: 'late', run: () => done.push('late') },
  ];
  const started = startUp(steps, shell.signal);
  // This step comes after the rejected one, so reaching it shows that the failure was caught.
  await vi.waitFor(() => expect(answer).toBeDefined());
  shell.abort();
  answer();
  await started;
  // 'unwanted' would be here if its condition were ignored, 'late' if the signal were not looked
  // at before each step.
  expect(done).toEqual([]);
});

it('starts later what a broken connection has kept back, so that nothing sold offline stays unsent', async () => {
  vi.useFakeTimers();
  // Only the first call rejects. An error of another kind would be logged and not tried again.
  const run = vi.fn().mockRejectedValueOnce(new MissingPart(() => Promise.resolve()));
  const started = startUp([{ name: 'synchronisation', run }], new AbortController().signal);
  await vi.runAllTimersAsync();
  await started;
  vi.useRealTimers();
  expect(run).toHaveBeenCalledTimes(2);
});

it('beeps at a touch, and no more on the sign-in screen', async () => {
  const beep = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: AudioService, useValue: { beep } },
      { provide: StationService, useValue: { getStatus: () => Promise.reject('no agent') } },
    ],
  });
  TestBed.inject(UserRecordStore).replace(aUserRecord({ config_system__pos_confirmation_beep: true }));
  const shell = new AbortController();
  await TestBed.inject(ShellStartService).start(shell.signal);
  document.body.click();
  // One click before and one after: a count of one shows both the beep and its end.
  shell.abort();
  document.body.click();
  expect(beep).toHaveBeenCalledTimes(1);
});

// Where the two addresses differ, as in the first row, the question comes once; where they are
// equal, as in the second, it doesn't come.
it.each([
  ['10.0.0.7', '10.0.0.9', 1],
  ['10.0.0.9', '10.0.0.9', 0],
  ['', '10.0.0.9', 0],
  ['10.0.0.7', '', 1],
])(
  'at the master station "%s" of a location that knows "%s" it asks %i times to change that',
  async (own, known, times) => {
    const station = {
      getStatus: () => Promise.reject('no agent'),
      isPosMasterOnceKnown: () => Promise.resolve(true),
      getAddresses: () => Promise.resolve({ ip: own }),
    };
    TestBed.configureTestingModule({ providers: [{ provide: StationService, useValue: station }] });
    TestBed.inject(UserRecordStore).replace(
      aUserRecord({ location__pos_use_multi_station: true, location__pos_master_station_ip: known }),
    );
    const ask = vi.spyOn(TestBed.inject(LoadersService), 'confirmActionAlert').mockResolvedValue(false);
    await TestBed.inject(ShellStartService).start(new AbortController().signal);
    // Nothing else waits for that question.
    await new Promise((resolve) => setTimeout(resolve));
    expect(ask).toHaveBeenCalledTimes(times);
  },
);
