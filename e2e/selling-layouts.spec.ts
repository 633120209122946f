/*
 * Runs one selling journey through every entry of `LAYOUTS`: scan, touch, search where there is
 * one, scan again, then on to the payment. An entry sets the window, the device and the cloud's
 * settings before the till opens. The running total is checked after each step, so a failure
 * points to the way of selling that broke.
 */
import type { Scene } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { scan } from './scanner.ts';
import type { Till } from './till.ts';

/**
 * Leaving out `search` also lowers the totals that the journey expects afterwards.
 */
interface Layout {
  name: string;
  size: [width: number, height: number];
  device?: 'phone' | 'tablet';
  scene?: Scene;
  /** Another way to the toast than its tile, where the layout has one. */
  search?: (till: Till) => Promise<void>;
}

const WATER = '5600010000011';
const TOAST = /Tosta Mista/;
/** Quicker than that, it counts as a scanner's. */
const AS_A_HAND = { delay: 60 };

/**
 * Gives a search for layouts whose field sits in a dialog; `key` is the key that opens it.
 */
const searchInDialog = (key: RegExp) => async (till: Till) => {
  await till.press(key);
  const field = till.dialog.getByPlaceholder(/^Pesquis/);
  // The dialog takes the focus when it has come up.
  await expect(async () => {
    // A try that lost letters to the focus change leaves a rest behind, so the next one starts
    // from an empty field.
    await field.fill('');
    await field.pressSequentially('tosta', AS_A_HAND);
    await expect(field).toHaveValue('tosta', { timeout: 100 });
  }).toPass();
  await till.dialog.getByRole('button', { name: TOAST }).click();
};

const LAYOUTS: Layout[] = [
  {
    name: 'the products beside the sale',
    size: [1280, 800],
    search: async (till) => {
      await till.press('Pesquisar por Texto');
      await till.field('Pesquise artigos').pressSequentially('tosta', AS_A_HAND);
      await till.tile(TOAST).click();
    },
  },
  { name: 'a narrow browser window', size: [390, 844], search: searchInDialog(/^Pesquisar$/) },
  { name: 'a tablet', size: [1024, 768], device: 'tablet', search: searchInDialog(/^Procurar$/) },
  { name: 'a phone', size: [390, 844], device: 'phone' },
  { name: 'a phone on its side', size: [844, 390], device: 'phone' },
  {
    name: 'a tablet held upright, with the sale below',
    size: [768, 1024],
    device: 'tablet',
    scene: { terminal: { pos_terminal_force_mobile_view: true } },
  },
  { name: 'the sale below', size: [1024, 768], scene: { terminal: { pos_menu_layout: 'bottom' } } },
  {
    name: 'the sale below, in a narrow window',
    size: [390, 844],
    scene: { terminal: { pos_menu_layout: 'bottom' } },
  },
  {
    name: 'the checkout, in a narrow window',
    size: [390, 844],
    scene: { record: { terminal__pos_layout_mode: 'checkout' } },
  },
  {
    name: 'a phone at a checkout',
    size: [390, 844],
    device: 'phone',
    scene: { record: { terminal__pos_layout_mode: 'checkout' } },
  },
  {
    name: 'the checkout',
    size: [1024, 768],
    scene: { record: { terminal__pos_layout_mode: 'checkout' } },
    search: searchInDialog(/^Pesquisar$/),
  },
];

test.use({ hasTouch: true });

for (const { name, size, device, scene, search } of LAYOUTS) {
  test(`${name}: sells by touch, by search and by scanner, and leads on to the payment`, async ({
    till,
    page,
    cloud,
  }) => {
    const [width, height] = size;
    await page.setViewportSize({ width, height });
    // The spread is shallow: a scene with a `config` of its own would replace this one whole. None
    // of the layouts has one.
    cloud.change({ config: { app_ask_session_till_open_value: false }, ...scene });
    if (device) await till.playDevice(device);
    await till.openSignedIn();
    await till.press('Ir para Vendas');

    // A scanner does not wait until the screen has settled.
    await expect(till.total).toBeVisible();
    await scan(page, WATER);
    await expect(till.total).toHaveText('1,10 €');
    const toast = till.tile(TOAST);
    // `isVisible` does not wait, which works here because the first scan has already been counted
    // on a drawn screen. Where no tile shows, the toast is scanned by its code.
    if (await toast.isVisible()) {
      // It stands where "Ir para Vendas" was: without a move of the mouse, the till takes this for a double press.
      await toast.hover();
      await toast.tap();
    } else await scan(page, 'TMISTA');
    // Water at 1,10 and a toast at 3,20.
    await expect(till.total).toHaveText('4,30 €');
    await search?.(till);
    // The search sells a second toast: 4,30 and 3,20 make 7,50.
    await expect(till.total).toHaveText(search ? '7,50 €' : '4,30 €');
    await scan(page, WATER);
    await expect(till.total).toHaveText(search ? '8,60 €' : '5,40 €');
    // Repeated products raise the quantity of their line, so water and toast stay two lines
    // however often they were sold.
    await expect(till.lines).toHaveCount(2);

    const pay = till.key('Pagar').last();
    // Has to be wholly in view before the click, because `click` would scroll it into view and
    // hide a layout that cuts it off.
    await expect(pay).toBeInViewport({ ratio: 1 });
    await pay.click();
    await expect(till.payment).toBeVisible();
  });
}
