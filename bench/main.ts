// Measures the production build beside bare pages that do the same without the till, all in one run.
// What counts is the ratio: the times are this machine's.
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { gzipSync } from 'node:zlib';
import { type Browser, type BrowserContext, chromium, type Page, type Response } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { build, run } from '../scripts/run.mjs';
import { BARE_LIST } from './bare-list.ts';
import { addingTo, findingAmong, loadingProducts } from './sale-rules.ts';
import type { Addresses } from './servers.ts';
import { openUnwatchedBrowser } from './unwatched-browser.ts';
import { within } from './within.ts';

const ROUNDS = 9;

const median = (values: number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** Milliseconds from the start of the navigation until a touch reaches the element. */
async function timeToTouch(page: Page, url: string, selector: string): Promise<number> {
  await page.goto(url, { waitUntil: 'commit' });
  const reached = await page.waitForFunction((selector) => {
    const element = document.querySelector(selector);
    if (!element) return 0;
    const { left, top, width, height } = element.getBoundingClientRect();
    const touched = document.elementFromPoint(left + width / 2, top + height / 2);
    return touched && element.contains(touched) ? performance.now() : 0;
  }, selector);
  return (await reached.jsonValue()) as number;
}

/** Medians of the same measurement in several places, taken in turn so that all see the same machine. */
async function inTurn(measures: (() => Promise<number>)[]): Promise<number[]> {
  const times: number[][] = measures.map(() => []);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [at, measure] of measures.entries()) times[at]!.push(await measure());
  }
  return times.map(median);
}

async function withNewPage<T>(
  browser: Browser,
  work: (page: Page, context: BrowserContext) => Promise<T>,
): Promise<T> {
  const context = await browser.newContext({ viewport: { width: 1280, height: 800 }, locale: 'pt-PT' });
  try {
    return await work(await context.newPage(), context);
  } finally {
    await context.close();
  }
}

/** From a key in the search field until the other rows are painted. */
async function timeOfKey(page: Page, search: string, firstRow: string): Promise<number> {
  await page.locator(search).focus();
  await page.evaluate(`timeNextKey(${JSON.stringify(firstRow)})`);
  await page.keyboard.press('9');
  const time = await within('other rows after a key', page.evaluate<number>('keyTime'));
  await page.keyboard.press('Backspace');
  await page.waitForTimeout(400 + Math.random() * 30);
  return time;
}

async function openList(browser: Browser, url: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.goto(url);
  await page.locator(ROW).first().waitFor();
  await page.waitForTimeout(500);
  return page;
}

const ROW = '[data-row], component-list-items-modal .tk-row';
const SEARCH = 'input[type=search], component-list-search input';

await build('the empty page', 'bench-empty');
await run('Building the showcase', process.execPath, ['scripts/prepare.mjs', '--showcase']);

const browser = await chromium.launch({ executablePath: findChromium() });
const servers = fork('bench/servers.ts', { execArgv: ['--import', 'tsx'] });
const [{ till, showcase, empty, token }] = (await within('the servers', once(servers, 'message'))) as [
  Addresses,
];
const table: Record<string, { till: string; bare: string; result: string; aim: string }> = {};

/** One line of the table: a time of the till's beside the same elsewhere. */
function compare(what: string, ours: number, bare: number, aim: string): void {
  const inMs = (time: number) => `${time.toFixed(time < 1 ? 4 : 0)} ms`;
  table[what] = { till: inMs(ours), bare: inMs(bare), result: `${(ours / bare).toFixed(2)} times`, aim };
}

const unwatched = await openUnwatchedBrowser();
const signedIn = `<script>
  localStorage.setItem('CapacitorStorage.use-token', 'true');
  localStorage.setItem('CapacitorStorage.access-token', '${token}');
</script>`;
const [home, bare] = await inTurn([
  () => unwatched.timeToTouch(till, 'app-intro-pos .go-on', signedIn),
  () => unwatched.timeToTouch(empty, 'app-empty button'),
]);
await unwatched.close();
compare('start with a stored token until the home screen can be touched', home!, bare!, 'at most 2 times');

const scripts = await withNewPage(browser, async (page) => {
  const loaded: Response[] = [];
  page.on('requestfinished', async (request) => {
    // The page may be gone while the till still fetches what it needs later.
    const response = await request.response().catch(() => null);
    if (response && request.resourceType() === 'script') loaded.push(response);
  });
  await timeToTouch(page, `${till}/login`, 'app-login button[type=submit]');
  // What comes later is loaded in the background, for the screens to come.
  const bodies = await Promise.all([...loaded].map((response) => response.body()));
  return bodies.reduce((sum, body) => sum + gzipSync(body).length, 0);
});
const size = `${(scripts / 1000).toFixed(0)} kB`;
table['JavaScript until the sign-in form can be used, compressed'] = {
  till: size,
  bare: '',
  result: size,
  aim: 'at most 250 kB',
};

const pages: Page[] = [];
for (const count of [50, 5000]) {
  pages.push(await openList(browser, `${showcase}/showcase?only=list-5000&rows=${count}`));
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.setContent(BARE_LIST(count));
  pages.push(page);
}
for (const page of pages) await page.addScriptTag({ path: 'bench/key-timer.js' });
const [few, fewBare, many, manyBare] = await inTurn(
  pages.map((page) => async () => {
    await page.bringToFront();
    return timeOfKey(page, SEARCH, ROW);
  }),
);
compare(
  'a key in the search field of 50 rows until the new rows are seen',
  few!,
  fewBare!,
  'at most 3 times',
);
compare('the same with 5000 rows', many!, manyBare!, 'at most 3 times');
compare('the till with 5000 rows, beside 50 rows', many!, few!, 'at most 1.5 times');

await browser.close();
servers.disconnect();

const [toFew, toMany, savedFew, savedMany, loaded, amongFew, amongMany] = await inTurn([
  addingTo(5),
  addingTo(500),
  addingTo(5, { isSaved: true }),
  addingTo(500, { isSaved: true }),
  loadingProducts(20_000),
  findingAmong(200),
  findingAmong(20_000),
]);
compare('a line more in a sale of 500 lines, beside 5 lines', toMany!, toFew!, 'at most 1.5 times');
compare(
  'the same with the text of the save, which holds every line',
  savedMany!,
  savedFew!,
  'at most 1 ms each',
);
compare('a barcode among 20,000 products, beside 200 products', amongMany!, amongFew!, 'no lists searched');
table['20,000 products indexed and arranged for the touch grid'] = {
  till: `${loaded!.toFixed(0)} ms`,
  bare: '',
  result: `${loaded!.toFixed(0)} ms`,
  aim: 'at most 100 ms',
};

console.table(table);
