import { inject, Injectable } from '@angular/core';
import { Settings } from '../session/settings';
import { Access, isGranted, isGrantedToSalesman, PermissionMaps } from './permissions.rules';

/** What the signed-in user and the active salesman may do. Screens ask the rights of `MenuPosService`. */
@Injectable({ providedIn: 'root' })
export class PermissionsService {
  private readonly settings = inject(Settings);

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

  can(key: string, access: Access): boolean {
    return isGranted(this.maps(), key, access);
  }

  private canSalesman(key: string, access: Access): boolean {
    return isGrantedToSalesman(this.maps(), key, access);
  }

  private maps(): PermissionMaps {
    return { user: this.settings.permissions, salesman: this.settings.permissionsActiveSalesman };
  }
}
