import type { PermissionMap } from '../app/core/records/permission.model';

/** The map of rights with these alone: `rightsTo('customers:view', 'invoices:add')`. */
export function rightsTo(...granted: string[]): PermissionMap {
  const rights: PermissionMap = {};
  for (const grant of granted) {
    const [key = '', kind = ''] = grant.split(':');
    rights[key] = { ...rights[key], [kind === 'access' ? 'has_access' : `can_${kind}`]: true };
  }
  return rights;
}
