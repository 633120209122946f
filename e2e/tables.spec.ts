import { expect, test } from './fixtures.ts';

test('a table that a colleague has just opened is his, also where it still looks free', async ({
  till,
  colleague,
  cloud,
}) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company, till: 'R1' });
  await colleague.openSignedIn({ company, till: 'R2' });
  for (const waiter of [till, colleague]) {
    await waiter.press(/^Tiago Freitas/);
    await waiter.press('Ir para Mesas');
    await expect(waiter.key(/^12/)).toBeVisible();
  }
  await colleague.press(/^12/);
  await colleague.press(/^Galão/);
  await expect(colleague.total).toHaveText('1,50 €');
  await till.press(/^12/);
  await expect(till.alert('A Mesa #12 está bloqueada!')).toBeVisible();
  expect(Object.keys(cloud.station().sales.all())).toHaveLength(1);
});

test('a table is free again although the list of tables was lost when its waiter came back', async ({
  till,
  colleague,
  cloud,
}) => {
  const company = 'FAROIS';
  await till.startWith({
    company,
    till: 'R1',
    sales: [
      { number: 11, lines: { CAFE: 1 } },
      { number: 12, lines: { CAFE: 2 } },
    ],
  });
  await colleague.openSignedIn({ company, till: 'R2' });
  for (const waiter of [till, colleague]) {
    await waiter.press(/^Tiago Freitas/);
    await waiter.press('Ir para Mesas');
  }
  await till.press(/^12/);
  await till.press('Pedir');
  cloud.refuse('agent/pos_sales', 500);
  await till.press('Mesas');
  await expect(till.text('O Posto Principal não responde')).toBeVisible();
  cloud.restore();
  await till.press(/^11/);
  await expect(till.total).toHaveText('0,90 €');
  await colleague.press(/^12/);
  await expect(colleague.total).toHaveText('1,80 €');
});
