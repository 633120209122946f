/*
 * Checks which address a picture reference leads to, in a shop and while developing, and how a
 * picture's size is fitted into a box.
 */
import { fitInto, imagePath } from './images.rules';

describe('the address of a picture', () => {
  const inline = 'data:image/png;base64,AAAA';

  // The last two rows end under the same `/media/`, which is added only where it is missing.
  it.each([
    [undefined, 'assets/icons/no_image.png', 'assets/icons/no_image.png'],
    [inline, inline, inline],
    ['assets/logo.png', 'assets/logo.png', 'assets/logo.png'],
    ['https://cdn.test/a.png', 'https://cdn.test/a.png', 'https://cdn.test/a.png'],
    ['products/12.jpg', 'http://cloud/media/products/12.jpg', 'products/12.jpg'],
    ['/media/a.png', 'http://cloud/media/a.png', '/media/a.png'],
  ])('%s is %s while developing and %s in a shop', (reference, developing, shop) => {
    const baseUrl = 'http://cloud';
    expect(imagePath(reference, { isProduction: false, baseUrl })).toBe(developing);
    expect(imagePath(reference, { isProduction: true, baseUrl })).toBe(shop);
  });
});

// For 3 × 100 the height sets the scale: 3 × 70 / 100 is 2.1, rounded down to 2.
it.each([
  [1000, 500, 70, 35],
  [50, 50, 70, 70],
  [3, 100, 2, 70],
  // 275 × (70 / 275) is a hair under 70 in binary.
  [275, 275, 70, 70],
])('a picture of %i × %i becomes %i × %i in a box of 70', (width, height, newWidth, newHeight) => {
  expect(fitInto({ width, height }, { width: 70, height: 70 })).toEqual({
    width: newWidth,
    height: newHeight,
  });
});
