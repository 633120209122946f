/*
 * Runs a till that plays a tablet and reads what its mobile printers put on paper. The hook sets
 * the device first, and each test equips its printer before it opens the till or sells. Printing
 * goes on after a key is pressed, so the receipts are polled rather than read once.
 */
import { expect, test } from './fixtures.ts';
import { COFFEE } from './one-coffee.ts';
import type { Till } from './till.ts';

const LOW_ENERGY = 'Talões BLE';

test.beforeEach(async ({ cloud, till }) => {
  cloud.change({
    config: { app_ask_session_till_open_value: false },
    terminal: { mobile_printer_timeout_between_actions: 1, mobile_printer_timeout_to_disconnect: 0 },
  });
  await till.playDevice('tablet');
});

async function payAndPrint(till: Till): Promise<void> {
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press(/Imprimir/);
  await till.expectFinished();
}

for (const printer of ['low-energy-printer', 'paired-printer'] as const) {
  test(`a tablet prints receipts on its ${printer}, one after another`, async ({ till, cloud }) => {
    cloud.equip(printer);
    await till.sell('0,90 €', COFFEE);
    await payAndPrint(till);
    // The s flag lets the dots run over line ends, and ✂ as the last sign means that the receipt
    // came out whole, up to the cut.
    const receipt = expect.stringMatching(/^Factura-Recibo.*Café Maré Alta.*Dinheiro +0,90 €\n✂$/s);
    await expect.poll(() => cloud.mobile.papers()).toEqual([receipt]);
    await till.press('Continuar');
    await till.press(COFFEE);
    await payAndPrint(till);
    await expect.poll(() => cloud.mobile.papers()).toEqual([receipt, receipt]);
    expect(cloud.agentCalls('print')).toEqual([]);
  });
}

test('the operator reads that a receipt is not whole when the printer goes off in the middle', async ({
  till,
  cloud,
}) => {
  cloud.equip('low-energy-printer');
  cloud.slowMobilePrinter(LOW_ENERGY);
  await till.sell('0,90 €', COFFEE);
  await payAndPrint(till);
  // Switching off must wait until the head of the receipt is on paper; the slowed printer leaves
  // time before the payment line follows.
  await expect.poll(() => cloud.mobile.papers()[0]).toContain('Factura-Recibo');
  cloud.switchMobilePrinter(LOW_ENERGY, false);
  await expect(till.alert('Erro ao Imprimir')).toContainText('O talão pode estar incompleto');
  // One paper, without its payment line: it broke off, and nothing was printed after it.
  expect(cloud.mobile.papers()).toEqual([expect.not.stringContaining('Dinheiro')]);
});

test('the header tests the Bluetooth printer, and turns red with it', async ({ till, cloud }) => {
  cloud.equip('low-energy-printer');
  await till.openSignedIn();
  await till.press(/^Impressora Bluetooth/);
  await expect(till.text('Ligação a Impressora Bluetooth: ON')).toBeVisible();
  expect(cloud.mobile.papers()).toEqual(['Teste de Impressão']);
  cloud.switchBluetooth(false);
  await till.press('Impressora Bluetooth: ON');
  await expect(till.alert('Erro ao Verificar Bluetooth')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.key('Impressora Bluetooth: OFF')).toBeVisible();
});
