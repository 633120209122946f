import { inject, Injectable } from '@angular/core';
import { Settings } from '../session/settings';
import { type Access, isGrantedToSalesman } from './permissions.rules';
import { RightsTable } from './rights.rules';

/**
 * What the people at the till may do: `hasPermissionCustomers()`, and one such question for each line of `RIGHTS`.
 * The active salesman widens what the signed-in user may do.
 */
@Injectable({ providedIn: 'root' })
export class PermissionsService extends RightsTable {
  constructor() {
    super(inject(Settings));
  }

  hasAccessPermission = (key: string) => this.can(key, 'access');
  canViewPermission = (key: string) => this.can(key, 'view');
  canAddPermission = (key: string) => this.can(key, 'add');
  canChangePermission = (key: string) => this.can(key, 'change');
  canDeletePermission = (key: string) => this.can(key, 'delete');

  hasAccessPermissionActiveSalesman = (key: string) => this.canSalesman(key, 'access');
  canViewPermissionActiveSalesman = (key: string) => this.canSalesman(key, 'view');
  canAddPermissionActiveSalesman = (key: string) => this.canSalesman(key, 'add');
  canChangePermissionActiveSalesman = (key: string) => this.canSalesman(key, 'change');
  canDeletePermissionActiveSalesman = (key: string) => this.canSalesman(key, 'delete');

  private canSalesman(key: string, access: Access): boolean {
    const { permissions: user, permissionsActiveSalesman: salesman } = this.settings;
    return isGrantedToSalesman({ user, salesman }, key, access);
  }
}
