// From "Pagar Dinheiro" until the finished sale with its change is painted.
import type { Browser, Page } from '@playwright/test';
import { openTill, type Shop } from './open-till.ts';
import { within } from './within.ts';

export async function openCashDesk(browser: Browser, shop: Shop): Promise<Page> {
  const page = await openTill(browser, shop);
  await page.addScriptTag({ path: 'bench/change-timer.js' });
  // The first one fetches the screen.
  await timeBeyondReply(page);
  return page;
}

/** Milliseconds that the operator waits longer than the cloud service takes to answer. */
export async function timeBeyondReply(page: Page): Promise<number> {
  await page.locator('.tk-tile').first().click();
  await page.locator('component-sale-detail-pos').waitFor();
  // The browser notes only so many requests.
  await page.evaluate(
    `performance.clearResourceTimings(), timeNext('click', 'component-sale-finished .is-main')`,
  );
  await page.getByRole('button', { name: 'Pagar Dinheiro' }).click();
  const all = await within('a finished sale', page.evaluate<number>('changeTime'));
  const reply = await page.evaluate(() => {
    const requests = performance.getEntriesByType('resource');
    return requests.findLast(({ name }) => name.includes('/sale/new'))!.duration;
  });
  await page.getByRole('button', { name: 'Continuar' }).click();
  await page.locator('component-sale-detail-pos').waitFor({ state: 'detached' });
  await page.locator('component-sale-finished').waitFor({ state: 'detached' });
  return all - reply;
}
