/*
 * Checks where arrow keys lead in a row of four whose second key is disabled, including around
 * both ends.
 */
import { keyBeside, segmentKeys } from './segment.rules';

const keys = segmentKeys(['Hoje', { value: 'Ontem', disabled: true }, 'Semana', 'Mês']);

it.each([
  ['ArrowLeft', 3, 2],
  ['ArrowRight', 2, 3],
  ['ArrowLeft', 2, 0],
  ['ArrowRight', 3, 0],
  ['ArrowUp', 0, 3],
  ['Tab', 0, null],
])('%s leads from key %d to key %d', (arrow, from, to) => {
  expect(keyBeside(keys, from, arrow)).toBe(to);
});
