import { PosDeviceType } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { Hardware } from '../../core/records/hardware.model';
import { isSameId } from '../../core/utils/values.rules';
import { HARDWARE_KINDS } from '../hardware/hardware-kinds.rules';
import { type Records, recordRows } from './record-rows.rules';
import { heading, type SettingsTab, sideBySide, type TabContext } from './settings-tab.rules';

/** What the list of a kind of device says, and which of them this terminal uses. */
interface DeviceKind {
  one: string;
  /** As in "Novo Display" and "Nova Balança". */
  ending: 'o' | 'a';
  address: string;
  icon: string;
  used: (settings: TabContext['settings']) => { isUsed: boolean; id: number; name: string };
}

const DEVICES = {
  [PosDeviceType.pos_printer]: {
    one: 'Impressora',
    ending: 'a',
    address: 'Endereço',
    icon: 'print-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasReceiptPrinter,
      id: settings.terminalReceiptPrinterId,
      name: settings.terminalReceiptPrinter,
    }),
  },
  [PosDeviceType.customer_display]: {
    one: 'Display',
    ending: 'o',
    address: 'Endereço',
    icon: 'tv-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasCustomerDisplay,
      id: settings.terminalCustomerDisplayId,
      name: settings.terminalCustomerDisplay,
    }),
  },
  [PosDeviceType.weight_scale]: {
    one: 'Balança',
    ending: 'a',
    address: 'Endereço',
    icon: 'scale-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasWeightScale,
      id: settings.terminalWeightScaleId,
      name: settings.terminalWeightScale,
    }),
  },
  [PosDeviceType.tpa]: {
    one: 'Terminal de Pagamento Automático',
    ending: 'o',
    address: 'ID',
    icon: 'card-outline',
    used: (settings) => ({
      isUsed: settings.terminalHasTpaPaymentSystem,
      id: settings.terminalTpaPaymentSystemId,
      name: settings.terminalTpaPaymentSystem,
    }),
  },
} satisfies Partial<Record<PosDeviceType, DeviceKind>>;

export type ListedDevice = keyof typeof DEVICES;

export function hardwareTab(
  { settings, rights }: TabContext,
  type: ListedDevice,
  devices: Records<Hardware>,
): SettingsTab {
  const { plural: many } = HARDWARE_KINDS[type];
  const { one, ending, address, icon, used }: DeviceKind = DEVICES[type];
  const { isUsed, id: usedId, name } = used(settings);
  const mayChange = rights.hasPermissionChangeConfigPosHardware();
  const mayDelete = rights.hasPermissionDeleteConfigPosHardware();
  const isPrinter = type === PosDeviceType.pos_printer;
  return {
    title: many,
    card: {
      title: `Lista de ${many}`,
      subTitle: `Crie, edite e indique qual a ${one} que pretende utilizar no terminal.`,
      icon,
      badgeTitle: isUsed ? `${one} Activa: ${name}` : `Sem ${one}`,
      badgeColor: isUsed ? 'primary' : 'danger',
    },
    actions: mayChange
      ? sideBySide([
          rights.hasPermissionNewConfigPosHardware() && {
            id: 'new-hardware',
            title: `Nov${ending} ${one}`,
            color: 'success',
          },
          isUsed && { id: 'test-hardware', title: `Testar ${one}`, color: 'primary' },
        ])
      : [],
    rows: [
      heading(`Lista de ${many}:`),
      ...recordRows(
        devices,
        `Não foi possível carregar a Lista de ${many}`,
        (device) => {
          const isActive = isUsed && isSameId(usedId, device.id);
          const isStub =
            isPrinter &&
            settings.terminalHasStubPrinter &&
            isSameId(settings.terminalStubPrinterId, device.id);
          return {
            title: escapeHtml(device.description),
            subTitle: device.port_address ? `${address}: ${escapeHtml(device.port_address)}` : '',
            badge: [isActive && `Activ${ending}`, isStub && 'Stub'].filter(Boolean).join(' / '),
            badgeColor: isStub ? 'warning' : 'primary',
            delete: mayDelete,
          };
        },
        mayChange,
      ),
    ],
  };
}
