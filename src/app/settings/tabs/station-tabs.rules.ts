/*
 * Builds four tabs of the settings page: multi-station mode, offline mode, the workstation that a
 * terminal is fixed to, and the company's branding. Each function is pure: it takes the settings
 * and rights from the context, plus what the caller has already learnt from the device agent, and
 * returns titles, actions and rows as plain data. Actions and rows are written as conditions that
 * come out false when they do not apply, and present or sideBySide drops those. An id on a row or
 * an action names what a touch starts; the work itself is not done here. States such as 'loading'
 * and 'unreadable' come in as strings in place of the data, so they must be told apart before the
 * data is used.
 */
import { syncInterval } from './company-tabs.rules';
import {
  heading,
  present,
  row,
  type SettingsTab,
  sideBySide,
  type TabContext,
  unreadable,
  yesNo,
} from './settings-tab.rules';

/** How this computer, tablet or phone is known. */
export interface Workstation {
  /** The id that a terminal can be fixed to; empty where nobody can tell. */
  id: string;
  /**
   * May be empty, in which case the tab shows '--'.
   */
  ip: string;
  /** The id without the one that somebody has typed in its place. */
  ownId: string;
  /**
   * True where a typed id stands in for ownId. It is not enough to offer the way back: both ids
   * must also be known and differ.
   */
  hasCustomId: boolean;
}

/** While the device agent has not said anything. */
export const UNKNOWN_STATION: Workstation = { id: '', ip: '', ownId: '', hasCustomId: false };

/**
 * The sizes are twelfths of the width. While the mode is off only the toggle can appear, so it
 * takes all 12; once it is on, every action takes 6 and they pair up, four of them for staff at
 * the master station in a browser.
 */
export function multiStationTab({ settings, rights, isWeb, isMaster }: TabContext): SettingsTab {
  const isOn = settings.locationPosUseMultiStation;
  // This right alone is enough to update the master's IP, also at a station that is not the
  // master, since the others have to find it again when its address changes.
  const mayChange = rights.hasPermissionChangeLocation();
  // Switching the mode and restoring the database ask for all three: staff, the right to change
  // the location, and being at the master station.
  const maySwitch = settings.isStaff && mayChange && isMaster;
  return {
    title: 'Modo Multi-Posto',
    card: {
      title: 'Modo - Multi-Posto',
      subTitle: 'Configure o modo multi-posto para a sua empresa.',
      icon: 'git-network-outline',
    },
    help: [
      'Esta funcionalidade permite a utilização multi-posto da sua empresa. Ao activar esta opção, poderá definir um dos terminais como servidor e todos os outros comunicarão com este.',
    ],
    actions: present([
      mayChange &&
        isOn && {
          id: 'reset-pos-master-station-ip-address',
          title: 'Actualizar IP do Posto Principal',
          color: 'primary',
          size: 6,
        },
      isWeb &&
        isOn &&
        isMaster && {
          id: 'view-history-logs',
          title: 'Ver Histórico de Actividade',
          color: 'primary',
          size: 6,
        },
      maySwitch && {
        id: 'toggle-pos-master-station',
        title: isOn ? 'Desactivar Multi-Posto' : 'Activar Multi-Posto',
        color: isOn ? 'danger' : 'primary',
        size: isOn ? 6 : 12,
      },
      maySwitch && isOn && { id: 'db-pos-init', title: 'Restaurar BD de Dados', color: 'danger', size: 6 },
    ]),
    rows: present([
      heading('Modo Multi-Posto'),
      row('Modo de Funcionamento Multi-Posto', yesNo(isOn)),
      isOn && row('Endereço MAC do Posto Principal', settings.locationPosMasterStationMac || '--'),
      isOn && row('IP do Posto Principal', settings.locationPosMasterStationIp || '--'),
    ]),
  };
}

/**
 * The caller passes 'unreadable' when the locked numbers could not be asked for. The tab then
 * still shows its settings and actions, with a notice as the last row, and leaves out only the
 * unlocking.
 */
export function offlineTab(
  { settings, rights, isMaster }: TabContext,
  hasLockedNumbers: boolean | 'unreadable',
): SettingsTab {
  const isOn = settings.locationPosMultiStationOffline;
  // The comparison with true matters: 'unreadable' is a non-empty string and would count as true
  // by itself, offering to unlock a series about which nothing is known. The result also sets the
  // width of the restore action: 6 beside the unlock button, 12 without it.
  const canUnlock = isMaster && hasLockedNumbers === true && isOn;
  return {
    title: 'Modo Offline',
    card: {
      title: 'Modo - Offline',
      subTitle: 'Configure o modo offline para a sua empresa.',
      icon: 'cloud-offline-outline',
    },
    help: [
      'O modo offline permite ao seu negócio continuar a facturar mesmo que o seu serviço de internet esteja indisponível no momento do fecho de conta.',
    ],
    actions:
      settings.isStaff && rights.hasPermissionChangeLocation()
        ? present([
            {
              id: 'toggle-pos-offline',
              title: isOn ? 'Desactivar Modo Offline' : 'Activar Modo Offline',
              color: isOn ? 'danger' : 'primary',
              size: 6,
            },
            { id: 'send-offline-logs', title: 'Enviar Logs Offline', color: 'primary', size: 6 },
            isMaster && {
              id: 'db-offline-init',
              title: 'Restaurar Dados Offline',
              color: 'danger',
              size: canUnlock ? 6 : 12,
            },
            canUnlock && { id: 'db-offline-unlock', title: 'Desbloquear Série', color: 'danger', size: 6 },
          ])
        : [],
    rows: present([
      heading('Modo Offline'),
      row('Modo Offline Activo', yesNo(isOn)),
      isOn &&
        row(
          'Série Offline',
          settings.locationPosMultiStationOfflineSerieName,
          'pos-multi-station-offline-serie',
        ),
      isOn && row('Intervalo de Sincronização', syncInterval(settings), 'pos-sync-time'),
      hasLockedNumbers === 'unreadable' &&
        unreadable(
          'Não foi possível consultar as vendas offline deste posto',
          'Certifique-se que tem a Aplicação de Periféricos a correr.',
        ),
    ]),
  };
}

/**
 * A bound terminal can be released from any station, also from one that it is not fixed to, while
 * binding needs a free terminal and a known id here. For example, bound to 'BB:02' and opened at
 * 'AA:01', it offers the removal but carries no badge.
 */
export function workstationTab(
  { settings, rights }: TabContext,
  { id, ip, ownId, hasCustomId }: Workstation,
): SettingsTab {
  // Enough to edit the station's address in the rows; the actions ask for staff as well.
  const mayChange = rights.hasPermissionChangeTerminal();
  // Empty while the terminal is free. The badge checks for this before comparing, because a free
  // terminal at an unknown station would otherwise match, empty against empty, and be shown as
  // fixed.
  const boundTo = settings.terminalMacAddress;
  return {
    title: 'Posto de Trabalho',
    card: {
      title: 'Terminal - Posto de Trabalho',
      subTitle: `Configure e fixe o terminal "${settings.terminal}" ao posto de trabalho actual.`,
      icon: 'hardware-chip-outline',
      ...(boundTo && boundTo === id && { badgeTitle: 'Terminal Fixo', badgeColor: 'danger' }),
    },
    help: [
      'Caso associe o terminal ao posto de trabalho actual, apenas poderá entrar no terminal seleccionado caso esteja fisicamente a usar este dispositivo (Computador, Portátil, Tablet, etc...)',
    ],
    actions:
      settings.isStaff && mayChange
        ? sideBySide([
            !!boundTo && {
              id: 'remove-from-mac-address',
              title: 'Remover do Posto de Trabalho',
              color: 'danger',
            },
            !boundTo &&
              !!id && { id: 'add-to-mac-address', title: 'Associar ao Posto de Trabalho', color: 'primary' },
            hasCustomId &&
              !!id &&
              !!ownId &&
              id !== ownId && {
                id: 'restore-custom-mac-address',
                title: 'Repor Id do Posto de Trabalho',
                color: 'danger',
              },
          ])
        : [],
    rows: [
      row(`Endereço do Terminal: ${settings.terminal}`, boundTo || '--'),
      row('Endereço do Posto de Trabalho', id || '--', mayChange && 'set-custom-mac-address'),
      row('IP do Posto de Trabalho', ip || '--'),
    ],
  };
}

/** What the device agent keeps of a company's own look. */
export interface Branding {
  /**
   * Keyed as brand_, the place and the name, for example brand_intro_no_copyright.
   */
  values: Readonly<Record<string, unknown>>;
  /** Their addresses; empty where there is none. */
  pictures: { intro: string; screensaver: string };
}

export function brandingTab(
  { settings }: TabContext,
  branding: Branding | 'loading' | 'unreadable',
): SettingsTab {
  // Shared by both returns, so that the title and card stay the same while the branding is
  // loading, after a failure and once it is there.
  const page = {
    title: 'Branding da Empresa',
    card: {
      title: 'Branding da Empresa',
      subTitle: 'Personalize o POS Tessaro aqui.',
      icon: 'color-palette-outline',
    },
  };
  // Both string states end here, without actions. 'loading' leaves the heading alone; 'unreadable'
  // adds the notice. Below this point the type is narrowed to Branding.
  if (typeof branding === 'string') {
    return {
      ...page,
      rows: present([
        heading('Branding e Logo'),
        branding === 'unreadable' &&
          unreadable(
            'Não foi possível obter as Configurações de Branding',
            'Certifique-se que tem a Aplicação de Periféricos a correr.',
          ),
      ]),
    };
  }
  const { values, pictures } = branding;
  // Draws the same block of rows for either place; the key selects the picture, the values and the
  // ids.
  const screen = (title: string, key: 'intro' | 'screensaver') => {
    const image = pictures[key];
    const hasImage = !!image;
    // Gives an id such as brand-intro-image to staff and false to others, which leaves the row
    // readable but not changeable. The const assertion keeps the exact template type instead of
    // widening it to string.
    const edits = (what: string) => settings.isStaff && (`brand-${key}-${what}` as const);
    // A picture and the logo exclude each other: with a picture there is a preview and a row for
    // its properties, without one the row that hides the logo appears instead. Spreading false
    // adds no fields, so the image fields are simply absent then.
    return present([
      heading(title),
      {
        ...row('Imagem', hasImage ? '' : 'Não Definida', edits('image')),
        ...(hasImage && { image, imageIsSign: true, delete: settings.isStaff }),
      },
      hasImage && row('Definições da Imagem', '', edits('properties')),
      row('Definições de Cores', '', edits('color')),
      !hasImage && row('Ocultar Logotipo', yesNo(values[`brand_${key}_no_copyright`]), edits('no-copyright')),
      row('Ocultar Nome da Empresa', yesNo(values[`brand_${key}_no_company_name`]), edits('no-company-name')),
    ]);
  };
  return {
    ...page,
    actions: [{ id: 'clear-branding', title: 'Repor Valores por Defeito', color: 'danger', size: 12 }],
    rows: [...screen('Ecrã Inicial:', 'intro'), ...screen('Screensaver (Proteção de Ecrã):', 'screensaver')],
  };
}
