// From "Vendas" until the newest documents can be read, and from a key in the search field until others stand there.
import type { Browser, Page } from '@playwright/test';
import { type Shop, signIn } from './open-till.ts';
import { within } from './within.ts';

/**
 * Matches a list only once it holds a row. Before the dialog opens there is no match and so no
 * text, and the timer runs on until the first rows are painted.
 */
const ROWS = 'component-list-items-modal component-list-items:has(.tk-row)';

export async function openArchive(browser: Browser, shop: Shop): Promise<Page> {
  const page = await signIn(browser, shop);
  await page.goto(`${shop.url}/pos/home`);
  await page.getByRole('button', { name: 'Funções' }).waitFor();
  // Added after goto, because a navigation would throw `timeNext` away again.
  await page.addScriptTag({ path: 'bench/change-timer.js' });
  // The first one fetches the dialogs.
  await timeToDocuments(page);
  return page;
}

/** Milliseconds beyond the cloud service's replies. */
export async function timeToDocuments(page: Page): Promise<number> {
  // The timer waits for animation frames, which a browser may hold back in a page that lies behind
  // another.
  await page.bringToFront();
  await page.getByRole('button', { name: 'Funções' }).click();
  const sales = page.getByRole('button', { name: 'Vendas', exact: true });
  await sales.waitFor();
  const opening = await beyondReply(page, 'click', () => sales.click());
  const search = page.getByPlaceholder('Pesquise por Nº de Doc, Cliente...');
  const finding = await beyondReply(page, 'keydown', () => search.press('7'));
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).last().click();
  // The next run must start without any list, or its timer would take the old rows as the text to
  // compare with.
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  return opening + finding;
}

async function beyondReply(page: Page, event: string, act: () => Promise<void>): Promise<number> {
  // The timer is set before the act, as it catches only the next event. With the older entries
  // cleared, the request found below belongs to this act: rows after 180 ms with a reply of 120 ms
  // give 60.
  await page.evaluate(`performance.clearResourceTimings(), timeNext('${event}', '${ROWS}')`);
  await act();
  const all = await within('a list of documents', page.evaluate<number>('changeTime'));
  const reply = await page.evaluate(() => {
    const requests = performance.getEntriesByType('resource');
    return requests.findLast(({ name }) => name.includes('/v2/sales/'))!.duration;
  });
  return all - reply;
}
