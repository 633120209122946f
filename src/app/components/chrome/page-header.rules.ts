// "/reports-tickets" stands before "/reports", which it contains.
const MENUS = ['other-tables', 'dashboard', 'reports-tickets', 'reports', 'tills', 'settings'];

/** The side menu of the section that an address belongs to. */
export function sideMenuOf(address: string): string | null {
  const section = MENUS.find((name) => address.includes(`/${name}`));
  return section ? `menu-${section}` : null;
}

const NAMES: Record<string, string> = {
  'add-outline': 'Adicionar',
  'create-outline': 'Editar',
  'mail-outline': 'Enviar E-mail',
  'print-outline': 'Imprimir',
  'refresh-outline': 'Actualizar',
  'save-outline': 'Guardar',
  'trash-outline': 'Apagar',
};

/** What a screen reader says for a key that shows only an icon. */
export function iconName(icon: string): string {
  return NAMES[icon] ?? 'Mais Opções';
}

const SIGNS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'" };

/** A composed text without its markup, for places that show plain text. */
export function plainText(markup: string | null | undefined): string {
  return (markup ?? '')
    .replace(/<br ?\/?>/gi, ' ')
    .replace(/<[^>]*>/g, '')
    .replace(/&(amp|lt|gt|quot|#39);/g, (_entity, name: string) => SIGNS[name]!);
}
