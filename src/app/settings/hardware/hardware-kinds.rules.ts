import { PosDeviceType } from '../../core/enums';
import type { QueryValues } from '../../core/http/query.rules';
import { capitalized } from '../../core/utils/texts.rules';

/** What the screens call a kind of device. */
interface HardwareKind {
  label: string;
  plural: string;
  /** Above the form of a new one. */
  newOne: string;
  /** Above the devices to choose from. */
  choose: string;
  settingsTab: string;
}

export const HARDWARE_KINDS = {
  [PosDeviceType.pos_printer]: {
    label: 'Impressora',
    plural: 'Impressoras',
    newOne: 'Nova Impressora',
    choose: 'Seleccione uma Impressora:',
    settingsTab: 'Configurações da Impressora',
  },
  [PosDeviceType.customer_display]: {
    label: 'Display de Cliente',
    plural: 'Displays de Cliente',
    newOne: 'Novo Display de Cliente',
    choose: 'Seleccione um Display de Cliente:',
    settingsTab: 'Configurações do Display de Cliente',
  },
  [PosDeviceType.cash_drawer]: {
    label: 'Gaveta de Dinheiro',
    plural: 'Gavetas de Dinheiro',
    newOne: 'Nova Gaveta de Dinheiro',
    choose: 'Seleccione uma Gaveta de Dinheiro:',
    settingsTab: 'Configurações da Gaveta de Dinheiro',
  },
  [PosDeviceType.weight_scale]: {
    label: 'Balança',
    plural: 'Balanças',
    newOne: 'Nova Balança',
    choose: 'Seleccione uma Balança:',
    settingsTab: 'Configurações da Balança',
  },
  [PosDeviceType.tpa]: {
    label: 'Terminal de Pagamento Automático',
    plural: 'Terminais de Pagamento Automático',
    newOne: 'Novo Terminal de Pagamento Automático',
    choose: 'Seleccione um Terminal de Pagamento Automático:',
    settingsTab: 'Configurações do TPA',
  },
} satisfies Partial<Record<PosDeviceType, HardwareKind>>;

/** The devices that a company keeps records of. */
export type HardwareType = keyof typeof HARDWARE_KINDS;

export interface DeviceChoice {
  value: string;
  text: string;
}

const DIGITAL_DISPLAY: DeviceChoice = { value: 'use-digital-display', text: 'Usar Display Digital' };
const CARD_TERMINAL: DeviceChoice = { value: 'add-tpa', text: 'Criar Configurações de TPA' };

/** The devices that the agent has found, and the ways to one that it can't find. */
export function deviceChoicesFor(type: HardwareType, found: readonly DeviceChoice[]): DeviceChoice[] {
  if (type === PosDeviceType.customer_display) return [...found, DIGITAL_DISPLAY];
  return type === PosDeviceType.tpa ? [CARD_TERMINAL] : [...found];
}

/** What the form of a new device starts with; `chosen` is null where it is entered by hand. */
export function prefillFor(
  type: HardwareType,
  chosen: DeviceChoice | null,
  cardTerminalProvider: string,
): QueryValues {
  const device = { description: chosen?.text ?? '', port_address: chosen?.value ?? '' };
  switch (type) {
    case PosDeviceType.customer_display:
      return chosen?.value === DIGITAL_DISPLAY.value
        ? { pos_display_use_digital: true, description: 'Display Digital 1', port_address: '' }
        : { ...device, pos_display_use_digital: false, description: 'Display 1' };
    case PosDeviceType.weight_scale:
      return { ...device, description: 'Balança 1' };
    case PosDeviceType.tpa:
      return { description: `TPA ${capitalized(cardTerminalProvider)} 1` };
    default:
      return device;
  }
}
