/*
 * Pays by card in the payment application of a tablet, which also prints, and compares what the
 * network charged with the ledger and with what the operator reads. The hook equips the
 * application and sets the device before the till opens. A test asks for the card, then ends the
 * payment from outside with the result it wants. Where the application gives no clear result, the
 * operator's word decides whether the sale is paid.
 */
import type { Page } from '@playwright/test';
import readCode from 'jsqr';
import type { Control } from '../simulator/control.ts';
import { escPosPrintQrCode } from '../src/app/devices/printing/esc-pos.rules.ts';
import { expect, test } from './fixtures.ts';
import { COFFEE, expectPaidOnce, ONE_SALE } from './one-coffee.ts';
import type { Till } from './till.ts';

const NETWORK = /^Multibanco \(SIBS\)/;
/** What the payment network has taken, in cents. */
const charged = (cloud: Control) => cloud.mobile.paymentApplication.book.balance();

const askForCard = (till: Till) => till.askAtDevice(NETWORK, till.text('A Processar Pagamento...'));

test.beforeEach(async ({ till, cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.equip('payment-network');
  await till.playDevice('tablet');
});

/** The pixels of a picture on paper. */
const pixelsOf = (page: Page, address: string) =>
  page.evaluate(async (src) => {
    const picture = Object.assign(new Image(), { src });
    await picture.decode();
    const { width, height } = picture;
    const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;
    // White goes first because transparent pixels would otherwise reach the code reader as black.
    pen.fillStyle = 'white';
    pen.fillRect(0, 0, width, height);
    pen.drawImage(picture, 0, 0);
    // A plain array crosses from the browser to the test, which turns it back into the clamped one
    // that the reader wants.
    return { width, height, data: [...pen.getImageData(0, 0, width, height).data] };
  }, address);

test('a customer pays at the tablet, which prints his receipt, and codes as pictures', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  await expect
    .poll(() => cloud.mobile.paymentApplication.shown()['payment'])
    .toEqual({ cents: 90, reference: 'Consumidor Final' });
  cloud.endNetworkPayment();
  await expectPaidOnce(till, () => charged(cloud));
  await expect.poll(() => cloud.mobile.papers()).toEqual([expect.stringMatching(/Café.*0,90 €/s)]);

  // The long tail makes a dense code, which could not be read if its modules were printed too
  // small or blurred.
  const code = `A:514100990*B:999999990*${'x'.repeat(150)}`;
  // A 200 here is no refusal: it hands the till a print command of the test's own in place of the
  // usual answer.
  cloud.refuse('sale/', 200, { print_commands: [escPosPrintQrCode(code, { isSibsTablet: true })] });
  await till.press('Imprimir');
  await till.press('Original');
  await expect.poll(() => cloud.mobile.papers()).toHaveLength(2);
  // The picture stands on the paper as a data address that ends before the next `]`.
  const { data, width, height } = await pixelsOf(page, /data:[^\]]+/.exec(cloud.mobile.papers()[1]!)![0]);
  expect(width).toBe(240);
  expect(readCode(Uint8ClampedArray.from(data), width, height)?.data).toBe(code);
});

test('a refused card charges nobody, and the printer without paper is named', async ({ till, cloud }) => {
  cloud.setTabletPrinter('no-paper');
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  cloud.endNetworkPayment('declined');
  await expect(till.alert('Erro no Pagamento SMARTPOS!')).toContainText('Mensagem: Rejeitado');
  expect(charged(cloud)).toBe(0);
  await till.press('Ok, Compreendi!');
  await till.press(NETWORK);
  await expect(till.text('A Processar Pagamento...')).toBeVisible();
  cloud.endNetworkPayment();
  // Paper is a matter apart: the sale is closed and charged once, even though no receipt came out.
  await expect(till.alert('Erro ao Imprimir Talão')).toContainText('Impressora Sem Papel!');
  expect(till.ledger()).toEqual(ONE_SALE);
  expect(charged(cloud)).toBe(90);
});

test('a tip that is typed in the application stays out of the sale', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  // 140 cents are paid for a sale of 90; the 50 above it are not the sale's, and the ledger shows
  // 0.9 received.
  cloud.endNetworkPayment('paid', 140);
  await till.expectFinished();
  expect(till.ledger()).toEqual(ONE_SALE);
});

test('what was taken is given back in the application, and then paid anew', async ({ till, cloud }) => {
  // The card is charged before the document is refused, which leaves a payment on the sale that
  // has to go back first.
  cloud.refuse('sale/new', 400, { errors: 'A caixa está fechada.' }, 1);
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  cloud.endNetworkPayment();
  await till.press('Ok, Compreendi!');
  await till.press('Devolver Pagamento (TPA)');
  await till.alert('Tem a certeza que pretende devolver?').getByRole('button', { name: 'Confirmar' }).click();
  await expect(till.text(/faça a devolução na aplicação de pagamentos do tablet/)).toBeVisible();
  await till.press('Sim, Foi Devolvido');
  await till.press(NETWORK);
  await expect(till.text('A Processar Pagamento...')).toBeVisible();
  cloud.endNetworkPayment();
  await till.expectFinished();
  expect(till.ledger()).toEqual(ONE_SALE);
});

test('the operator says how a payment ended that the application kept to itself', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  // Charged, but without telling the result. The till can't know, so it asks, and 'Sim' closes the
  // sale without a second charge.
  cloud.endNetworkPayment('silent-charged');
  await expect(till.alert('Erro no Pagamento SMARTPOS!')).toContainText('Erro Desconhecido');
  await till.press('Ok, Compreendi!');
  await till.press('Sim, Foi Cobrado');
  await expectPaidOnce(till, () => charged(cloud));
});

test('a payment is still on the sale after the till was closed behind the application', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await askForCard(till);
  await page.reload();
  // The payment ends after the reload, when the page that asked for it is gone. The sale must
  // still remember that one was begun.
  cloud.endNetworkPayment();
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await expect(till.text('Pagamento por Confirmar')).toBeVisible();
  await till.press('Sim, Foi Cobrado');
  await expectPaidOnce(till, () => charged(cloud));
});

test('no browser offers the payment network', async ({ till }) => {
  await till.playDevice('' as 'phone');
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  // Waiting for the cash key first shows that the choices are drawn; otherwise the hidden key
  // would prove nothing.
  await expect(till.key(/^Dinheiro/)).toBeVisible();
  await expect(till.key(NETWORK)).toBeHidden();
});
