// What a touch on a table of a full floor plan costs, and how soon the plan shows what has changed.
import type { Browser, Page } from '@playwright/test';
import { newPage, signIn, type Shop } from './open-till.ts';
import { costOfTouch } from './touches.ts';

/** A till that shows 80 tables. */
export async function openTables(browser: Browser, shop: Shop): Promise<Page> {
  const page = await signIn(browser, shop);
  await page.goto(shop.url);
  await page.getByRole('button', { name: /^Tiago Freitas/ }).click();
  await page.getByRole('button', { name: 'Ir para Mesas' }).click();
  await page.getByRole('button', { name: /^80 / }).waitFor();
  return page;
}

/** The same screen without the till: its keys and tables change their looks as they do there. */
export async function openBareTables(browser: Browser, { url }: Shop, till: Page): Promise<Page> {
  const page = await newPage(browser);
  const screen = await till.evaluate(() => {
    const styles = [...document.querySelectorAll('style, link[rel=stylesheet]')].map(
      (each) => each.outerHTML,
    );
    const screen = document.querySelector('app-tables-pos')!;
    const size = `width:${screen.clientWidth}px;height:${screen.clientHeight}px`;
    // Without its script the element lays nothing out, and the plan in it would have no height.
    styles.push('<style>ion-content { display: flex; flex-direction: column }</style>');
    return `${styles.join('')}<body class="${document.body.className}"><div style="display:grid;${size}">${screen.outerHTML}</div>`;
  });
  await page.route('**/bare', (route) =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: `<!doctype html>${screen}` }),
  );
  await page.goto(`${url}/bare`);
  await page.addScriptTag({ path: 'bench/bare-tables.js' });
  await page.locator('component-floor-plan [data-id="30"]').click({ trial: true });
  return page;
}

/** "Transferir", the table that is to be emptied, and "Transferir" again, which leaves everything as it was. */
export function costOfTable(page: Page): Promise<number> {
  const key = page.locator('[data-id=table_transfer]');
  return costOfTouch(page, [key, page.locator('component-floor-plan [data-id="30"]'), key]);
}

/** The display of a kitchen where 60 orders wait. */
export async function openKitchen(browser: Browser, shop: Shop): Promise<Page> {
  const page = await signIn(browser, shop);
  await page.goto(shop.url);
  await page.getByRole('button', { name: 'Ir para Monitor KDS' }).click();
  await page.getByRole('button', { name: 'Em Curso [60]' }).waitFor();
  return page;
}

/**
 * Milliseconds from the master station's answer until a screen shows what another terminal has changed: the amounts and
 * names of all tables. The page itself looks at each frame: a look from outside comes up to half a second late.
 */
export async function timeOfChange(page: Page, { agent }: Shop, sign: string): Promise<number> {
  const change = { updated: 'later', total_amount: 77, table_description: 'Janela' };
  await page.route('http://127.0.0.1:4100/pos_sales/**', async (route) => {
    const response = await route.fetch({ url: `${agent}/pos_sales/` });
    const sales = Object.entries<object>(await response.json());
    const changed = sales.map(([key, sale]) => [key, { ...sale, ...change }]);
    await route.fulfill({ response, json: Object.fromEntries(changed) });
  });
  // Screens look by themselves every 15 seconds.
  return page.evaluate(async (sign) => {
    performance.clearResourceTimings();
    while (!document.body.textContent.replace(/\s/g, ' ').includes(sign))
      await new Promise(requestAnimationFrame);
    const shown = performance.now();
    const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return shown - answers.findLast(({ name }) => name.includes('/pos_sales/'))!.responseEnd;
  }, sign);
}
