/*
 * Makes one test for each place in a table of screens. Each test starts the till in the place's
 * scene, walks from screen to screen by the names of keys, and has expectInReach examine every one
 * of them. The walk goes on from the screen before where it can, so the order of the paths within
 * a place decides how often it starts again from home.
 */
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { expectInReach } from './reach.ts';
import type { Scene } from './scene.ts';
import type { Till } from './till.ts';

interface Place {
  scene: Scene;
  prepare?: (cloud: Control) => void;
  /** The keys from home, or from the lock, to each screen; and a text by which one sees that it is there. */
  screens: Record<string, string | RegExp>;
}

/**
 * Three lines of 2 + 12 + 1 = 15 units, which the checkout shows as '3 Linhas / 15 Uni'. Whoever
 * changes a quantity here must change that text too.
 */
const SALES = [{ number: 1, lines: { CAFE: 2, SUMOLR: 12, GALAO: 1 } }];
const RESTAURANT: Scene = {
  company: 'FAROIS',
  till: 'R1',
  sales: [{ number: 3, lines: { TMISTA: 3, CAFE: 1, GALAO: 2 } }],
};

/**
 * Lengthens the table in place with copies of its first record, so there must be one to begin
 * with; a table that is long enough stays as it is. The number comes from the length before
 * adding: filling up to 20 ends with 500 + 19 = 519, however many there were at first. That is why
 * the screens below look for 519.
 */
function fill<T extends { id: number }>(
  records: T[],
  count: number,
  copy: (code: number) => Partial<T>,
): void {
  while (records.length < count) {
    const id = 500 + records.length;
    records.push({ ...records[0]!, id, ...copy(id) });
  }
}

/** The kitchen reads all that is ordered on its display. */
function putUpDisplay(cloud: Control): void {
  for (const printer of cloud.world.company('FAROIS')!.tables.zone_printers) printer.use_kds = true;
}

/** As many waiters, and ways to pay, as few restaurants have. */
const crowd = (count: number) => (cloud: Control) => {
  const { config, tables } = cloud.world.company('FAROIS')!;
  fill(tables.salesmen, count, (code) => ({
    code: String(code),
    salesman_name: `Maria dos Prazeres ${code}`,
  }));
  fill(tables.payment_methods, count, (code) => ({ code, description: `Vale de Refeição ${code}` }));
  // The config names the ways to pay by their ids, so the copies have to be entered here as well.
  // Those with a fintech_code are left out.
  config.pos_payment_methods = tables.payment_methods
    .filter(({ fintech_code }) => !fintech_code)
    .map(({ id }) => id);
};

/**
 * The name of a place ends up in the title of its test. A path is made of the beginnings of key
 * names, parted by ' > '; the empty path is the first screen itself, with nothing pressed.
 */
const PLACES: Record<string, Place> = {
  'beside the products': {
    scene: { sales: SALES },
    screens: {
      '': 'Ir para Vendas',
      'Ir para Vendas': 'Sumo de Laranja Natural',
      'Ir para Vendas > Total': 'Outras Informações',
      'Ir para Vendas > Total > Outras Informações': 'Observações',
      'Ir para Vendas > Vendas': 'Venda #1',
      'Ir para Vendas > Pagar': 'Fechar Conta',
      'Ir para Vendas > Pagar > Dinheiro > Dinheiro': 'Valor Recebido',
    },
  },
  'at a checkout': {
    scene: { sales: SALES, record: { terminal__pos_layout_mode: 'checkout' } },
    screens: {
      'Ir para Vendas': '3 Linhas / 15 Uni',
      'Ir para Vendas > Pesquisar': 'Favoritos',
      'Ir para Vendas > Pagar': 'Fechar Conta',
    },
  },
  'with the sale below the products': {
    scene: { sales: SALES, terminal: { pos_menu_layout: 'bottom' } },
    screens: { 'Ir para Vendas': 'Sumo de Laranja Natural' },
  },
  'at tables': {
    scene: RESTAURANT,
    screens: {
      'Tiago Freitas > Ir para Mesas': 'Esplanada',
      'Tiago Freitas > Ir para Mesas > Configuração': 'Nova Zona',
      'Tiago Freitas > Ir para Mesas > 3': 'Galão',
      'Tiago Freitas > Ir para Mesas > 3 > Pagar': '... Ou Dividir Conta',
      'Tiago Freitas > Ir para Mesas > Dividir > 3 > Dividir por Nº de Pessoas > Confirmar': 'Fechar Conta',
    },
  },
  'of dishes and their notes': {
    scene: { ...RESTAURANT, config: { pos_use_order_numbers: true, pos_use_orders_kds: true } },
    prepare: putUpDisplay,
    screens: {
      'Tiago Freitas > Ir para Mesas > 3 > Linha Galão > Mensagens': 'Outra Mensagem',
      'Tiago Freitas > Ir para Mesas > 3 > Pedir > Mesas > Monitor KDS': 'Pedido P/0001',
    },
  },
  'at a waiter’s device': {
    scene: { ...RESTAURANT, terminal: { pos_use_layout_orders: true } },
    screens: {
      'Tiago Freitas > Ir para Mesas': 'Esplanada',
      'Tiago Freitas > Ir para Mesas > 3': 'Limpar',
    },
  },
  'before the day begins': {
    scene: { config: { app_ask_session_till_open_value: true } },
    screens: { 'Ir para Vendas > Abrir Caixa > Usar Contador de Dinheiro': 'Limpar Contadores' },
  },
  'with 20 waiters and ways to pay': {
    scene: RESTAURANT,
    prepare: crowd(20),
    screens: {
      '': 'Maria dos Prazeres 519',
      'Tiago Freitas > Ir para Mesas > 3 > Pagar': 'Vale de Refeição 519',
    },
  },
  'with 40 ways to pay': {
    scene: RESTAURANT,
    prepare: crowd(45),
    screens: { 'Tiago Freitas > Ir para Mesas > 3 > Pagar': 'Dinheiro' },
  },
  'with papers and figures': {
    scene: {},
    screens: {
      Caixa: 'Movimentos de Caixas',
      'Caixa > Histórico de Caixas': 'Imprimir Entre Datas',
      Funções: 'Relatórios em A4',
      'Funções > Emitir Recibo > Factura': /^Em Dívida: /,
      'Funções > Vendas > 30 Dias': /^Valor em Dívida: /,
      'Funções > Resumos & Totais': 'Vendas Semana',
      'Funções > Relatórios em A4 > Mapa de IVA das Vendas': 'Gerar Relatório',
    },
  },
  'with what the shop keeps': {
    scene: {},
    screens: {
      'Outras Tabelas > Clientes': 'Novo Cliente',
      'Outras Tabelas > Clientes > Novo Cliente > NIF Estrangeiro': 'Lista de Países',
      'Outras Tabelas > Produtos > Café > Editar Produto': 'Informação Geral',
      'Outras Tabelas > Famílias': 'Nova Sub-Família',
      Empresa: 'Outras Opções',
    },
  },
};

/** Goes on from the last screen where that is on the way. */
async function open(till: Till, path: string, last: string | null): Promise<void> {
  // After 'Ir para Vendas', the path 'Ir para Vendas > Total' leaves ' > Total', which splits into
  // an empty part, dropped below, and 'Total'. A path that does not begin with the last one starts
  // from home with all its keys. The text is compared and not the keys, so no path may merely
  // lengthen the last key's name.
  const isOnTheWay = last !== null && path.startsWith(last);
  if (!isOnTheWay) await till.page.goto('/pos/home');
  const keys = path.slice(isOnTheWay ? last.length : 0).split(' > ');
  for (const key of keys.filter(Boolean)) {
    // 'Linha Galão' gives 'Galão' and touches that line of the sale; without the word, this is
    // undefined and a key is meant.
    const line = key.split('Linha ')[1];
    // The name goes into a pattern as it stands, so signs with a meaning there would need
    // escaping. Of several that match, the last in the page is pressed.
    const touched = line ? till.lines.filter({ hasText: line }) : till.key(new RegExp(`^${key}`));
    await touched.last().click();
  }
}

for (const [place, { scene, prepare, screens }] of Object.entries(PLACES))
  test(`a finger reaches every key, field and row ${place}, in any window`, async ({ till, page, cloud }) => {
    // Triples the time limit, as one test goes through several screens.
    test.slow();
    prepare?.(cloud);
    await till.startWith(scene);
    // Null and not '', since every path begins with '': the first one is to load home.
    let last: string | null = null;
    for (const [path, shows] of Object.entries(screens))
      await test.step(path, async () => {
        await open(till, path, last);
        last = path;
        // Waits for the new screen, or the one before it might be measured in its place.
        await expect(page.getByText(shows).last()).toBeVisible();
        await expectInReach(page, path);
      });
  });
