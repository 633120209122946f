/*
 * Sets up printers, receipts, documents, colours and a cash machine as a manager would, and checks
 * the effect on the page, on the paper or in the requests. `tab` picks a tab and `setting` a row
 * in it, whose dialog is then filled in and confirmed. Printed papers are collected by the
 * simulated devices, so a test can wait for them. The steps within a test build on each other and
 * can't be reordered.
 */
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

/** A setting with its value, as it stands in its tab. */
const setting = (till: Till, name: string) =>
  till.page.locator('app-settings-pos-details [component-list-row]', { hasText: name });

/**
 * Exact, because 'Talões' is also part of 'Impressora de Talões'.
 */
const tab = (till: Till, name: string) =>
  till.page.getByRole('navigation').getByRole('button', { name, exact: true });

test('a manager sets up a new till, up to its first printed receipt', async ({ page, till, cloud }) => {
  // The till begins with neither a printer nor a document, so the receipt at the end can only come
  // from what the steps have set.
  cloud.change({
    config: { app_ask_session_till_open_value: false },
    terminal: { use_receipt_printer: false, receipt_printer: null, pos_document: null },
  });
  await till.openSignedIn();
  // Anchored at both ends, so that a key such as 'Mudar de Empresa' doesn't fit.
  await till.press(/^Empresa$/);
  await tab(till, 'Impressora de Talões').click();

  await test.step('its printer', async () => {
    await till.press('Nova Impressora');
    await till.press('Talões 80mm');
    await till.press('Confirmar');
    // Whoever adds one mostly wants to use it.
    await till.press('Definir Impressora como Padrão?');
    await till.press('Confirmar');
    await expect(till.text('Impressora Activa: Talões 80mm')).toBeVisible();
    await till.press('Testar Impressora');
    // Paper comes out some time after the press, so the count is asked for until it is right.
    await expect.poll(() => cloud.station().papers()).toHaveLength(1);
  });

  await test.step('its receipts', async () => {
    await tab(till, 'Talões').click();
    await setting(till, 'Título do Cabeçalho').click();
    await till.dialog.getByRole('textbox').fill('Até à Maré!');
    await till.press('Confirmar');
    await expect(till.dialog).toBeHidden();
  });

  await test.step('its document', async () => {
    await tab(till, 'Terminal').click();
    await setting(till, 'Tipo de Documento').click();
    await till.text('Factura-Recibo').click();
    await till.press('Confirmar');
    await expect(setting(till, 'Tipo de Documento')).toContainText('Factura-Recibo');
  });

  await test.step('its colours, for which it starts anew and comes back', async () => {
    await tab(till, 'Layout').click();
    await setting(till, 'Esquema de Cores em POS').click();
    await till.choose('Esquema de Cores', 'Dark');
    await till.press('Confirmar');
    await expect(setting(till, 'Esquema de Cores em POS')).toContainText('Dark');
    // The new colours take a restart, and the manager has to land on the tab he left and not on
    // the home page.
    await expect(page).toHaveURL(/layout_options$/);
  });

  await till.goHome();
  await till.press('Ir para Vendas');
  await till.press(/^Café 0,90/);
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press('Fechar e Imprimir');
  await till.expectFinished();
  // The last paper counts, as the test print came earlier. It has to carry the title typed in the
  // second step, which shows that the setting has outlived the restart.
  await expect.poll(() => cloud.station().papers().at(-1)).toContain('Até à Maré!');
});

test('a refused change keeps what was chosen, and two managers each keep what they have changed', async ({
  till,
  colleague,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  // Both open the same form before either saves, so the second works with values that are out of
  // date by the time he confirms.
  for (const manager of [till, colleague]) {
    await manager.openSignedIn();
    await manager.press(/^Empresa$/);
    await tab(manager, 'Talões').click();
    await setting(manager, 'Totais por Documento').click();
    await expect(manager.key('Confirmar')).toBeVisible();
  }
  const save = async (manager: Till, switched: string) => {
    await manager.dialog.getByRole('switch', { name: switched }).click();
    // Many press everything twice.
    await manager.key('Confirmar').dblclick();
  };
  // Refuses one request and lets the next through. The retry below presses 'Confirmar' without
  // touching the switch again, so it works only if the form has kept it.
  cloud.refuse('config', 400, { errors: 'Tente mais tarde.' }, 1);
  await save(till, 'Imprimir Totais por Imposto');
  await expect(till.alert('Erro ao Guardar Dados')).toContainText('Tente mais tarde.');
  await till.press('Ok, Compreendi!');
  await till.press('Confirmar');
  await expect(till.dialog).toBeHidden();
  await save(colleague, 'Imprimir Nº de Documentos');
  await expect(colleague.dialog).toBeHidden();

  // The same address may also be read, so only what was written is compared.
  const sent = cloud.requests('config').filter(({ method }) => method === 'POST');
  // Each request names just the field that was switched. Had the whole form been sent, the
  // colleague would have put back the old value of the first manager's setting. Three entries also
  // mean that no double press was sent twice.
  expect(sent.map(({ status, body }) => [status, Object.keys(body as object)])).toEqual([
    [400, ['day_print_totals_taxes']],
    [200, ['day_print_totals_taxes']],
    [200, ['day_print_totals_num_documents']],
  ]);
});

test('a colour that is none, and a device agent that stops, leave the form as it was', async ({
  till,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press(/^Empresa$/);
  await tab(till, 'Branding').click();
  await setting(till, 'Definições de Cores').first().click();
  const color = till.dialog.getByLabel('Cor da Barra Lateral');
  await color.fill('verde');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Guardar Cores')).toContainText('"verde" não é uma cor.');
  await till.press('Ok, Compreendi!');

  await color.fill('#123ABC');
  // Switched off after the colour is typed and before it is confirmed, so the failure falls on the
  // saving. The form has to stay open with the colour in it.
  cloud.setMood('off');
  await till.press('Confirmar');
  await expect(till.alert('Não foi possível efectuar a operação')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(color).toHaveValue('#123ABC');

  cloud.setMood('awake');
  await till.press('Confirmar');
  await expect(till.dialog).toBeHidden();
  const sideBar = till.page.locator('app-pos > component-pos-sidebar');
  // The browser reports colours in decimal: #123ABC is 12, 3A and BC, or 18, 58 and 188.
  await expect(sideBar).toHaveCSS('background-color', 'rgb(18, 58, 188)');

  await till.press('Repor Valores por Defeito');
  await till.press('Sim, Repor Valores');
  // Fully transparent, which is what the browser reports for an element with no background of its
  // own.
  await expect(sideBar).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
});

test('a tablet finds its printer of either kind, and prints there', async ({ till, cloud }) => {
  // The kind of device has to be settled before the till starts on it.
  await till.playDevice('tablet');
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press(/^Empresa$/);
  await tab(till, 'Impressora Bluetooth').click();
  // Prints once and waits for the number of papers so far, not for one new paper. Hence 1 for the
  // first printer and 2 for the second.
  const papers = async (count: number) => {
    await till.press('Testar Impressora');
    await expect.poll(() => cloud.mobile.papers()).toHaveLength(count);
  };
  await till.press('Procurar Impressoras');
  await till.dialog.getByRole('button', { name: /Talões Emparelhada/ }).click();
  await expect(till.text('Impressora Activa: Talões Emparelhada')).toBeVisible();
  await papers(1);

  await setting(till, 'Usa Bluetooth LE').click();
  // Changes the kind of printer that is looked for: the search before it offers a paired one, the
  // search after it a 'BLE' one.
  await till.dialog.getByRole('switch').click();
  await till.press('Confirmar');
  await expect(till.dialog).toBeHidden();
  // Off before the search, so that the search itself runs into it. Once Bluetooth is on again,
  // 'Tentar Novamente' has to carry on without going back to the settings.
  cloud.switchBluetooth(false);
  await till.press('Procurar Impressoras');
  await expect(till.alert('Erro ao Verificar Bluetooth')).toBeVisible();
  await till.press('Ok, Compreendi!');
  cloud.switchBluetooth(true);
  await till.press('Tentar Novamente');
  await till.dialog.getByRole('button', { name: /Talões BLE/ }).click();
  // This kind of printer takes a second choice, and becomes the active one only after it.
  await till.dialog.getByRole('button', { name: /Escrita/ }).click();
  await expect(till.text('Impressora Activa: Talões BLE')).toBeVisible();
  await papers(2);
});

test('the cash machine is tested, and gets a printer of its own', async ({ till, cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  // Equipped before the start, so that the till finds the machine from the beginning.
  cloud.equip('cash-machine');
  await till.openSignedIn();
  await till.press(/^Empresa$/);
  await tab(till, 'Sistema de Pagamentos - ALICE').click();
  await till.press('Testar Ligação ALICE');
  await expect(till.text('Ligação a Gaveta ALICE efectuada com sucesso!')).toBeVisible();

  await setting(till, 'Usar Impressora de Talões específica').click();
  await till.dialog.getByRole('switch').click();
  await till.choose('Impressora de Talões ALICE', 'Impressora da Cozinha');
  await till.press('Confirmar');
  await till.press('Testar Impressora');
  // The array is fetched once and looked at again and again, so it has to be the one the printer
  // adds to. Asking this printer by name shows that the test page went to the chosen one and not
  // to another.
  const { papers } = cloud.station().devices.printer('Impressora da Cozinha');
  await expect.poll(() => papers).toHaveLength(1);
});
