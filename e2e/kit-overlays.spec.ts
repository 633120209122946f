/*
 * Tests dialogs while they are still moving, with fingers that overlap or come too early. Motion
 * is switched on for this, since the faults looked for exist just during an animation. The helper
 * from glass puts numbered fingers down and lifts them separately, so two can be on the screen at
 * once. Fixed waits stand where something must not turn up, because a retrying check would pass
 * too soon.
 */
import type { Locator } from '@playwright/test';
import { glass } from './glass.ts';
import { expect, test } from './kit.ts';

// As on a real screen: dialogs slide in and fade out, and fingers do not wait for them.
test.use({ hasTouch: true, contextOptions: { reducedMotion: 'no-preference' } });

test('two fingers on two keys open one dialog, or ask one question', async ({ page, till, openKit }) => {
  const finger = await glass(page);
  await openKit('numpad');
  const dialogs = page.locator('ion-modal');
  await finger.down(1, till.key('NIF'));
  await finger.down(2, till.key('Sale line'));
  await finger.up(1);
  // A short gap lets the first key begin to open its dialog before the second is let go.
  await page.waitForTimeout(40);
  await finger.up(2);
  await expect(dialogs.getByRole('button', { name: 'Guardar' })).toBeVisible();
  // Gives a second dialog time to appear before they are counted.
  await page.waitForTimeout(600);
  await expect(dialogs).toHaveCount(1);

  await openKit('overlays');
  await finger.down(1, till.key('Pergunta'));
  await finger.down(2, till.key('Erro'));
  await finger.up(1);
  await finger.up(2);
  // The first finger's question has to be the one that is up; after its answer no error alert may
  // follow.
  await till.press('Não');
  await expect(till.text('Não confirmado')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('a touch that was under way when an alert came up leaves it there to be read', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('overlays');
  await page.evaluate(() => {
    const alert = document.querySelector('dialog')!;
    // Sends one click to the alert just after it opens, as from a touch begun earlier. The
    // observer stops at the first change, so later openings are left alone, and the click comes
    // after the next frame has begun.
    new MutationObserver((_changes, watch) => {
      watch.disconnect();
      requestAnimationFrame(() =>
        setTimeout(() => alert.dispatchEvent(new MouseEvent('click', { bubbles: true }))),
      );
    }).observe(alert, { attributeFilter: ['open'] });
  });
  await till.press('Erro');
  const alert = page.getByRole('alertdialog');
  await expect(alert).toBeVisible();
  // A deliberate click beside the alert still has to close it, if need be after several tries.
  await expect(async () => {
    await page.mouse.click(5, 5);
    await expect(alert).toBeHidden({ timeout: 100 });
  }).toPass();
});

test('the next coin is counted while the numpad of the one before still fades out', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('lists');
  await till.press(/Contador|Contar/);
  // Slow enough to be met by every touch below.
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Animation.enable');
  // At a quarter of the speed each animation lasts four times as long.
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0.25 });
  const finger = await glass(page);
  const tap = async (key: Locator) => {
    await finger.down(1, key);
    await finger.up(1);
  };
  // A numpad that is fading out is inert and left out here, so the locator finds the one that
  // takes touches.
  const numpad = page.locator('ion-modal:not([inert]) component-numpad-modal');
  const counter = page.locator('ion-modal', { has: page.getByText('Contador de Dinheiro') });
  const digit = numpad.getByRole('button', { name: '2', exact: true });
  await expect(counter.getByText('0,01 €')).toBeVisible();
  for (const coin of ['0,01 €', '0,02 €', '0,05 €']) {
    // The key's name ends in the count so far, so 0 means that this coin has not been counted yet.
    await tap(counter.getByRole('button', { name: `${coin} 0` }));
    await expect(digit).toBeVisible();
    await tap(digit);
    await tap(numpad.getByRole('button', { name: 'Confirmar' }));
    // It still fades, but no longer takes any touch.
    await expect(numpad).toHaveCount(0);
  }
  await expect(counter.getByText('x 2 =')).toHaveCount(3);
});
