// A process of its own, as in a shop: the servers must not wait while the measuring process is busy, nor it for them.
import fastify from 'fastify';
import { serveApplication } from '../simulator/application.ts';
import { startSimulator } from '../simulator/simulator.ts';
import { setScene } from '../e2e/scene.ts';
import { KdsOrderStatus } from '../src/app/core/enums/index.ts';
import type { KdsOrder } from '../src/app/core/records/kds-order.model.ts';
import type { Shop } from './open-till.ts';

export interface Addresses {
  /** The demo company, and others that sell at once, with 200 and 20,000 products. */
  till: Shop;
  shop: Shop;
  largeShop: Shop;
  /** 80 tables in three zones, most of them occupied. */
  restaurant: Shop;
  /** Its kitchen's display, which has 60 orders to show. */
  kitchen: Shop;
  /** With 50,000 documents. */
  archive: Shop;
  showcase: string;
  empty: string;
}

/**
 * Port 0 lets the system choose a free one, and listen resolves to the full address with that
 * port.
 */
async function serve(folder: string): Promise<string> {
  const server = fastify();
  await serveApplication(server, folder);
  return server.listen({ host: '127.0.0.1', port: 0 });
}

/**
 * Without a number the demo company stays as it is. With one, its settings are changed and its
 * products filled up to that number.
 */
async function openShop(products?: number): Promise<Shop> {
  const { url, ownAgent, control } = await startSimulator({ port: 0, agentPort: 0 });
  if (products) {
    control.change({
      config: { app_ask_session_till_open_value: false },
      terminal: { pos_allow_quick_finalize: true },
    });
    const stock = control.world.company('MARE')!.tables.products;
    const [coffee] = stock;
    // Starts at the present length, so the number includes the products already there: for 200,
    // the last copy is P199. A stock that is larger already is left alone.
    for (let at = stock.length; at < products; at++) {
      stock.push({ ...coffee!, id: 10_000 + at, code: `P${at}`, short_description: `Produto ${at}` });
    }
  }
  return { url, agent: ownAgent, token: control.signIn() };
}

async function openRestaurant(): Promise<Pick<Addresses, 'restaurant' | 'kitchen'>> {
  const { url, ownAgent, control } = await startSimulator({ port: 0, agentPort: 0 });
  const company = 'FAROIS';
  const { zones, tables } = control.world.company(company)!.tables;
  // Taken as patterns before the tables are emptied below; after that there would be none to copy.
  const [[zone], [table]] = [zones, tables];
  zones.push({ ...zone!, id: 3, description: 'Varanda', is_default_zone: false });
  // Empties the array in place, because the simulator's world holds this same array. The new
  // tables stand twelve to a row: the one at 25 gets x 112 and y 196.
  tables.splice(0);
  // The shown zone has as many as all.
  for (let at = 0; at < 80; at++)
    tables.push({
      ...table!,
      id: at + 1,
      table_number: at + 1,
      pos_zone: 1,
      position_x: (at % 12) * 112,
      position_y: Math.floor(at / 12) * 98,
    });
  // The first ten tables stay free and the other 70 get a sale. The first 60 of those, tables 11
  // to 70, also have an order for the kitchen.
  const { token } = setScene(control, {
    company,
    till: 'R1',
    config: { pos_enable_zones_layout: true, pos_use_orders_kds: true },
    terminal: { pos_use_layout_kds_items_per_list: 16 },
    sales: tables.slice(10).map(({ table_number }, at) => ({
      number: table_number,
      lines: { CAFE: 2, GALAO: 1 },
      more: { orders_kds: at < 60 ? [orderOf(table_number)] : [] },
    })),
  });
  const shop = { url, agent: ownAgent };
  // Two tills of one simulated company: what changes in the restaurant can reach the kitchen's
  // display, as both share the same world.
  return {
    restaurant: { ...shop, token },
    kitchen: { ...shop, token: control.signIn({ company, till: 'R3' }) },
  };
}

/**
 * Table 11 gives the number 0011. The description doubles as the hash, so the descriptions within
 * an order must differ.
 */
function orderOf(table: number): KdsOrder {
  const dish = { status: KdsOrderStatus.in_preparation, quantity: 2, _quantity: '2' };
  return {
    sale_guid: '',
    number: String(table).padStart(4, '0'),
    status: KdsOrderStatus.in_preparation,
    created: new Date().toISOString(),
    elapsed: '',
    printer_type: 'cozinha',
    _printer_type: 'Cozinha',
    prioritize: false,
    table_number_of_seats: 2,
    details: ['Sopa do Dia', 'Francesinha', 'Arroz de Pato'].map((description) => ({
      ...dish,
      hash: description,
      description,
    })),
  };
}

async function openArchive(): Promise<Shop> {
  const { url, ownAgent, control } = await startSimulator({ port: 0, agentPort: 0 });
  control.fillArchive(50_000);
  return { url, agent: ownAgent, token: control.signIn() };
}

// The shops open one after another, and the message leaves once the last server listens. Started
// without a parent process there is no `send`, and then nothing is opened at all.
process.send?.({
  till: await openShop(),
  shop: await openShop(200),
  largeShop: await openShop(20_000),
  ...(await openRestaurant()),
  archive: await openArchive(),
  showcase: await serve('showcase'),
  empty: await serve('bench-empty'),
} satisfies Addresses);
// Listening servers would keep this process alive, so it ends itself when the parent disconnects
// or dies.
process.on('disconnect', () => process.exit());
