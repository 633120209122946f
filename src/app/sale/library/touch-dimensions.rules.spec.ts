/*
 * Checks the shapes of the touch grids for sample screens and the smallest grid for a number of
 * keys. The expected rows and columns are written out, while the maximum is worked out from them.
 * Sizes are twelfths of a row: 6 columns give 2, and 5 give a blank because 12 can't be divided by
 * 5.
 */
import {
  touchAutoDimensions,
  type TouchDimensions,
  touchDimensions,
  type TouchGrid,
  type TouchScreen,
} from './touch-dimensions.rules';

/**
 * Portrait is worked out here once. Copies that change only the width keep the old value, so the
 * phones on their side set isPortrait themselves.
 */
const window = (width: number, height = 900): TouchScreen => ({
  width,
  height,
  isPortrait: width < height,
  device: null,
});
const phone: TouchScreen = { ...window(390, 844), device: 'phone' };
const tablet: TouchScreen = { ...window(1280, 800), device: 'tablet' };
const upright: TouchScreen = { ...window(800, 1280), device: 'tablet' };

it.each<[TouchGrid, string, TouchScreen, number, number, TouchDimensions['size']]>([
  ['products', 'a large window', window(1280), 6, 6, 2],
  ['products', 'a small window', window(800, 600), 3, 4, 3],
  ['products', 'an upright window', window(800, 1280), 6, 3, 4],
  ['products', 'a phone on its side', { ...phone, width: 844, isPortrait: false }, 3, 4, 3],
  ['products', 'a short phone on its side', { ...phone, width: 640, isPortrait: false }, 3, 3, 4],
  ['products', 'a phone held upright', phone, 4, 3, 4],
  ['products', 'a tablet', tablet, 4, 5, ' '],
  ['products', 'a tablet held upright', upright, 5, 3, 4],
  ['families', 'a large window', window(1280), 1, 5, ' '],
  ['families', 'a small window', window(800), 1, 4, 3],
  ['families', 'a tablet', tablet, 1, 4, 3],
  ['tables', 'a phone held upright', phone, 6, 3, 4],
  ['tables', 'a tablet held upright', upright, 6, 4, 3],
  ['tables', 'a window as narrow as a phone', window(390), 6, 3, 4],
  ['tables', 'a phone on its side', { ...phone, isPortrait: false }, 3, 6, 2],
  ['simple', 'a large window', window(1280), 4, 6, 2],
  ['simple', 'a phone', phone, 3, 3, 4],
])('the %s on %s', (grid, _title, screen, rows, cols, size) => {
  expect(touchDimensions(grid, screen)).toEqual({ rows, cols, size, max: rows * cols });
});

// The first entry that holds the keys wins: 16 still fit into 4 by 4, while 17 move on to the
// entry for 20, which is 4 by 5. The largest holds 36, so 37 give null.
it.each([
  [0, { rows: 0, cols: 0 }],
  [1, { rows: 2, cols: 2 }],
  [5, { rows: 2, cols: 3 }],
  [16, { rows: 4, cols: 4 }],
  [17, { rows: 4, cols: 5 }],
  [36, { rows: 6, cols: 6 }],
  [37, null],
])('%i keys fit into %o', (keys, shape) => {
  expect(touchAutoDimensions(keys)).toEqual(shape);
});
