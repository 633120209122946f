/*
 * Tells whether a company's tills use a given device, and builds the settings that add or remove
 * it. The first three devices are read from flags in the company's config, the two printers from a
 * terminal's settings. Nothing is changed here: `equipmentScene` returns partial settings for its
 * caller to apply.
 */
import { PosDeviceType } from '../src/app/core/enums/devices.ts';
import type { Company } from './cloud/company.ts';
import type { Scene } from './control.ts';
import type { TerminalSettings } from './data/settings.ts';
import { LOW_ENERGY_DOOR } from './mobile/bluetooth-printer.ts';
import { MobileDevices } from './mobile/mobile-devices.ts';

export const EQUIPMENT = [
  'card-terminal',
  'cash-machine',
  'payment-network',
  // For phones and tablets: one without pairing, and one that they are paired with.
  'low-energy-printer',
  'paired-printer',
] as const;
export type Equipment = (typeof EQUIPMENT)[number];

/** Whether the tills of a company use a device. */
export function isEquipped({ config, terminals }: Company, device: Equipment): boolean {
  switch (device) {
    case 'card-terminal':
      return config.use_tpa_payment_system;
    case 'cash-machine':
      return config.use_alice_payment_system;
    case 'payment-network':
      return config.use_sibs_payment_system;
    case 'low-energy-printer':
    case 'paired-printer': {
      // The first terminal speaks for the whole company, so there must be at least one.
      const { mobile_printer_address } = terminals[0]!.settings;
      // Both printers share this one address field, so the stored address decides which of the two
      // is in use; an empty one means neither.
      return (
        !!mobile_printer_address && mobile_printer_address === mobilePrinter(device).mobile_printer_address
      );
    }
  }
}

/** The settings with which the tills of a company use a device, or do without it. */
export function equipmentScene(company: Company, device: Equipment, isThere: boolean): Scene {
  const { tables, config } = company;
  // The last row of a type wins. A company without such a row can still have the device removed,
  // but adding it throws.
  const idOf = (type: PosDeviceType) =>
    isThere ? tables.hardware.findLast((row) => row.pos_device_type === type)!.id : null;
  switch (device) {
    case 'card-terminal':
      return {
        config: { use_tpa_payment_system: isThere },
        terminal: { use_tpa_payment_system: isThere, tpa_payment_system: idOf(PosDeviceType.tpa) },
      };
    case 'cash-machine': {
      const method = tables.payment_methods.find(({ fintech_code }) => fintech_code === 'alice')!.id;
      // Taking the method out first keeps it from being listed twice: with method 7, [7, 1]
      // becomes [1, 7] when added and [1] when removed.
      const others = config.pos_payment_methods.filter((id) => id !== method);
      return {
        config: {
          use_alice_payment_system: isThere,
          pos_payment_methods: isThere ? [...others, method] : others,
        },
        terminal: { use_cash_drawer: isThere, cash_drawer: idOf(PosDeviceType.cash_drawer) },
      };
    }
    case 'payment-network':
      return {
        config: { use_sibs_payment_system: isThere },
        terminal: { use_sibs_payments: isThere },
      };
    case 'low-energy-printer':
    case 'paired-printer':
      return { terminal: isThere ? mobilePrinter(device) : NO_MOBILE_PRINTER };
  }
}

const NO_MOBILE_PRINTER: Partial<TerminalSettings> = { mobile_printer_name: '', mobile_printer_address: '' };

function mobilePrinter(device: 'low-energy-printer' | 'paired-printer'): Partial<TerminalSettings> {
  const kind = device === 'paired-printer' ? 'serial' : 'low-energy';
  // Read from a fresh set of devices, just for id and name. Two printers are low-energy; the
  // first, "Talões BLE", is taken.
  const { id, name } = new MobileDevices().printers.find((printer) => printer.kind === kind)!;
  return {
    mobile_printer_name: name,
    mobile_printer_address: id,
    mobile_printer_use_ble: kind === 'low-energy',
    mobile_printer_ble_service: LOW_ENERGY_DOOR.service,
    mobile_printer_ble_feature: LOW_ENERGY_DOOR.characteristic,
  };
}
