/*
 * Plays a customer's wishes at payment through the till's own screens: a tax number, another
 * document, credit, a cheque, a guide or a reservation. The tests start from one coffee at 0,90 €,
 * and `till` presses keys and reads what they show, while `cloud` sets the shop's options and
 * later tells what arrived: requests, papers, mails. The screen is awaited before those records
 * are read, because they fill only as the till gets on with its work.
 */
import { expect, test } from './fixtures.ts';
import { COFFEE } from './one-coffee.ts';

/**
 * Serves both as the pattern that picks the customer and as the text expected on his key. It holds
 * no character with a special meaning in a regular expression; a name with brackets or a plus sign
 * would have to be escaped first.
 */
const HOTEL = 'Hotel Miradouro, Lda';

test.beforeEach(({ cloud }) => cloud.change({ config: { app_ask_session_till_open_value: false } }));

test('a customer wants his tax number on the invoice, not a wrong one, and a second copy on paper', async ({
  till,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^NIF/);
  // The last digit is a check digit. The first eight, weighted 9 down to 2, add up to 156, which
  // leaves 2 when divided by 11, so the number must end in 11 - 2 = 9. Ending in 0 it is refused,
  // while 123456789 is accepted below.
  await till.type('123456780');
  await expect(till.alert('NIF-PT Inválido!')).toContainText(
    'Por favor insira um Nº de Contribuinte válido.',
  );
  await till.press('Ok, Compreendi!');
  // The refused number has left no trace: the key shows what it shows without any number, the same
  // as after "Limpar" below.
  await expect(till.key(/^NIF/)).toContainText('999999990');
  await till.press(/^NIF/);
  await till.type('123456789');
  await expect(till.key(/^NIF/)).toContainText('123456789');
  await till.press('Limpar');
  await expect(till.key(/^NIF/)).toContainText('999999990');
  await till.press(/^NIF/);
  await till.type('123456789');

  await till.press(/^Multibanco/);
  await till.press('Fechar Conta');
  await till.expectFinished();
  // `toMatchObject` ignores fields that aren't named, but an array must have the same length, so
  // this also proves that there is a single payment.
  expect(cloud.requests('sale/new').at(-1)?.body).toMatchObject({
    party_fiscal_number: '123456789',
    payments: [{ payment_method: 2 }],
  });
  await till.press('Imprimir');
  await till.press('Duplicado');
  // Exactly one paper is expected. "Fechar Conta" therefore printed nothing, and the second copy
  // is the only one that came out.
  await expect.poll(() => cloud.station().papers()).toEqual([expect.stringContaining('(123456789)')]);
});

test('a payment stays when the tax number is touched, and goes with a word when the document leaves it out', async ({
  till,
}) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.payWith(/^Dinheiro/, '5');
  await till.press(/^NIF/);
  await till.type('123456789');
  await expect(till.key(/^NIF/)).toContainText('123456789');
  await expect(till.payment).toContainText('Troco:4,10 €');
  // Touching the tax number kept the 5 € and the change of 4,10 €. Choosing another kind of
  // document is what takes the payment away, and the operator is told.
  await till.press(/^Documento/);
  await till.press(/^Factura$/);
  await expect(till.alert('Pagamentos Retirados!')).toBeVisible();
});

test('a customer whom the shop knows pays in 30 days, and gets his invoice by e-mail', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^Cliente/);
  await page.getByPlaceholder(/^Pesquise por Nome/).fill('Miradouro');
  await till.press(new RegExp(HOTEL));
  // He has prices of his own, too late for what is on the sale.
  await till.press('Ok, Compreendi!');
  await expect(till.key(/^Cliente/)).toContainText(HOTEL);
  await till.press(/^Documento/);
  await till.press(/^Factura$/);
  // The sale can't be closed until a way to pay is chosen; "30 Dias" counts as one, although the
  // amount stays owed.
  await expect(till.key('Fechar Conta')).toBeDisabled();
  await till.press(/^30 Dias/);
  await till.press('Fechar Conta');
  await till.expectFinished();
  await expect(page.locator('component-sale-finished')).toContainText('Em Dívida:');
  // The two keys differ in one capital letter: this one leads to the address, which is already
  // filled in, and "Enviar E-Mail" sends.
  await till.press('Enviar E-mail');
  await expect(page.getByLabel('Endereço de E-mail')).toHaveValue('compras@hotelmiradouro.test');
  await till.press('Enviar E-Mail');
  await expect(till.text('E-mail Enviado com Sucesso!')).toBeVisible();
  expect(cloud.outbox()).toMatchObject([
    { to: 'compras@hotelmiradouro.test', attachment: { name: expect.stringContaining('Factura') } },
  ]);
});

test('a cheque is taken from a customer whom the shop knows, with its number and date', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await till.press(/^Pagar$/);
  await till.press(/^Cheque/);
  await expect(till.alert('Pagamento Indisponível')).toContainText(
    'O Método de pagamento não é permitido para consumidores finais.',
  );
  await till.press('Ok, Compreendi!');
  await till.press(/^NIF/);
  await till.type('503456128');
  // This number passes the check and belongs to a customer on file, so the till offers to select
  // him. Only then is the cheque accepted.
  await till.press('Sim, Seleccionar Cliente');
  await till.press(/^Cheque/);
  await till.press('Confirmar');
  // Reference and date are both still empty, hence two messages.
  await expect(till.text('Campo é obrigatório*')).toHaveCount(2);
  await page.getByLabel('Referência Pagamento').fill('CH-77');
  await till.chooseToday('Data Pagamento');
  await till.press('Confirmar');
  await till.press('Fechar Conta');
  await till.expectFinished();
  expect(cloud.requests('sale/new').at(-1)?.body).toMatchObject({
    payments: [
      {
        payment_method: 7,
        payment_doc_reference: 'CH-77',
        payment_doc_date: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
      },
    ],
  });
});

test('goods leave with a guide that says how they travel, or are kept for a date', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({ config: { use_product_reservations: true, use_pos_shipment_guides: true } });
  const options = page.locator('[data-id=open-sale-actions]');
  // Finds the document key by the name "Factura-Recibo", so it works only while that is the
  // document of the sale. The second call relies on a new sale starting with it again, even after
  // a guide.
  const choose = async (document: string) => {
    await options.click();
    await till.press(/^Factura-Recibo/);
    await till.press(document);
  };

  await till.sell('0,90 €', COFFEE);
  await choose('Guia de Transporte');
  await till.press(/^Finalizar$/);
  await expect(till.alert('Nenhum Cliente Seleccionado!')).toBeVisible();
  await till.press('Indicar Cliente');
  await till.press('Indicar NIF');
  await till.type('503456128');
  await till.press('Sim, Seleccionar Cliente');
  await options.click();
  await till.press('Dados de Transporte');
  await page.getByLabel('Matrícula').fill('AA-00-BB');
  await till.press('Guardar');
  await till.press(/^Finalizar$/);
  await till.press('Fechar Conta');
  await till.expectFinished('Guia de Transporte Finalizada com Sucesso!');
  await till.press('Continuar');

  await till.press(COFFEE);
  await choose('Reserva');
  await till.press(/^Finalizar$/);
  await till.chooseToday('Reservar Até');
  await till.press('Confirmar');
  await page.getByLabel('Nome do Cliente').fill('Rosa');
  await till.press('Confirmar');
  await till.press('Fechar Conta');
  await till.expectFinished('Reserva Finalizada com Sucesso!');
  // The list covers the whole test, so the first "Finalizar", stopped for want of a customer, sent
  // nothing. The chosen day of the reservation runs until 23:59.
  expect(cloud.requests('sale/new').map(({ body }) => body)).toMatchObject([
    { document_nature: 322, vehicle_plate: 'AA-00-BB', party_id: 4 },
    { document_nature: 371, party_name: 'Rosa', required_delivery_date: expect.stringMatching(/ 23:59$/) },
  ]);
});
