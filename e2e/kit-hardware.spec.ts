/*
 * Takes devices through their whole life on the hardware page: added, renamed, made the default,
 * used from the till, made to fail, and removed. The steps shared by several kinds are written
 * once and run for each entry of DEVICES, while drawers, bad addresses and screen layouts have
 * tests of their own. Control passes back and forth between the showcase page, where devices are
 * set up, and the till's home page, where they are used. The cloud control plays the failing
 * hardware and keeps the requests by which the tests know that a change was sent.
 */
import type { Control } from '../simulator/control.ts';
import { TpaPosState } from '../src/app/core/enums/devices.ts';
import { expect, test } from './kit.ts';

/**
 * Describes one pass of the shared test: what to press, what to expect, and how to make the device
 * fail.
 */
interface Device {
  kind: string;
  /** As the agent lists it. */
  found: string;
  /**
   * The name the form proposes, by which the new device is also found until it is renamed.
   */
  prefilled: string;
  /** Its key in the till's header. */
  header: string;
  /**
   * Called once the device has been seen working, so that the complaint can come from nothing but
   * this change.
   */
  breakIt: (cloud: Control) => void;
  /**
   * Matched as part of the text the till shows on the next try.
   */
  complaint: string;
}

const DEVICES: readonly Device[] = [
  {
    kind: 'Impressora',
    found: 'Talões 80mm',
    prefilled: 'Talões 80mm',
    header: 'Impressora de Talões',
    // Uses the new name, because the printer has been renamed by the time this runs.
    breakIt: (cloud) => cloud.switchPrinter('Novo & Bom', false),
    complaint: 'Erro ao Testar Impressora de Talões.',
  },
  {
    kind: 'Display de Cliente',
    found: 'COM2',
    prefilled: 'Display 1',
    header: 'Display de Cliente',
    breakIt: (cloud) => cloud.switchDisplay(false),
    complaint: 'Erro ao Testar Display de Cliente.',
  },
  {
    kind: 'Display de Cliente',
    found: 'Usar Display Digital',
    prefilled: 'Display Digital 1',
    header: 'Display de Cliente',
    breakIt: (cloud) => cloud.switchDisplay(false),
    complaint: 'Erro ao Testar Display de Cliente.',
  },
  {
    kind: 'Balança',
    found: 'COM3',
    prefilled: 'Balança 1',
    header: 'Balança',
    breakIt: (cloud) => cloud.switchScale(false),
    complaint: 'Erro ao Ler Peso da Balança.',
  },
  {
    kind: 'Terminal de Pagamento Automático',
    found: 'Criar Configurações de TPA',
    prefilled: 'TPA Ingenico 1',
    header: 'TPA',
    breakIt: (cloud) => cloud.setCardTerminal('unplugged'),
    complaint: 'Verifique ligação com o PINPad',
  },
];

// The title holds both kind and found, since two entries are of the kind "Display de Cliente" and
// Playwright refuses two tests of the same title in a file.
for (const { kind, found, prefilled, header, breakIt, complaint } of DEVICES) {
  test(`a device is set up, used, missed and taken away: ${kind}, ${found}`, async ({
    page,
    till,
    cloud,
    openKit,
  }) => {
    // The terminal starts without a receipt printer, so the one that answers later is the one set
    // up here.
    cloud.change({
      config: { use_tpa_payment_system: true, app_ask_session_till_open_value: false },
      terminal: { use_receipt_printer: false, receipt_printer: null },
    });
    cloud.station().cardTerminal.setPeriod(TpaPosState.OPEN);
    await openKit('hardware');
    await till.press(`Add: ${kind}`);
    await till.press(found);
    const name = page.getByLabel('Descrição');
    await expect(name).toHaveValue(prefilled);
    await till.press('Confirmar');

    // Anchored at both ends, because "Delete: Novo & Bom" contains the name too. The text goes
    // into the pattern unescaped, so names with characters that mean something in a regular
    // expression would not work.
    const own = (text: string) => till.key(new RegExp(`^${text}$`));
    // The device is still found by its proposed name here; the new one counts from the next
    // saving.
    await own(prefilled).click();
    await till.press(`Editar ${kind}`);
    await name.fill('Novo & Bom');
    await till.press('Confirmar');
    await own('Novo & Bom').click();
    await till.press(`Definir ${kind} como Padrão?`);
    await till.press('Confirmar');
    // The request goes out some time after the press, so the newest one is polled for. Leaving the
    // page before that could break it off.
    await expect.poll(() => cloud.requests('hardware/').at(-1)?.path).toMatch(/add_to_terminal/);

    await test.step('the till uses it, and tells when it fails', async () => {
      await page.goto('/pos/home');
      await till.press(new RegExp(`^${header}: `));
      await expect(till.text(new RegExp(`^Ligação a.* ${header}: ON$`))).toBeVisible();
      // It has shown a list of what it is set up for.
      if (header === 'TPA') await till.text('Fechar').click();
      // The ON state has been seen by now, so pressing the same key again tests the loss of the
      // device, not a faulty set-up.
      breakIt(cloud);
      await till.press(new RegExp(`^${header}: `));
      await expect(till.text(complaint)).toBeVisible();
    });

    await page.goto('/showcase?only=hardware');
    await till.press('Delete: Novo & Bom');
    await till.press('Confirmar');
    // While the device is still the default of a terminal, its deletion is refused; it first has
    // to be detached below.
    await expect(till.alert('Erro ao Apagar Novo & Bom')).toContainText('associado a algum terminal');
    await till.press('Ok, Compreendi!');
    await own('Novo & Bom').click();
    await till.press(`Remover ${kind} como Padrão?`);
    await till.press('Confirmar');
    // Waits for the detaching to be sent before the second attempt to delete, which has to
    // succeed.
    await expect.poll(() => cloud.requests('hardware/').at(-1)?.path).toMatch(/remove_from_terminal/);
    await till.press('Delete: Novo & Bom');
    await till.press('Confirmar');
    await expect(own('Novo & Bom')).toBeHidden();
  });
}

test('a printer at an address that is none says so at its first test', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await openKit('hardware');
  await till.press(/^Impressora do Balcão$/);
  await till.press('Editar Impressora');
  // Angle brackets cannot stand in a host name, yet the form saves the address, and the trouble
  // shows at the first test print.
  await page.getByLabel('Endereço').fill('http://<balcão>');
  await till.press('Confirmar');
  await expect(page.getByLabel('Endereço')).toBeHidden();
  await page.goto('/pos/home');
  await till.press('Impressora de Talões: OFF');
  await expect(till.alert('Erro ao Testar Impressora de Talões.')).toBeVisible();
});

test('a drawer is entered by hand; a form that was refused keeps its values until it is saved', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('hardware');
  // With the agent off, asking for its devices ends in an alert; it is woken before the second
  // attempt.
  cloud.setMood('off');
  await till.press('Add: Gaveta de Dinheiro');
  await expect(till.alert('Erro ao Comunicar com app "Tessaro - Periféricos".')).toBeVisible();
  await till.press('Ok, Compreendi!');
  cloud.setMood('awake');
  // Two quick touches: a second list would still lie there when the form has been saved.
  await till.key('Add: Gaveta de Dinheiro').dblclick();
  // Closing the list of found devices leads to an empty form for entering the drawer by hand.
  await till.text('Fechar').click();
  const name = page.getByLabel('Descrição');
  await expect(name).toHaveValue('');
  await name.fill('Gaveta da Esplanada');
  // The refusal holds for one request, so the same values go through when they are confirmed again
  // below.
  cloud.refuse('hardware/new', 400, { errors: { code: ['Já existe este código.'] } }, 1);
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Adicionar Gaveta de Dinheiro')).toContainText('Já existe este código.');
  await till.press('Ok, Compreendi!');
  // Checked before the second confirmation, which sends the kept text without typing it again.
  await expect(name).toHaveValue('Gaveta da Esplanada');
  await till.press('Confirmar');

  await till.press(/^Gaveta da Esplanada$/);
  await till.press('Editar Gaveta de Dinheiro');
  await name.fill('Gaveta do Bar');
  await till.press('Confirmar');
  await expect(till.key(/^Gaveta do Bar$/)).toBeVisible();
  await till.press('Delete: Gaveta do Bar');
  await till.press('Confirmar');
  await expect(till.key(/^Gaveta do Bar$/)).toBeHidden();
});

test('a drawer is set up, missed while its printer is off, opened and taken away', async ({
  page,
  till,
  cloud,
}) => {
  // The simulated cloud is set to the company that the till signs in with on the next line.
  cloud.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company: 'FAROIS' }, '/showcase?only=hardware');
  await till.press('Add: Gaveta de Dinheiro');
  await till.text('Fechar').click();
  await page.getByLabel('Descrição').fill('Gaveta do Bar');
  await till.press('Confirmar');
  await till.press(/^Gaveta do Bar$/);
  await till.press('Definir Gaveta de Dinheiro como Padrão?');
  await till.press('Confirmar');
  await expect.poll(() => cloud.requests('hardware/').at(-1)?.path).toMatch(/add_to_terminal/);

  await page.goto('/pos/home');
  await till.goToTables();
  // The drawer is opened through this printer, so switching the printer off is what makes the
  // drawer fail.
  cloud.switchPrinter('Impressora do Balcão', false);
  await till.press('Gaveta');
  await expect(till.alert('Erro ao Abrir Gaveta')).toContainText('A gaveta não respondeu');
  await till.press('Ok, Compreendi!');
  cloud.switchPrinter('Impressora do Balcão', true);
  await till.press('Gaveta');
  // Exactly one pulse: the failed attempt must not have been kept and sent once the printer was
  // back.
  await expect.poll(() => cloud.station().devices.printer('Impressora do Balcão').pulses).toBe(1);

  await page.goto('/showcase?only=hardware');
  await till.press(/^Gaveta do Bar$/);
  await till.press('Remover Gaveta de Dinheiro como Padrão?');
  await till.press('Confirmar');
  await expect.poll(() => cloud.requests('hardware/').at(-1)?.path).toMatch(/remove_from_terminal/);
  await till.press('Delete: Gaveta do Bar');
  await till.press('Confirmar');
  await expect(till.key(/^Gaveta do Bar$/)).toBeHidden();
});

test('a restaurant changes to the other screen and back', async ({ page, till, cloud }) => {
  await till.openSignedIn({ company: 'FAROIS' }, '/showcase?only=hardware');
  for (const target of ['Ecrã Horizontal', 'Ecrã Tradicional']) {
    await till.press('Other restaurant layout');
    await expect(till.alert(`Confirma Alteração para ${target}?`)).toBeVisible();
    // Set up before the confirmation, or a quick reload could be over before anyone waits for it.
    const isLoadedAnew = page.waitForEvent('load');
    await till.press('Confirmar');
    await isLoadedAnew;
  }
  // Requests whose body carries no layout give undefined and are filtered out. What is left shows
  // the order: "bottom" for the horizontal screen, then "right" for the traditional one.
  const layouts = cloud
    .requests('terminal/')
    .map(({ body }) => (body as Record<string, unknown>)['pos_menu_layout']);
  expect(layouts.filter(Boolean)).toEqual(['bottom', 'right']);
});
