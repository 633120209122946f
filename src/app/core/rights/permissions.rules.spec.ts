import type { PermissionEntry } from '../records/permission.model';
import { Access, isGranted } from './permissions.rules';
import { RIGHTS } from './rights.rules';

describe('a right', () => {
  const menu = (entry: PermissionEntry): PermissionEntry => ({ is_menu: true, ...entry });

  it.each<[string, PermissionEntry | null, PermissionEntry | null, Access, boolean]>([
    ['is refused when nobody holds it', null, null, 'view', false],
    ['is granted by the user alone', { can_view: true }, null, 'view', true],
    ['is granted for its own kind only', { can_view: true }, null, 'change', false],
    ['is widened by the salesman', { can_change: false }, { can_change: true }, 'change', true],
    ['is not narrowed by the salesman', { can_change: true }, { can_change: false }, 'change', true],
    ['to a menu grants every kind', menu({ has_access: true }), null, 'delete', true],
    ['to a menu needs access, whatever its flags say', menu({ can_add: true }), null, 'add', false],
    ['to a menu is granted by the salesman too', menu({}), menu({ has_access: true }), 'view', true],
    [
      "to a salesman's menu follows the user's access",
      { has_access: true },
      menu({ has_access: false }),
      'view',
      true,
    ],
  ])('%s', (_rule, user, salesman, access, granted) => {
    const maps = {
      user: user ? { customers: user } : {},
      salesman: salesman && { customers: salesman },
    };
    expect(isGranted(maps, 'customers', access)).toBe(granted);
  });
});

describe('a right with conditions', () => {
  const settings = {
    hasFeatureAccounts: true,
    isSalesman: false,
    usePosShipmentGuides: true,
    useGlobalTransportDocuments: true,
  };
  const ask = (name: keyof typeof RIGHTS, granted: string[], change: Partial<typeof settings> = {}) =>
    RIGHTS[name]((key, access) => granted.includes(`${key}:${access}`), { ...settings, ...change });

  it('lets a document be created only where the terminal may create it', () => {
    expect(ask('hasPermissionNewInvoice', ['invoices:add'])).toBe(false);
    expect(ask('hasPermissionNewInvoice', ['invoices:add', 'pos_create_invoices:view'])).toBe(true);
  });

  it('needs the feature that the company has switched on', () => {
    const granted = ['transport_guides:view', '_ACCOUNTS_TILLS:view', 'till_movements:view'];
    expect(ask('hasPermissionTransportGuides', granted)).toBe(true);
    expect(ask('hasPermissionTransportGuides', granted, { usePosShipmentGuides: false })).toBe(false);
    expect(ask('hasPermissionTillMovements', granted)).toBe(true);
    expect(ask('hasPermissionTillMovements', granted, { hasFeatureAccounts: false })).toBe(false);
  });

  it('keeps the stock report from salesmen', () => {
    const granted = ['stocks_movements_report_logs:access'];
    expect(ask('hasPermissionStockMovementsReportLogs', granted)).toBe(true);
    expect(ask('hasPermissionStockMovementsReportLogs', granted, { isSalesman: true })).toBe(false);
  });

  it('asks view of a selling right even when its name says add', () => {
    const granted = ['pos_add_internal_consumption_others:view'];
    expect(ask('hasPermissionPosAddInternalConsumptionOthers', granted)).toBe(true);
  });
});
