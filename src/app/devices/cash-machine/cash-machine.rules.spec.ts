/*
 * Checks the pure rules of the cash machine: how many cents count as moved, what a failure text
 * says, and how a recycler's row reads. Reports go through `readReport` first, so numbers, texts,
 * nulls and missing fields are covered along the way.
 */
import { aliceStatusRows, needsCare } from './alice-status.rules';
import type { AliceReport } from './alice.model';
import { failureOf, movedCents, readReport } from './cash-operation.rules';

/**
 * The sum asked for is fixed at 500 cents, which the expected numbers below refer to.
 */
const moved = (report: AliceReport, isPayBack: boolean) => movedCents(readReport(report), 500, isPayBack);

it.each<[number, string, AliceReport]>([
  [500, 'is done, with change', { operation_id: 7, state: 4, amount: 500, total_in: 1000, total_out: 500 }],
  [
    500,
    'is done, in texts',
    { operation_id: '7', state: '4', amount: '500', total_in: '500', total_out: '' },
  ],
  [500, 'is done, without a word more', { state: 4 }],
  [0, 'is cancelled, and gives the money back later', { state: 5, total_in: 200, total_out: 0 }],
  [0, 'has failed, and gives the money back later', { state: 6, total_in: 1000, total_out: null }],
])('takes %i of 500 cents with a payment that %s', (cents, _how, report) => {
  expect(moved(report, false)).toBe(cents);
});

// Unlike a sale, a payout that fails counts what was already given: 300 of 500 stays moved.
it.each<[number, string, AliceReport]>([
  [500, 'is done', { state: 4 }],
  [300, 'fails half-way', { state: 6, total_out: '300' }],
  [0, 'is refused', { state: 6, total_out: null }],
])('gives back %i of 500 cents when that %s', (cents, _how, report) => {
  expect(moved(report, true)).toBe(cents);
});

it('advises a restart only where that helps', () => {
  const why = (report: AliceReport) => failureOf(readReport({ state: 6, ...report }));
  expect(why({ fail_reason: 3 })).not.toContain('reiniciar');
  // Reason 6 is the one that adds the machine's own error text, so the tag in it also shows that
  // this text is escaped.
  const jam = { fail_reason: 6, fail_error: '<b>MOTOR' };
  expect(why(jam)).toContain('Erro: 6 (&lt;b&gt;MOTOR) - É recomendável reiniciar');
});

/**
 * Healthy as it stands: 50 is above the minimum of 10 and half of the maximum. Each case below
 * overrides just the fields it tests.
 */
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
  ['OFF!', false, { status: '3', maint_status: null }],
])('says "%s" of a recycler; somebody has to see to it: %s', (value, care, change) => {
  const status = { busy: true, hardware_state: null, denominations: [{ ...recycler, ...change }] };
  // The recyclers come last in the list, after the general rows and their header.
  expect(aliceStatusRows(status).at(-1)).toMatchObject({ title: 'Moedas 3 EUR', value });
  expect(needsCare(status)).toBe(care);
});
