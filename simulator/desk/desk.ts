import { readFileSync } from 'node:fs';
import type { FastifyInstance } from 'fastify';
import type { Control } from '../control.ts';

const fileOf = (name: string): string => readFileSync(new URL(name, import.meta.url), 'utf8');
const FILES = {
  '/desk': ['text/html', fileOf('./desk.html')],
  '/desk/desk.css': ['text/css', fileOf('./desk.css')],
  '/desk/service.js': ['text/javascript', fileOf('./service.js')],
  '/desk/databases.js': ['text/javascript', fileOf('./databases.js')],
  '/desk/mobile.js': ['text/javascript', fileOf('./mobile.js')],
  '/desk/payments.js': ['text/javascript', fileOf('./payments.js')],
  '/desk/stations.js': ['text/javascript', fileOf('./stations.js')],
} as const;
/** The page shows the newest pieces of paper and records only. */
const PAPERS = 20;
const RECORDS = 100;

/** Orders that the page may give, with the arguments of the method of the same name. */
const ORDERS = [
  'reset',
  'startWith',
  'change',
  'moveClock',
  'delay',
  'refuse',
  'dropNextAnswer',
  'cut',
  'restore',
  'setMood',
  'switchPrinter',
  'switchDisplay',
  'switchScale',
  'closeDrawer',
  'weigh',
  'silence',
  'equip',
  'setCardTerminal',
  'insertCard',
  'presentCard',
  'setCashMachine',
  'insertCash',
  'switchBluetooth',
  'switchMobilePrinter',
  'slowMobilePrinter',
  'setTabletPrinter',
  'endNetworkPayment',
  'setAbilities',
  'setAgentClock',
  'lockRecord',
  'corruptNumbers',
  'fillLog',
] as const;

/** The control interface as a page: what happened so far, and switches for what shall happen next. */
export function serveDesk(server: FastifyInstance, control: Control): void {
  for (const [path, [type, content]] of Object.entries(FILES))
    server.get(path, (_request, reply) => reply.type(`${type}; charset=utf-8`).send(content));

  server.get('/desk/stations', () =>
    control.stations.map(({ name, address, mood, devices, sales }) => ({
      name,
      address,
      mood,
      printers: [...devices.printers.values()].map((printer) => ({
        ...printer,
        papers: printer.papers.slice(-PAPERS),
      })),
      poleDisplay: devices.poleDisplay,
      digitalDisplay: devices.digitalDisplay,
      weight: devices.weight,
      isDisplayOff: devices.isDisplayOff,
      isScaleOff: devices.isScaleOff,
      sales: Object.values(sales.all()),
      log: sales.log.slice(-100),
    })),
  );

  server.get('/desk/payments', () => ({
    cardTerminals: control.stations.map(({ name, cardTerminal }) => ({ name, ...cardTerminal.shown() })),
    cashMachine: control.cashMachine.shown(),
    installed: control.equipment(),
  }));

  server.get('/desk/databases', () =>
    control.stations.map((station) => ({
      name: station.name,
      offline: station.offlineConfig.get('OFFLINE_STATUS'),
      minutesAhead: station.clockShift / 60_000,
      abilities: station.abilities,
      numbers: [...station.numbering.records.values()],
      offlineSales: station.offlineSales.newest(RECORDS),
      syncData: station.syncData.newest(RECORDS),
      logs: [...station.formerLogs.keys()],
    })),
  );

  server.get('/desk/mobile', () => ({ ...control.mobile.shown(PAPERS), installed: control.equipment() }));

  server.get<{ Querystring: Record<string, string> }>('/desk/news', ({ query }) => ({
    ...control.state(),
    requests: control.requests().slice(Number(query.requests ?? 0)),
    agentCalls: control.agentCalls().slice(Number(query.agentCalls ?? 0)),
    mails: control
      .outbox()
      .slice(Number(query.mails ?? 0))
      .map(({ attachment, ...mail }) => ({ ...mail, attachment: attachment?.name })),
    totals: {
      requests: control.requests().length,
      agentCalls: control.agentCalls().length,
      mails: control.outbox().length,
    },
  }));

  server.get<{ Params: { position: string } }>('/desk/mails/:position/attachment', ({ params }, reply) => {
    const file = control.outbox()[Number(params.position)]?.attachment;
    if (!file) return reply.code(404).send();
    return reply
      .type('application/octet-stream')
      .header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`)
      .send(file.content);
  });

  for (const order of ORDERS) {
    server.post(`/desk/${order}`, ({ body }, reply) => {
      const give = control[order] as (...args: unknown[]) => void;
      try {
        give.apply(control, Array.isArray(body) ? body : []);
      } catch (error) {
        return reply.code(400).send({ message: (error as Error).message });
      }
      return reply.send(control.state());
    });
  }
}
