// The first match counts, so "reports-tickets" has to come before "reports".
const MENUS = ['other-tables', 'dashboard', 'reports-tickets', 'reports', 'tills', 'settings'];

/** The side menu of the section that an address belongs to. */
export function sideMenuOf(address: string): string | null {
  const section = MENUS.find((name) => address.includes(`/${name}`));
  return section ? `menu-${section}` : null;
}
