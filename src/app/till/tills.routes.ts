import { inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { MenusService } from '../components/menus/menus.service';
import { TillsTab } from '../core/enums';
import { TillsPosDetailsPage } from './tills-pos-details.page';
import { TillsPosPage } from './tills-pos.page';
import { tillsMenu } from './till-tabs.rules';

/** An address that the menu does not offer leads to the open till. */
const offered: CanActivateFn = ({ params }) =>
  tillsMenu(inject(MenusService).context, params['tab']).some(({ active }) => active) ||
  inject(Router).createUrlTree(['/pos/tills', TillsTab.current_session]);

export const tillsRoutes: Routes = [
  {
    path: '',
    component: TillsPosPage,
    children: [
      { path: '', pathMatch: 'full', redirectTo: TillsTab.current_session },
      { path: ':tab', component: TillsPosDetailsPage, canActivate: [offered] },
    ],
  },
];
