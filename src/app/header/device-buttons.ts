import type { SettingsValues } from '../core/session/settings-table.rules';
import { delay } from '../core/utils';
import type { AliceTest } from '../devices/cash-machine/alice.service';
import type { DeviceTools } from './device-tools.service';

/** On, off, or on although somebody has to see to it. */
export type DeviceState = boolean | 'alert';

export interface DeviceButton {
  id: string;
  /** What a screen reader says, and the start of what the operator reads. */
  name: string;
  icon: string;
  visible: (settings: SettingsValues, isWeb: boolean) => boolean;
  /** Whether the device answers; asked quietly, without a trace on paper or screen. */
  check: (tools: DeviceTools) => Promise<DeviceState>;
  /** After a tap, a test that the operator sees; false or a rejection when the device does not do its work. */
  test: (tools: DeviceTools) => Promise<DeviceState>;
  success: { title: string; message: string };
  /** What was tried in vain, and what the operator can do about it; absent where the test tells him itself. */
  failure?: { action: string; help: string };
}

/** The operator reads first that the terminal has answered at all. */
const STATUS_SHOWN_FOR = 2000;
const CABLES =
  'Por favor verifique se está ligada, confirme os cabos e se a aplicação "Tessaro - Periféricos" se encontra aberta.';

const cashMachineState = ({ code, alert }: AliceTest): DeviceState =>
  Boolean(code) && (alert ? 'alert' : true);

export const DEVICE_BUTTONS: readonly DeviceButton[] = [
  {
    id: 'mobile-printer',
    name: 'Impressora Bluetooth',
    icon: 'print-outline',
    visible: (settings, isWeb) => !isWeb && settings.terminalPosTerminalHasMobilePrinter,
    check: ({ settings }) => Promise.resolve(settings.terminalPosTerminalHasMobilePrinter),
    test: ({ bluetooth }) => bluetooth.printTestBluetooth().then(() => true),
    success: {
      title: 'Ligação a Impressora Bluetooth: ON',
      message: 'Ligação e Teste de Impressora Bluetooth efectuada com sucesso!',
    },
    failure: {
      action: 'Testar Impressora Bluetooth.',
      help: 'Por favor verifique se está ligada e ao alcance deste dispositivo.',
    },
  },
  {
    id: 'receipt-printer',
    name: 'Impressora de Talões',
    icon: 'print-outline',
    visible: (settings, isWeb) => isWeb && settings.terminalHasReceiptPrinter,
    check: ({ devices }) => devices.openPrinter(),
    test: async ({ devices }) => (await devices.openPrinter()) && devices.testPrinter(),
    success: {
      title: 'Ligação a Impressora de Talões: ON',
      message: 'Ligação e Teste de Impressora de Talões efectuada com sucesso!',
    },
    failure: { action: 'Testar Impressora de Talões.', help: CABLES },
  },
  {
    id: 'customer-display',
    name: 'Display de Cliente',
    icon: 'desktop-outline',
    visible: (settings, isWeb) => isWeb && settings.terminalHasCustomerDisplay,
    check: async ({ devices, settings }) =>
      settings.terminalCustomerDisplayIsDigital
        ? (await devices.displayDigitalIsOpen()) || devices.displayDigitalOpen()
        : devices.openDisplay(),
    test: async ({ devices, settings }) =>
      settings.terminalCustomerDisplayIsDigital
        ? (await devices.displayDigitalOpen()) && devices.displayDigitalIsOpen()
        : (await devices.openDisplay()) && devices.testDisplay(),
    success: {
      title: 'Ligação a Display de Cliente: ON',
      message: 'Ligação e Teste de Display de Cliente efectuados com sucesso!',
    },
    failure: { action: 'Testar Display de Cliente.', help: CABLES.replace('ligada', 'ligado') },
  },
  {
    id: 'card-terminal',
    name: 'TPA',
    icon: 'card-outline',
    visible: (settings, isWeb) =>
      isWeb && settings.useTpaPaymentSystem && settings.terminalHasTpaPaymentSystem,
    // Asked for its state, it would show it on its own screen, perhaps before a customer.
    check: ({ ingenico }) => Promise.resolve(ingenico.statusIsOpen()),
    test: async ({ ingenico }) => {
      const status = await ingenico.readStatus();
      await delay(STATUS_SHOWN_FOR);
      ingenico.ingenicoOpenStatusModal(status);
      return ingenico.statusIsOpen();
    },
    success: { title: 'Ligação ao TPA: ON', message: 'Ligação e Teste de TPA efectuados com sucesso!' },
  },
  {
    id: 'cash-machine',
    name: 'Gaveta ALICE',
    icon: 'cash-outline',
    visible: (settings, isWeb) => isWeb && settings.useAlicePaymentSystem,
    check: async ({ alice }) => cashMachineState(await alice.aliceTestConnection({ quiet: true })),
    test: async ({ alice }) =>
      cashMachineState(await alice.aliceTestConnection({ quiet: true, showStatus: true })),
    success: {
      title: 'Ligação a Gaveta ALICE: ON',
      message: 'Ligação e Teste de Gaveta ALICE efectuados com sucesso!',
    },
    failure: {
      action: 'Testar Ligação à Gaveta',
      help: 'Por favor verifique se a gaveta está ligada e pronta.',
    },
  },
  {
    id: 'weight-scale',
    name: 'Balança',
    icon: 'scale-outline',
    visible: (settings, isWeb) => isWeb && settings.terminalHasWeightScale,
    check: ({ devices }) => devices.openWeightScale(),
    test: async ({ devices }) => {
      if (!(await devices.openWeightScale())) return false;
      await devices.weightScale();
      return true;
    },
    success: {
      title: 'Ligação a Balança: ON',
      message: 'Ligação e Teste de Balança efectuados com sucesso!',
    },
    failure: { action: 'Ler Peso da Balança.', help: CABLES },
  },
];
