/*
 * Pays by card at a terminal and follows the money when the card, an answer, the document, the
 * network or the page fails halfway. Most tests run the same path: sell a coffee, ask for the
 * card, present it with some outcome, then compare the terminal's book in cents with the ledger in
 * euros. Faults are set before the card is presented, because the charge and the document follow
 * by themselves. A charge must stay with its sale until that is closed or the money given back.
 */
import { TpaPosState } from '../src/app/core/enums/devices.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { COFFEE, expectPaidOnce, ONE_SALE } from './one-coffee.ts';
import type { Till } from './till.ts';

const CARD = /^Multibanco \(Terminal\)/;
/** What the terminal has taken and not given back, in cents. */
const charged = (cloud: Control) => cloud.station().cardTerminal.book.balance();

const askForCard = (till: Till) => till.askAtDevice(CARD, till.key('Cancelar Operação'));

test.beforeEach(({ cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.equip('card-terminal');
  // With this on and the period open, the tests can pay straight away; the first test turns both
  // back to go through 'Abrir Período'.
  cloud.change({ terminal: { tpa_payment_system_asked_start: true } });
  cloud.station().cardTerminal.setPeriod(TpaPosState.OPEN);
});

test('a customer pays by card, and gets both receipts', async ({ till, cloud }) => {
  cloud.change({ terminal: { tpa_payment_system_asked_start: false } });
  cloud.station().cardTerminal.setPeriod(TpaPosState.CLOSED);
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await till.press('Abrir Período');
  await till.press(COFFEE);
  await askForCard(till);
  cloud.insertCard();
  // Once the card is in, the operator can no longer cancel from the till.
  await expect(till.key('Cancelar Operação')).toBeHidden();
  cloud.presentCard();
  await expectPaidOnce(till, () => charged(cloud));
  // The order counts: the terminal's slip for the customer comes out before the receipt of the
  // sale.
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([
      expect.stringMatching(/EUR 0,90\n.*CÓPIA CLIENTE/s),
      expect.stringMatching(/Multibanco \(Terminal\) +0,90 €/),
    ]);
});

test('a customer signs the merchant’s copy before his sale is closed', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  cloud.presentCard('to-sign');
  await expect(till.alert('Assinatura do Cliente!')).toBeVisible();
  // Only the copy to be signed is on paper so far, and no document is made until the operator has
  // confirmed the signature.
  expect(cloud.station().papers()).toEqual([expect.stringContaining('ASSINATURA')]);
  expect(till.ledger()).toMatchObject({ documents: 0 });
  // The printer was out of paper.
  await till.press('Imprimir Novamente');
  await expect.poll(() => cloud.station().papers()).toHaveLength(2);
  await till.press('Assinatura Verificada!');
  await till.expectFinished();
  expect(till.ledger()).toEqual(ONE_SALE);
});

test('nobody holds his card to the terminal for a sale that costs nothing', async ({ till, cloud }) => {
  // A discount of 100 % brings the total to nothing. Choosing the card then closes the sale with
  // no purchase sent and no amount received.
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 1 }, more: { global_discount1: 100 } }] });
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await till.press(CARD);
  await till.expectFinished();
  expect(till.ledger()).toEqual({ sales: 1, documents: 1, received: [] });
  expect(cloud.agentCalls('ingenico/purchase')).toEqual([]);
});

test('nobody is charged who can’t pay, and the sale is paid in cash', async ({ till, page, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  await till.press('Cancelar Operação');
  await expect(till.text('Cancelado')).toBeVisible();
  for (const [end, said] of [
    ['wrong-pin', 'PIN Incorrecto'],
    ['out-of-context', 'CARTÃO NÃO ACEITE'],
  ] as const) {
    await till.press('Fechar Aviso');
    // The outcome is laid down before the key is pressed, since this attempt runs to its end by
    // itself.
    cloud.presentCard(end);
    await till.press(CARD);
    await expect(till.text(said)).toBeVisible();
  }
  // A click beside the window closes the last notice, so that another way to pay can be chosen.
  await page.mouse.click(4, 400);
  await till.press(/^Dinheiro/);
  await till.press('Fechar Conta');
  await till.expectFinished();
  expect(till.ledger()).toEqual(ONE_SALE);
  expect(charged(cloud)).toBe(0);
});

test('an answer lost after the charge, and a document refused, charge nobody again', async ({
  till,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  // The terminal charges and only its answer is lost; the document is then refused once as well.
  // Both are armed before the payment starts.
  cloud.dropNextAnswer('agent/ingenico/purchase');
  cloud.refuse('sale/new', 400, { errors: 'A caixa está fechada.' }, 1);
  await askForCard(till);
  cloud.presentCard();
  await till.press('Sim, Foi Cobrado');
  await expect(till.alert('Erro ao Finalizar Venda')).toContainText('A caixa está fechada.');
  await till.press('Ok, Compreendi!');
  // The confirmed payment is still on the sale, so closing it anew sends a document and no second
  // purchase.
  await till.press('Fechar Conta');
  await expectPaidOnce(till, () => charged(cloud));
  expect(cloud.agentCalls('ingenico/purchase')).toHaveLength(1);
});

test('nothing is given back unwarned of a sale that may have its document', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  cloud.dropNextAnswer('sale/new');
  await askForCard(till);
  cloud.presentCard();
  await expect(till.alert('Sem Resposta do Tessaro!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press('Devolver Pagamento (TPA)');
  const question = till.alert('Tem a certeza que pretende devolver?');
  // The lost answer may hide a document that exists, and giving the money back would leave that
  // document unpaid. The operator stops here and picks out the document as this sale's instead.
  await expect(question).toContainText('pode já ter sido emitido');
  await question.getByRole('button', { name: 'Não' }).click();
  await till.press('Fechar Conta');
  await till.press('É o Desta Venda');
  await expectPaidOnce(till, () => charged(cloud));
});

test('what was charged stays on the sale, whatever happens to that, until it is given back', async ({
  till,
  cloud,
}) => {
  cloud.change({ terminal: { pos_allow_quick_finalize: true } });
  cloud.refuse('sale/new', 400, { errors: 'A caixa está fechada.' }, 1);
  const money = till.alert('A Venda Já Tem um Pagamento!');
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  cloud.presentCard();
  await expect(till.alert('Erro ao Finalizar Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press(/^Fechar$/);
  // Neither quick cash nor cancelling may get past a payment that the sale holds; both are stopped
  // with the amount in question.
  for (const key of ['Pagar Dinheiro', /^Cancelar/]) {
    await till.press(key);
    await expect(money).toContainText('0,90 €');
    await till.press('Ok, Compreendi!');
  }
  // Even with the total down to zero, the sale still holds what was charged and offers to give it
  // back.
  await till.press('Menos uma unidade');
  await expect(till.total).toHaveText('0,00 €');
  await till.press(/^Pagar$/);
  await till.press('Devolver Pagamento (TPA)');
  await till.press('Confirmar');
  await expect.poll(() => charged(cloud)).toBe(0);
  await expect(till.payment).toContainText('Total Pago:0,00 €');
  expect(till.ledger()).toMatchObject({ documents: 0 });
});

test('the network goes after a quick payment by card: it is closed later, without a second charge', async ({
  till,
  page,
  cloud,
}) => {
  // Shown when the sale was on its way already.
  await page.addLocatorHandler(till.alert('Atenção!'), () => till.press('Confirmar'));
  cloud.change({
    terminal: { pos_allow_quick_finalize: true, pos_allow_quick_finalize_ask_confirmation: true },
  });
  await till.sell('0,90 €', COFFEE);
  await till.press('Pagar Rápido');
  await till.press(CARD);
  await expect(till.key('Cancelar Operação')).toBeVisible();
  // Cut before the card is presented: the terminal charges, but the sale can't reach the server.
  cloud.cut();
  cloud.presentCard();
  await expect(till.alert('Sem Ligação à Internet!')).toBeVisible();
  cloud.restore();
  await till.press('Ok, Compreendi!');
  // The payment is on the sale already, so this closes it without asking for a way to pay.
  await till.press(/^Pagar$/);
  await expectPaidOnce(till, () => charged(cloud));
});

test('another till closes the table that one till has charged', async ({ till, colleague, cloud }) => {
  cloud.equip('card-terminal', true, 'FAROIS');
  cloud.change({
    company: 'FAROIS',
    config: { app_ask_session_till_open_value: false },
    terminal: { tpa_payment_system_asked_start: true },
  });
  cloud.refuse('sale/new', 400, { errors: 'A caixa está fechada.' }, 1);
  // Takes both tills to the same table 3, where the second finds the sale that the first has left.
  const openTable = async (who: Till, code: string) => {
    await who.openSignedIn({ company: 'FAROIS', till: code });
    await who.identify(/Ana Ribeiro/, '1111');
    await who.press('Ir para Mesas');
    await who.press(/^3/);
  };
  await openTable(till, 'R1');
  await till.press(COFFEE);
  await askForCard(till);
  cloud.presentCard();
  await expect(till.text('A caixa está fechada.')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press(/^Fechar$/);
  await till.press('Início');

  await openTable(colleague, 'R2');
  await colleague.press(/^Pagar$/);
  // No card is asked for at this till: the charge came with the table, and 'Pagar' alone closes
  // it.
  await colleague.expectFinished(/Finalizada com Sucesso!/);
  expect(till.ledger('FAROIS')).toEqual(ONE_SALE);
  expect(charged(cloud)).toBe(90);
});

test('a payment that the terminal has lost is looked up, and never taken for that of the customer before', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  cloud.presentCard();
  await till.expectFinished();
  await till.press('Continuar');
  await till.press(COFFEE);
  await till.press(/^Pagar$/);
  // Neither attempt leaves a charge behind. The earlier customer paid the same 90 cents, and his
  // payment must not pass for this one, so the book stays at 90.
  for (const [end, question] of [
    ['lost-uncharged', 'Ligação TPA OK!'],
    ['half-done', 'Iniciar Devolução'],
  ] as const) {
    cloud.presentCard(end);
    await till.press(CARD);
    await till.press(question);
    await expect(till.text(/Clique fora da janela para fechar/)).toBeVisible();
    await page.mouse.click(4, 400);
    expect(charged(cloud)).toBe(90);
  }
  expect(till.ledger()).toEqual(ONE_SALE);
  // This time the card is charged, and the look-up finds it: 90 + 90 = 180 cents, with two
  // documents.
  cloud.presentCard('not-printed');
  await till.press(CARD);
  await till.press('Ligação TPA OK!');
  await till.expectFinished();
  expect(till.ledger()).toEqual({ sales: 2, documents: 2, received: [0.9, 0.9] });
  expect(charged(cloud)).toBe(180);
});

test('a till that is loaded again while its first customer pays by card asks what became of his money', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  cloud.insertCard();
  // The card's result comes when the page that asked for it is gone. On 'Pagar' the till shows the
  // terminal's last transaction, and the operator says whether it was charged.
  await page.reload();
  cloud.presentCard();
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await expect(till.text(/Última transacção no TPA: 0.90/)).toBeVisible();
  await till.press('Sim, Foi Cobrado');
  await expectPaidOnce(till, () => charged(cloud));
});
