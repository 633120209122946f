/*
 * Checks which rows are drawn, and how much space stands in for the others, at several scroll
 * positions.
 */
import { rowWindow } from './list-window.rules';

/**
 * 408 pixels in all. From 110 to 200, rows 2 and 3 are drawn: 104 pixels before them, 136 after.
 */
const heights = [36, 68, 68, 100, 68, 68];

it.each([
  ['the top', -500, 120, { start: 0, end: 3, before: 0, after: 236 }],
  ['the middle', 110, 200, { start: 2, end: 4, before: 104, after: 136 }],
  ['the end', 350, 450, { start: 4, end: 6, before: 272, after: 0 }],
  ['a place that the list no longer reaches', 9000, 9100, { start: 4, end: 6, before: 272, after: 0 }],
])('draws the rows in view at %s', (_place, top, bottom, expected) => {
  expect(rowWindow(heights, top, bottom)).toEqual(expected);
});

it('draws a list shorter than its place whole', () => {
  expect(rowWindow([68, 68], -500, 1500)).toEqual({ start: 0, end: 2, before: 0, after: 0 });
});
