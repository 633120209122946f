/*
 * Runs whole tills against the simulated cloud service and checks what settings do there: which
 * forms open, what they send, when the till restarts and which changes are refused. Most tests
 * open a form with open, edit its FormState and send it, or call save on SettingsStoresService
 * directly; then they read the simulator's requests or its stored world. Conditions that a till
 * should start with are set in the simulator before the till is created, and outages after it.
 */
import { signal } from '@angular/core';
import type { FormChangeEndpoint, FormField, FormValues } from '../components/forms/form.model';
import { FormState } from '../components/forms/form-state';
import { FormsService } from '../components/forms/forms.service';
import { onChangeQuery } from '../components/forms/on-change.rules';
import { CloudRequests, type QueryValues } from '../core/api-routes/cloud-requests';
import { Cancelled, dropCancelled } from '../core/cancelled';
import { DocumentNature, PosBillingSystem, PosLayoutMode, SettingsSection } from '../core/enums';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { PlatformService } from '../core/platform/platform.service';
import type { ServerForm } from '../core/records/server-form.model';
import { RecordChanges } from '../core/session/record-changes.service';
import { Settings } from '../core/session/settings';
import type { SettingsStore } from '../core/session/settings/setting';
import { UserRecordStore } from '../core/session/user-record.store';
import { SaleOfflineService } from '../offline/sale-offline.service';
import { SaleService } from '../sale/sale.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { EDITORS } from './editors/editors.rules';
import type { SettingEditor } from './editors/setting-editor';
import { watchedFields } from './editors/settings-stores.rules';
import { SettingsStoresService } from './editors/settings-stores.service';
import type { SettingsTab } from './tabs/settings-tab.rules';
import { SettingsTabsService } from './tabs/settings-tabs.service';

const tills = tillsBesideSimulator();

/**
 * Merged by setting id: an id found in two groups would keep only the later editor and count once.
 */
const editorsOf = (settings: Settings) => ({
  ...EDITORS.terminal(settings),
  ...EDITORS.config(settings),
  ...EDITORS.location(settings),
  ...EDITORS.company(),
});

/** Opens the form behind a row, as far as its fields. */
async function open(till: Till, id: string) {
  // The spy is reset because one till can open many forms, and an older call must not be mistaken
  // for the new one. Rejecting with Cancelled ends the edit as if the operator had closed the
  // form, while the spy keeps the options that the form was opened with.
  const form = vi.spyOn(till.get(FormsService), 'open').mockReset().mockRejectedValue(new Cancelled());
  await till.get(SettingsStoresService).edit({ id, tab: SettingsSection.company }).catch(dropCancelled);
  const { fields: sections, sends, confirm } = form.mock.lastCall![0];
  // A FormState of its own stands in for the form on screen, so that a test can edit fields
  // without rendering anything.
  const state = new FormState(signal(sections), {}, signal({} as never));
  return {
    fields: sections.flatMap(({ fields }) => fields),
    state,
    // The data is collected when send is called, not when the form opens, so edits made in between
    // are part of it.
    send: () => confirm!(state.getSentData(sends!)),
  };
}

/** A value that the operator could choose instead. */
function another({ type, value, options = [] }: FormField): unknown {
  // Each kind of field gets a value that differs from the present one or is a fixed sample: a
  // checkbox flips, and a number 2 becomes 3.
  switch (type) {
    case 'checkbox':
      return !value;
    case 'number':
      return Number(value) + 1;
    case 'time':
      return '05:30';
    case 'date':
      return '2020-02-03';
    case 'select':
    case 'radio':
      // Compared as text, so that 2 and '2' count as the same choice. Where no other option exists
      // the result is undefined.
      return options.find((option) => String(option.value) !== String(value))?.value;
    default:
      return 'ana@mar.test';
  }
}

/** Shown by the cloud service once the switch above them is on. */
const FOLLOWING = ['pos_process_tips_on_finalize', 'max_product_reservation_days'];

it('has a form behind each setting that the cloud service knows, and sends what was changed and nothing else', async () => {
  tills.control.change({ location: { pos_use_multi_station_offline: true } });
  const till = await tills.counter();
  // Some changes restart the till. Here that does nothing, so one till lasts for the whole loop.
  vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
  const editors = Object.entries<SettingEditor>(editorsOf(till.get(Settings)));
  // Guards against a loop that passes because editors are missing. Adding or removing a setting
  // means changing this number.
  expect(editors).toHaveLength(107);
  for (const [id, { isOneList }] of editors) {
    const { fields, state, send } = await open(till, id);
    // A hidden field counts as unknown to the cloud service, except for the two that stay hidden
    // until their switch is on.
    const unknown = fields.filter((field) => field.hidden && !FOLLOWING.includes(field.id!));
    // The id is part of both sides so that a failure names the setting it happened at.
    expect([id, unknown.map((field) => field.id)]).toEqual([id, []]);

    const [first] = fields;
    state.edit(first!.id!, another(first!));
    await send();
    // The last POST is the one just sent; earlier rounds of the loop have sent theirs as well.
    const { body } = tills.control.requests().findLast(({ method }) => method === 'POST')!;
    // An editor that is one list sends all its fields together, whatever was edited. Any other
    // sends the edited field alone: with three fields and the first one changed, the body has a
    // single key.
    const asked = isOneList ? fields.map((field) => field.id) : [first!.id];
    expect([id, Object.keys(body as object)]).toEqual([id, asked]);
  }
});

it.each([
  ['ask-laundry-hanger-in-details', 'ask_laundry_hanger_in_details'],
  ['pos-use-tips', 'pos_process_tips_on_finalize'],
])('stores that "%s" is no longer so', async (id, name) => {
  // The setting starts as true, so that choosing the opposite is a real change and gets sent.
  tills.control.change({ config: { [name]: true } });
  const till = await tills.counter();
  const { fields, state, send } = await open(till, id);
  const { options } = fields.find((field) => field.id === name)!;
  // These fields are chosen from options, and the one for "no" is found by its falsy value,
  // whatever its exact form. What ends up stored must still be false.
  state.edit(name, options!.find(({ value }) => !value)?.value);
  await send();
  expect(tills.control.world.company('MARE')!.config).toMatchObject({ [name]: false });
});

it('starts the till anew where a change decides how it works, and shows every other one at once', async () => {
  const till = await tills.counter();
  const reload = vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
  const heard = vi.fn();
  till.get(RecordChanges).of('settings').subscribe(heard);
  // Store and values are the same for each save; only the row and the tab it came from differ.
  // Whether the till restarts is therefore decided by that origin, not by the value.
  const save = (id: string, tab: SettingsSection) =>
    till.get(SettingsStoresService).save('config', { pos_sync_time: 2 }, 'Guardar Dados', { id, tab });

  await save('pos-sync-time', SettingsSection.offline);
  // Those who listen for changed settings may hear of it after the save has finished, hence the
  // wait.
  await vi.waitFor(() => expect(heard).toHaveBeenCalled());
  expect(till.get(Settings).posSyncTime).toBe(2);
  expect(reload).not.toHaveBeenCalled();

  // The row that was shown at once from the offline tab restarts the till from the salesmen tab.
  // With the billing system from the point of sale tab that makes two restarts, as there was none
  // before.
  await save('pos-sync-time', SettingsSection.salesmen);
  await save('pos-billing-system', SettingsSection.point_of_sale);
  expect(reload).toHaveBeenCalledTimes(2);
});

it('sends nothing for a colleague without the right who takes the till over while the form is open', async () => {
  const till = await tills.counter();
  const { fields, state, send } = await open(till, 'pos-language');
  // The right is taken away after the form has opened, so only a check at the moment of sending
  // can notice it.
  till.get(UserRecordStore).merge({ permissions: {} });
  state.edit(fields[0]!.id!, another(fields[0]!));
  // Not awaited, since the alert stays unanswered here and the promise may stay pending with it. A
  // cancellation that arrives later is dropped and does not fail the run.
  void Promise.resolve(send()).catch(dropCancelled);
  await vi.waitFor(() => expect(till.alert).toBeDefined());
  expect(till.alert).toBe('Não tem permissões de edição');
  expect(tills.control.requests('terminal').filter(({ method }) => method === 'POST')).toEqual([]);
});

it('asks the cloud service what a switch means for the fields below it', async () => {
  const till = await tills.counter();
  // watchedFields groups the hooks by store; flattened, they become pairs of field id and hook.
  const asked = Object.values(watchedFields(till.get(Settings))).flatMap(Object.entries<FormChangeEndpoint>);
  // A fixed count, so that a hook that gets lost does not go unnoticed.
  expect(asked).toHaveLength(28);
  for (const [id, hook] of asked) {
    // Each field is asked about as if it had just been switched on, with no other field present.
    const query = onChangeQuery({ field: { id }, values: { [id]: true }, fields: [], isCreate: false, hook });
    await till.get(CloudRequests).get(hook.url, query as QueryValues);
  }
  // The empty default lets a missing request fail at the comparison below rather than while it is
  // taken apart.
  const [{ query } = {}] = tills.control.requests('terminal-onposuselayoutorders-changed');
  // Only the switch itself was handed in as a value, so this also proves that the layout mode is
  // added on the way.
  expect(query).toEqual({ pos_use_layout_orders: 'true', pos_layout_mode: 'touch' });
});

it('switches off at the cloud service, too, what a switch excludes', async () => {
  const till = await tills.counter();
  const { settings } = tills.control.world
    .company('MARE')!
    .terminals.find(({ id }) => id === till.get(Settings).terminalId)!;
  // This object in the simulator is read again at the end, so the test sees what the cloud service
  // has really stored.
  settings.pos_terminal_force_landscape_view = true;
  const { state, send } = await open(till, 'pos-terminal-screen-orientation');
  state.edit('pos_terminal_force_portrait_view', true);
  // On screen the form would ask this by itself when the switch changes; without one, the test
  // fetches the answer and hands it to the state. That has to happen before send, which collects
  // the data, or the landscape view would stay on.
  const { form } = await till
    .get(CloudRequests)
    .get<Required<ServerForm>>('terminal-posterminalforceportraitview-changed', {
      pos_terminal_force_portrait_view: true,
    });
  state.setFormMetadata(form);
  vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
  await send();
  // The test edited the portrait view only; the landscape view is turned off by the answer above.
  expect(settings).toMatchObject({
    pos_terminal_force_portrait_view: true,
    pos_terminal_force_landscape_view: false,
  });
});

it('lets a card expire at midnight of the company, not of the world', async () => {
  // For a company one hour ahead of UTC it is already 00:30 on 11 June. The card of the 10th has
  // then expired, while the card of the 11th is good through its last day. Counted in UTC, both
  // would still be valid.
  vi.setSystemTime('2025-06-10T23:30:00Z');
  const cards = ['2025-06-10', '2025-06-11'].map((expires, id) => ({ id, ticket_number: 'A', expires }));
  tills.control.world.company('MARE')!.tables.ticket_cards.push(...(cards as never[]));
  const show = vi.fn<(shown: SettingsTab) => void>();
  await (await tills.counter()).get(SettingsTabsService).build(SettingsSection.ticket_card, show);
  // The first row is not one of the two cards added here, so it is skipped.
  expect(show.mock.lastCall![0].rows.slice(1).map(({ badge }) => badge)).toEqual(['Expirado', 'Válido']);
});

it.each([
  ['the device agent is off', () => tills.control.setMood('off')],
  ['the device agent is silent', () => tills.control.setMood('silent')],
  ['the cloud service refuses every list', () => tills.control.refuse('', 400)],
  ['the cloud service talks nonsense', () => tills.control.refuse('', 200, { results: '<html>' })],
  ['there is no connection', () => tills.control.cut()],
])('shows every tab also while %s', async (_what, fail) => {
  const till = await tills.counter();
  // The till has started normally by now; the trouble begins only when the tabs are opened.
  fail();
  // These three are taken out by name and everything else in SettingsSection is tried, so a new
  // section is covered without touching the test.
  const { change_company, logout, cash_drawer, ...tabs } = SettingsSection;
  for (const tab of Object.values(tabs)) {
    const show = vi.fn<(shown: SettingsTab, isWhole: boolean) => void>();
    const start = Date.now();
    const built = till.get(SettingsTabsService).build(tab, show);
    await vi.waitFor(() => expect(show).toHaveBeenCalled());
    // With a precision of -3, closeTo accepts a difference below 500, so something has to be on
    // screen within half a second even if an answer never comes.
    expect([tab, Date.now() - start]).toEqual([tab, expect.closeTo(0, -3)]);
    await built;
    // A tab may be shown several times while it is being built. The last time has to be marked as
    // whole and have a card with a title.
    const [{ card }, isWhole] = show.mock.lastCall!;
    expect([tab, card.title, isWhole]).toEqual([tab, expect.stringMatching(/./), true]);
  }
});

describe('a location that has sold offline', () => {
  it.each([
    ['is switched off', { pos_use_multi_station_offline: false }],
    ['gets another series', { pos_multi_station_offline_serie: 1 }],
    ['has its stations separated', { pos_use_multi_station: false }],
  ])('forgets no document when that %s', async (_change, values) => {
    tills.control.sellOffline();
    const till = await tills.reception();
    await till.get(SaleOfflineService).generateOfflineSale(
      aSale({
        document_nature: DocumentNature.invoice_receipt,
        details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
        payments: [aPayment({ amount_received_currency: 0.8 })],
      }),
    );
    // Refusing the upload keeps the sale waiting on the station, although the till reports a
    // connection.
    tills.control.refuse('rest/bulk_sale_sync', 400);
    vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
    const origin = { id: 'toggle-pos-offline', tab: SettingsSection.offline };
    const saved = till.get(SettingsStoresService).save('location', values, 'Guardar Dados', origin);
    const done = saved.catch(dropCancelled);
    // The save is still running when the alert appears, so the alert is answered before the save
    // is awaited.
    await vi.waitFor(() => expect(till.alert).toBe('Existem Vendas por Sincronizar!'));
    till.answer();
    await done;
    expect(tills.control.requests('location/update')).toEqual([]);
  });
});

describe('a change of how the till works', () => {
  const origin = { id: 'pos-billing-system', tab: SettingsSection.company };
  const save = (till: Till, store: SettingsStore, values: FormValues) => {
    vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
    return till.get(SettingsStoresService).save(store, values, 'Guardar Dados', origin).catch(dropCancelled);
  };
  // Only POSTs to the three settings stores count, because opening and changing sales can cause
  // requests of their own. Evaluated anew at each call, it covers everything sent since the test
  // began.
  const sent = () =>
    tills.control
      .requests()
      .filter(({ method, path }) => method === 'POST' && /config|location|terminal/.test(path));

  it.each([{ pos_billing_system: PosBillingSystem.tables }, { pos_use_salesman_authentication: true }])(
    'locks nobody out of a company without salesmen: %o',
    async (values) => {
      // Emptied in place, before the till starts, so the till knows of no salesman.
      tills.control.world.company('MARE')!.tables.salesmen.length = 0;
      const till = await tills.counter();
      const saved = save(till, 'config', values);
      await vi.waitFor(() => expect(till.alert).toBe('Crie primeiro um Vendedor!'));
      till.answer();
      await saved;
      expect(sent()).toEqual([]);
    },
  );

  it.each<[SettingsStore, FormValues]>([
    ['location', { pos_use_multi_station: true }],
    ['terminal', { pos_use_lite_version: true }],
    ['config', { pos_billing_system: PosBillingSystem.tables }],
  ])('leaves no open sale behind: %s %o', async (store, values) => {
    const till = await tills.counter();
    const sales = till.get(SaleService);
    // Sales 3 and 4 are both opened, but only sale 3 gets a line. The empty one must not hold the
    // change back.
    const [sale] = await Promise.all([3, 4].map((number) => sales.newPosSale({ number, save: true })));
    await sales.changePosSale(sale!, (newest) => ({ ...newest, details: [aLine()] }));
    const saved = save(till, store, values);
    await vi.waitFor(() => expect(till.alert).toBe('Existem Vendas em Aberto!'));
    // The end of the text is pinned, so nothing may be listed after sale 3 and its 0,80 €.
    expect(till.get(LoadersService).alerts.current()?.text).toMatch(/Venda #3: <b>0,80 €<\/b>$/);
    till.answer();
    await saved;
    expect(sent()).toEqual([]);

    // With sale 3 gone the same change goes through, even though the empty sale 4 was never
    // removed.
    await till.get(SaleStorageService).removePosSale(sale!);
    await save(till, store, values);
    expect(sent()).toHaveLength(1);
  });

  it('leaves no table of the others behind when it is set from a terminal without tables', async () => {
    const restaurant = await tills.reception();
    const table = restaurant.get(Settings).getRestTable('3');
    const sale = await restaurant.get(SaleService).newPosSale({ table, save: true });
    await restaurant.get(SaleService).changePosSale(sale!, (newest) => ({ ...newest, details: [aLine()] }));
    const { terminals } = tills.control.world.company('FAROIS')!;
    // Set before the terrace till is created, so it starts as a terminal without tables. The open
    // table belongs to the reception and has to be found from here all the same.
    terminals.find(({ name }) => name === 'Esplanada')!.settings.pos_use_lite_version = true;
    const bar = await tills.terrace();
    const saved = save(bar, 'config', { pos_billing_system: PosBillingSystem.sales });
    await vi.waitFor(() => expect(bar.alert).toBe('Existem Mesas em Aberto!'));
    bar.answer();
    await saved;
    expect(sent()).toEqual([]);
  });

  it('is possible in a shop that is being set up, where the master station is still off', async () => {
    const till = await tills.terrace();
    tills.control.setMood('off');
    const change = () => save(till, 'config', { pos_billing_system: PosBillingSystem.sales });
    // Declining comes first because sent counts from the beginning of the test: nothing after the
    // refusal, one request after going on. In the other order the refused round would find the
    // request of the round before.
    for (const goesOn of [false, true]) {
      const saved = change();
      await vi.waitFor(() => expect(till.alert).toBe('O Posto Principal não Responde!'));
      till.answer(goesOn);
      await saved;
      expect(sent()).toHaveLength(goesOn ? 1 : 0);
    }
  });

  it('leaves no table behind at a checkout, which shows none', async () => {
    tills.control.change({
      config: { pos_billing_system: PosBillingSystem.tables },
      terminal: { pos_default_sale: 0 },
    });
    const till = await tills.counter();
    const sales = till.get(SaleService);
    const table = await sales.newPosSale({ table: till.get(Settings).getRestTable('3'), save: true });
    await sales.changePosSale(table!, (newest) => ({ ...newest, details: [aLine()] }));
    // The billing system stays as it is and only the layout changes, yet the open table has to
    // stop it.
    const saved = save(till, 'terminal', { pos_layout_mode: PosLayoutMode.checkout });
    await vi.waitFor(() => expect(till.alert).toBe('Existem Mesas em Aberto!'));
    till.answer();
    await saved;
    expect(sent()).toEqual([]);
  });
});
