/*
 * Draws the settings page for salesmen: first the settings of how they are asked for and
 * authenticated, then the list of them. The caller passes the context and the records, or a word
 * that says they are loading or unreadable, so the same function serves before and after the read.
 * Settings rows follow the right to change the system's configuration, whereas the keys and the
 * list follow rights on salesmen.
 */
import { escapeHtml } from '../../core/formats/markup.rules';
import type { Salesman } from '../../core/records/salesman.model';
import { salesmanWords } from '../../salesman/salesman.rules';
import { syncInterval } from './company-tabs.rules';
import { type Records, recordRows } from './record-rows.rules';
import {
  heading,
  present,
  row,
  type SettingsTab,
  sideBySide,
  type TabContext,
  yesNo,
} from './settings-tab.rules';

/**
 * Only the end of the page depends on `salesmen`: with 'loading' the settings and the heading of
 * the list stand, and no row follows them.
 */
export function salesmenTab(
  { settings, rights, isWeb, isMaster }: TabContext,
  salesmen: Records<Salesman>,
): SettingsTab {
  // Chosen by the layout mode and put into nearly all texts below, so a new text about salesmen
  // should use these words too.
  const { one, many } = salesmanWords(settings.terminalPosLayoutModeIsRestaurant);
  const mayChange = rights.hasPermissionChangeConfigSystem();
  // Used twice: without it there are no keys, and the rows of the list are marked `isClosed`. They
  // keep their id and record all the same.
  const mayOpen = rights.hasPermissionChangeSalesman();
  // Goes onto each row on its own, so the right to delete doesn't depend on the right to open.
  const mayDelete = rights.hasPermissionDeleteSalesman();
  // True on the web or where the location uses several stations. If neither holds, the two rows
  // about saved actions are dropped, even when the saving is switched on.
  const keepsActions = isWeb || settings.locationPosUseMultiStation;
  // With authentication off, its three dependent rows are replaced by an empty spread, so no
  // `false` is left for `present` there.
  return {
    title: `Gestão de ${many}`,
    card: {
      title: `Gestão de ${many}`,
      subTitle: `Configurações relativas aos ${many} POS`,
      icon: 'people-outline',
    },
    actions: mayOpen
      ? sideBySide([
          rights.hasPermissionNewSalesman() && { id: 'new-salesman', title: `Novo ${one}`, color: 'success' },
          settings.isStaff &&
            isMaster && { id: 'db-sync-init', title: 'Restaurar BD de Dados', color: 'danger' },
        ])
      : [],
    rows: present([
      heading(`Gestão de ${many}:`),
      row(
        `Indicar ${one} por Documento`,
        yesNo(settings.askSalesmanInPos),
        mayChange && 'ask-salesman-in-pos',
      ),
      row(
        `Gestão de Acessos por ${one}`,
        yesNo(settings.posUseSalesmanAuthentication),
        mayChange && 'pos-use-salesman-authentication',
      ),
      ...(settings.posUseSalesmanAuthentication
        ? [
            row(
              `Actualizar ${one} da Venda ao Finalizar`,
              yesNo(settings.posUpdateSalesmanOnFinalize),
              mayChange && 'pos-update-salesman-on-finalize',
            ),
            row(
              `Pedir ${one} após cada Venda`,
              yesNo(settings.posUnbindSalesmanAfterSale),
              mayChange && 'pos-unbind-salesman-after-sale',
            ),
            row(
              `Pedir ${one} após Timeout`,
              `${settings.posUnbindSalesmanAfterTimeout}s`,
              mayChange && 'pos-unbind-salesman-after-timeout',
            ),
          ]
        : []),
      keepsActions &&
        row(
          'Gravar Acções do Empregado',
          yesNo(settings.posSaveSalesmanActions),
          mayChange && 'pos-save-salesman-actions',
        ),
      keepsActions &&
        settings.posSaveSalesmanActions &&
        row('Intervalo entre Sincronização das Acções do Empregado', syncInterval(settings), 'pos-sync-time'),
      heading(`Lista de ${many}:`),
      ...recordRows(
        salesmen,
        `Não foi possível carregar a Lista de ${many}`,
        (salesman) => ({
          title: escapeHtml(salesman.salesman_name),
          ...(salesman.is_staff && { badge: 'Staff', badgeColor: 'primary' }),
          delete: mayDelete,
        }),
        mayOpen,
      ),
    ]),
  };
}
