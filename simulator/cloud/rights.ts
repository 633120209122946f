/*
 * Decides which rights a request takes and refuses it if one is not granted. `checkRights` gets
 * the list from `neededFor`, which tries the special patterns first and falls back to the usual
 * record addresses, then puts each right to `isGranted` together with the maps of the user and of
 * the active salesman. Both maps lose what the world has withdrawn and are built anew at every
 * check, so a withdrawal takes effect with the next request.
 */
import type { PermissionMap } from '../../src/app/core/records/permission.model.ts';
import { type Access, isGranted } from '../../src/app/core/rights/permissions.rules.ts';
import { PERMISSIONS } from '../data/rights.ts';
import type { User } from '../data/users.ts';
import type { Call } from './call.ts';
import { find, type Company } from './company.ts';
import { Nature } from './documents/documents.ts';
import { refuse } from './refusal.ts';
import type { StoredSalesman } from './tables.ts';
import type { World } from './world.ts';

/** `credit_notes:add`; a key alone means seeing it, as for all that have no other kind. */
type Needed = readonly string[];
/**
 * A function is called with the body only when a request comes in, which is why the patterns can
 * use constants that are declared further down, such as `CHOSEN`.
 */
type Ask = Needed | ((body: Call['body']) => Needed);

/** Records with the usual forms, by the beginning of their addresses. */
const RECORDS: Record<string, string> = {
  customer: 'customers',
  salesman: 'salesmen',
  family: 'families',
  sub_family: 'sub_families',
  product: 'products',
  hardware: 'config_pos_hardware',
};

/**
 * An empty list says that no right is needed; undefined would say that no rule was found.
 */
const everybody: Needed = [];
/**
 * True if the body has no field beyond these names. An empty body fits as well, since `every`
 * holds where there is nothing to test.
 */
const setsOnly = (body: Call['body'], ...names: string[]): boolean =>
  Object.keys(body).every((name) => names.includes(name));

/** What else takes a right, and what of the above takes another. The first that fits counts. */
const REQUESTS: readonly [request: RegExp, ask: Ask][] = [
  [/^POST salesman\/:id\/update_pos_pin/, everybody],
  [/^POST salesman\/internal_consumption/, ['pos_delete_internal_consumption_others']],
  // Whoever sees the products may look up what one needs.
  [/^GET product\/(info|:id$)/, everybody],
  [
    /^POST product\/:id\/update/,
    (body) => (isOnlyPrices(body) ? ['product_prices:change'] : ['products:change']),
  ],
  [/^POST hardware\/.*terminal/, ['terminals:change']],

  [/^POST rest\/bulk/, everybody],
  [/^POST rest\//, ['pos_allow_zones_config']],
  [/^POST company|^POST config$/, ['config_system:change']],
  [/^GET (company|config)$/, ['config_system']],
  // The master station says itself where it has moved.
  [
    /^POST location\/update/,
    (body) => (setsOnly(body, 'pos_master_station_ip') ? everybody : ['locations:change']),
  ],
  [/^GET location\/update/, ['locations']],
  [
    /^POST terminal\/:id\/update/,
    (body) => (setsOnly(body, 'pos_default_sale') ? ['pos_allow_zones_config'] : ['terminals:change']),
  ],
  [/^GET terminal\/:id\/update/, ['terminals']],

  [/^POST sale\/new/, ({ document_nature }) => CHOSEN[Number(document_nature)] ?? everybody],
  [/^POST (sale|receipt)\/:id\/annul/, ['pos_annul_documents']],
  [/^POST sale\/:id\/emit-credit-note/, ['credit_notes:add', 'pos_create_credit_notes']],
  [/^POST sale\/:id\/emit-receipt/, ['receipts:add', 'pos_emit_receipts']],
  [/^POST guide\/:id\/emit-sale/, ['_SALES_INVOICING']],
  [/^POST emit-saft/, ['saft_logs:add']],
  [/^POST (cancel|email)-saft|^GET (safts|download-saft)/, ['saft_logs']],

  [/^POST session\/:id\/close/, ['pos_close_session']],
  [/^POST session\/:id\/print/, ['pos_view_session_totals']],
  [/^POST sessions\/:location\/close/, ['pos_close_day']],
  [/^POST sessions\/:location\/print/, ['pos_view_day_totals']],
  [/^POST add_till_inbound/, ['pos_create_entry_exit_till_docs', 'till_inbounds:add']],
  [/^POST add_till_outbound/, ['pos_create_entry_exit_till_docs', 'till_outbounds:add']],
  [/^POST :id\/delete_till_bound/, ['pos_annul_till_movements']],

  [/^GET dashboard\/(daily|weekly)/, ['_DASHBOARD_MAIN']],
  [/^GET dashboard\/monthly/, ['_DASHBOARD_MAIN', '_DASHBOARD_SALES', '_SALES_INVOICING']],
  [/^GET dashboard\//, ['_DASHBOARD_MAIN', '_DASHBOARD_SALES']],
  [/ (customers-|customer-pending|emited).*-report/, ['sales_checking_accounts_report_logs:access']],
  [/ entities.*-report/, ['tables_entities_report_logs:access']],
  [/ salesman-.*-report/, ['sales_management_report_logs']],
  [/ .*(stck|stock).*-report/, ['stocks_movements_report_logs:access']],
  [/ .*till-movements-report/, ['till_movements']],
  [/ .*-report/, ['sales_invoicing_report_logs']],

  // What everybody does all day, and what the till reports by itself.
  [
    /^POST (set-working-capital|report-ticket|document\/seek|admin|tickets|config\/set_offline_path)/,
    everybody,
  ],
  [/^POST (sale|receipt)\/:id\/(print|cancel|add-tip|set-service-status)/, everybody],
  [/^POST terminal\/:id\/set_default_working_capital/, everybody],
  [/^POST terminal\/:id\/(set_to|remove_from)_mac_address/, ['terminals:change']],
];

/** Documents that somebody has chosen; the terminal's own is everybody's. */
const CHOSEN: Partial<Record<number, Needed>> = {
  [Nature.invoice]: ['invoices:add', 'pos_create_invoices'],
  [Nature.purchase_order]: ['purchase_orders:add'],
  [Nature.work_sheet]: ['work_sheets:add'],
  [Nature.transport_guide]: ['transport_guides:add'],
};

/**
 * The words may stand anywhere in a field's name. One other field, such as a description, is
 * enough to turn the change of prices into a change of the product.
 */
const isOnlyPrices = (body: Call['body']): boolean =>
  Object.keys(body).every((name) => /price|profit|margin/.test(name));

/** Nothing where nobody has said who may send it. */
export function neededFor(request: string, body: Call['body'] = {}): Needed | undefined {
  // The order of the list decides: a narrow pattern has to stand before a wider one, as `/
  // .*-report/` would otherwise take the requests of the report patterns above it.
  const ask = REQUESTS.find(([asked]) => asked.test(request))?.[1];
  if (ask) return typeof ask === 'function' ? ask(body) : ask;
  // "POST customer/:id/update" gives the method POST, the kind "customer" and the rest
  // ":id/update", and ends as `customers:change`.
  const [method, path = ''] = request.split(' ');
  const [kind = '', ...rest] = path.split('/');
  const right = RECORDS[kind];
  // Reading an address without a rule is open to everybody; for other methods undefined keeps it
  // apart from what was opened on purpose.
  if (!right) return method === 'GET' ? everybody : undefined;
  const does = rest.join('/');
  // Stands before the test for GET, so that loading the form for a new record takes the right to
  // add, not just the one to see.
  if (does === 'new') return [`${right}:add`];
  if (method === 'GET') return [right];
  // Whatever is neither new, read nor deleted counts as a change.
  return [`${right}:${does === ':id/delete' ? 'delete' : 'change'}`];
}

/** `request`: "POST customer/:id/update". The active salesman has rights of his own, as at the till. */
export function checkRights(
  request: string,
  { world, company, user, body }: Call,
  salesmanId: string | null,
) {
  // Without a salesman, or with an id that is not found, the salesman's map stays null.
  const salesman = salesmanId ? find(company, 'salesmen', salesmanId) : undefined;
  const maps = {
    user: rightsOfUser(world, user),
    salesman: salesman ? rightsOfSalesman(world, company, salesman) : null,
  };
  // Every right in the list has to be granted; the first one missing ends the request and is named
  // in the refusal.
  for (const needed of neededFor(request, body) ?? []) {
    // "credit_notes:add" becomes the key `credit_notes` and the access `add`; "terminals" alone
    // asks for `view`.
    const [key = '', access = 'view'] = needed.split(':') as [string, Access?];
    if (!isGranted(maps, key, access)) throw refuse(`Não tem permissões para esta operação: ${needed}`);
  }
}

/**
 * A user's rights come from one named set, less what was withdrawn.
 */
export const rightsOfUser = (world: World, user: User): PermissionMap =>
  withoutWithdrawn(world, PERMISSIONS[user.rights]);

/**
 * A salesman's groups are boiled down to one of three sets, and the strongest wins: whoever is in
 * both "chefia" and "empregado" gets `all`.
 */
export function rightsOfSalesman(world: World, company: Company, salesman: StoredSalesman): PermissionMap {
  // An id without a group gives undefined, which matches no code and so adds no rights.
  const groups = salesman.pos_permission_groups.map((id) => find(company, 'permission_groups', id)?.code);
  const group =
    salesman.is_staff || groups.includes('chefia')
      ? 'all'
      : groups.includes('empregado')
        ? 'counter'
        : 'trainee';
  // Withdrawn rights are taken from staff too, since the subtraction comes after the choice of the
  // set.
  return withoutWithdrawn(world, PERMISSIONS[group]);
}

/**
 * Works on a copy, because `PERMISSIONS` is shared by all requests. The copy is shallow, so an
 * entry is replaced by a new object and not changed in place.
 */
function withoutWithdrawn({ withdrawnRights }: World, rights: PermissionMap): PermissionMap {
  const left = { ...rights };
  for (const withdrawn of withdrawnRights) {
    // "products:add" sets `can_add` to false, "products:access" sets `has_access` to false, and
    // "products" alone removes the entry. Several withdrawals for one key add up, as each starts
    // from what the one before has left.
    const [key = '', kind] = withdrawn.split(':');
    // The access to a menu stands for every kind.
    if (!kind || left[key]?.is_menu) delete left[key];
    else if (left[key])
      left[key] = { ...left[key], [kind === 'access' ? 'has_access' : `can_${kind}`]: false };
  }
  return left;
}
