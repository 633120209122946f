import type { ZonePrinter } from '../app/core/records/restaurant.model';
import type { KitchenSettings } from '../app/sale/kitchen/kitchen-settings.model';
import { saleSettings } from './sale-settings';

/** A bar with a printer and a kitchen with a display; `printers` changes them or adds others. */
export function kitchenSettings(
  change: Partial<KitchenSettings> = {},
  printers: Record<string, ZonePrinter> = {},
): KitchenSettings {
  const all: Record<string, ZonePrinter> = { bar: {}, kitchen: { use_kds: true }, ...printers };
  return {
    ...saleSettings(),
    posUseMenus: true,
    posUseOrdersKds: true,
    restOrderPrinterTypes: [
      { id: 1, code: 'bar', description: 'Bar' },
      { id: 2, code: 'kitchen', description: 'Cozinha' },
    ],
    getRestPrinter: (_zone, section) => all[section ?? ''] ?? null,
    activeSalesmanId: 0,
    activeSalesman: '',
    ...change,
  };
}
