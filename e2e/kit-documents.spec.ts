/*
 * Runs the app's kit page against a simulated cloud service and checks that each menu key opens a
 * list with the right kind of row. The tables of the simulated company are changed first, so that
 * some documents take on the nature, state or details that certain rows in LISTS name. The menus
 * are then opened and closed one after the other on the same page, so each dialog has to be gone
 * before the next key is pressed. The second test switches one list between two states.
 */
import { DocumentNature, DocumentStatus } from '../src/app/core/enums/documents.ts';
import { expect, test } from './kit.ts';

/** What the first row of each list says, by the list's title. */
const LISTS: [title: string, row: RegExp][] = [
  ['Consulta de Vendas', /F[RST] \S+ - .* às .*€/],
  ['Consulta de Encomendas', /Nota Encom.*Entrega: .*Pendente/],
  ['Consulta de Orçamentos', /Orçamento .*Pendente/],
  ['Consulta de Auto-Facturação', /Auto-Factura /],
  ['Consulta de Notas de Entrega', /Nota de Entrega .*Por Facturar/],
  ['Consulta de Folhas de Obra', /Folha de Obra .*Por Facturar/],
  ['Consulta de Movimentos de Caixa', /Saída de Caixa/],
  ['Consulta de Guias Globais', /Guia Global .*Carga: .*Comunicado/],
  ['Consulta de Vendas Suspensas', /Em Preparação/],
  ['Consulta de Guias', /Guia de Transporte .*Carga: /],
  ['Emitir Recibo', /Factura .*Em Dívida: /],
  ['Consulta de Recibos', /Recibo /],
  ['Emitir Nota de Crédito', /Factura/],
  ['Consulta de Notas de Crédito', /Nota de Crédito/],
  ['Consulta de Sessões de Caixa', /Operador: .*Fechada/],
  ['Consulta de Trabalhos', /Contacto: .*Recebido/],
  ['Consulta de Reservas', /Reserva - RV.*Contacto: 912 345 678.*Pendente/],
  ['Consulta de Talões TPA', /Talão nº: 77/],
];

test('each kind of document has its list', async ({ page, till, cloud, openKit }) => {
  const { documents } = cloud.world.company('MARE')!.tables;
  // Takes the first four invoice-receipts in table order; with fewer, the assertions below would
  // fail on undefined.
  const [returned, suspended, washed, paid] = documents.filter(
    ({ nature }) => nature === DocumentNature.invoice_receipt,
  );
  Object.assign(returned!, { nature: DocumentNature.credit_note, name: 'Nota de Crédito' });
  Object.assign(suspended!, { status: DocumentStatus.in_preparation });
  Object.assign(washed!.details[0]!, { is_laundry: true });
  Object.assign(paid!.payments[0]!, { tpa_ticket: { transaction_number: '77', ticket: 'APROVADO' } });

  // Opened after the changes, so that what the page loads already has them.
  await openKit('menus');
  for (const [title, row] of LISTS) {
    // An exact name is needed because some titles begin others: "Consulta de Guias" would also
    // match "Consulta de Guias Globais", and a click on two matches is an error.
    await page.getByRole('button', { name: title, exact: true }).click();
    // A soft check lets the loop go on to the remaining lists, while the test still fails at its
    // end.
    await expect.soft(till.dialog.getByRole('listitem').filter({ hasText: row }).first()).toBeVisible();
    await till.dialog.getByRole('button', { name: 'Fechar' }).last().click();
    await expect(till.dialog).toBeHidden();
  }
});

test('reservations are looked for by their state', async ({ till, openKit }) => {
  await openKit('menus');
  await till.press('Consulta de Reservas');
  const reservation = till.dialog.getByText('Reserva - RV');
  await till.dialog.getByRole('radio', { name: 'Entregue' }).click();
  // The state that hides the row comes first, so its return under "Pendente" shows that the choice
  // is what decides.
  await expect(reservation).toBeHidden();
  await till.dialog.getByRole('radio', { name: 'Pendente' }).click();
  await expect(reservation).toBeVisible();
});
