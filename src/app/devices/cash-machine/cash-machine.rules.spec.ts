import { aliceStatusRows, needsCare } from './alice-status.rules';
import { failureOf, movedCents } from './cash-operation.rules';

it.each<[string, number, boolean, object]>([
  ['a payment with change', 500, false, { state: 4, total_in: 1000, total_out: 500 }],
  ['a payment that ends short', 300, false, { state: 4, total_in: 300, total_out: 0 }],
  ['a pay-back', 500, true, { state: 4, total_in: 0, total_out: 500 }],
  ['an end without figures', 500, false, { state: 4 }],
  ['a cancelled payment', 0, false, { state: 5, total_in: 200, total_out: 200 }],
  ['a cancelled payment that keeps a coin', 50, false, { state: 5, total_in: 200, total_out: 150 }],
  ['a jam that keeps a coin', 200, false, { state: 6, total_in: 200, total_out: 0 }],
  ['a jam after half the pay-back', 300, true, { state: 6, total_out: 300 }],
])('%s of 500 cents has moved %i', (_, cents, isPayBack, operation) => {
  expect(movedCents({ operation_id: 1, state: 0, ...operation }, 500, isPayBack)).toBe(cents);
});

it('advises a restart only where that helps', () => {
  expect(failureOf({ operation_id: 1, state: 6, fail_reason: 3 })).not.toContain('reiniciar');
  const jam = { operation_id: 1, state: 6, fail_reason: 6, fail_error: '<b>MOTOR' };
  expect(failureOf(jam)).toContain('Erro: 6 (&lt;b&gt;MOTOR) - É recomendável reiniciar');
});

const recycler = {
  denomination: 250,
  recycler: true,
  recycler_count: 50,
  recycler_min_lvl: 10,
  recycler_max: 100,
};
it.each<[string, boolean, object]>([
  ['OK!', false, {}],
  ['Nível Baixo', true, { recycler_count: 10 }],
  ['Nível &gt; 85%', true, { recycler_count: 85 }],
  ['OFF!', false, { status: 2, recycler_count: 0 }],
])('says "%s" of a recycler; somebody has to see to it: %s', (value, care, change) => {
  const status = { busy: true, denominations: [{ ...recycler, ...change }] };
  expect(aliceStatusRows(status).at(-1)).toMatchObject({ title: 'Moedas 3 EUR', value });
  expect(needsCare(status)).toBe(care);
});
