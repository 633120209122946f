/*
 * Checks what a new device's form starts with, how a stored scale is shown, and which keys a
 * device's menu holds. Each case feeds plain values to the rule functions and compares what they
 * return, so no service or screen is set up.
 */
import { PosDeviceType } from '../../core/enums';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import { hardwareActions } from './hardware-actions.rules';
import { hardwareSections } from './hardware-form.rules';
import { deviceChoicesFor, prefillFor } from './hardware-kinds.rules';

const { pos_printer, customer_display, cash_drawer, weight_scale, tpa } = PosDeviceType;
/**
 * A port as picked from the list: `value` ends up as the address, while `text` can become the
 * description.
 */
const port = { value: 'COM2', text: 'COM 2' };

// Only the printer takes its description from the port; scale, display and terminal get a numbered
// name. With no ports given, the last choice for a display is the one without a port.
it.each([
  ['a printer', pos_printer, port, { description: 'COM 2', port_address: 'COM2' }],
  ['a drawer, entered by hand', cash_drawer, null, { description: '', port_address: '' }],
  ['a scale', weight_scale, port, { description: 'Balança 1', port_address: 'COM2' }],
  [
    'a display of two lines',
    customer_display,
    port,
    { description: 'Display 1', port_address: 'COM2', pos_display_use_digital: false },
  ],
  [
    'a screen for the customer, which has no port',
    customer_display,
    deviceChoicesFor(customer_display, []).at(-1)!,
    { description: 'Display Digital 1', port_address: '', pos_display_use_digital: true },
  ],
  ['a card terminal', tpa, deviceChoicesFor(tpa, [])[0]!, { description: 'TPA Ingenico 1' }],
] as const)('begins the form of %s', (_what, type, chosen, values) => {
  expect(prefillFor(type, chosen, 'ingenico')).toEqual(values);
});

it.each([
  [{}, 'none'],
  [{ parity: 'even' }, 'even'],
])('shows the parity of a scale with %j as %s', (record, shown) => {
  // The sections are flattened because only the field matters here, not where it stands.
  const fields = hardwareSections(weight_scale, record).flatMap((section) => section.fields);
  expect(fields.find(({ id }) => id === 'parity')?.value).toBe(shown);
});

describe('the menu of a device', () => {
  const settings = { terminalCashDrawerId: 5, terminalStubPrinterId: 7 } as SettingsValues;
  // `change` is laid over the shared settings, and size and text are joined so that one string
  // checks both.
  const menu = (id: number, change = {}, type = pos_printer) =>
    hardwareActions({ ...settings, ...change }, { id, name: 'Impressora', type }).map(
      ({ text, size }) => `${size} ${text}`,
    );

  it('knows the default device, whatever kind it was opened for', () => {
    // Device 5 is a printer here, yet it counts as default through the cash drawer's setting.
    expect(menu(5)).toEqual(['6 Editar Impressora', '6 Remover Impressora como Padrão?']);
    expect(menu(6)).toEqual(['6 Editar Impressora', '6 Definir Impressora como Padrão?']);
  });

  it('offers stubs where there are any, for printers alone', () => {
    // Index 2 is the entry after the two that are there in any case. Device 7 is the stub printer
    // already, so its key switches that off.
    expect(menu(6, { useTickets: true })[2]).toBe('4 Definir como Impressora Stub?');
    expect(menu(7, { useLaundryOptions: true })[2]).toBe('4 Desactivar Impressora Stub?');
    expect(menu(6, { useTickets: true }, weight_scale)).toHaveLength(2);
  });
});
