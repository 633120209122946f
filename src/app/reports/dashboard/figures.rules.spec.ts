/*
 * Pins down how figures are compared within a row and across a section when they are equal,
 * negative or missing.
 */
import { barsOf, currentFigure, type Metric, trend } from './figures.rules';

/**
 * Leaves the key `value` out for undefined, as `reader` does where there is no number.
 */
const metric = (values: (number | undefined)[], change: Partial<Metric> = {}): Metric => ({
  title: '',
  figures: values.map((value) => ({ text: '', label: '', ...(value !== undefined && { value }) })),
  ...change,
});

it.each([
  ['up', [10.01, 10]],
  ['down', [10, 10.01, 0]],
  [null, [10, 10]],
] as const)('marks a trend as %s for %j', (mark, values) => {
  expect(trend(metric([...values], { isCompared: true }))).toBe(mark);
  expect(trend(metric([...values]))).toBeNull();
});

it('draws bars beside the largest of the section, and none for a loss or a bare text', () => {
  // The first two rows share the measure 200, so 50 gives 0.25. The third is measured by its own
  // 4, so 3 gives 0.75.
  expect(
    barsOf([metric([50, 200]), metric([-50, 0, undefined]), metric([3, 4], { standsAlone: true })]),
  ).toEqual([
    [0.25, 1],
    [null, 0, null],
    [0.75, 1],
  ]);
  // With 0 as the largest, nothing is divided, which would give NaN.
  expect(barsOf([metric([0, 0])])).toEqual([[0, 0]]);
});

it.each([
  ['today', [10, 20], 0],
  ['today with a loss', [-10, 20], 0],
  ['what stands beside a bare text', [undefined, 20], 1],
] as const)('has %s stand out', (_, values, at) => expect(currentFigure(metric([...values]))).toBe(at));
