/*
 * Checks that text which is no JSON object, even a cut-off one, gives empty settings.
 */
import { parseDeviceSettings } from './device-settings.rules';

it('takes broken device settings for none', () => {
  for (const text of ['', '{"print_escpos": tru', 'null', '[1]', '7'])
    expect(parseDeviceSettings(text)).toEqual({});
  expect(parseDeviceSettings('{"print_escpos": true}')).toEqual({ print_escpos: true });
});
