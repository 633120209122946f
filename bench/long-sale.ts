// What a line more costs until it is stored: its identity, the merge, all totals and the save.
import type { Browser } from '@playwright/test';
import { build } from 'esbuild';
import { newPage } from './open-till.ts';

/** Measures milliseconds for one line more in a sale that has so many. */
export async function addingLines(browser: Browser): Promise<(lines: number) => Promise<number>> {
  const { outputFiles } = await build({
    entryPoints: ['bench/long-sale.page.ts'],
    bundle: true,
    minify: true,
    write: false,
  });
  const page = await newPage(browser);
  await page.route('**/*', (route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }));
  await page.goto('http://localhost/');
  await page.addScriptTag({ content: outputFiles[0]!.text });
  return (lines) => page.evaluate<number>(`costOfLine(${lines})`);
}
