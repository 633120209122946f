/*
 * Drives the screensaver page through real clicks and faked time, checking its lock, its clock,
 * its idle synchronisation and how it stands up to dialogs being closed. The open helper puts the
 * record in place, creates the page and returns spies for leaving and synchronising. Tests that
 * depend on time install fake timers before calling it, because the page starts its timers on the
 * first change detection.
 */
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../core/cancelled';
import { NumpadService } from '../components/numpad/numpad.service';
import { Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { UserRecordStore } from '../core/session/user-record.store';
import { IDLE_STATION, IDLE_SYNC } from './idle-station';
import { ActiveSalesmanService } from './active-salesman.service';
import { ScreensaverPosPage } from './screensaver-pos.page';

/**
 * Ana has to type her PIN, while Rui has none and would get in by being chosen.
 */
const salesmen = [
  { value: 7, text: 'Ana', pin: '1234' },
  { value: 8, text: 'Rui' },
];

function open({ useAuthentication = true } = {}) {
  const syncs = vi.fn(async () => undefined);
  TestBed.configureTestingModule({
    providers: [
      { provide: IDLE_STATION, useValue: { applyPosBranding: async () => undefined } },
      { provide: IDLE_SYNC, useValue: syncs },
    ],
  });
  // Merged before the page is created, since the page already reads the company's zone for its
  // first clock text while its fields are initialised.
  TestBed.inject(UserRecordStore).merge({
    salesmen,
    company_time_zone: 'Atlantic/Azores',
    config_system__pos_use_salesman_authentication: useAuthentication,
  });
  const fixture = TestBed.createComponent(ScreensaverPosPage);
  // Set before the first detectChanges, because ngOnInit reads the input once to decide whether to
  // ask at opening.
  fixture.componentRef.setInput('openSalesman', useAuthentication);
  const left = vi.fn();
  fixture.componentInstance.dismiss.subscribe(left);
  fixture.detectChanges();

  const page = fixture.nativeElement as HTMLElement;
  // Clicks the first button whose text starts with each given text. The view is refreshed after
  // every click, as the next button may appear only then; a text that no button has throws and
  // fails the test.
  const press = (...texts: string[]) => {
    for (const text of texts) {
      [...page.querySelectorAll('button')]
        .find((button) => button.textContent?.trim().startsWith(text))!
        .click();
      fixture.detectChanges();
    }
  };
  return { fixture, page, press, left, syncs };
}

describe('ScreensaverPosPage', () => {
  afterEach(() => vi.useRealTimers());

  it('lets only a salesman past the lock', () => {
    const { page, press, left } = open();
    page.click();
    expect(left).not.toHaveBeenCalled();

    press('Ana', '1', '2', '3', '5', 'Confirmar');
    expect(TestBed.inject(LoadersService).alerts.current()?.title).toBe('PIN Inválido!');
    expect(page.querySelector('.tk-figure')?.textContent).toBe('');
    expect(left).not.toHaveBeenCalled();

    // The wrong 1235 emptied the entry but kept Ana chosen, so the digits start afresh without
    // choosing her again.
    press('1', '2', '3', '4', 'Confirmar');
    expect(TestBed.inject(UserRecordStore).activeSalesman()?.value).toBe(7);
    // The click on Confirmar also bubbles to the page, which calls leave a second time; still
    // there is one dismissal.
    expect(left).toHaveBeenCalledTimes(1);
  });

  it('closes at any touch where nobody has to sign in', () => {
    const { page, left } = open({ useAuthentication: false });
    page.click();
    expect(left).toHaveBeenCalledTimes(1);
  });

  it("follows the company's clock", () => {
    // The Azores are one hour behind UTC in January, so 00:29:45Z on Saturday the 10th is 23:29:45
    // on Friday the 9th. One tick of 30 seconds later it is 23:30:15, shown as 23:30.
    vi.useFakeTimers({ now: new Date('2026-01-10T00:29:45Z') });
    const { fixture, page } = open();
    const clock = () => page.querySelector('.clock')?.textContent?.trim();
    expect(clock()).toMatch(/^Sexta-feira, 09\/01 +23:29$/);
    vi.advanceTimersByTime(30_000);
    fixture.detectChanges();
    expect(clock()).toMatch(/23:30$/);
  });

  it('synchronises once after a minute without a touch', async () => {
    vi.useFakeTimers();
    const { syncs } = open();
    await vi.advanceTimersByTimeAsync(61_000);
    expect(syncs).toHaveBeenCalledTimes(1);
  });

  it('leaves no timer behind when it closes before that', async () => {
    vi.useFakeTimers();
    const { fixture, syncs } = open();
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(61_000);
    expect(syncs).not.toHaveBeenCalled();
    // Counts the clock's interval too, not just the synchronisation that the spy would notice.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('does not fall to what closes dialogs in the background, and nothing opens above it', async () => {
    open();
    await TestBed.inject(ActiveSalesmanService).openScreenSaverPos(true);
    await TestBed.inject(LoadersService).closeAllOverlays();
    expect(TestBed.inject(ActiveSalesmanService).isScreenSaverPosOpen()).toBe(true);

    // What was asked before is answered now, and nobody is there.
    const loaders = TestBed.inject(LoadersService);
    // With the screensaver open, a numpad request is rejected as cancelled and a confirmation is
    // answered with no, so their callers do not hang.
    const late = TestBed.inject(NumpadService).open({ options: [{ field: 'price', text: 'Preço' }] });
    await expect(late).rejects.toBeInstanceOf(Cancelled);
    await expect(loaders.confirmActionAlert('Vender sem Stock?')).resolves.toBe(false);
    await TestBed.inject(Dialogs).closeEverything();
  });
});
