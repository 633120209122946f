/*
 * Builds session views from a sample till and compares the keys with their widths, the figures and
 * the texts of the card. The sample is an open till with full rights, and each row of a table
 * changes only what it is about.
 */
import { aTillSession } from '../../testing/a-till-session';
import { buildSessionView } from './till-view.rules';

const all = {
  closeSession: true,
  viewSessionTotals: true,
  viewDayTotals: true,
  closeDay: true,
  addMovements: true,
};
const flags = {
  isOpeningPending: false,
  asksOpeningValue: true,
  isWeb: true,
  // Gives the date back unchanged, so no locale plays into the result.
  longDate: (date: string) => date,
};
const view = (session = {}, rights = {}, change = {}) =>
  buildSessionView(aTillSession(session), { ...all, ...rights }, { ...flags, ...change });

// The widths of a row add up to 12. Without the right to totals both rows lose one key, so the two
// that are left get 12 each instead of 6.
it.each([
  [
    'an open till',
    {},
    {},
    {},
    'print-session 6, close-session 6, print-estimated-session 6, set-default-working-capital 6',
  ],
  ['a closed till', { is_session_open: false }, {}, {}, 'print-session 12'],
  [
    'somebody who may not see totals',
    {},
    { viewSessionTotals: false },
    {},
    'close-session 12, set-default-working-capital 12',
  ],
  ['a phone', {}, {}, { isWeb: false }, 'print-session 6, close-session 6'],
  ['a till that waits for its opening value', {}, {}, { isOpeningPending: true }, 'open-session 12'],
])('offers to %s what can be done there, without gaps', (_who, session, rights, change, actions) => {
  const offered = view(session, rights, change).actions.map(({ id, size }) => `${id} ${size}`);
  expect(offered.join(', ')).toBe(actions);
});

it.each([
  ['without the right to see them', { viewSessionTotals: false }, {}],
  ['before the opening value is known', {}, { isOpeningPending: true }],
])('shows no figure %s', (_when, rights, change) => {
  const { items, readout } = view({}, rights, change);
  expect([items, readout]).toEqual([[], undefined]);
});

// The description is cut at its comma: `Caixa 1` goes, and the part with the date stays.
it('shows names as they were typed, and the date of the description', () => {
  const { card } = view({ session_till: 'Bar <b>1', session_description: 'Caixa 1, Data: 14 de Março' });
  expect([card?.title, card?.subTitle]).toEqual([
    'Consulta de Balcão: Bar &lt;b&gt;1',
    'Baixa | Data: 14 de Março',
  ]);
});
