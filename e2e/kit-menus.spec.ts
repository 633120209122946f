/*
 * Has a tax file made from the menus, then downloads it from the list and checks its name.
 */
import { expect, test } from './kit.ts';

test('a tax file is made, and can be fetched from the list', async ({ page, till, openKit }) => {
  await openKit('menus');
  await till.press('SAF-T(PT)');
  await till.press('Emitir SAF-T(PT)');
  // Anchored, so that "Emitir SAF-T(PT)" does not match as well.
  await till.press(/^Emitir$/);
  await expect(till.text('SAF-T(PT) gerado com sucesso!')).toBeVisible({ timeout: 10_000 });

  await till.press('SAF-T(PT)');
  await till.press('Lista de SAF-T(PT)');
  const download = page.waitForEvent('download');
  await till.press(/^Facturação: /);
  expect((await download).suggestedFilename()).toMatch(/^SAFT-\d{4}-\d\d\.xml$/);
});
