/*
 * Checks which order number follows a stored text at a given time, reading the text and counting
 * on in one go.
 */
import { nextOrderNumber, readOrderNumber } from './order-number.rules';

/**
 * The day change stored with the last number; a fresh count gets `NEXT` instead. Both lack
 * seconds, so as text "06:00" sorts before "06:00:00" and the count restarts at that very moment.
 */
const BOUNDARY = '2026-12-20 06:00';
const NEXT = '2026-12-21 06:00';

it.each([
  ['starts with 1', null, '2026-12-20 05:59:59', true, NEXT, 1],
  ['goes on until the working day changes', `${BOUNDARY}|41`, '2026-12-20 05:59:59', true, BOUNDARY, 42],
  ['starts anew at that very moment', `${BOUNDARY}|41|7`, '2026-12-20 06:00:00', true, NEXT, 1],
  [
    'goes on for ever where the company wants it so',
    `${BOUNDARY}|41|7`,
    '2027-01-01 00:00:00',
    false,
    BOUNDARY,
    42,
  ],
  ['starts anew after 9999', `${BOUNDARY}|9999`, '2026-12-20 05:00:00', true, BOUNDARY, 1],
  ['takes a text of another kind as none', '41', '2026-12-20 05:00:00', true, NEXT, 1],
])('%s', (_case, text, now, startsAnewDaily, boundary, number) => {
  const next = nextOrderNumber(readOrderNumber(text), { now, nextBoundary: NEXT, startsAnewDaily });
  expect(next).toEqual({ boundary, number });
});
