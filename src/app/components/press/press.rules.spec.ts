/*
 * Runs `stillPresses` through a table of finger movements, each row naming just the facts that
 * differ from a finger at rest on its key.
 */
import { stillPresses } from './press.rules';

const slide = { distance: 0, hasScrolled: false, isInList: false, isOnKey: true };

// 6 is within `TREMBLE`, so scrolling is forgiven; 16 is within `SLIDE`, 60 beyond both.
it.each([
  ['a tremble, while the list around it is brought to another row', { distance: 6, hasScrolled: true }, true],
  ['a quick finger that ends on the key beside it', { distance: 16, isOnKey: false }, true],
  ['a slow scroll', { distance: 16, hasScrolled: true, isInList: true }, false],
  ['a flick at the end of a list', { distance: 60, isInList: true }, false],
  ['a slide across a large tile that scrolls nowhere', { distance: 60 }, true],
  ['a finger that leaves the key to take nothing', { distance: 60, isOnKey: false }, false],
])('%s: %o presses: %s', (_what, change, presses) => {
  expect(stillPresses({ ...slide, ...change })).toBe(presses);
});
