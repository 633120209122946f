/*
 * Builds the choices offered under the configuration's keys, as plain data with an action, a text
 * and an icon each. Three small makers give them a common look, and whether the zone uses a plan
 * decides which of them appear. An action without a menu has no entry, so a lookup can come back
 * undefined.
 */
import type { SelectOption } from '../../components/pickers/select-option';
import { TablesAction } from '../../core/enums/tables';

type Option = SelectOption<TablesAction>;

/**
 * What is passed last wins: a size of 12 in the extras replaces the usual 6.
 */
const entry = (value: TablesAction, text: string, icon: string, more: Partial<Option> = {}): Option => ({
  value,
  text,
  icon,
  size: 6,
  ...more,
});
const added = (value: TablesAction, text: string): Option =>
  entry(value, text, 'add-circle-outline', { iconColor: 'success' });
/**
 * Takes no extras, so a menu that needs another size spreads the result and sets it there.
 */
const dangerous = (value: TablesAction, text: string): Option =>
  entry(value, text, 'trash-outline', { iconColor: 'danger' });

/** What the keys of the configuration lead to. */
export const CONFIGURATION_MENUS: Partial<Record<TablesAction, (usesPlan: boolean) => Option[]>> = {
  // The sizes add up to 24 either way: four times 6 with a plan, or 12, 6 and 6 without.
  [TablesAction.current_zone]: (usesPlan) => [
    entry(TablesAction.edit_zone, 'Editar Zona', 'create-outline', { size: usesPlan ? 6 : 12 }),
    ...(usesPlan ? [entry(TablesAction.edit_background, 'Editar Fundo', 'image-outline')] : []),
    dangerous(TablesAction.clear_zone, 'Remover Mesas'),
    dangerous(TablesAction.remove_zone, 'Remover Zona'),
  ],
  // Three entries of 4 make 12, and a plan adds two of 6 for another 12.
  [TablesAction.current_tables]: (usesPlan) => [
    entry(TablesAction.tables_auto_fill, 'Gerar Mesas', 'grid-outline', { size: 4 }),
    { ...added(TablesAction.new_table, 'Nova Mesa'), size: 4 },
    { ...dangerous(TablesAction.clear_zone, 'Remover Mesas'), size: 4 },
    ...(usesPlan
      ? [
          entry(TablesAction.zoom_in_out, 'Zoom In/Out', 'search-outline'),
          entry(TablesAction.tables_rearrange, 'Reordenar Mesas', 'apps-outline'),
        ]
      : []),
  ],
  [TablesAction.current_order_groups]: () => [
    entry(TablesAction.list_order_groups, 'Grupos de Pedidos', 'list-outline'),
    added(TablesAction.new_order_group, 'Novo Grupo de Pedidos'),
  ],
  [TablesAction.current_zone_order_printer_types]: () => [
    entry(TablesAction.list_order_printer_types, 'Secções de Pedidos', 'list-outline'),
    added(TablesAction.new_order_printer_type, 'Nova Secção de Pedidos'),
  ],
  [TablesAction.current_zone_printers]: () => [
    entry(TablesAction.list_zone_printers, 'Impressoras de Pedidos', 'list-outline'),
    added(TablesAction.new_zone_printer, 'Nova Impressora de Pedidos'),
  ],
  [TablesAction.current_order_messages]: () => [
    entry(TablesAction.list_order_messages, 'Mensagens de Pedidos', 'list-outline'),
    added(TablesAction.new_order_message, 'Nova Mensagem de Pedidos'),
  ],
};

/**
 * A fixed list, unlike the menus above, since it does not depend on the use of a plan.
 */
export const ZOOM_MENU: Option[] = [
  entry(TablesAction.zoom_in, 'Zoom In', 'add-outline', { size: 4 }),
  entry(TablesAction.zoom_out, 'Zoom Out', 'remove-outline', { size: 4 }),
  entry(TablesAction.tables_rearrange, 'Rearranjar Mesas', 'apps-outline', { size: 4 }),
];
