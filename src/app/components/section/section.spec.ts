/*
 * Runs the routes that section() builds through a real router, so that guards, facts and redirects
 * are tested together. Each case puts a user record with one right in place, asks for an address
 * and compares the URL at which the router comes to rest.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { aUserRecord } from '../../../testing/a-user-record';
import { rightsTo } from '../../../testing/rights-to';
import { UserRecordStore } from '../../core/session/user-record.store';
import { section } from './section';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Page {}

const routes = [
  {
    path: 'pos/settings',
    children: section({
      name: 'settings',
      title: 'Definições',
      page: Page,
      // A promise on purpose: the offline entry depends on this fact, so a guard that judged
      // before it had settled would turn "/offline" away.
      facts: async () => ({ canKeepSales: true }),
      menu: [
        { id: 'terminal', title: 'Terminal', when: ({ rights }) => rights.hasPermissionTerminals() },
        {
          id: 'offline',
          title: 'Offline',
          when: ({ rights }, facts) => facts.canKeepSales && rights.hasPermissionTerminals(),
        },
      ],
    }),
  },
];

it.each([
  ['the first entry', 'terminals:view', '', 'terminal'],
  ['an entry whose conditions had to be waited for', 'terminals:view', '/offline', 'offline'],
  ['the first entry where there is none', 'terminals:view', '/elsewhere', 'terminal'],
  ['a page that says so where nothing may be seen', 'customers:view', '/terminal', 'no_permissions'],
])('leads to %s', async (_what, right, asked, reached) => {
  TestBed.configureTestingModule({ providers: [provideRouter(routes)] });
  // The rights have to be there before the navigation, because the guards decide while it runs.
  TestBed.inject(UserRecordStore).replace(aUserRecord({ permissions: rightsTo(right) }));
  const router = TestBed.inject(Router);
  await router.navigateByUrl(`/pos/settings${asked}`);
  expect(router.url).toBe(`/pos/settings/${reached}`);
});
