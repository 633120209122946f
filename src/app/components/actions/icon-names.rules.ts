/**
 * Gives icons a Portuguese name to be spoken, with one general name for those the table does not
 * hold.
 */
const NAMES: Record<string, string> = {
  add: 'Adicionar',
  'arrow-back': 'Anterior',
  'arrow-forward': 'Seguinte',
  'chevron-back': 'Anterior',
  'chevron-forward': 'Seguinte',
  'chevron-up': 'Para Cima',
  'chevron-down': 'Para Baixo',
  close: 'Fechar',
  cog: 'Configurar',
  create: 'Editar',
  home: 'Início',
  'lock-closed': 'Bloquear',
  'lock-open': 'Desbloquear',
  mail: 'Enviar E-mail',
  menu: 'Menu',
  power: 'Sair',
  print: 'Imprimir',
  refresh: 'Actualizar',
  remove: 'Retirar',
  save: 'Guardar',
  search: 'Pesquisar',
  trash: 'Apagar',
};

/** What a screen reader says of a key that shows only an icon. */
export function iconName(icon: string | undefined): string {
  // "trash-outline" loses its ending and gives "Apagar"; an undefined icon is looked up as "" and
  // ends at "Mais Opções".
  return NAMES[icon?.replace(/-outline$/, '') ?? ''] ?? 'Mais Opções';
}
