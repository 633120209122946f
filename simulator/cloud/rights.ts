import type { PermissionMap } from '../../src/app/core/records/permission.model.ts';
import { PERMISSIONS } from '../data/rights.ts';
import type { User } from '../data/users.ts';
import { find, type Company } from './company.ts';
import type { StoredSalesman } from './tables.ts';
import type { World } from './world.ts';

export const rightsOfUser = (world: World, user: User): PermissionMap =>
  withoutWithdrawn(world, PERMISSIONS[user.rights]);

export function rightsOfSalesman(world: World, company: Company, salesman: StoredSalesman): PermissionMap {
  const groups = salesman.pos_permission_groups.map((id) => find(company, 'permission_groups', id)?.code);
  const group =
    salesman.is_staff || groups.includes('chefia')
      ? 'all'
      : groups.includes('empregado')
        ? 'counter'
        : 'trainee';
  return withoutWithdrawn(world, PERMISSIONS[group]);
}

function withoutWithdrawn({ withdrawnRights }: World, rights: PermissionMap): PermissionMap {
  const left = { ...rights };
  for (const withdrawn of withdrawnRights) {
    const [key = '', kind] = withdrawn.split(':');
    if (!kind) delete left[key];
    else if (left[key])
      left[key] = { ...left[key], [kind === 'access' ? 'has_access' : `can_${kind}`]: false };
  }
  return left;
}
