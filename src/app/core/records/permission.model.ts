export interface PermissionEntry {
  has_access?: boolean;
  can_view?: boolean;
  can_add?: boolean;
  can_change?: boolean;
  can_delete?: boolean;
  /** A menu or module: its access alone answers every question. */
  is_menu?: boolean;
}
export type PermissionMap = Record<string, PermissionEntry | undefined>;
