/*
 * Decides what can be done with one device from the list of hardware, and how the menu words it.
 * The two predicates compare the id of the device with those this terminal has in its settings,
 * and `hardwareActions` turns the answers into texts and colours.
 */
import { offered } from '../../components/menus/menu.rules';
import type { SelectOption } from '../../components/pickers/select-option';
import { PosDeviceType } from '../../core/enums';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import { isSameId } from '../../core/utils/values.rules';

type Id = number | string;
type HardwareAction = 'edit-hardware' | 'toggle-default-hardware' | 'toggle-stub-printer';

/** The terminal uses the device where nothing else is said, as whichever kind that may be. */
export const isDefaultHardware = (settings: SettingsValues, id: Id): boolean =>
  [
    settings.terminalReceiptPrinterId,
    settings.terminalCashDrawerId,
    settings.terminalCustomerDisplayId,
    settings.terminalWeightScaleId,
    settings.terminalTpaPaymentSystemId,
  ].some((used) => isSameId(used, id));

export const isStubPrinter = (settings: SettingsValues, id: Id): boolean =>
  isSameId(settings.terminalStubPrinterId, id);

/**
 * `name` goes into the texts as it comes, so a caller whose menu shows markup must escape it
 * first.
 */
export function hardwareActions(
  settings: SettingsValues,
  { id, name, type }: { id: Id; name: string; type: PosDeviceType },
): SelectOption<HardwareAction>[] {
  // Decides between offering to set and offering to remove; removal is shown in the danger colour.
  const isDefault = isDefaultHardware(settings, id);
  const isStub = isStubPrinter(settings, id);
  const actions = offered<SelectOption<HardwareAction>>([
    { when: true, value: 'edit-hardware', text: `Editar ${name}`, icon: 'create-outline' },
    {
      when: true,
      value: 'toggle-default-hardware',
      text: isDefault ? `Remover ${name} como Padrão?` : `Definir ${name} como Padrão?`,
      icon: 'print-outline',
      color: isDefault ? 'danger' : null,
    },
    {
      when: type === PosDeviceType.pos_printer && (settings.useLaundryOptions || settings.useTickets),
      value: 'toggle-stub-printer',
      text: isStub ? 'Desactivar Impressora Stub?' : 'Definir como Impressora Stub?',
      icon: 'ticket-outline',
      color: isStub ? 'danger' : null,
    },
  ]);
  // Three actions get size 4 and two get size 6, so a row adds up to 12 either way.
  return actions.map((action) => ({ ...action, size: actions.length === 3 ? 4 : 6 }));
}
