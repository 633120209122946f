/*
 * Measures whole screens at many window sizes: every key must be within reach, and no word may be
 * broken over two lines. Each loop registers one test per row, and a row's scene, if it has one,
 * is merged into the simulated set-up before the till is opened. From there a test walks from
 * screen to screen, waits for something that proves the screen is there, and then measures. The
 * two probes differ in one point: outOfReach is polled until its list is empty, while brokenWords
 * reads the page once and so needs a screen that is already complete.
 */
import type { Page } from '@playwright/test';
import type { Scene } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { thisYear } from './this-year.ts';
import { outOfReach } from './reach.ts';
import { scan } from './scanner.ts';

const CHECKOUT: Scene = { record: { terminal__pos_layout_mode: 'checkout' } };
const BELOW: Scene = { terminal: { pos_menu_layout: 'bottom' } };

/** Words of keys, tiles and lines that go on in the next line. */
function brokenWords(page: Page, within = '.tk-page:not(.ion-page-hidden)'): Promise<string[]> {
  // The callback runs in the browser, where nothing of this module exists, so the selector goes
  // along as an argument. An element that is missing makes the walk throw, so the screen must be
  // there before this is called.
  return page.evaluate((within) => {
    const texts = document.createTreeWalker(document.querySelector(within)!, NodeFilter.SHOW_TEXT);
    const broken: string[] = [];
    while (texts.nextNode()) {
      const text = texts.currentNode as Text;
      // A word is an unbroken run of letters and digits. Breaks at blanks, hyphens and commas are
      // therefore allowed: "3,20" counts as the two words "3" and "20".
      for (const { index, 0: word } of text.data.matchAll(/[\p{L}\d]+/gu)) {
        const range = new Range();
        range.setStart(text, index);
        range.setEnd(text, index + word.length);
        // A word that goes on in the next line has rectangles with different tops. They are
        // rounded, and put into a set, so that several rectangles on one line count once. Text
        // that is not drawn has no rectangle and passes.
        if (new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size > 1)
          broken.push(word);
      }
    }
    return broken;
  }, within);
}

for (const [width, height, device, scene] of [
  [360, 640, 'phone'],
  [640, 360, 'phone'],
  [360, 640, 'browser'],
  [640, 360, 'browser'],
  [844, 390, 'browser'],
  [800, 1280, 'browser'],
  [1024, 600, 'browser'],
  [1024, 600, 'browser', CHECKOUT],
  [640, 360, 'browser', CHECKOUT],
  [844, 390, 'browser', CHECKOUT],
  [640, 360, 'browser', BELOW],
] as [number, number, 'phone' | 'browser', Scene?][]) {
  // Compared by identity, so a row has to name the constant itself. Every other scene gets the
  // title of the sale below; a third scene needs words of its own here, since Playwright refuses
  // two tests with the same title.
  const layout = scene === CHECKOUT ? ' as a checkout' : scene ? ' with the sale below' : '';
  test(`every key can be pressed on a ${device} of ${width} by ${height}${layout}`, async ({
    till,
    page,
    cloud,
  }) => {
    await page.setViewportSize({ width, height });
    // The spread is shallow and comes last: a scene with its own config would replace the one
    // given here, and the till would ask for its opening float again.
    cloud.change({ config: { app_ask_session_till_open_value: false }, ...scene });
    if (device === 'phone') await till.playDevice(device);
    await till.openSignedIn();
    await expect(till.key('Ir para Vendas')).toBeInViewport({ ratio: 1 });
    await till.press('Ir para Vendas');
    await expect(till.total).toBeVisible();
    // The total is awaited after the scan, so the sale has its line before words and keys are
    // measured.
    await scan(page, 'SUMOLR');
    await expect(till.total).toHaveText('3,20 €');
    expect(await brokenWords(page)).toEqual([]);
    await expect.poll(() => outOfReach(page), 'selling').toEqual([]);

    await till.key(/^Pagar$/).click();
    await till.press(/^Dinheiro/);
    await expect(till.key('Fechar Conta')).toBeEnabled();
    await expect.poll(() => outOfReach(page), 'paying').toEqual([]);
    // Pressed a second time, the way to pay opens the numpad. Cancelling it leaves the payment as
    // it was, and the bill can still be closed.
    await till.press(/^Dinheiro/);
    await expect(till.key('Guardar')).toBeVisible();
    await expect.poll(() => outOfReach(page), 'the numpad').toEqual([]);
    await till.press('Cancelar');
    await till.press('Fechar Conta');
    await till.expectFinished();
    await expect.poll(() => outOfReach(page), 'the finished sale').toEqual([]);
  });
}

test('an invoice keeps its name whole beside what is owed, in a low window', async ({ till, page }) => {
  await page.setViewportSize({ width: 640, height: 360 });
  await till.openFunction(/^Emitir Recibo/);
  // The blank after the 3 keeps out longer numbers that start the same way, such as 30.
  await till.press(new RegExp(`^Factura ${thisYear()}A.3 `));
  await expect(till.key(/Em Dívida: 16,05/)).toBeVisible();
  expect(await brokenWords(page, 'component-emission')).toEqual([]);
});

for (const [width, height] of [
  [1024, 600],
  [360, 640],
  [640, 360],
] as const)
  test(`every digit of a PIN can be typed, and a divided bill be read, in a window of ${width} by ${height}`, async ({
    till,
    page,
  }) => {
    await page.setViewportSize({ width, height });
    await till.startWith({ company: 'FAROIS', till: 'R1', sales: [{ number: 11, lines: { CAFE: 2 } }] });
    await till.press(/^João Matos/);
    // The zero proves that the digits are drawn; without it the empty list could come from the
    // screen before.
    await expect(till.key(/^0$/)).toBeVisible();
    await expect.poll(() => outOfReach(page), 'the lock').toEqual([]);

    await till.press(/^João Matos/);
    await till.goToTables();
    await till.press('Dividir');
    await till.press(/^11/);
    await till.press('Dividir por Nº de Pessoas');
    // Without the exact match any button with a 2 in its name would do as well.
    await till.dialog.getByRole('button', { name: '2', exact: true }).click();
    await till.press('Confirmar');
    // Two coffees at 0,90 € make 1,80 €, so each of the two guests owes 0,90 €.
    await expect(till.payment.getByText('0,90 €').first()).toBeVisible();
    expect(await brokenWords(page, 'component-sale-finalize-pos')).toEqual([]);
  });

for (const [width, height, letters, count] of [
  [1280, 800, 0, 9],
  [1024, 768, 20, 9],
  [1280, 800, 0, 12],
] as const)
  test(`each of ${count} ways to pay is in sight at ${width} by ${height}, and so it is once all is paid`, async ({
    till,
    page,
    cloud,
  }) => {
    await page.setViewportSize({ width, height });
    const { payment_methods } = cloud.world.company('FAROIS')!.tables;
    // The screen lists one way more than the ids offered here. For 9 these eight are enough and
    // the loop does not run; for 12 it adds 20, 21 and 22, which makes eleven.
    const offered = [1, 2, 3, 4, 5, 6, 7, 11];
    for (let id = 20; offered.length < count - 1; id++) {
      payment_methods.push({ ...payment_methods[1]!, id, description: `Vale ${id}` });
      offered.push(id);
    }
    await till.startWith({
      ...{ company: 'FAROIS', till: 'R1', sales: [{ number: 8, lines: { CAFE: 2 } }] },
      terminal: { pos_font_size: letters },
      // More ways leave no room for tips.
      config: { pos_payment_methods: offered, pos_use_tips: count === 9 },
    });
    await till.goToTables();
    await till.press(/^8/);
    await till.press(/^Pagar$/);
    const ways = till.payment.getByLabel('Métodos de Pagamento').getByRole('listitem');
    const expectInSight = async () => {
      // The count is awaited first, because all() takes the items that are there at that moment
      // and does not wait for more.
      await expect(ways).toHaveCount(count);
      for (const way of await ways.all()) await expect(way).toBeInViewport({ ratio: 0.99 });
    };
    await expectInSight();
    // A note of 50 for 1,80 € settles the bill, and the same list is measured again in that state.
    await till.payWith(/^Dinheiro/, '50');
    await expect(till.key('Fechar Conta')).toBeEnabled();
    await expectInSight();
  });

test('names of settings keep their words whole beside long values, on a phone with large letters', async ({
  till,
  page,
  cloud,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  cloud.equip('cash-machine');
  await till.startWith({ terminal: { pos_font_size: 20 } });
  await till.press(/^Empresa/);
  // Awaited so that the long value is on the screen when the words are measured.
  await expect(till.text('Ver Sistema de Pagamentos - ALICE')).toBeVisible();
  expect(await brokenWords(page, 'component-list-items')).toEqual([]);
});
