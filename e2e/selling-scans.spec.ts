/*
 * Scans a code into one dialog after another and checks that it is dealt with there and leaves the
 * sale behind it alone. `PLACES` says which dialogs to visit and how each should react; `open`
 * walks to one, `leave` closes whatever is open, and the total is checked in between. A last test
 * covers codes scanned while a document is being made and then refused.
 */
import type { Page, Route } from '@playwright/test';
import type { Scene } from '../simulator/control.ts';
import { PosBillingSystem } from '../src/app/core/enums/session.ts';
import { expect, test } from './fixtures.ts';
import { COFFEE, ONE_SALE } from './one-coffee.ts';
import { scan } from './scanner.ts';
import type { Till } from './till.ts';

const WATER = '5600010000011';

/** What becomes of a code: refused by a notice, written into the dialog's field, or typed and confirmed there, and found wrong. */
type End = 'refused' | 'written' | 'typed';

/**
 * `scene` and `device` have to be set before the till opens, whereas `salesman` is pressed just
 * after.
 */
interface Place {
  scene?: Scene;
  device?: 'phone';
  /** Where somebody has to say who sells. */
  salesman?: RegExp;
  /** The keys that lead to each dialog, from the sale on. */
  dialogs: Record<string, End>;
}

/**
 * Paths are split at " > " into keys pressed one after another. Those of one place run in the
 * order written, within a single sale, so one that changes the sale, such as "Pedir > Anular",
 * comes after those that need it unchanged.
 */
const PLACES: Record<string, Place> = {
  'beside the products': {
    dialogs: {
      Pesquisar: 'written',
      Vendas: 'written',
      'Venda #1': 'refused',
      Total: 'refused',
      'Total > Factura-Recibo': 'refused',
      'Total > Consumidor Final > Lista de Clientes': 'written',
      'Total > Consumidor Final > Indicar NIF': 'typed',
      'Total > Consumidor Final > Novo Cliente': 'refused',
      'Total > Desconto > Desconto em %': 'refused',
      'Total > Outras Informações': 'refused',
      'Café 0,90 > Editar': 'refused',
      Qtd: 'refused',
      Funções: 'refused',
      'Funções > Entrada de Caixa': 'refused',
      Última: 'refused',
      Cancelar: 'refused',
      Pagar: 'refused',
      'Pagar > Nº de Vias': 'refused',
      'Pagar > Vendedor': 'refused',
      'Pagar > Dinheiro > Dinheiro': 'refused',
    },
  },
  'at a checkout': {
    scene: { record: { terminal__pos_layout_mode: 'checkout' } },
    dialogs: {
      'Escolher Quantidade': 'refused',
      'Consumidor Final': 'refused',
      'Linha de Preço': 'refused',
      Descontos: 'refused',
      'Nova Venda': 'refused',
      Devoluções: 'written',
      Pesquisar: 'written',
      NIF: 'typed',
      Cancelar: 'refused',
      Pagar: 'refused',
    },
  },
  'at a table, before and after the order': {
    scene: { config: { pos_billing_system: PosBillingSystem.tables } },
    salesman: /Tiago Freitas/,
    dialogs: {
      SubTotal: 'refused',
      'Café 0,90 > Mensagens': 'refused',
      'Mensagens > Outra Mensagem': 'written',
      'Pedir > Anular': 'refused',
    },
  },
  'on a phone': {
    device: 'phone',
    dialogs: {
      'Mais Opções': 'refused',
      'Opções de Venda': 'refused',
      Cancelar: 'refused',
      Pagar: 'refused',
    },
  },
};

/** What lies in front: an alert, else the dialog that was opened last. */
const dialogs = (page: Page) => page.locator('dialog[open], ion-modal:not([inert])');

/**
 * Before each key the dialogs already open are marked as passed, so an unmarked one at the end
 * must have come from the last key. Merely waiting for a dialog would be satisfied by the one
 * before it.
 */
async function open(page: Page, till: Till, path: string): Promise<void> {
  for (const key of path.split(' > ')) {
    await dialogs(page).evaluateAll((open) => open.forEach((one) => one.setAttribute('data-passed', '')));
    // The last match is taken because the same name can appear more than once, as in "Pagar >
    // Dinheiro > Dinheiro".
    await till.key(key).last().click();
  }
  // Between two dialogs the sale is in front for a moment, and takes the code.
  await expect(dialogs(page).and(page.locator(':not([data-passed])'))).toBeVisible();
}

/**
 * Closes one dialog per attempt, the last match first, and tries again until none is left. This
 * serves nested dialogs as well as single ones.
 */
async function leave(page: Page): Promise<void> {
  const close = dialogs(page).getByRole('button', { name: /^(Ok, Compreendi!|Fechar|Cancelar|Não)$/ });
  // The short limits and the interval of 0 make a failed attempt cheap, since with several dialogs
  // open the first attempts are bound to fail.
  await expect(async () => {
    if (await close.count()) await close.last().click({ timeout: 300 });
    else await page.keyboard.press('Escape');
    await expect(dialogs(page)).toHaveCount(0, { timeout: 300 });
  }).toPass({ intervals: [0] });
  // Alerts come in one and the same element.
  await page.locator('dialog').evaluateAll((all) => all.forEach((one) => one.removeAttribute('data-passed')));
}

for (const [place, { scene, device, salesman, dialogs: paths }] of Object.entries(PLACES)) {
  test(`${place}, a code scanned into any dialog counts there or is refused, and sells nothing later`, async ({
    till,
    page,
    cloud,
  }) => {
    // Triples the time allowed, as a single test visits up to twenty dialogs.
    test.slow();
    cloud.change({ config: { app_ask_session_till_open_value: false } });
    // A second change and not a spread into the first: the place with tables has its own `config`,
    // which would replace the setting above.
    if (scene) cloud.change(scene);
    if (device) await till.playDevice(device);
    await till.openSignedIn();
    if (salesman) await till.press(salesman);
    await till.press(/^Ir para (Vendas|Mesas)/);
    await expect(till.total).toHaveText('0,00 €');
    await scan(page, 'CAFE');
    // The coffee gives the dialogs a line to work on, and 0,90 is the total that has to stand
    // after each of them.
    await expect(till.total).toHaveText('0,90 €');

    for (const [index, [path, end]] of Object.entries(paths).entries()) {
      await test.step(path, async () => {
        // A code of its own for each dialog, such as 5600010000103 for the fourth, so that a
        // notice left over from an earlier one cannot pass for the right answer.
        const code = String(5600010000100 + index);
        await open(page, till, path);
        await scan(page, code);
        if (end === 'written')
          await expect(dialogs(page).last().locator('input, textarea').first()).toHaveValue(new RegExp(code));
        else if (end === 'typed') await expect(dialogs(page).last()).toContainText('Inválido');
        else await expect(page.locator('.tk-toast')).toContainText(code);
        await leave(page);
        await expect(till.total).toHaveText('0,90 €');
      });
    }
    // The sale still takes codes once the dialogs are closed: 0,90 and 1,10 make 2,00.
    await scan(page, WATER);
    await expect(till.total).toHaveText('2,00 €');
  });
}

test('codes of the next customer are counted while a document is made, and named once its failure was read', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({
    config: { app_ask_session_till_open_value: false },
    terminal: { pos_allow_quick_finalize: true },
  });
  await till.sell('0,90 €', COFFEE);
  // Resolves with the request itself and leaves it unanswered, which keeps the document in the
  // making for as long as the test likes. With `times: 1` the second attempt goes through to the
  // cloud.
  const sent = new Promise<Route>((hold) => page.route(/sale\/new/, hold, { times: 1 }));
  await till.press('Pagar Dinheiro');
  const refused = await sent;
  // Read while the document is still under way, so they are counted for the next sale.
  for (const code of [WATER, 'GALAO']) await scan(page, code);
  await expect(page.locator('component-sale-finished')).toContainText('Próxima Venda:2 Códigos Lidos');
  await refused.fulfill({ status: 400, json: { errors: 'A caixa está fechada.' } });
  await expect(till.alert('Erro ao Finalizar Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');
  // The codes are named in a second alert, after the failure has been read, and in the order in
  // which they were scanned.
  await expect(till.alert('Código Não Lançado')).toContainText(`${WATER}, GALAO`);
  await till.press('Ok, Compreendi!');
  await till.press('Pagar Dinheiro');
  await till.expectFinished();
  // The second attempt books the one coffee; neither the refused attempt nor the two codes have
  // left anything in the ledger.
  expect(till.ledger()).toEqual(ONE_SALE);
});
