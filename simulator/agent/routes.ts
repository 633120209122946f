/*
 * Answers the requests that reach a simulated device agent: each key is a method and a path, each
 * handler reads or changes the state of the station that was asked. What a handler returns is the
 * reply, and a thrown `Refusal` turns the request down. The tables stand apart by device and are
 * spread into one at the end. Nothing is kept here between requests: it all lives in the station,
 * so one request sees what an earlier one left there.
 */
import { extname } from 'node:path';
import { TpaPosState } from '../../src/app/core/enums/devices.ts';
import { FileAnswer, Refusal } from '../answer.ts';
import type {
  DigitalDisplayPayload,
  DisplayTarget,
  PrinterJob,
} from '../../src/app/core/records/agent.model.ts';
import type { PosSale } from '../../src/app/core/records/sale.model.ts';
import type { AgentRoutes } from './agent-request.ts';
import { agentDatabaseRoutes } from './database-routes.ts';
import { exportedLogs } from './exports.ts';
import { FOUND } from './peripherals.ts';

/** For what it doesn't have, an agent fails: nobody has promised how. */
const notFound = (): Refusal => new Refusal(500);
/** Whoever opens a device reads only that this word is there. */
const OPENED = { opened: false };

/** The open sales of the stations that work together; the master station's agent keeps them. */
const saleRoutes: AgentRoutes = {
  'GET pos_status': () => ({ status: 1 }),
  'GET pos_init': ({ station }) => station.sales.clear(),
  'GET pos_sales_keys': ({ station }) => Object.keys(station.sales.all()),
  'GET pos_sales': ({ station }) => (station.sales.isEmpty ? undefined : station.sales.all()),
  'GET pos_sale/:key': ({ station, params }) => {
    // The store gives undefined for an unknown key, which has to become a refusal here;
    // `pos_sales`, in contrast, answers an empty store with nothing.
    const sale = station.sales.get(params.key!);
    if (!sale) throw notFound();
    return sale;
  },
  'POST pos_sale/:key': ({ station, now, params, body }) => ({
    updated: station.sales.save(params.key!, body as unknown as PosSale, now),
  }),
  'POST pos_sale/:key/delete': ({ station, params, query, now }) =>
    station.sales.remove(params.key!, query.get('log_action') ?? '', now),
};

/** One small value that stations write, read and remove. */
const noteRoutes = (name: string, field: string, logged?: string): AgentRoutes => ({
  // With `pos_last_sale` and `number`, setting key A with the body {number: 12} keeps 12 under
  // `pos_last_sale/A`. The name in front keeps the kinds of notes apart in the one map that they
  // share.
  [`GET ${name}/:key`]: ({ station, params }) => {
    const note = station.notes.get(`${name}/${params.key}`);
    // Compared with undefined, so that a kept 0, null or empty text still counts as a note and is
    // given back.
    if (note === undefined) throw notFound();
    return note;
  },
  [`POST set_${name}/:key`]: ({ station, now, params, body }) => {
    station.notes.set(`${name}/${params.key}`, body[field]);
    // Only kinds with a `logged` word leave a trace, and it goes into the log of the sales, in
    // between their own events.
    if (logged)
      station.sales.log.push({ at: now.toISOString(), action: logged, number: String(body[field]) });
  },
  [`POST remove_${name}/:key`]: ({ station, params }) => {
    station.notes.delete(`${name}/${params.key}`);
  },
});

/**
 * Jobs pass through `reach`, which refuses an impossible address with 404 before it looks at the
 * printer, and one that is off with 503. A refused job therefore leaves no paper and no pulse
 * behind.
 */
const printerRoutes: AgentRoutes = {
  'GET printers': () => FOUND.printers.map((name) => ({ name })),
  'POST open_printer': ({ station, body }) => {
    // Called for its refusals, but it also enters a printer under that name if there was none yet.
    station.devices.reach(body as unknown as PrinterJob);
    return OPENED;
  },
  'POST print': ({ station, now, body }) => station.devices.print(body as unknown as PrinterJob, now),
  'POST open_printer_cash_drawer': ({ station, body }) =>
    station.devices.openDrawer(body as unknown as PrinterJob),
  'POST status_printer_cash_drawer': ({ station, body }) => ({
    is_open: station.devices.reach(body as unknown as PrinterJob).isDrawerOpen,
  }),
};

const displayRoutes: AgentRoutes = {
  'GET displays': () => FOUND.displays.map((comName) => ({ comName })),
  'POST open_display': ({ station, body }) => {
    station.devices.reachDisplay(String(body.displayAddress));
    return OPENED;
  },
  'POST display': ({ station, body }) => {
    // Both lines are written anew each time: a body with only `displayLine1` blanks the second
    // one.
    const { displayLine1 = '', displayLine2 = '', displayAddress = '' } = body as Partial<DisplayTarget>;
    // Has to come before the writing, so that a display that doesn't respond keeps its old text.
    station.devices.reachDisplay(displayAddress);
    station.devices.poleDisplay = [displayLine1, displayLine2];
  },
  'POST open_digital_display': ({ station }) => {
    // Without an address only `isDisplayOff` can refuse it.
    station.devices.reachDisplay();
    // An empty object already counts as open. Opening a second time keeps what the screen shows; a
    // refresh replaces it whole, and opens a closed screen as well.
    station.devices.digitalDisplay ??= {};
  },
  'POST close_digital_display': ({ station }) => void (station.devices.digitalDisplay = null),
  'GET is_open_digital_display': ({ station }) => ({ is_open: station.devices.digitalDisplay ? 1 : 0 }),
  'POST refresh_items_digital_display': ({ station, body }) =>
    void (station.devices.digitalDisplay = body as Partial<DigitalDisplayPayload>),

  'GET weight_scales': () => FOUND.scales.map((comName) => ({ comName })),
  'POST open_weight_scale': ({ station, body }) => {
    station.devices.reachScale(String(body.weightScaleAddress));
    return OPENED;
  },
  'POST weight_scale': ({ station, body }) => {
    // Checked at each weighing too, because the scale may have been switched off since it was
    // opened.
    station.devices.reachScale(String(body.weightScaleAddress));
    // The weight leaves as text with three decimals: 1.5 becomes "1.500".
    return { weight: station.devices.weight.toFixed(3) };
  },
};

/** Everything is asked of the terminal itself, which may be busy or unplugged. */
const cardTerminalRoutes: AgentRoutes = Object.fromEntries(
  Object.entries<AgentRoutes[string]>({
    'GET status': ({ station }) => station.cardTerminal.status(),
    'POST tpa_activate': ({ station }) => station.cardTerminal.setPeriod(TpaPosState.OPEN),
    'POST tpa_deactivate': ({ station }) => station.cardTerminal.setPeriod(TpaPosState.CLOSED),
    'GET tpa_totals': ({ station }) => station.cardTerminal.totals(),
    'POST purchase': ({ station, now, body }) => station.cardTerminal.purchase(Number(body.amount), now),
    'GET poll': ({ station }) => station.cardTerminal.poll(),
    'POST cancel_purchase': ({ station }) => station.cardTerminal.cancel(),
    'POST refund': ({ station, now, body }) => station.cardTerminal.refund(body, now),
    'GET last_transaction_result': ({ station }) => station.cardTerminal.lastTransaction(),
    'GET last_pos_transaction': ({ station }) => station.cardTerminal.lastTransaction(),
    'GET repeat_last_receipt': ({ station }) => station.cardTerminal.lastTransaction(),
    'POST open_menu': () => undefined,
    'GET communication_test': () => undefined,
    'POST software_update': () => undefined,
  }).map(([name, handle]) => [
    name.replace(' ', ' ingenico/'),
    (request) => request.station.cardTerminal.ask(name.split(' ')[1]!, () => handle(request)),
  ]),
);

/**
 * Passes stay in `tickets/logs` until their ids come back through `tickets/logs/synced`, so a
 * reader that fails in between gets the same ones again.
 */
const turnstileRoutes: AgentRoutes = {
  'POST tickets/open': ({ station }) => {
    station.turnstiles.isOpen = true;
    return OPENED;
  },
  'POST tickets/close': ({ station }) => {
    station.turnstiles.isOpen = false;
  },
  'POST tickets/add': ({ station: { turnstiles }, body }) => {
    // Taking the places out empties the list, so they hold for one request only. With `refuses` at
    // [1], three tickets are answered true, false, true, and the next request has all of its
    // tickets accepted.
    const refused = turnstiles.refuses.splice(0);
    // One answer for each ticket and in the same order, since a ticket is known here only by its
    // place.
    return (body as unknown as unknown[]).map((ticket, place) => {
      const created = !refused.includes(place);
      if (created) turnstiles.tickets.push(ticket);
      return { created };
    });
  },
  'GET tickets/is_open': ({ station }) => ({ is_open: station.turnstiles.isOpen }),
  'GET tickets/logs': ({ station, query }) =>
    station.turnstiles.passes.filter(({ synced }) => !synced).slice(0, Number.parseInt(query.get('limit')!)),
  'POST tickets/logs/synced': ({ station, body }) => {
    const ids = body.ids as number[];
    // `||=` only ever sets the mark: a pass that was synced before stays so when its id is not in
    // this list.
    for (const pass of station.turnstiles.passes) pass.synced ||= ids.includes(pass.id);
  },
};

/**
 * Decides both which uploads are accepted and the type under which a picture is served later. The
 * keys are lower case and keep their dot, as `extname` gives them.
 */
const PICTURE_TYPES: Record<string, string> = {
  '.gif': 'image/gif',
  '.jpeg': 'image/jpeg',
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.webp': 'image/webp',
};

/** The company's own look, by its code. */
const brandingRoutes: AgentRoutes = {
  'GET branding/:company/get_all': ({ station, params }) => station.branding(params.company!).values,
  'POST branding/:company/set_value': ({ station, params, body }) => {
    station.branding(params.company!).values[String(body.key)] = body.value;
  },
  'POST branding/:company/clear_value': ({ station, params, body }) => {
    delete station.branding(params.company!).values[String(body.key)];
  },
  'POST branding/:company/set_image': ({ station, params, body }) => {
    // A body without an image falls back to an empty object and ends in the 400 below.
    const { name, content } = (body.image ?? {}) as { name?: string; content?: Buffer };
    const ending = extname(name ?? '').toLowerCase();
    if (!content || !PICTURE_TYPES[ending])
      throw new Refusal(400, { error_code: 'invalid_image', message: 'O ficheiro não é uma imagem.' });
    const { values, pictures } = station.branding(params.company!);
    // Named after the setting and not after the upload: key `logo` with `Shop.PNG` is kept as
    // `logo.png`. The setting's value is this name, by which `images/:file` finds the picture.
    const file = `${body.key}${ending}`;
    pictures.set(file, content);
    values[String(body.key)] = file;
  },
  'POST branding/:company/clear_image': ({ station, params, body }) => {
    const { values, pictures } = station.branding(params.company!);
    // The picture goes first, because its file name is known only from the value that the next
    // line deletes.
    pictures.delete(String(values[String(body.key)]));
    delete values[String(body.key)];
  },
  'POST branding/:company/clear_all': ({ station, params }) => station.forgetBranding(params.company!),
  'GET :company/images/:file': ({ station, params }) => {
    const content = station.branding(params.company!).pictures.get(params.file!);
    if (!content) throw notFound();
    return new FileAnswer(params.file!, PICTURE_TYPES[extname(params.file!)]!, content);
  },
};

/**
 * A later entry replaces an earlier one with the same key. The card terminal's `GET status` became
 * `GET ingenico/status` in its own table, so it doesn't collide with the agent's.
 */
export const agentRoutes: AgentRoutes = {
  ...saleRoutes,
  ...noteRoutes('pos_sale_active', 'guid'),
  ...noteRoutes('pos_last_sale', 'number', 'last_sale'),
  ...noteRoutes('pos_last_order_number', 'number', 'last_order'),
  ...agentDatabaseRoutes,
  ...printerRoutes,
  ...displayRoutes,
  ...cardTerminalRoutes,
  ...brandingRoutes,
  ...turnstileRoutes,
  'GET mac_address': ({ station }) => ({ mac_address: station.mac, ip_address: station.address }),
  'GET status': ({ station }) => ({
    computerName: station.name,
    isWin: false,
    ...station.abilities,
  }),
  'GET export_logs': ({ station }) => exportedLogs(station),
  'GET server_date': ({ now }) => ({ server_date: now.toISOString() }),
  'GET credentials': ({ station }) => station.credentials,
  'POST set_credentials': ({ station, body }) => {
    // Both are replaced together: one that the body leaves out becomes empty text.
    station.credentials = { username: String(body.username ?? ''), password: String(body.password ?? '') };
  },
  'GET quit': () => undefined,
  'GET quit_desktop': () => undefined,
};
