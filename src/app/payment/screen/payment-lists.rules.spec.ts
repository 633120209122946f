/*
 * Checks that a till whose company offers no payment methods shows one row without an id that
 * points to the settings, followed by the split row only where splitting is possible.
 */
import { aSale } from '../../../testing/a-sale';
import { settingsOf } from '../../../testing/settings-of';
import { methodItems } from './payment-lists.rules';

it.each([true, false])(
  'says where to find the ways to pay when the company has none (tables: %s)',
  (canSplit) => {
    const [first, ...others] = methodItems(aSale(), settingsOf({}), canSplit);
    expect(first).toMatchObject({ subTitle: expect.stringContaining('Métodos de Pagamento em POS') });
    expect(first?.id).toBeUndefined();
    expect(others).toHaveLength(canSplit ? 1 : 0);
  },
);
