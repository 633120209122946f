/*
 * Plays waiters who share tables on one or two tills, and compares what their screens show with
 * what the simulated station and the books have stored. Tests with a colleague first bring both
 * tills to the list of tables, so that one of them acts on a picture that the other has made out
 * of date. Where a test needs other tables, zones or prices, it edits the live rows of the
 * simulated company, mostly before the till starts and loads them. The helpers in the middle are
 * shared by tests above and below them.
 */
import type { PosSale } from '../src/app/core/records/sale.model.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

test('a table that a colleague has just opened is his, also where it still looks free', async ({
  till,
  colleague,
  cloud,
}) => {
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company, till: 'R1' });
  await colleague.openSignedIn({ company, till: 'R2' });
  await openTables(till, colleague);
  // The first till already has its list on the screen, where 12 was free when it was loaded.
  await colleague.press(/^12/);
  await colleague.press(/^Galão/);
  await expect(colleague.total).toHaveText('1,50 €');
  await till.press(/^12/);
  await expect(till.alert('A Mesa #12 está bloqueada!')).toBeVisible();
  // The refused press has left no sale of its own behind; the one that is stored is the
  // colleague's.
  expect(Object.keys(cloud.station().sales.all())).toHaveLength(1);
});

test('a table is free again although the list of tables was lost when its waiter came back', async ({
  till,
  colleague,
  cloud,
}) => {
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
    await waiter.goToTables();
  }
  await till.press(/^12/);
  await till.press('Pedir');
  // Anular shows that the order has gone through, so the failure set up next meets the way back to
  // the tables and not the order.
  await expect(till.key('Anular')).toBeVisible();
  // Leaving the table and loading the list are separate matters: the list fails here, and the
  // table must be given back all the same.
  cloud.refuse('agent/pos_sales', 500);
  await till.press('Mesas');
  await expect(till.text('O Posto Principal não responde')).toBeVisible();
  cloud.restore();
  await till.press(/^11/);
  await expect(till.total).toHaveText('0,90 €');
  // A second till gets in, which it could not while 12 was still held by the first.
  await colleague.press(/^12/);
  await expect(colleague.total).toHaveText('1,80 €');
});

/**
 * Tests above use this too. That works because their bodies run after the whole module has been
 * evaluated.
 */
const company = 'FAROIS';

async function openTables(...waiters: Till[]): Promise<void> {
  for (const waiter of waiters) {
    await waiter.goToTables();
    await expect(waiter.key(/^12/)).toBeVisible();
  }
}

/** What stands on the tables: "11: 2 CAFE". Parts that are to be paid are none. */
const dishes = (cloud: Control): string[] =>
  (Object.values(cloud.station().sales.all()) as PosSale[])
    .filter((sale) => !sale.is_partial && sale.details.length)
    .map(
      ({ number, details }) => `${number}: ${details.map((line) => `${line.base_qty} ${line.code}`).join()}`,
    );

test('two people who move the same table at once lose no dish and double none', async ({
  till,
  colleague,
  cloud,
}) => {
  await till.startWith({ company, till: 'R1', sales: [{ number: 11, lines: { CAFE: 2, GALAO: 1 } }] });
  await colleague.openSignedIn({ company, till: 'R2' });
  await openTables(till, colleague);
  // Both are brought to the choice of a target before either goes on, so both have picked table 11
  // while it was still full.
  for (const waiter of [till, colleague]) {
    await waiter.press('Transferir');
    await waiter.press(/^11/);
    await expect(waiter.key(/Transferir Para/)).toBeVisible();
  }
  await till.press(/^12/);
  await till.press('Passar Tudo');
  // The colleague is refused while the first transfer is still unconfirmed, so the table is held
  // from the choice of the target on.
  await colleague.press(/^10/);
  await expect(colleague.alert('A Mesa #11 está bloqueada!')).toBeVisible();
  await till.press('Confirmar');
  await expect(till.key(/^12.*3,30 €/)).toBeVisible();
  // Two coffees and a milk coffee, 1,80 € and 1,50 €, stand on 12 once, and neither 10 nor 11 has
  // kept anything. The comma comes from join() without an argument.
  expect(dishes(cloud)).toEqual(['12: 2 CAFE,1 GALAO']);
});

test('the guests of a table pay one after another, also when the till is started anew in between', async ({
  page,
  till,
  cloud,
}) => {
  await till.startWith({ company, till: 'R1', sales: [{ number: 11, lines: { CAFE: 3 } }] });
  await openTables(till);
  const splitByThree = async () => {
    await till.press('Dividir');
    await till.press(/^11/);
    await till.press('Dividir por Nº de Pessoas');
    // Three coffees make 2,70 €, so each guest pays 0,90 €.
    await till.dialog.getByRole('button', { name: '3', exact: true }).click();
    await till.press('Confirmar');
  };
  const pay = async () => {
    await till.payment.getByRole('button', { name: /^Dinheiro/ }).click();
    await till.press('Fechar Conta');
    await till.press('Continuar');
  };
  await splitByThree();
  await pay();
  await expect(till.payment.getByText('0,90 €').first()).toBeVisible();
  // Registered before the reload, since a dialog that comes up on leaving holds the page until it
  // is answered.
  page.once('dialog', (dialog) => void dialog.accept());
  await page.reload();
  await openTables(till);
  // One of three units is paid. The parts of the split are stored as sales as well, but dishes
  // leaves them out.
  expect(dishes(cloud)).toEqual(['11: 2 CAFE']);
  await till.press('Dividir');
  await till.press(/^11/);
  // Takes away the parts still open; the 0,90 € already received stays in the books, as the last
  // line shows. The other two units are then paid together, 1,80 €.
  await till.press('Apagar Pagamentos Parciais');
  await till.press(/^11/);
  await till.press('Conta Parcial');
  await till.press('Passar Tudo');
  await till.press('Confirmar');
  await pay();
  await expect(till.key(/^11$/)).toBeVisible();
  expect(dishes(cloud)).toEqual([]);
  expect(till.ledger(company).received).toEqual([0.9, 1.8]);
});

test('a bill is split from where it was about to be paid', async ({ till }) => {
  await till.startWith({ company, till: 'R1', sales: [{ number: 11, lines: { CAFE: 2 } }] });
  await openTables(till);
  await till.press(/^11/);
  await till.press('Pagar');
  await till.press('Dividir Conta');
  await expect(till.key('Dividir por Nº de Pessoas')).toBeVisible();
});

test('a new take-away never lands on the order of somebody else', async ({ till, colleague, cloud }) => {
  const { zones, tables } = cloud.world.company(company)!.tables;
  zones[0]!.is_delivery = true;
  // Emptied and filled in place, because the simulated company holds this very array. Tables 5 and
  // 9 remain, one for each waiter.
  tables.splice(0, tables.length, ...tables.filter(({ table_number }) => [5, 9].includes(table_number)));
  await till.startWith({ company, till: 'R1' });
  await colleague.openSignedIn({ company, till: 'R2' });
  // Both lists are loaded before anybody orders, so both tills see the same tables free.
  for (const waiter of [till, colleague]) {
    await waiter.goToTables();
    await expect(waiter.key(/Novo/)).toBeVisible();
  }
  for (const waiter of [till, colleague]) {
    await waiter.press(/Novo/);
    await waiter.press(/^Galão/);
    await expect(waiter.total).toHaveText('1,50 €');
  }
  // Sorted because the order in the store depends on who was first; polled because an order may
  // still be on its way.
  await expect.poll(() => dishes(cloud).sort()).toEqual(['5: 1 GALAO', '9: 1 GALAO']);
});

test('take-aways that fill more than the screen leave the way to the next one in reach', async ({
  till,
  cloud,
}) => {
  const { zones, tables } = cloud.world.company(company)!.tables;
  zones[0]!.is_delivery = true;
  const [first] = tables;
  const numbers = Array.from({ length: 60 }, (_, index) => index + 1);
  // Sixty copies of the first table, with ids from 1001 to 1060 so that none is used twice.
  tables.splice(
    0,
    tables.length,
    ...numbers.map((number) => ({ ...first!, id: 1000 + number, table_number: number, description: '' })),
  );
  // Tables 2 to 60 get a coffee each. Table 1 stays free, and is what the key for a new order has
  // to find.
  const sales = numbers.slice(1).map((number) => ({ number, lines: { CAFE: 1 } }));
  await till.startWith({ company, till: 'R1', sales });
  await till.goToTables();
  await till.press(/Novo/);
  await till.press(/^Galão/);
  await expect(till.total).toHaveText('1,50 €');
});

test('only the master station frees a table that another terminal holds', async ({
  till,
  colleague,
  cloud,
}) => {
  await till.startWith({ company, till: 'R1', sales: [{ number: 11, lines: { CAFE: 2 } }] });
  await colleague.openSignedIn({ company, till: 'R2' });
  await openTables(till, colleague);
  await colleague.press(/^11/);
  await expect(colleague.total).toHaveText('1,80 €');
  await till.press('Desbloquear Mesa');
  await till.press(/^11/);
  await till.press('Forçar Desbloqueio da Mesa!');
  await expect(till.total).toHaveText('1,80 €');
  // The colleague still has the sale on his screen and now leaves it. That must neither store it a
  // second time nor take it from whoever holds the table now.
  await colleague.press('Mesas');
  expect(dishes(cloud)).toEqual(['11: 2 CAFE']);
});

test('tables are moved on the floor plan, and kept while somebody sits there', async ({
  page,
  till,
  cloud,
}) => {
  await till.startWith({
    company,
    till: 'R1',
    sales: [{ number: 1, lines: { CAFE: 2 } }],
    config: { pos_enable_zones_layout: true },
  });
  await openTables(till);
  await expect(till.key(/^1 1,80 €/)).toBeVisible();
  await till.press('Configuração');
  const table = till.key('12');
  const { x, y } = (await table.boundingBox())!;
  await page.mouse.move(x + 30, y + 30);
  await page.mouse.down();
  // Several small steps, so that the page sees a movement and not one jump.
  await page.mouse.move(x - 70, y + 30, { steps: 4 });
  // Another finger comes down on the next one.
  for (const event of ['pointerdown', 'pointerup'])
    await till.key('11').dispatchEvent(event, { pointerId: 7, clientX: 0, clientY: 0 });
  await page.mouse.up();
  const stored = () =>
    cloud.world.company(company)!.tables.tables.find(({ table_number }) => table_number === 12)!.position_x;
  await expect.poll(stored).toBe(60 + 3 * 310 - 70);
  // The end of a drag must not count as a press on the table, which would offer to remove it.
  await expect(till.key('Remover Mesa')).toBeHidden();
  // Table 1 has an open sale, so its removal is refused.
  await till.key('1').first().click();
  await till.press('Remover Mesa');
  await expect(till.alert('Existem Mesas Abertas!')).toBeVisible();
});

test('a table that the office deletes under its guests stays until they have paid, and an empty zone is no dead end', async ({
  till,
  cloud,
}) => {
  const { tables, zones } = cloud.world.company(company)!.tables;
  await till.startWith({
    company,
    till: 'R1',
    sales: [
      { number: 11, lines: { CAFE: 1 } },
      { number: 21, lines: { CAFE: 2 } },
    ],
  });
  // The room has lost all its tables, the terrace is gone itself.
  tables.length = 0;
  // Only the first zone is left. The lists are changed after the sales were made, and the till is
  // opened again to load them.
  zones.splice(1);
  await till.open();
  await till.goToTables();
  // A coffee costs 1,00 € at table 21 and 0,90 € at table 11. Both keep their price although their
  // tables, and the zone of 21, are gone.
  for (const [table, total] of [
    ['11', '0,90 €'],
    ['21', '2,00 €'],
  ] as const) {
    await till.press(new RegExp(`^${table}.*${total}`));
    await expect(till.total).toHaveText(total);
    await till.payInCash();
    await expect(till.key(new RegExp(`^${table}`))).toBeHidden();
  }
  // With the last guests gone the room has no table at all, but is still shown, and a first table
  // can be made in it.
  await expect(till.key('Sala')).toBeVisible();
  expect(till.ledger(company).received).toEqual([0.9, 2]);
  await till.press('Configuração');
  await till.press('Mesas');
  await till.press('Nova Mesa');
  await expect(till.key('1').first()).toBeVisible();
});

test('a name that is too long for its table leaves the amount in sight', async ({ till, cloud }) => {
  const { tables } = cloud.world.company(company)!.tables;
  tables.find(({ table_number }) => table_number === 1)!.description = 'Esplanada Norte ao Pé do Rio Douro';
  await till.startWith({ company, till: 'R1', sales: [{ number: 1, lines: { CAFE: 2 } }] });
  await openTables(till);
  // Playwright touches only what nothing else covers.
  await till.text('1,80 €').click();
  await expect(till.total).toHaveText('1,80 €');
});

test('without zones the till leads whoever may to their set-up', async ({ till, cloud }) => {
  const { tables } = cloud.world.company(company)!;
  // The property is replaced here, not the array emptied; that reaches the till because tables is
  // the object that the simulated company itself holds.
  tables.zones = [];
  await till.startWith({ company, till: 'R1' });
  await till.goToTables();
  await till.press('Nenhuma Zona');
  await till.press('Configurar Zonas');
  await expect(till.key('Nova Zona')).toBeVisible();
});

test('a table pays a whole amount after its discount, where the currency has no cents', async ({
  till,
  cloud,
}) => {
  const place = 'MORABEZA';
  const coffee = cloud.world.company(place)!.tables.products.find(({ code }) => code === 'CAFE')!;
  // Every price of the coffee is set, so it does not matter which of them the table is charged.
  coffee.prices = coffee.prices.map(() => 325);
  await till.startWith({ company: place });
  await till.goToTables();
  await till.press(/^1$/);
  await till.press(/^Café(?! Duplo)/);
  await expect(till.total).toHaveText('325 $');
  await till.total.click();
  await till.press(/^Desconto/);
  await till.press('Desconto em %');
  await till.type('10');
  // Ten per cent of 325 is 32.5, which leaves 292.5. Without cents that becomes 293, and the books
  // must have received the same whole amount.
  await expect(till.total).toHaveText('293 $');
  await till.press('Pedir');
  await till.payInCash();
  expect(till.ledger(place)).toEqual({ sales: 1, documents: 1, received: [293] });
});

test('whoever presses twice opens a table and sells nothing, and comes back to the tables, not home', async ({
  till,
  page,
}) => {
  // The clock has to be in place before the page loads, or its timers would run on real time.
  await page.clock.install();
  await till.startWith({ company, till: 'R1' });
  await openTables(till);
  // From here on time passes only when the test lets it, so the second press comes just as early
  // on a slow machine as on a quick one.
  await page.clock.pauseAt(Date.now() + 10_000);

  await till.press(/^9/);
  await till.passUntil(till.total);
  await till.pressAgain();
  // A second passes before the lines are counted, so that a late effect of the second press would
  // show.
  await page.clock.runFor(1000);
  await expect(till.lines).toHaveCount(0);

  await till.press('Mesas');
  await till.passUntil(till.key('Transferir'));
  await till.pressAgain();
  await page.clock.runFor(1000);
  await expect(till.key(/^9/)).toBeVisible();
});

test('whoever is quicker than the payment screen sells nothing that lies below it', async ({
  colleague,
  cloud,
}) => {
  cloud.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } });
  await colleague.openSignedIn({ company: 'FAROIS', till: 'R2' });
  await colleague.goToTables();
  await colleague.press(/^3\b/);
  const latte = colleague.tile(/^Galão/);
  await latte.click();
  await expect(colleague.total).toHaveText('1,50 €');
  await colleague.press('Pedir');
  await expect(colleague.key(/^Anular/)).toBeVisible();
  // Measured while the tile is still in sight; the clicks below go to this spot whatever lies on
  // it by then.
  const { x, y } = (await latte.boundingBox())!;
  // Slow answers leave a gap between the press on Pagar and the payment screen, into which the
  // three clicks fall.
  cloud.delay('agent/', 500);
  await colleague.press(/^Pagar$/);
  for (let touch = 0; touch < 3; touch++) await colleague.page.mouse.click(x + 20, y + 20, { delay: 50 });
  // Each click that reached the tile would have added another 1,50 €.
  await expect(colleague.payment.locator('output')).toHaveText('1,50 €');
});
