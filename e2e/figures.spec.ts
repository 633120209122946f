/*
 * Sells two products, takes one back, and compares what the ticket, the dashboard and the PDF say
 * of that day with a sum made from the simulator's stored documents. The steps share one page and
 * one sum, and each goes on from the screen where the last one ended, so their order is fixed.
 * Closing the day comes last because it ends at the sign-in form.
 */
import { DocumentNature, DocumentStatus } from '../src/app/core/enums/documents.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';

// The company's clock counts, not that of whoever looks at its figures.
test.use({ timezoneId: 'Pacific/Auckland' });

const SALES = [DocumentNature.invoice, DocumentNature.simplified_invoice, DocumentNature.invoice_receipt];

/**
 * Sunday comes first, as getUTCDay gives 0 for it.
 */
const WEEKDAYS = ['Domingo', 'Segunda', 'Terça', 'Quarta', 'Quinta', 'Sexta', 'Sábado'];

const today = (cloud: Control): string => cloud.world.company('MARE')!.sessions.at(-1)!.date;

/** What was sold today less what came back, added up from the stored documents alone. */
function soldToday(cloud: Control): string {
  const { documents } = cloud.world.company('MARE')!.tables;
  // Each total is rounded to whole cents before it is added, so no binary fractions pile up. A
  // sale of 2,20 € less a credit note of 1,30 € is 220 - 130 = 90, written '0,90 €'; natures
  // outside these two groups add 0.
  const cents = documents
    .filter(({ day, status }) => day === today(cloud) && status === DocumentStatus.finalized)
    .reduce((sum, { nature, total }) => {
      const sign = SALES.includes(nature) ? 1 : nature === DocumentNature.credit_note ? -1 : 0;
      return sum + sign * Math.round(total * 100);
    }, 0);
  return `${Math.floor(cents / 100)},${String(cents % 100).padStart(2, '0')} €`;
}

test('dashboard, ticket and PDF say of a day what its books say, and the day ends from there', async ({
  till,
  cloud,
  page,
}) => {
  const close = () => till.dialog.getByRole('button', { name: 'Fechar' }).first().click();
  await test.step('two are sold, one comes back', async () => {
    cloud.change({ config: { app_ask_session_till_open_value: false } });
    await till.sell('2,20 €', /^Café 0,90/, /^Pastel de Nata/);
    await till.payInCash();
    // Read before the return, which stores a document of its own at the end of the table.
    const sale = cloud.world.company('MARE')!.tables.documents.at(-1)!;
    await till.goHome();
    await till.press('Funções');
    await till.press(/^Devoluções/);
    await till.field('Pesquise por Nº de Doc').fill(sale.key);
    await till.press(new RegExp(sale.key.split(' ')[1]!));
    await till.press('Desmarcar Todos');
    await till.press(/^PNATA/);
    await till.press('Confirmar');
    await till.press('Emitir Devolução');
    await till.press('Confirmar');
    await till.press(/^Dinheiro/);
    await till.press('Confirmar');
    // The sum below reads the tables at once and waits for nothing, so the credit note must be
    // there first.
    await expect(till.text('Notas de Crédito [1]')).toBeVisible();
    await close();
  });
  const sold = soldToday(cloud);

  await test.step('as a ticket', async () => {
    await till.press(/^Resumos & Relatórios/);
    await till.press(/^Relatórios em Talão/);
    await till.press('Pre-Visualizar');
    await expect(page.frameLocator('iframe').getByRole('row', { name: /^TOTAL/ })).toHaveText(`TOTAL${sold}`);
    await close();
  });

  const figures = (row: string) => page.locator('component-dashboard-item').filter({ hasText: row });
  await test.step('on the dashboard, and as a PDF from there', async () => {
    await till.goHome();
    await till.press(/^Resumos & Relatórios/);
    await till.press(/^Resumos & Totais/);
    await page.getByRole('radio', { name: 'Vendas Semana' }).click();
    // A date without a time is read as midnight UTC, so its weekday is asked in UTC too; getDay
    // would follow the zone of the machine that runs the tests.
    await expect(figures(WEEKDAYS[new Date(today(cloud)).getUTCDay()]!)).toContainText(`${sold} Actual`);
    await till.press('Relatórios: Vendas por Semana');
    await till.press(/^Hoje/);
    await expect(page.locator('component-open-report iframe')).toBeVisible();
    // As latin1, each byte becomes one character, so the euro sign, byte 0x80 in Windows-1252, is
    // looked for as \x80 in the pattern below.
    const pdf = [...cloud.world.uploads.values()].at(-1)!.content.toString('latin1');
    expect(pdf).toMatch(new RegExp(`TOTAL +${sold.replace('€', '\\x80')}`));
    await close();
  });

  await test.step('and the day is closed', async () => {
    await page.getByRole('radio', { name: 'Caixas' }).click();
    // Keeps the figure without its currency, while the dashboard is still there to be read; the
    // closing paper must repeat it.
    const [inTill] = (await figures('Café e Mercearia').locator('.amount').first().innerText()).split(' ');
    await till.press(/^Café e Mercearia/);
    await till.press(/^Fechar Dia de Hoje/);
    await expect(till.alert('Confirma Fecho de Dia?')).toContainText('Café e Mercearia');
    await till.press('Fechar e Imprimir Dia');
    await till.expectSignInForm();
    expect(cloud.station().papers().at(-1)).toMatch(new RegExp(`TOTAL EM CAIXA +${inTill}`));
    expect(cloud.world.company('MARE')!.sessions.filter(({ isOpen }) => isOpen)).toEqual([]);
  });
});
