// Measures the production build beside bare pages that do the same without the till, all in one run.
// What counts is the ratio: the times are this machine's.
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { chromium } from '@playwright/test';
import { ensureChromium } from '../scripts/chromium.mjs';
import { build, run } from '../scripts/run.mjs';
import { openCashDesk, timeBeyondReply } from './cash.ts';
import { inTurn } from './in-turn.ts';
import { openArchive, timeToDocuments } from './documents.ts';
import { Results } from './results.ts';
import { findingAmong, loadingProducts } from './products.ts';
import { openLists, timeOfKey } from './search.ts';
import type { Addresses } from './servers.ts';
import { leftoversOfSessions } from './sessions.ts';
import { scriptsForSignIn, timesToHome } from './start.ts';
import { costOfTable, openBareTables, openKitchen, openTables, timeOfChange } from './tables.ts';
import { costOfTouch, longTasksOf, openBareSale, openSale } from './touches.ts';
import { within } from './within.ts';

/**
 * Milliseconds of one frame at 60 Hz, about 16.7: a wait of 40 ms counts as 2.4 frames.
 */
const FRAME = 1000 / 60;
const executablePath = await ensureChromium();

// Both builds come before the servers are started, since those serve the folders bench-empty and
// showcase.
await build('the empty page', 'bench-empty');
await run('Building the showcase', process.execPath, ['scripts/prepare.mjs', '--showcase']);
// Runs to its end before anything is timed, so its load does not fall into the measurements.
await run(
  'Closing 1,000 sales offline at two tills, while answers get lost',
  process.execPath,
  ['node_modules/vitest/vitest.mjs', 'run', 'offline-sales', '-t', 'whatever is lost'],
  { OFFLINE_SALES: '1000' },
);
console.log('Measuring …');

/**
 * The child sends one message, once all its servers listen. The listener is attached in the same
 * turn as the fork, so that message cannot be missed.
 */
const servers = fork('bench/servers.ts', { execArgv: ['--import', 'tsx'] });
const [addresses] = (await within('the servers', once(servers, 'message'))) as [Addresses];
const { till, shop, largeShop, restaurant, kitchen, archive, showcase, empty } = addresses;
/**
 * Keeps its rows by their label, so each label below has to differ: a repeated one would replace
 * the earlier row.
 */
const results = new Results();

const [home, emptyPage] = await timesToHome(till, empty);
results.compare(
  'start with a stored token until home can be touched, beside an empty page',
  home!,
  emptyPage!,
  2,
);

let browser = await chromium.launch({ executablePath });
results.add(
  'JavaScript until the sign-in form can be used',
  await scriptsForSignIn(browser, till),
  'kB',
  250,
);

/**
 * openLists gives the till's page and then the bare one, which makes the order till 50, bare 50,
 * till 5000, bare 5000. The names in the next line depend on it.
 */
const lists = [...(await openLists(browser, showcase, 50)), ...(await openLists(browser, showcase, 5000))];
/**
 * Nine rounds by default, each touching all four pages once; every name gets the median of its own
 * page.
 */
const [few, fewBare, many, manyBare] = await inTurn(lists.map((page) => () => timeOfKey(page)));
results.compare('a key in the search field of 50 rows, beside a bare page', few!, fewBare!, 3);
results.compare('… of 5000 rows, beside a bare page', many!, manyBare!, 3);
results.compare('… of 5000 rows, beside 50 rows', many!, few!, 1.5);
// Closing the browser ends all its pages, so they take no processor time from the next group.
await browser.close();

browser = await chromium.launch({ executablePath });
/**
 * Opened ahead of the array because the bare page is made with the help of this one.
 */
const sale = await openSale(browser, shop, 5);
const sales = [
  await openBareSale(browser, shop, 5, sale),
  sale,
  await openSale(browser, shop, 100),
  await openSale(browser, shop, 500),
  await openSale(browser, largeShop, 5),
];
// A till is touched all day: what counts is how it runs once the browser has compiled it.
for (let round = 0; round < 5; round++) for (const page of sales) await costOfTouch(page);
/**
 * The names follow the order of `sales`, bare page first. With three rounds the median is the
 * middle value, so one outlier does not count.
 */
const [bare, short, long, longest, large] = await inTurn(
  sales.map((page) => () => costOfTouch(page)),
  3,
);
results.compare('processor time of a touch on a product, beside a bare page', short!, bare!, 1.5);
results.compare('… in a sale of 100 lines, beside 5 lines', long!, short!, 1.3);
results.compare('… in a sale of 500 lines, beside 5 lines', longest!, short!, 2.5);
results.compare('… among 20,000 products, beside 200 products', large!, short!, 1.3);
// Uses the short sale again, after its touches have been timed, so the observed page is already
// warm.
results.add('… tasks over 50 ms during 80 touches', await longTasksOf(sale), 'tasks', 0);

const tables = await openTables(browser, restaurant);
const bareTables = await openBareTables(browser, restaurant, tables);
// One run for each page before the measuring, so that neither is timed while its code is still
// cold.
for (const page of [tables, bareTables]) await costOfTable(page);
const [onTable, onBareTable] = await inTurn(
  [tables, bareTables].map((page) => () => costOfTable(page)),
  3,
);
results.compare(
  'processor time of a touch on one of 80 tables, beside a bare page',
  onTable!,
  onBareTable!,
  1.5,
);
/**
 * The text is what the page is expected to show after the change, and it must not stand there
 * before.
 */
const changed = await timeOfChange(tables, restaurant, '77,00 €');
results.add('… until the floor plan shows what another terminal has changed', changed, 'ms', 1000);
const display = await openKitchen(browser, kitchen);
const cooked = await timeOfChange(display, kitchen, 'Janela');
results.add('… until the kitchen sees it on the display with 60 orders', cooked, 'ms', 1000);

/**
 * The demo company serves as the small archive, so both pages run the same steps and differ in
 * their number of documents.
 */
const archives = [await openArchive(browser, archive), await openArchive(browser, till)];
const [amongAll, amongFew] = await inTurn(archives.map((page) => () => timeToDocuments(page)));
results.compare(
  'opening and searching 50,000 documents, beside 100, beyond the replies',
  amongAll!,
  amongFew!,
  1.3,
);

const desk = await openCashDesk(browser, shop);
/**
 * A single measure has nothing to take turns with; inTurn is used for its median of nine sales.
 */
const [beyondReply] = await inTurn([() => timeBeyondReply(desk)]);
results.add(
  'from "Pagar Dinheiro" to the finished sale, beyond the cloud service\'s reply',
  beyondReply! / FRAME,
  'frames',
  3,
);
await browser.close();

// Without compiled code, which comes and goes as the browser likes, memory is what the till holds.
browser = await chromium.launch({ executablePath, args: ['--js-flags=--jitless'] });
const left = await leftoversOfSessions(browser, till);
results.add('memory that a session leaves behind', left.memory, 'kB', 20);
results.add('… elements, listeners, timers and requests', left.things, 'things', 0);
await browser.close();
// Ends the child, which exits when its channel closes. The open channel would also keep this
// process from ending.
servers.disconnect();

/**
 * Measured last, with the browsers closed and the servers told to stop, as these two run in this
 * very process.
 */
const [loaded, amongMany] = await inTurn([loadingProducts(20_000), findingAmong(20_000)]);
results.add('a barcode among 20,000 products', amongMany!, 'ms', 0.01);
results.add('… 20,000 products indexed and arranged for the touch grid', loaded!, 'ms', 100);

results.print();
