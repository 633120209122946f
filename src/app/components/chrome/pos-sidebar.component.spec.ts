/*
 * Touches the side bar's button at various addresses and compares what happened with what was
 * expected. The router, the session and the services it may call are replaced by small objects
 * that write each call into one list, while the events service is the real one.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { HandlersService } from '../../core/events/handlers.service';
import { NavService } from '../../core/navigation/nav.service';
import { AuthService } from '../../core/session/auth.service';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { PosSidebarComponent } from './pos-sidebar.component';

/**
 * Settings that a case leaves out are undefined on the session, and so count as off.
 */
function touchAt(url: string, settings: Partial<AuthService> = {}): string[] {
  const happened: string[] = [];
  // Makes a recorder: `note('locks')` called with true adds "locks true". Without a value the join
  // leaves a trailing space, which `trim` removes.
  const note = (text: string) => (value?: unknown) => void happened.push([text, value].join(' ').trim());
  TestBed.configureTestingModule({
    providers: [
      { provide: Router, useValue: { url } },
      { provide: AuthService, useValue: settings },
      {
        provide: NavService,
        useValue: {
          isHomeRoute: (at: string) => at.includes('pos/home'),
          gotoPosTab: () => note('goes home')(),
        },
      },
      {
        provide: ActiveSalesmanService,
        useValue: { clearActiveSalesman: note('locks'), openScreenSaverPos: note('rests') },
      },
    ],
  });
  // Subscribed before the click, so that what is sent during it is recorded.
  TestBed.inject(HandlersService).posSidebarSaleSubject.subscribe(note('tells the sale'));
  const fixture = TestBed.createComponent(PosSidebarComponent);
  fixture.detectChanges();
  (fixture.nativeElement as HTMLElement).querySelector('button')!.click();
  return happened;
}

it.each([
  ['/pos/sale/checkout', {}, ['tells the sale true']],
  ['/pos/settings/terminal', {}, ['goes home']],
  ['/pos/home', {}, ['rests false']],
  ['/pos/home', { posUseSalesmanAuthentication: true }, ['locks true']],
  ['/pos/home', { terminalPosUseLayoutKds: true }, []],
])('the side bar touched at %s with %o: %o', async (url, settings, expected) => {
  // The list is filled in place, so entries added after the function has returned are still seen
  // by the wait below.
  const happened = touchAt(url, settings);
  // The salesmen's service is fetched at the touch.
  await vi.waitFor(() => expect(happened).toEqual(expected));
});
