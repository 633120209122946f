import type { Locator } from '@playwright/test';
import { TpaPosState } from '../src/app/core/enums/devices.ts';
import { pick, type Random, randomFrom } from '../src/testing/random-sale.ts';
import type { CardEnd } from '../simulator/agent/card-terminal.ts';
import type { MoneyBook } from '../simulator/agent/money-book.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

/** For a longer look: `SALES=2000 SEED=7 npx playwright test random-sales`. */
const SALES = Number(process.env['SALES'] ?? 8);
const SEED = Number(process.env['SEED'] ?? 1);
/** Whoever gets stuck is told so with his story, long before the test itself gives up. */
const STUCK_AFTER = 150_000;
/** So many sales make a test of their own. One that fails runs again alone with `SALES=80` and the seed in its title. */
const SALES_OF_A_TEST = 40;

const GOODS = {
  CAFE: { name: 'Café', tile: /^Café(?! Duplo)/, cents: 90 },
  PNATA: { name: 'Pastel de Nata', tile: /^Pastel de Nata/, cents: 130 },
  GALAO: { name: 'Galão', tile: /^Galão/, cents: 150 },
  MLEITE: { name: 'Meia de Leite', tile: /^Meia de Leite/, cents: 140 },
};
type Code = keyof typeof GOODS;
type Codes = readonly [Code, ...Code[]];

/** How customers pay, by the method's id, and the requests under which the connection breaks meanwhile. */
const [CASH, MACHINE, CARD] = [1, 12, 14] as const;
const WAYS = {
  [CASH]: { key: /^Dinheiro(?! \()/, requests: ['sale/new', 'agent/pos_sale/', 'api/status'] },
  [MACHINE]: {
    key: /^Dinheiro \(ALICE\)/,
    requests: ['sale/new', 'agent/pos_sale/', 'cash-machine/operation/sale', 'cash-machine/'],
  },
  [CARD]: {
    key: /^Multibanco \(Terminal\)/,
    requests: ['sale/new', 'agent/pos_sale/', 'agent/ingenico/purchase', 'agent/ingenico/'],
  },
} as const;
type Way = keyof typeof WAYS;
const TROUBLES = ['lost before', 'lost after', 'doubled', 'late', 'refused', 'cut'] as const;
const CARD_ENDS: readonly [CardEnd, ...CardEnd[]] = [
  ...(['paid', 'paid', 'paid', 'paid', 'to-sign', 'refused'] as const),
  ...(['half-done', 'lost-charged', 'lost-uncharged', 'not-printed'] as const),
];

/** What can stand in front, the foremost first. */
const SCREENS = {
  alert: 'dialog.tk-alert[open]',
  refusal: '.tk-refusal',
  busy: '.tk-busy',
  finished: 'component-sale-finished',
  question: 'component-select-option-modal',
  dialog: 'ion-modal:not(:has(component-sale-finalize-pos))',
  payment: 'component-sale-finalize-pos',
  sale: 'component-sale-details-pos',
  page: 'ion-app',
};
type Screen = keyof typeof SCREENS;

interface Place {
  company: 'MARE' | 'FAROIS';
  /** The till's. */
  code: string;
  /** No three of them cost as much as any that the colleague sells: the devices' books show whose money it was. */
  sells: Codes;
  tables: readonly [string, ...string[]];
}

const booksOf = (cloud: Control, way: Way): MoneyBook[] =>
  ({
    [CASH]: [],
    [MACHINE]: [cloud.cashMachine.book],
    [CARD]: cloud.stations.map(({ cardTerminal }) => cardTerminal.book),
  })[way];

/** Sells as people do: looks at what stands in front of him, and does what leads to the end of the sale. */
class Operator {
  /** Everything he has seen and done in this sale. */
  private story: string[] = [];
  private storyBefore = '';
  private random: Random = Math.random;
  private goods: readonly Code[] = [];
  private way: Way = CASH;
  private table = '';
  /** All goods have stood in the sale: from then on, none may be missing. */
  private isComplete = false;
  /** How many documents his till has by now: one more with each sale. */
  private documented: number;
  private begunAt = '';
  private step = 0;
  private troubleAt = 0;
  private cutsAt = -1;
  /** So many requests that change something go out before the page is loaded again. */
  private reloadsAfter = -1;
  private reloading = Promise.resolve();

  constructor(
    private readonly till: Till,
    private readonly cloud: Control,
    private readonly place: Place,
  ) {
    this.documented = this.documents.length;
    till.page.on('request', (request) => {
      if (request.method() !== 'GET' && this.reloadsAfter-- === 0)
        this.reloading = this.reload(request.url());
    });
  }

  /** Gives his story. */
  async sell(seed: number): Promise<string> {
    const random = (this.random = randomFrom(seed));
    this.goods = Array.from({ length: 1 + Math.floor(random() * 3) }, () =>
      pick(random, this.place.sells),
    ).sort();
    this.way = pick<Way>(random, [CASH, MACHINE, CARD]);
    this.table = pick(random, this.place.tables);
    this.begunAt = this.cloud.world.now().toISOString();
    this.isComplete = false;
    this.story = [`${this.place.code}, sale ${seed}: ${this.goods.join(' ')}, ${WAYS[this.way].key}`];
    this.reloadsAfter = random() < 0.3 ? Math.floor(random() * (this.hasTables ? 15 : 4)) : -1;
    this.troubleAt = random() < 0.7 ? Math.floor(random() * 12) : -1;
    this.cutsAt = -1;
    const since = Date.now();
    for (this.step = 0; !(await this.goOn()); this.step++)
      if (Date.now() - since > STUCK_AFTER) throw new Error(`Stuck:\n${this.told}`);
    this.reloadsAfter = -1;
    await this.reloading;
    // The sale may have been over before the connection came back.
    if (this.cutsAt >= 0) this.cloud.restore();
    const sold = this.documents
      .slice(this.documented)
      .map(({ details }) =>
        details.flatMap(({ code, base_qty }) => Array<string>(base_qty).fill(code)).sort(),
      );
    expect(sold, `one document with its goods\n${this.told}`).toEqual([this.goods]);
    this.documented += 1;
    this.storyBefore = this.story.join('\n');
    return this.storyBefore;
  }

  private get documents() {
    const { tills, tables } = this.cloud.world.company(this.place.company)!;
    const { id } = tills.find(({ code }) => code === this.place.code)!;
    return tables.documents.filter(({ till, number }) => till === id && number > 0);
  }

  /** What a sale has left behind shows in the next one. */
  private get told(): string {
    return [this.storyBefore, ...this.story].join('\n');
  }

  private note(text: string): void {
    const line = text.replace(/\s+/g, ' ').slice(0, 250);
    if (line !== this.story.at(-1)) this.story.push(line);
  }

  /** By what comes up in front of a key: he looks again. */
  private readonly interrupted = ({ message }: Error): void =>
    this.note(`  is interrupted: ${message.split('\n').slice(-8).join(' ')}`);

  private async reload(url: string): Promise<void> {
    await this.till.page.waitForTimeout(this.random() * 100);
    this.note(`  loads the page again, just after ${url}`);
    await this.till.page.reload();
  }

  private disturb(): void {
    const { random, cloud } = this;
    const path = pick(random, WAYS[this.way].requests);
    const trouble = pick(random, TROUBLES);
    this.note(`${path} ${trouble}`);
    if (trouble === 'lost before') cloud.dropNextAnswer(path, 'before');
    if (trouble === 'lost after') cloud.dropNextAnswer(path, 'after');
    // Of a sale that the browser itself sends twice there are two documents: no till can see that.
    if (trouble === 'doubled' && path !== 'sale/new') cloud.repeatNext(path);
    if (trouble === 'late') cloud.delay(path, 100 + random() * 1500, 1);
    if (trouble === 'refused') cloud.refuse(path, pick(random, [400, 500]), { errors: 'Em manutenção.' }, 1);
    if (trouble !== 'cut') return;
    this.cutsAt = this.step;
    cloud.cut();
  }

  /** True when the sale is over. */
  private async goOn(): Promise<boolean> {
    const { reloading } = this;
    await reloading;
    if (this.step === this.troubleAt) this.disturb();
    if (this.cutsAt >= 0 && this.step === this.cutsAt + 6) this.cloud.restore();
    if (this.random() < 0.7) this.letCustomerPay();
    const front = await this.look().catch(() => null);
    if (!front) return false;
    this.note(`${front.screen}: ${front.text}`);
    return this.acts[front.screen](front.text).then(
      (isOver) => isOver ?? false,
      (error: unknown) => {
        // What he was looking at is gone.
        if (this.reloading !== reloading) return false;
        throw error;
      },
    );
  }

  private look(): Promise<{ screen: Screen; text: string } | null> {
    return this.till.page.evaluate((screens) => {
      for (const [screen, selector] of Object.entries(screens)) {
        const all = [...document.querySelectorAll<HTMLElement>(selector)];
        const text = all.findLast((one) => one.checkVisibility({ visibilityProperty: true }))?.innerText;
        if (text?.trim()) return { screen: screen as Screen, text: text.replace(/\s+/g, ' ') };
      }
      return null;
    }, SCREENS);
  }

  private readonly acts: Record<Screen, (text: string) => Promise<boolean | void>> = {
    alert: (text) => {
      if (!text.includes('O Documento Pode Já Existir!'))
        return this.press(this.till.page.locator('.tk-alert-keys button').last());
      // He has looked in the list of sales.
      const answer = this.isDocumented ? /^(Já Foi Emitido|É o Desta)/ : /^(Não Foi Emitido|É de Outra)/;
      return this.press(this.till.key(answer));
    },
    refusal: () => {
      this.cloud.restore();
      return this.press(this.till.key('Tentar Novamente'));
    },
    busy: () => this.wait(),
    finished: (text) => {
      if (!text.includes('Continuar')) return this.wait();
      // It may still be the one before.
      if (this.isComplete && !this.isDocumented)
        throw new Error(`Finished without a document:\n${this.told}`);
      return this.press(this.till.key('Continuar'));
    },
    question: async () => {
      // He looks at the device, and lets the customer finish there first.
      while (this.letCustomerPay()) await this.wait();
      await this.press(this.till.key(this.hasPaid() ? /^Sim, Foi/ : /^Não Foi/));
    },
    dialog: async (text) => {
      if (text.includes('Seleccione Empregado')) {
        await this.till.identify(/Ana Ribeiro/, '1111').catch(this.interrupted);
      } else if (text.includes('Valor Recebido')) await this.press(this.till.key('Guardar'));
      else if (text.includes('Clique fora')) await this.till.page.mouse.click(4, 400);
      else await this.wait();
    },
    payment: async () => {
      const close = this.till.key('Fechar Conta');
      const isPaid = await close.isEnabled({ timeout: 800 }).catch(() => false);
      const ways = this.till.payment.getByRole('button', { name: WAYS[this.way].key });
      await this.press(isPaid ? close : ways.first());
    },
    sale: async () => {
      if (this.hasTables && !(await this.till.text(`Mesa #${this.table}`).first().isVisible()))
        return this.press(this.till.key(/^Mesas$/));
      const missing = [...this.goods];
      const lines = await this.lines();
      for (const code of lines) {
        const at = missing.indexOf(code);
        if (at < 0) throw new Error(`One ${code} too much:\n${this.told}`);
        missing.splice(at, 1);
      }
      if (!lines.length && this.isDocumented) return true;
      if (!missing.length) {
        this.isComplete = true;
        return this.press(this.till.key(/^Pagar$/));
      }
      if (this.isComplete) throw new Error(`Lost ${missing.join(' ')}:\n${this.told}`);
      this.note(`  touches ${missing.join(' ')}`);
      for (const code of missing)
        await this.till.tile(GOODS[code].tile).click({ timeout: 800 }).catch(this.interrupted);
      // Else he would touch again what is still on its way.
      const sold = expect.poll(async () => (await this.lines()).length, { timeout: 5000 });
      await sold.toBe(this.goods.length).catch(() => this.note('  sees too little'));
    },
    page: async () => {
      const home = this.till.key(/^Ir para (Vendas|Mesas)/);
      if (await home.isVisible()) return this.press(home);
      if (!this.hasTables) return this.wait();
      const table = this.till.key(new RegExp(`^${this.table}(?!\\d)`));
      const text = await table.innerText({ timeout: 800 }).catch(() => '');
      if (this.isDocumented && !this.isTableOpen) return true;
      return text ? this.press(table) : this.wait();
    },
  };

  private get hasTables(): boolean {
    return this.place.company === 'FAROIS';
  }

  /** By the books of the devices, since this sale has begun. */
  private hasPaid(): boolean {
    const price = this.goods.reduce((sum, code) => sum + GOODS[code].cents, 0);
    return booksOf(this.cloud, this.way).some((book) =>
      book.movements.some(({ at, operation }) => at >= this.begunAt && book.balance(operation) === price),
    );
  }

  /** On the master station: a screen may not have read it yet. */
  private get isTableOpen(): boolean {
    const sales = Object.values(this.cloud.station().sales.all());
    return sales.some(({ number }) => number === Number(this.table));
  }

  private get isDocumented(): boolean {
    return this.documents.length > this.documented;
  }

  /** Each unit that stands in the sale. */
  private async lines(): Promise<Code[]> {
    const texts = await this.till.lines.allInnerTexts();
    return texts.flatMap((text) => {
      const [code, { cents }] = Object.entries(GOODS).find(([, { name }]) => text.includes(name))!;
      const amount = /(\d+),(\d\d) €/.exec(text)!;
      return Array<Code>(Number(amount[1]! + amount[2]!) / cents).fill(code as Code);
    });
  }

  /** Some press everything twice. */
  private async press(key: Locator): Promise<void> {
    const isTwice = this.random() < 0.25;
    this.note(`  presses${isTwice ? ' twice' : ''} ${key}`);
    await key.click({ timeout: 800, clickCount: isTwice ? 2 : 1 }).catch(this.interrupted);
    await this.wait();
  }

  private wait(): Promise<void> {
    return this.till.page.waitForTimeout(150);
  }

  /** Whoever a device asks for money gives it, as far as his card allows. False when none asks. */
  private letCustomerPay(): boolean {
    const { random, cloud } = this;
    if (this.way === CARD) {
      const position = cloud.stations.findIndex(({ cardTerminal }) => cardTerminal.shown()['payment']);
      if (position >= 0) cloud.presentCard(pick(random, CARD_ENDS), position);
      return position >= 0;
    }
    const due = this.way === MACHINE ? cloud.cashMachine.due : 0;
    let rest = due;
    for (const coin of [200, 100, 50, 20, 10]) for (; rest >= coin; rest -= coin) cloud.insertCash(coin);
    return due > 0;
  }
}

// So many touches take their time on a busy machine.
test.describe.configure({ timeout: 120_000 + SALES_OF_A_TEST * 30_000 });

const places = [
  { company: 'MARE', where: 'at the counter', codes: ['CX1', 'CX2'] },
  { company: 'FAROIS', where: 'at tables', codes: ['R1', 'R2'] },
] as const;
for (let seed = SEED, rest = SALES / 2; rest > 0; seed++, rest -= SALES_OF_A_TEST)
  for (const { company, where, codes } of places) {
    const sales = Math.min(rest, SALES_OF_A_TEST);
    test(`${sales} random sales ${where} over a bad connection make one document each, and no cent is lost (${seed})`, async ({
      till,
      colleague,
      cloud,
    }) => {
      cloud.equip('card-terminal', true, company);
      cloud.equip('cash-machine', true, company);
      cloud.change({
        company,
        config: { app_ask_session_till_open_value: false },
        terminal: { tpa_payment_system_asked_start: true },
      });
      for (const { cardTerminal } of cloud.stations) cardTerminal.setPeriod(TpaPosState.OPEN);
      await till.openSignedIn({ company, till: codes[0] });
      await colleague.openSignedIn({ company, till: codes[1] });
      const operators = [
        new Operator(till, cloud, {
          company,
          code: codes[0],
          sells: ['CAFE', 'PNATA'],
          tables: ['1', '2', '3'],
        }),
        new Operator(colleague, cloud, {
          company,
          code: codes[1],
          sells: ['GALAO', 'MLEITE'],
          tables: ['5', '6', '7'],
        }),
      ];
      const { tables } = cloud.world.company(company)!;
      const stories = await Promise.all(
        operators.map(async (operator, index) => {
          const told: string[] = [];
          for (let sale = index; sale < sales; sale += operators.length)
            told.push(await operator.sell(seed * 10_000 + sale));
          return told.join('\n');
        }),
      );
      for (const way of [MACHINE, CARD] as const) {
        const documented = tables.documents
          .flatMap(({ number, payments }) => (number ? payments : []))
          .filter(({ payment_method }) => payment_method === way)
          .reduce((sum, { amount }) => sum + Math.round(amount * 100), 0);
        const taken = booksOf(cloud, way).reduce((sum, book) => sum + book.balance(), 0);
        expect(documented, `money taken by ${WAYS[way].key}\n${stories.join('\n\n')}`).toBe(taken);
      }
    });
  }
