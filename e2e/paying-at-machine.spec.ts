/*
 * Pays for coffees at a simulated cash machine, with coins given in cents and the balance of its
 * book as proof of what it kept. The hook equips the machine before the till opens; the tests then
 * let coins, faults or lost answers come while a payment runs. The order matters, because a fault
 * has to be set before the step that must meet it. In the end the machine and the ledger must
 * agree.
 */
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { COFFEE, expectPaidOnce } from './one-coffee.ts';
import type { Till } from './till.ts';

const MACHINE = /^Dinheiro \(ALICE\)/;
const kept = (cloud: Control) => cloud.cashMachine.book.balance();
const machine = (till: Till) => till.text('A Aguardar Pagamento...');

test.beforeEach(({ cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.equip('cash-machine');
});

const askForCash = (till: Till) => till.askAtDevice(MACHINE, machine(till));

test('a customer gets his change from the cash machine, also when an answer is lost', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCash(till);
  cloud.insertCash(50);
  await expect(page.locator('component-cash-machine')).toContainText('Recebido:0,50 €');
  // Armed before the last coin, so that the till misses an answer and has to ask again. 50 + 200 =
  // 250 cents go in, 160 come back as change, and 90 stay.
  cloud.dropNextAnswer('cash-machine/operation');
  cloud.insertCash(200);
  await expectPaidOnce(till, () => kept(cloud));
});

test('a customer who changes his mind gets back what he put in, before and after he has paid', async ({
  till,
  cloud,
}) => {
  // Refuses one document only. The attempt cancelled below never gets that far, so the refusal
  // meets the second one, when the cash is already in the machine.
  cloud.refuse('sale/new', 400, { errors: 'A caixa está fechada.' }, 1);
  await till.sell('0,90 €', COFFEE);
  await askForCash(till);
  cloud.insertCash(50);
  await till.press('Cancelar Pagamento');
  await till.press('Confirmar');
  await expect(till.alert('Pagamento Cancelado!')).toContainText('Transação Cancelada');
  await till.press('Ok, Compreendi!');
  expect(kept(cloud)).toBe(0);

  await till.press(MACHINE);
  await expect(machine(till)).toBeVisible();
  cloud.insertCash(100);
  await expect(till.alert('Erro ao Finalizar Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');

  cloud.setCashMachine('jammed');
  await till.press('Devolver Pagamento (ALICE4Cash)');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Devolver Pagamento')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.alert('Devolveu o Dinheiro à Mão?')).toContainText('0,90 €');
  // 'Não' says that nobody handed the money back, so the payment stays on the sale and the machine
  // can return it once it works.
  await till.press('Não');

  cloud.setCashMachine('ready');
  await till.press('Devolver Pagamento (ALICE4Cash)');
  await till.press('Confirmar');
  await expect(till.payment).toContainText('Em Dívida:0,90 €');
  expect(kept(cloud)).toBe(0);
  expect(till.ledger()).toMatchObject({ documents: 0 });
});

test('a till that is loaded again while the cash machine counts finds the money', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCash(till);
  cloud.insertCash(50);
  await page.reload();
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await expect(machine(till)).toBeVisible();
  // The 50 cents from before the reload still count: with these they make 100, and 10 go back.
  cloud.insertCash(50);
  await expectPaidOnce(till, () => kept(cloud));
});

test('a payment that ends while the till asks whether to cancel it, or can’t reach the machine, counts', async ({
  till,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCash(till);
  await till.press('Cancelar Pagamento');
  // The coin lands while the question is open. The completed payment wins, and the sale closes
  // without an answer.
  cloud.insertCash(100);
  await till.expectFinished();
  await till.press('Continuar');

  await till.press(COFFEE);
  await askForCash(till);
  cloud.insertCash(50);
  cloud.silence('cash-machine/');
  // The till gives the machine 20 seconds before it asks somebody to look.
  await till.key('Consultar Novamente').waitFor({ timeout: 60_000 });
  // This coin falls while the machine can't be reached, so the till learns of the full 100 cents
  // only when it asks again.
  cloud.insertCash(50);
  cloud.restore();
  await till.press('Consultar Novamente');
  await till.expectFinished();
  expect(till.ledger()).toEqual({ sales: 2, documents: 2, received: [0.9, 0.9] });
  expect(kept(cloud)).toBe(180);
});

test('a cash machine that is busy, jammed or silent takes no money', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  cloud.setCashMachine('busy');
  await till.press(MACHINE);
  await expect(till.alert('Máquina de Pagamentos em Uso!')).toBeVisible();
  await till.press('Ok, Compreendi!');

  cloud.setCashMachine('jammed');
  await till.press(MACHINE);
  await expect(machine(till)).toBeVisible();
  cloud.insertCash(50);
  await expect(till.alert('Pagamento Cancelado!')).toContainText('A Operação foi terminada com erro!');
  await till.press('Ok, Compreendi!');

  cloud.silence('cash-machine/');
  await till.press(MACHINE);
  await expect(till.alert('Pagamento Cancelado!')).toContainText('Falhou Comunicação com Gaveta');
  // Nothing is kept after three attempts, though 50 cents were put in at the second: a payment
  // that fails gives them back.
  expect(kept(cloud)).toBe(0);
  expect(till.ledger()).toMatchObject({ documents: 0 });
});
