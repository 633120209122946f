/*
 * Checks that the numpad loses no digit, first from fast typing and then from two overlapping
 * fingers mixed with the keyboard. The touches are sent through the browser's DevTools protocol,
 * because a plain tap cannot leave one finger down while another lands.
 */
import { expect, test } from './kit.ts';

test.use({ hasTouch: true });

test('the numpad keeps every key of a quick typist, and of two hands that do not wait for each other', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('numpad');
  await till.press('NIF');
  const numpad = page.locator('ion-modal component-numpad-modal');
  const typed = numpad.locator('.tk-figure');
  await expect(numpad.getByRole('button', { name: 'Guardar' })).toBeVisible();

  await page.keyboard.type('5601234567890');
  await expect(typed).toHaveText('5601234567890');

  await numpad.getByRole('button', { name: 'Limpar' }).tap();
  const touches = await page.context().newCDPSession(page);
  const touch = (type: string, touchPoints: object[]) =>
    touches.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  const finger = async (id: number, key: string) => {
    const { x, y } = (await numpad.getByRole('button', { name: key, exact: true }).boundingBox())!;
    return { id, x: x + 20, y: y + 20 };
  };
  const [left, right] = [await finger(1, '1'), await finger(2, '9')];
  // Both fingers are still down when the 5 is typed, so the digits have to count on touching, not
  // on lifting. The empty list lifts both, and each round adds "195".
  for (let round = 0; round < 4; round++) {
    await touch('touchStart', [left]);
    await touch('touchStart', [left, right]);
    await page.keyboard.type('5');
    await touch('touchEnd', []);
  }
  await expect(typed).toHaveText('195195195195');
});
