// From a key in a list's search field until the other rows are painted.
import type { Browser, Page } from '@playwright/test';
import { BARE_LIST } from './bare-list.ts';
import { newPage } from './open-till.ts';
import { within } from './within.ts';

const ROW = '[data-row], component-list-items-modal .tk-row';
const SEARCH = 'input[type=search], component-list-search input';

/** The till's list of so many rows, and the same in a bare page. */
export async function openLists(browser: Browser, showcase: string, rows: number): Promise<Page[]> {
  const [till, bare] = [await newPage(browser), await newPage(browser)];
  await till.goto(`${showcase}/showcase?only=list-5000&rows=${rows}`);
  await bare.setContent(BARE_LIST(rows));
  await till.locator(ROW).first().waitFor();
  await till.waitForTimeout(500);
  for (const page of [till, bare]) await page.addScriptTag({ path: 'bench/change-timer.js' });
  return [till, bare];
}

export async function timeOfKey(page: Page): Promise<number> {
  await page.bringToFront();
  await page.locator(SEARCH).focus();
  await page.evaluate(`timeNext('keydown', ${JSON.stringify(ROW)})`);
  await page.keyboard.press('9');
  const time = await within('other rows after a key', page.evaluate<number>('changeTime'));
  await page.keyboard.press('Backspace');
  await page.waitForTimeout(400 + Math.random() * 30);
  return time;
}
