import type { Browser, Page } from '@playwright/test';
import { needNoNetwork } from '../e2e/own-network.ts';

/** A simulated company and its device agent, with somebody who is signed in there. */
export interface Shop {
  url: string;
  agent: string;
  token: string;
}

export async function newPage(browser: Browser): Promise<Page> {
  const page = await browser.newPage({
    viewport: { width: 1280, height: 800 },
    hasTouch: true,
    locale: 'pt-PT',
    // The measurements add scripts of their own.
    bypassCSP: true,
  });
  await needNoNetwork(page);
  return page;
}

/** A till on the screen where products are sold. */
export async function openTill(browser: Browser, shop: Shop): Promise<Page> {
  const page = await signIn(browser, shop);
  await enterSale(page, shop.url);
  return page;
}

/** A browser in which somebody is signed in; nothing is open yet. */
export async function signIn(browser: Browser, { agent, token }: Shop): Promise<Page> {
  const page = await newPage(browser);
  await page.route('http://127.0.0.1:4100/**', (route) =>
    route.continue({ url: route.request().url().replace('http://127.0.0.1:4100', agent) }),
  );
  await page.addInitScript((token) => {
    localStorage.setItem('CapacitorStorage.use-token', 'true');
    localStorage.setItem('CapacitorStorage.access-token', token);
  }, token);
  return page;
}

export async function enterSale(page: Page, url: string): Promise<void> {
  await page.goto(url);
  await page.locator('app-intro-pos .go-on').click();
  await page.locator('.tk-tile').first().waitFor();
}
