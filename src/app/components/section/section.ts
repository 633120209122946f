/*
 * Builds the routes of a section and guards their addresses. The outer guard prepares the
 * SectionAccess that the route provides; the inner one then asks that same instance what is
 * offered, and lets the address stand or redirects. The redirect ends there, as its target is
 * either an offered page or the unguarded no-permissions page.
 */
import { inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { NoPermissionsPage } from './no-permissions.page';
import { SECTION, type Section, SectionAccess } from './section-access';
import { SectionPage } from './section.page';
import { allowedAddress, NO_PERMISSIONS } from './section.rules';

const prepared: CanActivateFn = () => inject(SectionAccess).prepare();

/** An address that the menu does not offer leads to where the section begins. */
const offered: CanActivateFn = ({ params }) => {
  const { section, offered } = inject(SectionAccess);
  // The catch-all route has no `tab`, so a bare section counts as '' and is sent to its beginning.
  const address: string = params['tab'] ?? '';
  const allowed = allowedAddress(address, offered(), section.start);
  return allowed === address || inject(Router).createUrlTree(['/pos', section.name, allowed]);
};

/**
 * The order matters: after ':tab', the no-permissions address would be taken for a tab and
 * redirected to itself without end.
 */
export function section<Facts = undefined>(section: Section<Facts>): Routes {
  return [
    {
      path: '',
      component: SectionPage,
      canActivate: [prepared],
      providers: [SectionAccess, { provide: SECTION, useValue: section }],
      children: [
        { path: NO_PERMISSIONS, component: NoPermissionsPage },
        { path: ':tab', component: section.page, canActivate: [offered] },
        { path: '**', canActivate: [offered], children: [] },
      ],
    },
  ];
}
