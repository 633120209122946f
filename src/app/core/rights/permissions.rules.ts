import type { PermissionEntry, PermissionMap } from '../records/permission.model';

export type Access = 'access' | 'view' | 'add' | 'change' | 'delete';

/** `salesman` holds the rights of who identified himself at the till; null when nobody has, or nobody has to. */
interface PermissionMaps {
  user: PermissionMap;
  salesman: PermissionMap | null;
}

const FLAGS = {
  access: 'has_access',
  view: 'can_view',
  add: 'can_add',
  change: 'can_change',
  delete: 'can_delete',
} as const;

/** The salesman widens what the signed-in user may do and never narrows it. */
export function isGranted(maps: PermissionMaps, key: string, access: Access): boolean {
  return isGrantedToSalesman(maps, key, access) || answer(maps.user[key], maps, key, access);
}

export function isGrantedToSalesman(maps: PermissionMaps, key: string, access: Access): boolean {
  return answer(maps.salesman?.[key], maps, key, access);
}

function answer(
  entry: PermissionEntry | undefined,
  { user, salesman }: PermissionMaps,
  key: string,
  access: Access,
): boolean {
  if (entry?.is_menu && access !== 'access') return !!salesman?.[key]?.has_access || !!user[key]?.has_access;
  return !!entry?.[FLAGS[access]];
}
