// "/reports-tickets" stands before "/reports", which it contains.
const MENUS = ['other-tables', 'dashboard', 'reports-tickets', 'reports', 'tills', 'settings'];

/** The side menu of the section that an address belongs to. */
export function sideMenuOf(address: string): string | null {
  const section = MENUS.find((name) => address.includes(`/${name}`));
  return section ? `menu-${section}` : null;
}

const SIGNS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'" };

/** A composed text without its markup, for places that show plain text. */
export function plainText(markup: string | null | undefined): string {
  return (markup ?? '')
    .replace(/<br ?\/?>/gi, ' ')
    .replace(/<[^>]*>/g, '')
    .replace(/&(amp|lt|gt|quot|#39);/g, (_entity, name: string) => SIGNS[name]!);
}
