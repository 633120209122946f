// What a touch on a product costs until its line and the total are painted.
import type { Browser, Locator, Page } from '@playwright/test';
import { BARE_SALE } from './bare-sale.ts';
import { enterSale, newPage, openTill, type Shop } from './open-till.ts';

/** Products touched one after the other, each more than once: the first touch makes a line, the next ones change it. */
const TOUCHED = 5;
const TOUCHES_EACH = 4;

/** A till in the middle of a sale of so many lines. */
export async function openSale(browser: Browser, shop: Shop, lines: number): Promise<Page> {
  const page = await openTill(browser, shop);
  await page.locator('.tk-tile').first().click();
  await page.locator('component-sale-detail-pos').waitFor();
  await page.evaluate((lines) => {
    const key = Object.keys(localStorage).find((key) => key.includes('__pos_sale__'))!;
    const sale = JSON.parse(localStorage[key]!);
    const [line] = sale.details;
    sale.details = Array.from({ length: lines }, (_, at) => ({
      ...line,
      code: `LINHA-${at}`,
      short_description: `Linha ${at}`,
      hash: `${line.hash}-${at}`,
    }));
    localStorage[key] = JSON.stringify(sale);
  }, lines);
  await enterSale(page, shop.url);
  await page
    .locator('component-sale-detail-pos')
    .nth(lines - 1)
    .waitFor();
  return countLongTasks(page);
}

/** The same in a bare page, with the looks and the products of that till. */
export async function openBareSale(
  browser: Browser,
  { url }: Shop,
  lines: number,
  till: Page,
): Promise<Page> {
  const tiles = await till
    .locator('.tk-tile')
    .evaluateAll((tiles) => tiles.map((tile) => tile.outerHTML).join(''));
  const page = await newPage(browser);
  await page.goto(`${url}/login`);
  const styles = await page.locator('link[rel=stylesheet]').first().getAttribute('href');
  await page.route('**/bare', (route) =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: BARE_SALE(lines, styles!, tiles) }),
  );
  await page.goto(`${url}/bare`);
  return page;
}

/** Milliseconds of processor time that the page's main thread takes for one touch, painting included. */
export async function costOfTouch(page: Page, touched?: Locator[]): Promise<number> {
  await page.bringToFront();
  const keys = touched ?? (await page.locator('.tk-tile').all()).slice(0, TOUCHED);
  const places = await Promise.all(keys.map((key) => key.boundingBox()));
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const busy = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    // Not the duration of its tasks, in which other programs may have had the processor.
    return metrics.find(({ name }) => name === 'ThreadTime')!.value * 1000;
  };
  const touches = places.length * TOUCHES_EACH;
  const before = await busy();
  for (let touch = 0; touch < touches; touch++) {
    const { x, y, width, height } = places[touch % places.length]!;
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    // Not in step with the frames, and slowly enough for all that a touch sets off.
    await page.waitForTimeout(60 + Math.random() * 30);
  }
  const cost = (await busy()) - before;
  await devtools.detach();
  return cost / touches;
}

async function countLongTasks(page: Page): Promise<Page> {
  await page.evaluate(() => {
    const counter = { longTasks: 0 };
    Object.assign(globalThis, counter);
    new PerformanceObserver((list) => {
      counter.longTasks += list.getEntries().length;
      Object.assign(globalThis, counter);
    }).observe({ type: 'longtask' });
  });
  return page;
}

/** Tasks that kept the page from answering for more than 50 ms, since the sale was opened. */
export const longTasksOf = (page: Page): Promise<number> => page.evaluate<number>('longTasks');
