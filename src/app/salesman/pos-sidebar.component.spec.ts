/*
 * Clicks the first button of the side bar on several pages and compares the page, the sale event,
 * the lock and the active salesman with what is expected. touchAt prepares the record and the
 * route, clicks, and hands back a function that reads the state anew.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { HandlersService } from '../core/events/handlers.service';
import { Dialogs } from '../core/overlays/dialogs.service';
import { UserRecordStore } from '../core/session/user-record.store';
import { ActiveSalesmanService } from './active-salesman.service';
import { PosSidebarComponent } from './pos-sidebar.component';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class SomePage {}

/** What has changed once the side bar was touched on a page, with Ana at the terminal. */
async function touchAt(url: string, settings: object) {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', component: SomePage }])] });
  const router = TestBed.inject(Router);
  const salesmen = TestBed.inject(ActiveSalesmanService);
  // The list has to be merged first: setActiveSalesman looks the id up in it and would leave
  // nobody active.
  TestBed.inject(UserRecordStore).merge({ salesmen: [{ value: 7, text: 'Ana' }], ...settings });
  salesmen.setActiveSalesman(7);
  await router.navigateByUrl(url);
  let isSaleTold = false;
  // Subscribed before the click, so the event can't be missed.
  TestBed.inject(HandlersService).posSidebarSaleSubject.subscribe(() => (isSaleTold = true));

  const fixture = TestBed.createComponent(PosSidebarComponent);
  fixture.detectChanges();
  (fixture.nativeElement as HTMLElement).querySelector('button')!.click();
  // A function rather than a snapshot, because navigation and lock may follow the click later and
  // waitFor has to read them on each try.
  return () => ({
    page: router.url,
    isSaleTold,
    isLocked: salesmen.isScreenSaverPosOpen(),
    salesman: salesmen.activeSalesman,
  });
}

/**
 * Also the state before a touch at home, so the kitchen display test can expect it unchanged.
 */
const atHome = { page: '/pos/home', isSaleTold: false, isLocked: false, salesman: 'Ana' };

describe('a touch of the side bar', () => {
  // A screensaver left open would reach into the next test.
  afterEach(() => TestBed.inject(Dialogs).closeEverything());

  // The last two rows differ by the setting alone: without authentication the salesman stays
  // active behind the screensaver, with it his name is gone.
  it.each([
    ['tells a sale', '/pos/sale/checkout', {}, { ...atHome, page: '/pos/sale/checkout', isSaleTold: true }],
    ['leads home', '/pos/settings/terminal', {}, atHome],
    ['opens the screensaver', '/pos/home', {}, { ...atHome, isLocked: true }],
    [
      'locks the till',
      '/pos/home',
      { config_system__pos_use_salesman_authentication: true },
      { ...atHome, isLocked: true, salesman: '' },
    ],
  ])('%s at %s', async (_what, url, settings, expected) => {
    const now = await touchAt(url, settings);
    await vi.waitFor(() => expect(now()).toEqual(expected));
  });

  it('leaves a kitchen display as it is', async () => {
    const now = await touchAt('/pos/home', { terminal__pos_use_layout_kds: true });
    // No change is expected, so there is nothing to wait for; a wrong one gets 100 ms to appear.
    await new Promise((done) => setTimeout(done, 100));
    expect(now()).toEqual(atHome);
  });
});
