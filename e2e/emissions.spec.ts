/*
 * Emits credit notes, receipts, sales and gift tickets through the till's dialogs, then checks
 * both ends: what the screen says, and which documents and papers the simulated cloud holds. The
 * tests pick records out of the MARE tables with `latest` or by key. Some change those records in
 * place to set the scene, so where a change comes before or after the screen opens matters. After
 * an emission the same tables are read again, once the screen has shown that the attempt is over.
 */
import { DocumentNature, DocumentStatus } from '../src/app/core/enums/documents.ts';
import type { StoredDocument } from '../simulator/cloud/tables.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { thisYear } from './this-year.ts';
import type { Till } from './till.ts';

const documents = (cloud: Control) => cloud.world.company('MARE')!.tables.documents;
/**
 * Takes the last match in table order, so it finds a new document only once that is stored. Wait
 * for the screen first, or an older document of the same nature comes back.
 */
const latest = (cloud: Control, nature: DocumentNature) =>
  documents(cloud).findLast((document) => document.nature === nature)!;
/**
 * Polls because paper may come out after the screen has moved on. The papers of all stations are
 * joined, so it doesn't matter which one printed.
 */
const expectPrinted = (cloud: Control, text: string) =>
  expect.poll(() => cloud.stations.flatMap((station) => station.papers()).join('\n')).toContain(text);

/** One line after the other, with all that is left of it. */
const chooseAll = async (till: Till, { details }: StoredDocument) => {
  for (const { code } of details) {
    // The pattern ends right after the quantity, so a line shown as `Qtd: 2 | 9` doesn't match. If
    // two lines share a code, `first()` can thus go on to the one not yet taken.
    await till
      .key(new RegExp(`^${code}: .* Qtd: [\\d,]+$`))
      .first()
      .click();
    await till.press('Confirmar');
  }
};

test('a customer brings one of two articles back', async ({ till, cloud }) => {
  await till.openFunction(/^Devoluções/);
  await till.field('Pesquise por Nº de Doc').fill(`FR ${thisYear()}A/1`);
  // The dot matches whichever single character the screen puts between series and number.
  await till.press(new RegExp(`^Factura-Recibo ${thisYear()}A.1 `));
  // Clears the preselection, so that GEL1 alone comes back. The disabled button then proves that
  // an empty return can't be emitted.
  await till.press('Desmarcar Todos');
  await expect(till.key('Emitir Devolução')).toBeDisabled();

  await till.press(/^GEL1/);
  await till.press('Confirmar');
  // No digit was typed, so the whole line is taken: base_qty 2 for 5,00 together, the same figures
  // the stored note must have.
  await expect(till.dialog.locator('.tk-figure')).toHaveText('5,00 €');
  await till.press('Emitir Devolução');
  await till.press('Confirmar');
  await till.press(/^Dinheiro/);
  await till.press('Confirmar');
  await expect(till.text('Notas de Crédito [1]')).toBeVisible();
  await expect(till.key(/^GEL1/)).toBeHidden();
  const note = latest(cloud, DocumentNature.credit_note);
  expect(note).toMatchObject({ total: 5, details: [{ code: 'GEL1', base_qty: 2 }] });
  await expectPrinted(cloud, note.key);
});

test('more than was sold never comes back, and nothing of an annulled sale', async ({ till, cloud }) => {
  await till.openFunction(/^Devoluções/);
  await till.field('Pesquise por Nº de Doc').fill(`FR ${thisYear()}A/1`);
  await till.press(new RegExp(`^Factura-Recibo ${thisYear()}A.1 `));
  await till.press('Desmarcar Todos');
  await till.press(/^GEL1/);
  // Nine against the two that were sold. The dialog accepts the digit; the refusal is expected
  // only at the end of `emit`.
  await till.press(/^9$/);
  await till.press('Confirmar');
  // Goes all the way through payment and expects to fail. It leaves the return dialog open, so it
  // can be called again.
  const emit = async () => {
    await till.press('Emitir Devolução');
    await till.press('Confirmar');
    await till.press(/^Dinheiro/);
    await till.press('Confirmar');
    await expect(till.alert('Erro ao Emitir Nota de Crédito')).toBeVisible();
    await till.press('Ok, Compreendi!');
  };
  await emit();
  // He sees what he has typed, and can correct it.
  await expect(till.key(/^GEL1.*Qtd: 2 \| 9/)).toBeVisible();

  const sale = documents(cloud).find(({ key }) => key === `FR ${thisYear()}A/1`)!;
  // Annulled while the dialog is still open on it, so the till began this return from a sale that
  // was valid.
  sale.status = DocumentStatus.annulled;
  await emit();
  await expect(till.key('Tentar Novamente')).toBeVisible();
  // Looks for anything that names the sale as its origin, which covers both failed attempts at
  // once.
  expect(documents(cloud).filter(({ origin }) => origin === sale.id)).toEqual([]);
});

test('a customer pays a part of his invoice once, though nobody hears that it was stored', async ({
  till,
  cloud,
}) => {
  await till.openFunction(/^Emitir Recibo/);
  await till.press(new RegExp(`^Factura ${thisYear()}A.3 `));
  await till.press(/Em Dívida: 16,05/);
  // Types 99, more than the 16,05 owed, to provoke the warning.
  for (const digit of [/^9$/, /^9$/]) await till.press(digit);
  await till.press('Confirmar');
  await expect(till.alert('Aviso!')).toContainText('no máximo 16,05');
  await till.press('Ok, Compreendi!');

  const invoice = documents(cloud).find(({ key }) => key === `FT ${thisYear()}A/3`)!;
  // Has to be set before the last confirmation. The receipt is stored, yet the till gets no answer
  // and reports an error.
  cloud.dropNextAnswer(`sale/${invoice.id}/emit-receipt`);
  // Removes the 99 first, otherwise the 6 would be added to it.
  await till.press(/^Limpar/);
  await till.press(/^6$/);
  await till.press('Confirmar');
  await till.press(/^Dinheiro/);
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Emitir Recibo')).toBeVisible();
  await till.press('Ok, Compreendi!');
  const receipt = latest(cloud, DocumentNature.receipt);
  await expect(till.alert('Foi Emitido Outro Documento!')).toContainText(receipt.key);
  await till.press('Ok, Compreendi!');

  // It is printed from here.
  await till.press(new RegExp(`^Recibo: ${receipt.key}`));
  await till.press('Imprimir Talão');
  await till.press('Original');
  await expectPrinted(cloud, receipt.key);
  await till.dialog.getByRole('button', { name: 'Fechar' }).last().click();
  // 16,05 less 6 is 10,05. Had the receipt been stored twice, 4,05 would be left.
  await expect(till.key(/Em Dívida: 10,05/)).toBeVisible();
  expect(receipt.total).toBe(6);
});

test('two terminals sell the same order at once: it is sold once', async ({ till, colleague, cloud }) => {
  const order = latest(cloud, DocumentNature.purchase_order);
  // Brings both tills to their last step, one after the other, before either confirms. Confirming
  // inside this loop would let the first sale finish before the second begins.
  for (const at of [till, colleague]) {
    await at.openFunction(/^Encomendas/);
    await at.press(new RegExp(`^Nota Encom. ${thisYear()}A.${order.number} `));
    await at.press('Emitir Venda');
    await chooseAll(at, order);
    await at.press('Converter Encomenda');
    await at.press(/^Dinheiro/);
  }
  await Promise.all([till, colleague].map((at) => at.press('Confirmar')));
  const sales = () => documents(cloud).filter(({ origin }) => origin === order.id);
  // Both tills must arrive here, the one that came second as well.
  for (const at of [till, colleague]) await expect(at.text('Todos os Items')).toBeVisible();
  // Matching against an array of one also checks the length, so a second sale would fail here.
  expect(sales()).toMatchObject([{ nature: DocumentNature.invoice_receipt, total: order.total }]);
  await expectPrinted(cloud, sales()[0]!.key);
});

test('an estimate becomes an invoice for whom it was made in the end', async ({ till, cloud }) => {
  const estimate = latest(cloud, DocumentNature.estimate);
  // Its sale leads to it.
  const sale = latest(cloud, DocumentNature.invoice_receipt);
  // Links the two records before the sale is opened, so that its screen offers the estimate's key
  // to press.
  sale.origin = estimate.id;
  await till.openFunction(/^Vendas/);
  await till.press(new RegExp(sale.key));
  await till.press(estimate.key);
  await till.press('Emitir Venda');
  await till.press('Indique Cliente');
  await till.press('Adriana Esteves Abrantes Código: 7 ');
  await till.press(/^Converter Para/);
  // An invoice is not paid on the spot, so no means of payment is chosen below.
  await till.press(/^Factura$/);
  await chooseAll(till, estimate);
  await till.press('Converter Orçamento');
  await till.press('Confirmar');
  await expect(till.key(/^Factura: FT/)).toBeVisible();
  const invoice = latest(cloud, DocumentNature.invoice);
  expect(invoice.party_name).toBe('Adriana Esteves Abrantes');
  await expectPrinted(cloud, invoice.key);
});

test('what was delivered on a guide is sold in two parts', async ({ till, cloud }) => {
  const guide = latest(cloud, DocumentNature.transport_guide);
  // Leaves a single line of three units, so the two rounds add up: 3 less 1 leaves 2, and taking 2
  // leaves nothing.
  guide.details.splice(1);
  guide.details[0]!.base_qty = 3;
  await till.openFunction(/^Guias/);
  await till.press(new RegExp(`^Guia de Transporte ${thisYear()}A.${guide.number} `));
  await till.press('Emitir Venda');
  for (const [left, taken] of [
    [3, /^1$/],
    [2, /^2$/],
  ] as const) {
    // The quantity stands at the end of the pattern, so the second round also proves that the
    // first took exactly one.
    await till.press(new RegExp(`^${guide.details[0]!.code}: .* Qtd: ${left}$`));
    await till.press(taken);
    await till.press('Confirmar');
    await till.press('Converter Guia');
    await till.press(/^Dinheiro/);
    await till.press('Confirmar');
    await expect(till.dialog.getByRole('radio', { name: 'Vendas' })).toBeVisible();
    // Only the first round has something left to convert and must go back to the items; after the
    // second there is nothing to return to.
    if (left > 2) await till.dialog.getByRole('radio', { name: /^Items por Converter/ }).click();
  }
  await expect(till.text('Todos os Items')).toBeVisible();
  const sales = documents(cloud).filter(({ origin }) => origin === guide.id);
  expect(sales.map(({ details }) => details[0]!.base_qty)).toEqual([1, 2]);
  for (const { key } of sales) await expectPrinted(cloud, key);
  await till.dialog.getByRole('button', { name: 'Fechar' }).last().click();
  await expect(till.dialog.getByText('Convertida', { exact: true })).toBeVisible();
});

test('a present gets a ticket without its price', async ({ till, cloud }) => {
  await till.openFunction(/^Vendas/);
  const sale = latest(cloud, DocumentNature.invoice_receipt);
  await till.press(new RegExp(sale.key));
  await till.press('Talão Oferta');
  // Nobody stands still for a printer that has no paper.
  cloud.silence('agent/print', 1);
  await till.press('Emitir Talão de Oferta');
  const wait = till.text('A Emitir Talão de Oferta...');
  await wait.waitFor();
  // The notice may vanish between the look and the click. The short timeouts let such a click fail
  // quickly, and the block is tried again until the notice is gone.
  await expect(async () => {
    if (await wait.isVisible()) await wait.click({ timeout: 1000 });
    await expect(wait).toBeHidden({ timeout: 1000 });
  }).toPass();
  await till.press('Cancelar');
  await expect(till.text('a incluir no Talão de Oferta!')).toBeHidden();

  await till.press('Talão Oferta');
  // This try has to print, so the first one must have used up the silence.
  await till.press('Emitir Talão de Oferta');
  await expectPrinted(cloud, 'Para trocar, apresente este talão.');
  await expect(till.text('a incluir no Talão de Oferta!')).toBeHidden();
  const [line] = sale.details;
  await expectPrinted(cloud, line!.short_description);
});
