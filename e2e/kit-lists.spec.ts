/*
 * Searches, pages and filters lists on the kit page, with rows from the simulated cloud service or
 * made up locally. Where the order of answers matters, the tests listen for requests and responses
 * by their query and hold one back. Each listener is created before the action that sets it off.
 * Long lists keep just the rows in view in the document, so what is learnt about the whole list
 * has to be gathered while paging.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from './kit.ts';

test('a search shows its own answer, not a late one to what was typed before', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  const answerTo = (search: string) =>
    page.waitForResponse((reply) => reply.url().includes(`search=${search}`));
  await openKit('lists');
  await till.press('Clientes do serviço');
  await expect(till.text('Adriana Barros Pacheco').first()).toBeVisible();

  // Holds back the answer for "zulmira", so that the later question for "garcao" is answered
  // first.
  cloud.delay('customers', 1500, 1);
  const late = answerTo('zulmira');
  const asked = page.waitForRequest(/search=zulmira/);
  await page.getByRole('textbox').fill('zulmira');
  // Typing on before the first request is out could leave "zulmira" unasked, and there would be no
  // late answer to test.
  await asked;
  // The rows of the question before are still there, but a finger takes none of them.
  await till.text('Adriana Barros Pacheco').first().click({ force: true });
  await page.getByRole('textbox').fill('garcao');
  await answerTo('garcao');
  // Both answers have arrived from here on, so the absence of "Zulmira" is not just a matter of
  // time.
  await (await late).finished();
  await expect(till.text('Adriana Garção Henriques')).toBeVisible();
  await expect(till.text('Zulmira')).toHaveCount(0);
  // The forced click on the outdated row must not have chosen a customer.
  await expect(till.text(/^Cliente:/)).toHaveCount(0);
});

test('the sales are paged to the oldest and back, each day under one heading', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('lists');
  await till.press('Vendas do serviço');
  const newest = page.locator('ion-modal li[component-list-row]').first();
  await expect(newest).toBeVisible();
  const newestSale = await newest.textContent();

  // Only the rows in view stand in the document.
  const headings = new Map<string, string>();
  // Keyed by row number, so a heading seen in two views counts once, while a day that stands above
  // two different rows is kept twice and caught by the comparison with the Set.
  const noteHeadings = async () => {
    const inView = await page
      .locator('ion-modal li[component-list-header]')
      .evaluateAll((items) => items.map((item) => [item.dataset['row']!, item.textContent!] as const));
    inView.forEach(([row, day]) => headings.set(row, day));
  };
  // Notes the headings, turns one page and looks for the row, over and over without a pause. The
  // headings are noted before each press, as the press takes them out of the document; the last
  // view is left to the caller.
  const pageTo = (row: Locator, key: string) =>
    expect(async () => {
      await noteHeadings();
      await till.press(key);
      await expect(row).toBeInViewport({ timeout: 50 });
    }).toPass({ intervals: [0] });
  await pageTo(till.text(/^FS \d+A\/1 /), 'Página Seguinte');
  await noteHeadings();
  const days = [...headings.values()];
  expect(days.length).toBeGreaterThan(5);
  // With a day repeated, say 7 headings for 6 days, the Set would have size 6 and the check would
  // fail.
  expect(new Set(days).size).toBe(days.length);

  await pageTo(page.locator('ion-modal li[component-list-row]', { hasText: newestSale! }), 'Página Anterior');
  await expect(newest).toHaveText(newestSale!);
});

test('an option is picked with the keyboard alone, and the only one without a question', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('lists');
  await till.key('Onze opções').press('Enter');
  const picker = page.locator('ion-modal').getByRole('button');
  await expect(picker.filter({ hasText: 'Opção 2' })).toHaveAttribute('aria-pressed', 'true');
  // Tab leaves option 4, passes over the disabled fifth and stops on the sixth, which Enter then
  // picks as v6.
  await picker.filter({ hasText: 'Opção 4' }).press('Tab');
  // The fifth is disabled.
  await page.keyboard.press('Enter');
  await expect(till.text('Opção: v6')).toBeVisible();
  await expect(till.key('Onze opções')).toBeFocused();

  // Goes back from "Onze opções" to the key before it, whose single option is taken at once,
  // without a list.
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Enter');
  await expect(till.text('Opção: v1')).toBeVisible();
});

test('a filter asks for what was chosen in it, and for nothing else', async ({ page, till, openKit }) => {
  await openKit('lists');
  await till.press('Lista do serviço');
  await till.press(/Filtrar por: Família/);
  const asked = page.waitForRequest(/products\/.*family_id/);
  await till.press('Bebidas');
  // toMatchObject allows the other parameters of the query and insists on this one.
  expect(Object.fromEntries(new URL((await asked).url()).searchParams)).toMatchObject({ family_id: '2' });
  await expect(till.key(/Filtrar por: Bebidas/)).toBeVisible();
  await expect(page.locator('ion-modal li[component-list-header]')).toHaveText(['Bebidas']);

  const askedAgain = page.waitForRequest(/products\/.*is_disabled/);
  // To the left of the first key stands the last one.
  await page.getByRole('radio', { name: 'Todos' }).press('ArrowLeft');
  const query = new URL((await askedAgain).url()).searchParams;
  // The second filter is added to the first, so the family has to be in this request as well.
  expect([query.get('family_id'), query.get('is_disabled')]).toEqual(['2', 'true']);
});

test('a list of thousands opens where the present choice is', async ({ page, openKit }) => {
  // The text is put into the page's address, so "&current=4000" becomes a parameter of its own.
  await openKit('list-5000&current=4000');
  await expect(page.getByRole('button', { name: / 4000 / })).toBeInViewport({ ratio: 1 });
});
