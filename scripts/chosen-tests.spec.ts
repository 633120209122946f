/*
 * Checks how the words after `npm test --` become steps with their test files, on a small list of
 * its own, so that none of these paths needs to exist.
 */
import { chosenTests } from './chosen-tests.mjs';

const steps = ['rules', 'types', 'components', 'journeys'];
/**
 * The tests pick from here by position: a path put in anywhere but at the end shifts what they
 * expect.
 */
const files = [
  'e2e/lock.spec.ts',
  'src/app/sale/totals.rules.spec.ts',
  'src/app/sale/totals.till.spec.ts',
  'src/app/sale/line.component.spec.ts',
  'src/app/sale-view/grid.rules.spec.ts',
];
const chosen = (...words: string[]) => Object.fromEntries(chosenTests(words, steps, files));

it('runs everything, a step, or the tests of a folder or file', () => {
  expect(chosen()).toEqual({ rules: [], types: [], components: [], journeys: [] });
  expect(chosen('types', 'rules')).toEqual({ types: [], rules: [] });
  // Vitest and the browser run tests with wrong types, too.
  expect(chosen('./src/app/sale/')).toEqual({ types: [], rules: files.slice(1, 3), components: [files[3]] });
  expect(chosen('src/app/sale/totals.rules.ts', 'e2e')).toEqual({
    types: [],
    rules: [files[1]],
    journeys: [files[0]],
  });
  // All of a step holds what a folder adds to it.
  expect(chosen('src/app/sale', 'rules')).toEqual({ types: [], rules: [], components: [files[3]] });
});

it('refuses a word that would test nothing', () => {
  // 'types' is a valid step in each call: one wrong word must refuse the whole selection.
  for (const word of ['journey', 'src/app/sales', 'src/app/sale/sale.rules.ts'])
    expect(() => chosen('types', word)).toThrow(`"${word}"`);
});
