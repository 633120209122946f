/*
 * Follows a payment from the sale to the printed receipt, and puts in its way what happens at a
 * counter: two fingers, impatient presses, lost answers, refusals and senseless amounts. Three
 * views have to agree at the end: the screen, the requests to `sale/new`, and `till.ledger()`,
 * which sums up sales, documents and amounts received. Faults are set up on `cloud` before the key
 * that runs into them. A coffee costs 0,90 € and a latte 1,40 €, which explains the totals of 2,30
 * €.
 */
import type { Page } from '@playwright/test';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { glass } from './glass.ts';
import { COFFEE, ONE_SALE } from './one-coffee.ts';
import type { Till } from './till.ts';

const LATTE = /^Meia de Leite/;

test.beforeEach(({ cloud }) =>
  cloud.change({
    config: { app_ask_session_till_open_value: false },
    terminal: { pos_allow_quick_finalize: true },
  }),
);

test('a customer pays with a note, typed on the keyboard, and gets his change and receipt', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  // The first press takes the full amount in cash; a second press on the same key opens the keypad
  // to change it. Here 5 € for 0,90 € gives 4,10 € back.
  await till.press(/^Dinheiro/);
  await expect(page.locator('component-keypad')).toBeVisible();
  await page.keyboard.type('5');
  await till.press('Guardar');
  await expect(till.payment).toContainText('Troco:4,10 €');
  await till.press('Fechar e Imprimir');

  await till.expectFinished();
  await expect(page.locator('component-sale-finished output')).toHaveText('4,10 €');
  await till.press('Continuar');
  await expect(till.total).toHaveText('0,00 €');
  expect(till.ledger()).toEqual(ONE_SALE);
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([expect.stringMatching(/Factura.*1 x Café.*TOTAL +0,90 €/s)]);
});

test("the browser's back button asks before it leaves a payment", async ({ till, page }) => {
  // Gives the browser's history a page to go back to; without one the back button would have
  // nowhere to lead.
  await page.goto('about:blank');
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  // Starts listening before the step back, since the dialog could otherwise appear unnoticed.
  const asked = page.waitForEvent('dialog');
  // Not awaited, because it can't end while the dialog is open, and awaiting it would block the
  // test. Once the dialog is dismissed the navigation may fail, which is expected and therefore
  // swallowed.
  void page.goBack().catch(() => undefined);
  await (await asked).dismiss();
  await till.press('Fechar Conta');
  await till.expectFinished();
});

test('a finger on each of "Fechar" and "Fechar Conta" leaves the sale open, and makes no document', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await expect(till.key('Fechar Conta')).toBeEnabled();
  const finger = await glass(page);
  // Without `exact` the name would also match "Fechar Conta", as names are otherwise found by a
  // part of them.
  await finger.down(1, till.payment.getByRole('button', { name: 'Fechar', exact: true }));
  await finger.down(2, till.key('Fechar Conta'));
  // Too close together to wait for an answer in between.
  await Promise.all([finger.up(1), finger.up(2)]);
  // The finger on "Fechar" is lifted first and decides: the payment screen is gone. The latte then
  // joins the coffee on the same sale, 0,90 + 1,40 = 2,30 €.
  await expect(till.payment).toHaveCount(0);
  await till.press(LATTE);
  await expect(till.total).toHaveText('2,30 €');
  expect(cloud.requests('sale/new')).toEqual([]);
});

test('a product touched while the connection is checked after "Pagar Dinheiro" is not given away', async ({
  till,
  cloud,
}) => {
  await till.setClock(new Date().toISOString());
  await till.sell('0,90 €', COFFEE);
  // Younger news of the line would do without a check.
  await till.pass(5100);
  // Holds back one check of the connection for three seconds, which leaves room to touch the latte
  // after the key was pressed but before anything is sent.
  cloud.delay('api/status', 3000, 1);
  await till.press('Pagar Dinheiro');
  await till.tile(LATTE).click();
  await expect(till.alert('A Venda Foi Alterada!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.total).toHaveText('2,30 €');
  // Cash was agreed for 0,90 €, but the sale now stands at 2,30 €. Nothing may be sent until the
  // operator presses again and so accepts the new total.
  expect(cloud.requests('sale/new')).toEqual([]);
  await till.press('Pagar Dinheiro');
  await till.expectFinished();
  expect(till.ledger()).toEqual({ sales: 1, documents: 1, received: [2.3] });
});

test('a customer pays partly by card and partly in cash; amounts that make no sense change nothing', async ({
  till,
  cloud,
}) => {
  await till.sell('2,30 €', COFFEE, LATTE);
  await till.press(/^Pagar$/);

  // Somebody has typed a code in place of an amount.
  await till.payWith(/^Dinheiro/, '56000100000110');
  await expect(till.alert('Valor Inválido!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  // The refused code has left the cash at the full 2,30 €, so there is no change.
  await expect(till.payment).toContainText('Troco:0,00 €');
  await till.press(/^Dinheiro/);
  // Zero is a valid amount: the cash stays listed with 0,00 €, the whole sum is owed again, and
  // the 0 turns up first in the ledger below.
  await till.type('0');
  await expect(till.key(/^Dinheiro.* 0,00 €/)).toBeVisible();
  await expect(till.payment).toContainText('Em Dívida:2,30 €');
  await expect(till.key('Fechar Conta')).toBeDisabled();

  // Amounts are rounded to cents: 1.004 counts as 1,00 €, which leaves 2,30 - 1,00 = 1,30 €.
  // "Multibanco" then takes exactly that rest.
  await till.payWith(/^Cartão Refeição/, '1.004');
  await expect(till.payment).toContainText('Em Dívida:1,30 €');
  await till.press(/^Multibanco/);
  await expect(till.payment).toContainText('Em Dívida:0,00 €');
  await till.press(/^Multibanco/);
  // 1,50 € would be 0,20 € more than is owed, and a card can't give change. The former 1,30 €
  // stays, as the ledger and the paper show.
  await till.type('1.5');
  await expect(till.alert('Não pode gerar troco!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press('Fechar e Imprimir');
  await till.expectFinished();
  expect(till.ledger()).toEqual({ sales: 1, documents: 1, received: [0, 1, 1.3] });
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([expect.stringMatching(/Cartão Refeição\s+1,00 €\s+Multibanco\s+1,30 €/)]);
});

test('a customer leaves part of his change as a tip', async ({ till, cloud }) => {
  cloud.change({ config: { pos_use_tips: true } });
  await till.sell('2,30 €', COFFEE, LATTE);
  await till.press(/^Pagar$/);
  await till.payWith(/^Dinheiro/, '5');
  await till.press(/^Gorjeta/);
  await till.type('1');
  // The tip comes out of the change: 5 - 2,30 - 1 = 1,70 €. It travels as `amount_tip` beside the
  // payment, so the amount received remains 2,30 €.
  await expect(till.payment).toContainText('Troco:1,70 €');
  await till.press('Fechar e Imprimir');
  await till.expectFinished();
  // Label and amount are separate elements, so the amount is looked up in their common parent.
  await expect(till.text(/Gorjeta:/).locator('..')).toContainText('1,00 €');
  expect(till.ledger()).toEqual({ sales: 1, documents: 1, received: [2.3] });
  expect(cloud.requests('sale/new')[0]?.body).toMatchObject({ payments: [{ amount_tip: 1 }] });
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([expect.stringMatching(/Dinheiro\s+2,30 €\s+Gorjeta\s+1,00 €/)]);
});

/** The document of a coffee is made, but the till, which is loaded again, never hears of it. */
async function loseAnswer(till: Till, page: Page, cloud: Control): Promise<void> {
  await till.sell('0,90 €', COFFEE);
  cloud.dropNextAnswer('sale/new');
  await till.press('Pagar Dinheiro');
  // The page may be loaded again only when the till has noticed the missing answer. Callers then
  // find themselves on the sale screen, with the coffee still open and its document already in the
  // ledger.
  await expect(till.alert('Sem Resposta do Tessaro!')).toBeVisible();
  await page.reload();
  await till.press('Ir para Vendas');
}

test.describe('one sale makes one document', () => {
  test('when "Pagar Dinheiro" is pressed again while the answer takes its time', async ({ till, cloud }) => {
    await till.sell('0,90 €', COFFEE);
    // Longer than any indicator stands by itself.
    cloud.delay('sale/new', 5500, 1);
    // The clicks run on timers inside the page, because Playwright's own click would wait for a
    // key that is covered or disabled. The last one, at 5200 ms, still falls before the answer at
    // 5500 ms.
    await till.key('Pagar Dinheiro').evaluate((key: HTMLElement) => {
      for (const after of [0, 1, 900, 5200]) setTimeout(() => key.click(), after);
    });
    await till.expectFinished();
    await till.press('Continuar');
    await expect(till.total).toHaveText('0,00 €');
    expect(cloud.requests('sale/new')).toHaveLength(1);
    expect(till.ledger()).toEqual(ONE_SALE);
  });

  test('when its answer is lost and the page is loaded again', async ({ till, page, cloud }) => {
    await loseAnswer(till, page, cloud);
    await expect(till.total).toHaveText('0,90 €');
    await till.press('Pagar Dinheiro');
    const question = till.alert('O Documento Pode Já Existir!');
    await expect(question).toContainText('Factura-Recibo FR');
    // Whoever presses Enter in a hurry has decided nothing.
    await page.keyboard.press('Enter');
    await expect(question).toBeHidden();
    // Enter closed the question without sending anything, so it comes back at the next attempt. "É
    // o Desta Venda" then ties the existing document to this sale, again without a new request.
    expect(cloud.requests('sale/new')).toHaveLength(1);
    await till.press('Pagar Dinheiro');
    await till.press('É o Desta Venda');
    await till.expectFinished();
    expect(cloud.requests('sale/new')).toHaveLength(1);
    expect(till.ledger()).toEqual(ONE_SALE);
  });

  test('and keeps what was sold after its answer was lost for the next one', async ({
    till,
    page,
    cloud,
  }) => {
    await loseAnswer(till, page, cloud);
    await till.press(LATTE);
    await till.press('Pagar Dinheiro');
    await till.press('É o Desta Venda');
    // The document was made for the coffee alone. Accepting it settles only that part, and 2,30 -
    // 0,90 = 1,40 € stays on the next sale for the latte.
    await expect(till.alert('Atenção!')).toContainText('com o total de 0,90 € em vez de 2,30 €');
    expect(till.ledger()).toEqual(ONE_SALE);
    await till.press('Ok, Compreendi!');
    await till.press('Continuar');
    await expect(till.total).toHaveText('1,40 €');
  });

  test('when the page is loaded again before the answer, and both keys of the screen are pressed', async ({
    till,
    page,
    cloud,
  }) => {
    await till.sell('0,90 €', COFFEE);
    cloud.delay('sale/new', 1500, 1);
    await till.press('Pagar Dinheiro');
    // The request must have reached the cloud before the page is loaded again, or there might be
    // no document to find.
    await expect.poll(() => cloud.requests('sale/new').length).toBe(1);
    await page.reload();
    await till.press('Ir para Vendas');
    await expect(till.total).toHaveText('0,90 €');
    // Nobody is asked to pay again.
    await till.press(/^Pagar$/);
    await till.press('É o Desta Venda');
    await till.expectFinished();
    expect(cloud.requests('sale/new')).toHaveLength(1);
    expect(till.ledger()).toEqual(ONE_SALE);

    await till.press('Continuar');
    await till.press(COFFEE);
    await till.press(/^Pagar$/);
    await till.press(/^Multibanco/);
    // Clicks the keys at the foot of the screen twice over in one go, leaving the page no time to
    // disable them in between. Still, only one more sale and one more document may follow.
    await till.payment.evaluate((screen) => {
      const keys = [...screen.querySelectorAll<HTMLElement>('.foot .tk-key:not(.is-scroll)')];
      for (const key of [...keys, ...keys]) key.click();
    });
    await till.expectFinished();
    expect(till.ledger()).toEqual({ sales: 2, documents: 2, received: [0.9, 0.9] });
  });
});

test('a sale that got no document stays open, and the screen in use', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  // A refusal with a reason shows that reason. An answer with status 200 isn't enough either:
  // without a document, or with one that isn't finalised, the till reports a failure. The reply is
  // used up after one request, so the next round meets its own.
  for (const [status, answer, said] of [
    [400, { errors: 'A caixa está fechada.' }, 'A caixa está fechada.'],
    [200, {}, 'Não foi possível finalizar o documento com sucesso!'],
    [200, { id: 7, is_status_finalized: false }, 'Não foi possível finalizar o documento com sucesso!'],
  ] as const) {
    cloud.refuse('sale/new', status, answer, 1);
    await till.press('Pagar Dinheiro');
    await expect(till.alert('Erro ao Finalizar Venda')).toContainText(said);
    await till.press('Ok, Compreendi!');
  }
  await till.press(LATTE);
  await expect(till.total).toHaveText('2,30 €');
  await till.press('Pagar Dinheiro');
  await till.expectFinished();
  // The three failed attempts have left nothing behind; coffee and latte end up on one document.
  expect(till.ledger()).toEqual({ sales: 1, documents: 1, received: [2.3] });
});

test('a total too high for its document is sent again as an invoice-receipt, when the operator wants that', async ({
  till,
  cloud,
}) => {
  const limit = { errors: { error_code: 'total_amount_exceeded', non_field_errors: ['Limite'] } };
  // Refuses twice, once for the attempt that is answered with "Não" and once for the one that
  // leads to the change. The third request, sent as an invoice-receipt, gets through.
  cloud.refuse('sale/new', 400, limit, 2);
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press('Fechar e Imprimir');
  const question = till.alert('Valor Máximo de Venda Excedido!');
  await question.getByRole('button', { name: 'Não' }).click();
  await expect(question).toBeHidden();
  await till.press('Fechar e Imprimir');
  await till.press('Alterar para Factura-Recibo');
  await till.expectFinished();
  // The last request carries the changed kind of document, and the ledger shows that the two
  // refused ones made none.
  expect(cloud.requests('sale/new').at(-1)?.body).toMatchObject({ document_nature: 303 });
  expect(till.ledger()).toEqual(ONE_SALE);
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([expect.stringMatching(/^Factura-Recibo .*0,90 €/s)]);
});
