/*
 * Measures what a screenshot would show: whether letters with accents or tails fit their boxes,
 * and whether a row of tabs hints that it goes on. The measuring runs inside the page on computed
 * styles, and the tests compare the resulting numbers or flags.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from './kit.ts';

/** Pixels of accents and tails that the text's own box cuts off. */
const cutOff = (text: Locator) =>
  text.evaluate((element) => {
    const { fontWeight, fontSize, fontFamily, overflowY } = getComputedStyle(element);
    // A box that lets its text overflow cuts nothing off.
    if (overflowY === 'visible') return 0;
    const pen = document.createElement('canvas').getContext('2d')!;
    pen.font = `${fontWeight} ${fontSize} ${fontFamily}`;
    // Distances from the line of the letters up to the highest accent and down to the lowest tail,
    // in the element's own font.
    const { actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = pen.measureText('ÁÕÔ,gç');
    // Something without a height stands on the line of the letters.
    const mark = element.insertAdjacentElement('afterbegin', document.createElement('span'))!;
    mark.setAttribute('style', 'display: inline-block');
    const line = mark.getBoundingClientRect().bottom;
    mark.remove();
    const { top, bottom } = element.getBoundingClientRect();
    return Math.max(0, Math.round(top - (line - above)), Math.round(line + below - bottom));
  });

test('no accent and no comma of a key, a tile or a figure is cut off', async ({ page, openKit, till }) => {
  await openKit('actions');
  await expect(till.key(/Última/).first()).toBeVisible();
  for (const text of ['.is-corner .tk-lines-1', '.tk-name', '.tk-second'])
    expect(await cutOff(page.locator(text).first()), text).toBe(0);

  await openKit('numpad');
  await till.press('Amount');
  expect(await cutOff(page.locator('ion-modal .tk-figure'))).toBe(0);
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('a row of tabs that goes on shows that it does', async ({ page, openKit, till }) => {
    await openKit('numpad');
    await till.press('Sale line');
    const fadesAtItsEnd = () =>
      page
        .getByRole('radiogroup', { name: 'Campos' })
        .evaluate((tabs) => getComputedStyle(tabs).getPropertyValue('--tk-fade-end') !== '0px');
    expect(await fadesAtItsEnd()).toBe(true);
    await page.getByRole('radio', { name: 'Descrição' }).click();
    // Polled, because the row may still be scrolling after the click.
    await expect.poll(fadesAtItsEnd).toBe(false);
  });
});
