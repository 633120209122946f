/*
 * Gives each instance one method without parameters for every rule in `RIGHTS`, working on the
 * injected settings and permissions. Because its constructor calls `inject`, it can only be
 * created in an injection context.
 */
import { inject } from '@angular/core';
import { Settings } from '../session/settings';
import { PermissionsService } from './permissions.service';
import { RIGHTS, RightsQuestions } from './rights.rules';

const Questions = class {
  constructor() {
    const settings = inject(Settings);
    const permissions = inject(PermissionsService);
    const can = permissions.can.bind(permissions);
    for (const [name, right] of Object.entries(RIGHTS)) {
      Object.assign(this, { [name]: () => right(can, settings) });
    }
  }
} as new () => RightsQuestions;

/** `hasPermissionCustomers()` and its neighbours: one question for each line of `RIGHTS`. */
export abstract class Rights extends Questions {}
