/*
 * Plays a waiter's phone or tablet in a browser against a simulated cloud and master station, and
 * checks that table orders survive outages, restarts and a change of user. Each test first calls
 * openPhone, which sets the company up and signs terminal R2 in; then it works the screen through
 * Till and breaks or restores the backend through Control. Totals and keys show what the device
 * believes, while the station's papers, its open sales and the ledger show what arrived. One Meia
 * de Leite costs 1,40 €, and with a Galão the table stands at 2,90 €.
 */
import { expect, test } from './fixtures.ts';
import type { SalePayload } from '../src/app/core/records/sale-payload.model.ts';
import type { Till } from './till.ts';
import type { Control } from '../simulator/control.ts';

const company = 'FAROIS';
const ordering = {
  pos_use_layout_orders: true,
  pos_layout_orders_allow_payments: true,
  pos_layout_accounts_pin: '4321',
};

/** A waiter's device; the other terminals stay tills. */
async function openPhone(phone: Till, cloud: Control, device: 'phone' | 'tablet' = 'phone'): Promise<void> {
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  const [, second] = cloud.world.company(company)!.terminals;
  // Changes the settings of the second terminal in place, and before the app opens, so that it
  // starts with them; the first terminal keeps its own.
  Object.assign(second!.settings, ordering);
  await phone.playDevice(device);
  await phone.openSignedIn({ company, till: 'R2' });
  await phone.goToTables();
}

/**
 * Counts papers, not dishes: one paper naming the dish twice counts once, and a paper with only a
 * Galão not at all. It asks the station anew at each call, so that expect.poll can repeat it.
 */
const tickets = (cloud: Control) =>
  cloud
    .station()
    .papers()
    .filter((paper) => paper.includes('Meia de Leite')).length;

test('a waiter goes on without the master station, and loses nothing when his phone starts anew', async ({
  till: phone,
  page,
  cloud,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await openPhone(phone, cloud);
  await phone.press(/^3/);
  await phone.tile(/^Meia de Leite/).click();
  // The first dish is entered with the station on, the second and the order without it.
  cloud.setMood('off');
  await phone.tile(/^Galão/).click();
  await expect(phone.total).toHaveText('2,90 €');
  await phone.press('Pedir');
  await phone.press('Ok, Compreendi!');
  await expect(phone.total).toHaveText('2,90 €');

  // Starts the app anew with the order still unsent: the 2,90 € further down must come from what
  // the phone kept.
  await phone.open();
  await phone.goToTables();
  await phone.press('Ok, Compreendi!');
  cloud.setMood('awake');
  await phone.press('Ir para Mesas');
  await expect(phone.total).toHaveText('2,90 €');
  await phone.press('Pedir');
  await expect(phone.key('Anular')).toBeVisible();
  // Polled, because the paper may come out later than the key appears.
  await expect.poll(() => tickets(cloud)).toBe(1);
  // A second start, now after the order: the table must come back as ordered, and the dish must
  // not be printed again.
  await phone.open();
  await phone.goToTables();
  await expect(phone.key('Anular')).toBeVisible();
  expect(tickets(cloud)).toBe(1);
});

test('a phone that was switched off at a table is no way to it for a colleague, and loses no dish', async ({
  till: phone,
  cloud,
}) => {
  cloud.change({ company, withoutRights: ['pos_allow_access_others_tables'] });
  await openPhone(phone, cloud);
  await phone.press(/^3/);
  await phone.tile(/^Meia de Leite/).click();
  await expect(phone.total).toHaveText('1,40 €');
  // Nothing was ordered yet, so the colleague who signs in next meets a table with an unsent dish.
  await phone.open();
  await phone.press(/Beatriz Conceição/);
  await phone.typePin('5555');
  await phone.press('Ir para Mesas');
  // Number and amount must stand in one key: the table list shows the 1,40 € although the dish was
  // never ordered.
  await phone.press(/^3.*1,40 €/);
  await expect(phone.alert('Esta Mesa pertence ao "Tiago Freitas"')).toBeVisible();
});

test('a waiter who checks the connection reads the tables anew at once', async ({
  till: phone,
  page,
  cloud,
}) => {
  const outage = phone.text('O Posto Principal não responde');
  // Installed before the app opens, so that its timers run on this clock and 15 seconds can pass
  // without waiting.
  await page.clock.install();
  await openPhone(phone, cloud);
  await expect(phone.key(/^3/)).toBeVisible();
  cloud.refuse('agent/pos_sales', 500);
  await phone.pass(15_000);
  await expect(outage).toBeVisible();
  cloud.restore();
  // The tables would also come back by themselves, 15 seconds later.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000));
  await phone.press('Ligação');
  // Each try moves the paused clock by only 100 ms, so ten tries make one second and the answer
  // has real time to arrive in between. A plain wait would stand still, as the clock does.
  await expect(async () => {
    await page.clock.runFor(100);
    expect(await outage.isVisible()).toBe(false);
  }).toPass();
});

test('whoever has ordered touches the next dish as soon as the order is stored', async ({
  till: phone,
  page,
  cloud,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.clock.install();
  await openPhone(phone, cloud);
  await phone.press(/^3/);
  await phone.tile(/^Meia de Leite/).click();
  await expect(phone.total).toHaveText('1,40 €');
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000));
  await phone.press('Pedir');
  // However slow this machine is, the order has its answers before the words have had their two seconds.
  await phone.passUntil(phone.key('Anular'), 1);
  const progress = phone.text(/A Enviar Pedido|Pedido Concluído!/);
  await phone.passUntil(progress, 1);
  // Touched while the words about the order may still be showing: they must not hold up the next
  // dish.
  await phone.tile(/^Galão/).click();
  await phone.passUntil(phone.total.filter({ hasText: '2,90 €' }));
  await expect(progress).toBeHidden();
});

test('a waiter orders, a till adds to his table, and he has it pay', async ({
  till,
  colleague: phone,
  cloud,
}) => {
  await openPhone(phone, cloud);
  await phone.press(/^3/);
  await phone.tile(/^Meia de Leite/).click();
  await phone.press('Mesas');
  // Leaving the table with an unsent dish raises this question; ordering from it must do the same
  // as the key on the table itself.
  await phone.alert('Tem Pedidos por Efectuar!').getByRole('button', { name: 'Pedir' }).click();
  await expect(phone.key(/^3/)).toBeVisible();
  await expect.poll(() => tickets(cloud)).toBe(1);

  await till.openSignedIn({ company, till: 'R1' });
  await till.goToTables();
  await till.press(/^3/);
  await till.tile(/^Galão/).click();
  await till.press('Pedir');
  await expect(till.key('Anular')).toBeVisible();
  // The till still has table 3 open, so the phone is turned away until the till goes back to its
  // tables.
  await phone.press(/^3/);
  await expect(phone.alert('A Mesa #3 está bloqueada!')).toBeVisible();
  await phone.press('Ok, Compreendi!');
  await till.press('Mesas');
  // Waits until the till has left the table; the phone could otherwise still find it locked.
  await expect(till.key(/^3/)).toBeVisible();

  await phone.press(/^3/);
  await expect(phone.total).toHaveText('2,90 €');
  await phone.press('Acções');
  await phone.press('Pagar');
  await phone.press(/^Dinheiro/);
  await phone.press('Fechar Conta');
  await phone.expectFinished();
  // Two devices ordered, yet it is one sale with one document: 1.40 + 1.50 = 2.90.
  expect(phone.ledger(company)).toEqual({ sales: 1, documents: 1, received: [2.9] });
  await expect.poll(() => Object.keys(cloud.station().sales.all())).toEqual([]);
  // Neither the dish added at the till nor the payment may print the first dish again.
  expect(tickets(cloud)).toBe(1);
});

test('a customer reads his bill on the tablet and says how he pays; a till takes that over', async ({
  till,
  colleague: tablet,
  cloud,
}) => {
  await openPhone(tablet, cloud, 'tablet');
  await tablet.press(/^3/);
  await tablet.tile(/^Meia de Leite/).click();
  await tablet.press('Pedir');
  await expect(tablet.key('Anular')).toBeVisible();
  await tablet.press('Mesas');
  await expect(tablet.key(/^3/)).toBeVisible();
  await tablet.press('Acções');
  await tablet.press('Pedir Conta');
  await tablet.press('Indicar Mesa');
  await tablet.press(/^3/);

  await expect(tablet.dialog.getByText('Meia de Leite')).toBeVisible();
  await tablet.press('Aceitar');
  await tablet.dialog.getByRole('radio', { name: /^Multibanco/ }).click();
  await tablet.press('Seguinte');
  await tablet.field('NIF do Cliente').fill('501122338');
  await tablet.field('NIF do Cliente').blur();
  // Leaving the number field has looked the customer up: the name is filled in and locked.
  await expect(tablet.field('Nome do Cliente')).toBeDisabled();
  await expect(tablet.field('Nome do Cliente')).not.toHaveValue('');
  // One digit wrong: the invoice must not name the customer before.
  await tablet.field('NIF do Cliente').fill('501122339');
  await tablet.field('NIF do Cliente').blur();
  await tablet.press('Ok, Compreendi!');
  await expect(tablet.field('Nome do Cliente')).toHaveValue('');
  await tablet.field('NIF do Cliente').fill('123456789');
  // A name written like markup must reach the till as plain text; there getByText finds it only if
  // it is shown letter for letter.
  await tablet.field('Nome do Cliente').fill('<img src=x onerror=alert(1)>');
  await tablet.press('Seguinte');
  await expect(tablet.text('Conta Aceite!')).toBeVisible();

  await till.openSignedIn({ company, till: 'R1' });
  await till.goToTables();
  await till.press(/^3/);
  await expect(till.alert('A Mesa #3 está a Pedir Conta!')).toBeVisible();
  await till.press('Ok, Compreendi');

  await tablet.press('Concluir');
  // A wrong PIN first: the notice is confirmed and the key pressed again, and only 4321, the
  // pos_layout_accounts_pin set above, closes the accepted bill.
  await tablet.typePin('1111');
  await tablet.press('Ok, Compreendi!');
  await tablet.press('Concluir');
  await tablet.typePin('4321');
  await expect(tablet.text('Conta Aceite!')).toBeHidden();

  await till.press(/^3/);
  await till.press(/^Pagar$/);
  await expect(till.payment.getByText('<img src=x onerror=alert(1)>')).toBeVisible();
  await till.payment.getByRole('button', { name: /^Pagamento/ }).click();
  await till.press('Fechar Conta');
  await till.expectFinished();
  expect(till.ledger(company).received).toEqual([1.4]);
  // Compares the sale/new requests in the order they were sent: the first has no table_consults,
  // which gives undefined, and the second has one entry.
  const consults = cloud.requests('sale/new').map(({ body }) => (body as SalePayload).table_consults?.length);
  expect(consults).toEqual([undefined, 1]);
});

// Each pair gives the words for the test's title and the part of the address by which its request
// is known.
for (const [moment, path] of [
  ['its number is taken', 'set_pos_last_order_number'],
  ['the table is stored', 'pos_sale/'],
  ['the kitchen is told', 'print'],
]) {
  test(`an order is cooked once although the phone is switched off while ${moment}`, async ({
    till: phone,
    page,
    cloud,
  }) => {
    await openPhone(phone, cloud);
    // Where the table was stored in time, he reads that the kitchen knows.
    await page.addLocatorHandler(phone.alert('Pedido Concluído!'), () => phone.press('Ok, Compreendi!'));
    await phone.press(/^3/);
    await phone.tile(/^Meia de Leite/).click();
    await expect(phone.total).toHaveText('1,40 €');
    // Listens before the key is pressed, as the request could otherwise be gone before anyone
    // waits for it.
    const sent = page.waitForRequest(
      (request) => request.method() === 'POST' && request.url().includes(path!),
    );
    await phone.press('Pedir');
    // Resolves when the request goes out, not when it is answered, so the restart falls in the
    // middle of the exchange.
    await sent;
    await phone.open();
    await phone.goToTables();
    const [toOrder, isOrdered] = [phone.key('Limpar'), phone.key('Anular')];
    // Either state is right after the restart, depending on how far the order came. The wait must
    // stand before isVisible below, which looks once and does not wait.
    await expect(toOrder.or(isOrdered)).toBeVisible();
    if (await toOrder.isVisible()) await phone.press('Pedir');
    await expect(isOrdered).toBeVisible();
    await expect.poll(() => tickets(cloud)).toBe(1);
    await phone.press('Mesas');
    await expect(phone.key(/^3/)).toBeVisible();
    expect(tickets(cloud)).toBe(1);
    // Lists must agree in length here, so a second sale or a second line would fail as well.
    expect(Object.values(cloud.station().sales.all())).toMatchObject([
      { details: [{ base_qty: 1, order: true }] },
    ]);
  });
}
