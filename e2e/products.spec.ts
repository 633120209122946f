/*
 * Drives the till's product screens in a browser and checks them against the simulated cloud
 * service. Each test starts the till, enters the sales screen and opens a product's menu or form
 * with a long press on a tile or group. What the till then shows is compared with what the
 * simulator holds: its recorded requests and the rows of its company tables. Those rows are looked
 * up before the till acts and read again afterwards, so the tests count on the simulator changing
 * them in place.
 */
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

/** Opens the menu of a product. */
const hold = (till: Till, name: RegExp) => till.tile(name).click({ delay: 900 });
/**
 * Looks inside the open dialog only. A plain string matches any part of the label, whatever its
 * case.
 */
const field = (till: Till, name: string) => till.dialog.getByRole('textbox', { name });
/** With the cursor in the field first: it then shows its number without groups. */
async function fill(till: Till, name: string, value: string): Promise<void> {
  await field(till, name).focus();
  await field(till, name).fill(value);
}

test('a price that is corrected in the middle of a sale holds for the next cup', async ({ till, cloud }) => {
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 1 } }] });
  await till.press('Ir para Vendas');
  await expect(till.total).toHaveText('0,90 €');

  await hold(till, /^Café 0,90/);
  await till.press('Linhas de Preços');
  await expect(field(till, 'PVP Balcão')).toHaveValue('0,90');
  await fill(till, 'PVP Balcão', '1,10');
  await till.press('Confirmar');
  await till.tile(/^Café 1,10/).click();
  await expect(till.lines).toHaveCount(2);
  // 0,90 + 1,10 = 2,00: the cup already in the sale keeps its old price. Were it repriced too, the
  // total would be 2,20.
  await expect(till.total).toHaveText('2,00 €');
  await till.payInCash();
  expect(cloud.requests('info')).toHaveLength(1);
});

test('a new product is refused, put right and sold at once; sold ones can only be taken out of use', async ({
  till,
  page,
  cloud,
}) => {
  const { products } = cloud.world.company('MARE')!.tables;
  const taken = products.find(({ bar_code }) => bar_code)!;
  await till.startWith({});
  await till.press('Ir para Vendas');
  await till.key('Cafetaria').click({ delay: 900 });
  await till.press('Novo Produto');
  // The angle brackets must come back as plain text: the tile is looked up with them further down.
  await field(till, 'Descrição:').fill('Cevada <30cl>');
  await page.getByText('Taxas/Preços').click();
  // Wrong on purpose, like the bar code below. The bar code is refused first, and the price only
  // once the code is right, so the two alerts come in this order.
  await fill(till, 'PVP Balcão', '1000000');
  await page.getByText('Props.').click();
  await till.choose('Tipo de Código de Barras', 'Do Produtor');
  await field(till, 'Código de Barras').fill(taken.bar_code);
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Novo Produto')).toContainText(taken.short_description);
  await till.press('Ok, Compreendi!');
  await field(till, 'Código de Barras').fill('5600000000017');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Novo Produto')).toContainText('demasiado alto');
  await till.press('Ok, Compreendi!');
  await page.getByText('Taxas/Preços').click();
  // One decimal is enough to type: the tile then reads 1,20.
  await fill(till, 'PVP Balcão', '1,2');
  await till.press('Confirmar');

  await till.press('Cafetaria');
  await till.press('Todas');
  await till.press(/^Cevada <30cl> 1,20/);
  await till.payInCash();
  // Exactly one row: neither refused attempt has left a product behind.
  expect(products.filter(({ description }) => description.startsWith('Cevada'))).toHaveLength(1);

  await hold(till, /^Cevada/);
  await till.press('Desactivar Produto');
  await till.press('Confirmar');
  await expect(till.tile(/^Cevada/)).toBeHidden();
});

test('a product is deleted; one that somebody sells at that moment is taken out of use instead', async ({
  till,
  cloud,
}) => {
  const { products, documents } = cloud.world.company('MARE')!.tables;
  // A shop that opens today.
  documents.length = 0;
  const sold = products.find(({ code }) => code === 'CHOCQ')!;
  await till.startWith({});
  await till.press('Ir para Vendas');
  // Stops at the confirmation, because what follows differs: the first product simply goes, the
  // second brings up an alert.
  const remove = async (name: RegExp) => {
    await hold(till, name);
    await till.press('Apagar Produto');
    await till.press('Confirmar');
  };
  await remove(/^Cappuccino/);
  await expect(till.tile(/^Cappuccino/)).toBeHidden();
  // The row itself is gone, whereas the refused product below stays in the table with
  // `is_disabled` set.
  expect(products.some(({ code }) => code === 'CAPPU')).toBe(false);

  // There are no documents left, so this refusal is what tells the till of a sale made meanwhile.
  cloud.refuse(`product/${sold.id}/delete`, 400, { errors: 'O produto já tem movimentos.' }, 1);
  await remove(/^Chocolate/);
  await expect(till.alert('Não foi possível apagar o produto')).toBeVisible();
  await till.press('Confirmar');
  await expect(till.tile(/^Chocolate/)).toBeHidden();
  expect(sold.is_disabled).toBe(true);
});

test('whoever may change prices only changes nothing else of a product, and whoever may not reads them', async ({
  till,
  page,
  cloud,
}) => {
  // `product_prices:change` is not in this list, so prices stay open to him until it is withdrawn
  // below.
  await till.startWith({ withoutRights: ['products:change', 'products:delete', 'terminals:change'] });
  await till.press('Ir para Vendas');
  // The one thing that he may do is done at once.
  await hold(till, /^Café 0,90/);
  await fill(till, 'PVP Esplanada', '1,05');
  await page.getByText('Geral').click();
  await expect(field(till, 'Descrição:')).toBeDisabled();
  await till.press('Confirmar');
  // Waits for the form to close, since the requests are then read once, without polling.
  await expect(till.key('Confirmar')).toBeHidden();
  const [posted] = cloud.requests('product/').filter(({ method }) => method === 'POST');
  // The whole body is compared: 1,05 goes out as the number 1.05, and a description or another
  // price sent along would fail here.
  expect(posted?.body).toEqual({ unit_price_tax_inc_2: 1.05 });

  cloud.change({ withoutRights: ['product_prices:change'] });
  await page.reload();
  await till.press('Ir para Vendas');
  // Still 0,90 on the tile, as only the price for the Esplanada was changed.
  await hold(till, /^Café 0,90/);
  await expect(field(till, 'PVP Esplanada')).toHaveValue('1,05');
  await expect(field(till, 'PVP Esplanada')).toBeDisabled();
  await expect(till.key('Confirmar')).toBeHidden();
});

test('a photo of a good camera is made small enough for the cloud service', async ({ till, page, cloud }) => {
  await till.startWith({});
  await till.press('Ir para Vendas');
  await hold(till, /^Café 0,90/);
  await till.press('Editar Imagem');
  // Waiting begins before the key is pressed, else the event could pass unheard.
  const chooser = page.waitForEvent('filechooser');
  await till.press('Escolher Ficheiro');
  await (await chooser).setFiles({ name: 'cafe.bmp', mimeType: 'image/bmp', buffer: aPhoto(2000, 1500) });
  await expect(till.text('A Guardar Imagem')).toBeHidden();
  const cup = cloud.world.company('MARE')!.tables.products.find(({ code }) => code === 'CAFE')!;
  // Polled, because the notice also counts as hidden before it first appears, when the path may
  // not be written yet.
  await expect.poll(() => cup.photo_image_path).toContain(`product-${cup.id}`);
});

/** A picture without compression: three bytes for each point. */
function aPhoto(width: number, height: number): Buffer {
  // A BMP file: 14 bytes of file header and 40 of picture header, then the points. Fields not
  // written stay zero, which for the compression field means none. Rows must fill a multiple of
  // four bytes and no padding is added, so the width has to be a multiple of four: 2000 points
  // make 6000 bytes. With 1500 rows the file has 9,000,054 bytes.
  const header = Buffer.alloc(54);
  header.write('BM');
  header.writeUInt32LE(54 + width * height * 3, 2);
  header.writeUInt32LE(54, 10);
  header.writeUInt32LE(40, 14);
  header.writeInt32LE(width, 18);
  header.writeInt32LE(height, 22);
  header.writeUInt16LE(1, 26);
  header.writeUInt16LE(24, 28);
  return Buffer.concat([header, Buffer.alloc(width * height * 3, 0x7f)]);
}
