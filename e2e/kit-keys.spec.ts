/*
 * Plays a barcode scanner, which types like a keyboard, against alerts, lists and the numpad. Each
 * test mixes scans with deliberate keys and checks that the page tells them apart: a scan may fill
 * a search, but may not answer, close or count.
 */
import { expect, test } from './kit.ts';
import { scan } from './scanner.ts';

const BARCODE = '5601234567890';

test('a barcode answers no question and closes no error, a deliberate key does', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('overlays');
  const question = till.alert('Confirma Cancelar Venda?');
  const error = till.alert('Erro ao Guardar Cliente');

  await till.press('Erro');
  await expect(error).toBeVisible();
  await scan(page, BARCODE);
  await expect(error).toBeVisible();
  // The same alert that outlasted the scan closes on a single Enter.
  await page.keyboard.press('Enter');
  await expect(error).toBeHidden();

  await till.press('Pergunta');
  await scan(page, BARCODE);
  await expect(question).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(till.text('Não confirmado')).toBeVisible();

  await till.press('Pergunta');
  // Puts the focus on a key of the question, where a scan could most easily press it.
  await page.keyboard.press('Tab');
  await scan(page, BARCODE);
  await expect(question).toBeVisible();
  // The pause sets the Enter apart from the burst of the scan, so that it counts as a deliberate
  // key.
  await page.waitForTimeout(400);
  await page.keyboard.press('Enter');
  await expect(question).toBeHidden();
});

test('a list searches for what is scanned or typed, whatever was touched last', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('lists');
  const search = page.locator('ion-modal').getByRole('textbox');
  await till.press('Clientes do serviço');
  await scan(page, '245118306');
  await expect(search).toHaveValue('245118306');
  // The second code has to replace the first, not to be added to it.
  await scan(page, BARCODE);
  await expect(search).toHaveValue(BARCODE);

  await search.fill('');
  // Takes the touch away from the search box; what is typed next must still land there.
  await till.press('Página Seguinte');
  await page.keyboard.type('zul');
  await expect(search).toHaveValue('zul');
});

test('a barcode is no quantity', async ({ page, till, openKit }) => {
  await openKit('numpad');
  await till.press('Sale line');
  const numpad = page.locator('ion-modal component-numpad-modal');
  await expect(numpad.locator('.tk-figure')).toHaveText('1.500');
  await scan(page, BARCODE);
  // Still the first key, which replaces what was proposed.
  await numpad.getByRole('button', { name: '9', exact: true }).click();
  await expect(numpad.locator('.tk-figure')).toHaveText('9');
});
