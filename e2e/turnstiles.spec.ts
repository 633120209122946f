/*
 * Sells three coffees as tickets while the turnstiles turn one down, then retries and checks that
 * the sale finishes with all three registered.
 */
import { expect, test } from './fixtures.ts';

test('a visitor whom the turnstiles did not take at first passes after another try', async ({
  till,
  cloud,
}) => {
  const museum = cloud.world.company('MARE')!.tables.products.find(({ code }) => code === 'CAFE')!;
  museum.is_ticket = true;
  const { turnstiles } = cloud.station();
  turnstiles.refuses = [1];
  await till.startWith({ config: { use_tickets: true }, sales: [{ number: 1, lines: { CAFE: 3 } }] });
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press('Fechar Conta');
  await expect(till.alert('Atenção!')).toContainText('Bilhetes Registados: 2Bilhetes Não Registados: 1');
  expect(turnstiles.tickets).toHaveLength(2);
  await till.press('Tentar Novamente');
  await expect(till.text('Todos os Bilhetes foram Registados com Sucesso!')).toBeVisible();
  await till.expectFinished();
  // Two were taken before the retry, so it adds only the missing one; sending all three again
  // would register visitors twice.
  expect(turnstiles.tickets).toHaveLength(3);
});
