/*
 * Drives emission desks against a simulated cloud service and checks that what an operator wants
 * ends in the right number of documents with the right contents. A test finds a source document in
 * the simulator's tables, opens a desk on it through an Operator, touches lines and emits, then
 * compares what was posted, what is stored and what the desk shows. The Operator answers
 * confirmations, choosers and numpads from his own fields. Troubles on the line are arranged
 * through the shared tills.control, and the long random test draws its sources, choices and
 * troubles from one seed.
 */
import { EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { type NumpadRequest, NumpadService } from '../../components/numpad/numpad.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled } from '../../core/cancelled';
import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { pick, type Random, randomFrom } from '../../../testing/random-sale';
import { linesLeft } from '../../../../simulator/cloud/documents/emissions.ts';
import { writeHistory } from '../../../../simulator/cloud/documents/history.ts';
import type { StoredDocument } from '../../../../simulator/cloud/tables.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { deskFor, type EmissionOrder } from './desk-for';
import type { EmissionDesk } from './emission-desk';

const tills = tillsBesideSimulator();
/** For a longer look: `EMISSIONS=5000 SEED=7 npx vitest run emissions.till`. */
const EMISSIONS = Number(process.env['EMISSIONS'] ?? 60);
/**
 * Feeds each draw of the long test and stands in its name, so that a failing run can be started
 * again with the same seed.
 */
const SEED = Number(process.env['SEED'] ?? 1);

/**
 * What each kind starts from: the nature its source must have, and the path that is both asked and
 * posted to, with * for the source's id. A receipt for invoice 12 goes to sale/12/emit-receipt.
 * The three sales share one path and differ just in the nature of their source.
 */
const SOURCES = {
  'credit-note': { nature: DocumentNature.invoice_receipt, path: 'sale/*/emit-credit-note' },
  receipt: { nature: DocumentNature.invoice, path: 'sale/*/emit-receipt' },
  'sale-of-order': { nature: DocumentNature.purchase_order, path: 'guide/*/emit-sale' },
  'sale-of-estimate': { nature: DocumentNature.estimate, path: 'guide/*/emit-sale' },
  'sale-of-guide': { nature: DocumentNature.transport_guide, path: 'guide/*/emit-sale' },
};
type Kind = keyof typeof SOURCES;
const KINDS = Object.keys(SOURCES) as [Kind, ...Kind[]];

const company = () => tills.control.world.company('MARE')!;
/**
 * Counted in the simulator's own tables and from whichever till, so the result does not depend on
 * what a desk believes.
 */
const madeFrom = (source: number) => company().tables.documents.filter(({ origin }) => origin === source);
/**
 * Only finalized documents with something left to give: money due for a receipt, lines left for
 * the other kinds. Emitting uses sources up, so this list can run empty.
 */
const sourcesOf = (kind: Kind) =>
  company().tables.documents.filter(
    (one) =>
      one.nature === SOURCES[kind].nature &&
      one.status === DocumentStatus.finalized &&
      (kind === 'receipt' ? one.due > 0 : linesLeft(company(), one).length > 0),
  );

/**
 * At least one entry, for callers that take or pick one without looking first. The cast to it
 * checks nothing at run time.
 */
type Found = [StoredDocument, ...StoredDocument[]];

/** Somebody at a till: answers whatever he is asked, and remembers what he has read. */
class Operator {
  /**
   * Titles of the confirmations he was asked, oldest first.
   */
  readonly alerts: string[] = [];
  answers = true;
  /** What he types on numpads, in place of what stands there. */
  types: object = {};
  /** What he chooses, where it is offered; else the first. */
  chooses = '';

  /**
   * Private because the till has to be opened first, which at() awaits. The spies read answers,
   * chooses and types when they are called, not here, so a test may change those fields at any
   * time.
   */
  private constructor(
    private readonly till: Till,
    private readonly code: string,
  ) {
    vi.spyOn(till.get(LoadersService).alerts, 'ask').mockImplementation(async ({ title }) => {
      this.alerts.push(title);
      return this.answers;
    });
    // Falls back on the first option if none has the wanted text, so the list must not be empty.
    vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockImplementation(
      async (options) => (options.find(({ text }) => text === this.chooses) ?? options[0])!.value!,
    );
    vi.spyOn(till.get(NumpadService), 'open').mockImplementation(async (asked: NumpadRequest) => {
      // Later spreads win: types overrules the reason, and both overrule what the numpad suggests.
      // With types left at {} he confirms the suggested values.
      const typed = { ...asked.data, emission_reason: 'Avariado', ...this.types };
      // Only a plain false refuses; a request without confirm yields undefined and goes through. A
      // refusal ends as Cancelled, since he has nothing else to type.
      if ((await asked.confirm?.(typed)) === false) throw new Cancelled();
      return typed;
    });
  }

  static async at(code: 'CX1' | 'CX2'): Promise<Operator> {
    return new Operator(await tills.open({ company: 'MARE', till: code }), code);
  }

  /**
   * Gives the till a session date of an earlier day while its network check still succeeds. The
   * test calls it once the desk is open, so the change of day meets a desk that is already loaded.
   */
  leaveTillOnOvernight(): void {
    vi.spyOn(this.till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
    this.till.get(UserRecordStore).merge({ app_session__session_date: '2025-03-14' });
  }

  /**
   * Desks take their services with inject, which needs an injection context; the till lends its
   * own, so the desk works with this till's services. The first load is awaited before the desk is
   * handed out.
   */
  async open(order: EmissionOrder): Promise<EmissionDesk> {
    const desk = runInInjectionContext(this.till.get(EnvironmentInjector), () => deskFor(order));
    await desk.load();
    return desk;
  }

  /** Touches the lines that are not chosen, or those that are. The touch on an invoice has its receipt emitted. */
  async touch(desk: EmissionDesk, isChosen = false, wants = () => true): Promise<void> {
    // The rows are fetched once, before the first touch. wants is asked last, so a random draw is
    // spent only on rows that fit. Without a view there is nothing to touch.
    for (const { id, type, icon } of desk.view()?.rows ?? [])
      if (type !== 'header' && (icon === 'checkbox-outline') === isChosen && wants()) await desk.touch(id);
  }

  /** Goes on until he sees a document of his own, or that there is nothing left. */
  async insist(kind: Kind, source: number, random: Random): Promise<void> {
    // The other operator emits from the same source at the same time, so his own documents are
    // told apart by their till.
    const own = company().tills.find(({ code }) => code === this.code)!.id;
    // Documents that stood there before he began do not count. Cutting them off by number relies
    // on new ones being added at the end of the table.
    const before = madeFrom(source).length;
    const made = () =>
      madeFrom(source)
        .slice(before)
        .filter(({ till }) => till === own);
    const desk = await this.open({ makes: kind, id: source });
    // Bounds the loop, so that a desk that never settles ends in the error below instead of
    // running on.
    for (let attempt = 0; attempt < 50; attempt++) {
      const view = desk.view();
      // Without a view the desk cannot say what came of the last try. He mends the line and reads
      // again, which uses up an attempt too.
      if (!view) {
        tills.control.restore();
        await desk.load();
        continue;
      }
      // He stops when a related row is his own, or when the emit tab is gone. In the first case
      // exactly one document of his must exist, in the second none, so both a double emission and
      // one he was not shown fail here.
      const isSeen = view.related.some((row) => made().some(({ id }) => id === row.id));
      if (isSeen || !view.tabs.some(({ value }) => value === 'emit')) {
        expect(made()).toHaveLength(isSeen ? 1 : 0);
        return;
      }
      // He accepts what is offered, takes a little, or asks for 99, which may be more than there
      // is.
      this.types = pick<object>(random, [{}, { base_qty: 1, total_received_amount: 0.5 }, { base_qty: 99 }]);
      // The touch on a receipt's row already emits, so only the other kinds set their choice
      // beforehand: everything is cleared, then each line is chosen with a chance of seven in ten.
      // That may leave none chosen.
      if (kind !== 'receipt') {
        await this.touch(desk, true);
        await this.touch(desk, false, () => random() < 0.7);
      }
      disturb(kind, source, random);
      // Some press everything twice, and the key beside it too.
      const keys = [() => desk.emit(), () => desk.load(), () => this.touch(desk)];
      // One to three presses. Emit stands twice among the four entries drawn from, so it is as
      // likely as the other two keys together.
      const presses = Array.from({ length: 1 + Math.floor(random() * 3) }, () =>
        pick(random, [keys[0]!, ...keys]),
      );
      // All presses start without waiting for one another; the desk itself has to cope with calls
      // that overlap.
      await Promise.all(presses.map((press) => press()));
    }
    throw new Error(`Nothing came of ${kind} ${source}: ${this.alerts.slice(-5).join(', ')}`);
  }
}

/**
 * Arranges one trouble for the emission about to be pressed. Some concern just the next request on
 * this path, others the whole line. The first entry does nothing, so that plain emissions occur as
 * well, and the last one mends what an earlier cut broke.
 */
function disturb(kind: Kind, source: number, random: Random): void {
  const { control } = tills;
  const path = SOURCES[kind].path.replace('*', String(source));
  const troubles: [() => void, ...(() => void)[]] = [
    () => undefined,
    () => control.dropNextAnswer(path, 'before'),
    () => control.dropNextAnswer(path, 'after'),
    () => control.dropNextAnswer(path, 'late'),
    () => control.silence(path, 1),
    () => {
      // The document is there, but nobody can see it.
      control.silence(path, 1);
      // Nobody awaits this timer, so the cut may fall into a later attempt.
      setTimeout(() => control.cut(), 15_000);
    },
    () => control.delay(path, random() * 10_000, 1),
    () => control.refuse(path, pick(random, [400, 500]), { errors: 'Em manutenção.' }, 1),
    () => control.cut(),
    () => control.restore(),
  ];
  pick(random, troubles)();
}

/**
 * The body of the latest POST, or undefined if there was none, which is how the tests show that a
 * desk sent nothing. The GETs with which a desk reads the same path are passed over.
 */
const sentTo = (path: string) =>
  tills.control.requests(path).findLast(({ method }) => method === 'POST')?.body as Record<string, unknown>;

// The quantity must arrive exactly as it stands on the line, whatever decimals the company sets.
// Rounded to two decimals, 0.666 would become 0.67, which is more than there is to take back.
it.each([
  { what: 'a thousand', decimals: 0, left: 1000 },
  { what: 'one and a half thousand', decimals: 0, left: 1500 },
  { what: 'more decimals than the company writes', decimals: 2, left: 0.666 },
])('takes back all there is: $what', async ({ decimals, left }) => {
  const { id, details } = sourcesOf('credit-note').at(-1)!;
  // Leaves a single line and sets its quantity straight in the simulator's table, before the desk
  // loads it.
  details.splice(1);
  details[0]!.base_qty = left;
  tills.control.change({ config: { num_decimals_quantity: decimals } });
  const operator = await Operator.at('CX1');
  const desk = await operator.open({ makes: 'credit-note', id });
  // Chosen with all others, then by itself on the numpad.
  await operator.touch(desk, true);
  await operator.touch(desk);
  await desk.emit();
  expect(sentTo(`sale/${id}/emit-credit-note`)).toMatchObject({ details: [{ base_qty: left }] });
  // Everything was taken back, so the tab for emitting must be gone.
  expect(desk.view()!.tabs.map(({ value }) => value)).toEqual(['related']);
});

// Each row pairs what is typed with the fields the request must hold, or with undefined where
// nothing may be sent, as for a quantity or an amount of 0. A typed unit_price goes out as
// line_unit_value.
it.each<[Kind, typed: object, sent: object | undefined]>([
  [
    'credit-note',
    { base_qty: 1, unit_price: 0.5 },
    { details: [{ base_qty: 1, line_unit_value: 0.5 }], emission_reason: 'Avariado' },
  ],
  ['sale-of-order', { base_qty: 1 }, { details: [{ base_qty: 1 }], payment_method: expect.anything() }],
  // Nobody pays half a cent.
  ['receipt', { total_received_amount: 0.555 }, { total_received_amount: 0.56 }],
  ['credit-note', { base_qty: 0 }, undefined],
  ['sale-of-order', { base_qty: 0 }, undefined],
  ['receipt', { total_received_amount: 0 }, undefined],
])('%s: takes as much as was typed, and no more: %j', async (kind, typed, sent) => {
  const { id, details } = sourcesOf(kind).at(-1)!;
  details.splice(1);
  // By weight, where the company has set no decimals for quantities.
  details[0]!.base_qty = 1.2;
  tills.control.change({ config: { num_decimals_quantity: 0 } });
  const operator = await Operator.at('CX1');
  operator.types = typed;
  const desk = await operator.open({ makes: kind, id });
  // Clears what was chosen at the start, then chooses through the numpad, so that a refused 0
  // leaves nothing to emit.
  await operator.touch(desk, true);
  await operator.touch(desk);
  if (kind !== 'receipt') await desk.emit();
  // Wrapped in lists because toMatchObject does not accept undefined as the value it examines, and
  // some rows expect just that.
  expect([sentTo(SOURCES[kind].path.replace('*', String(id)))]).toMatchObject([sent]);
});

// One of three is printed as the line's id followed by |1,000. Four are more than the line holds
// and 0 is nothing, so both are refused and the desk cannot emit.
it.each([
  { typed: 1, printed: '|1,000' },
  { typed: 4, printed: undefined },
  { typed: 0, printed: undefined },
])('prints a gift ticket for $typed of three presents: $printed', async ({ typed, printed }) => {
  const { id, details } = sourcesOf('credit-note').at(-1)!;
  const [line] = details;
  const present = { ...line!, base_qty: 3, _base_qty: '3', has_lots: false };
  const operator = await Operator.at('CX1');
  operator.types = { base_qty: typed };
  const desk = await operator.open({ makes: 'gift-ticket', id, lines: [present] });
  await operator.touch(desk, true);
  await operator.touch(desk);
  expect(desk.canEmit()).toBe(printed !== undefined);
  await desk.emit();
  // For the refused rows this expects undefined, which is what a POST that never left gives.
  expect(sentTo(`sale/${id}/print`)?.['gift_details']).toBe(printed && line!.id + printed);
});

it.each([
  { isBegun: true, made: 1 },
  { isBegun: false, made: 0 },
])('books nothing in yesterday’s till; today’s session is begun: $isBegun', async ({ isBegun, made }) => {
  const { id } = sourcesOf('credit-note').at(-1)!;
  const operator = await Operator.at('CX1');
  const desk = await operator.open({ makes: 'credit-note', id });
  operator.leaveTillOnOvernight();
  // The service's own sessions move to the earlier day too, so there is none of today to book in
  // and the count must stay 0.
  if (!isBegun) company().sessions.forEach((session) => (session.date = '2025-03-14'));
  await desk.emit();
  expect(madeFrom(id)).toHaveLength(made);
});

it('takes no more for an invoice than is owed', async () => {
  const { id, due } = sourcesOf('receipt').at(-1)!;
  const operator = await Operator.at('CX1');
  // One cent too many, the smallest excess that is left after rounding to cents.
  operator.types = { total_received_amount: due + 0.01 };
  const desk = await operator.open({ makes: 'receipt', id });
  await operator.touch(desk);
  expect(operator.alerts).toEqual(['Aviso!']);
  expect(sentTo(`sale/${id}/emit-receipt`)).toBeUndefined();
});

// Offered 301 and 303, the desk sends 303; a single offer of 302 or 301 goes out as it is; 301
// with 302 leaves nothing it can emit. isPaid tells whether a payment method must go along, which
// 301 does not need.
it.each([
  { offered: ['301', '303'], sent: '303', isPaid: true },
  { offered: ['302'], sent: '302', isPaid: true },
  { offered: ['301'], sent: '301', isPaid: false },
  { offered: ['301', '302'], sent: undefined, isPaid: false },
])('makes of an order only what it can become: $offered', async ({ offered, sent, isPaid }) => {
  const { id } = sourcesOf('sale-of-order')[0]!;
  const { tables } = company();
  const lines = linesLeft(
    company(),
    tables.documents.find((one) => one.id === id)!,
  );
  // A refusal with status 200 serves to put this reply in place of the service's own. It holds for
  // one request, which the first load uses up, so the emission itself reaches the service.
  tills.control.refuse(
    `guide/${id}/emit-sale`,
    200,
    {
      available_dt_details: lines.map((line) => ({ ...line, unit_price: 1 })),
      convertible_targets: offered.map((value) => ({ value, text: value })),
    },
    1,
  );
  const operator = await Operator.at('CX1');
  const desk = await operator.open({ makes: 'sale-of-order', id });
  await operator.touch(desk);
  expect(desk.canEmit()).toBe(sent !== undefined);
  await desk.emit();
  expect(sentTo('guide/')?.['target_document_nature']).toBe(sent);
  expect(sentTo('guide/')?.['payment_method'] !== undefined).toBe(isPaid);
});

it('lets nobody emit anew while the cloud service answers nonsense about what came of it', async () => {
  const { id } = sourcesOf('credit-note').at(-1)!;
  const operator = await Operator.at('CX1');
  const desk = await operator.open({ makes: 'credit-note', id });
  // Kept so that it can be put back below. The cast is needed because ask is not open to callers
  // from outside.
  const { ask } = desk as unknown as { ask: () => Promise<unknown> };
  Object.assign(desk, { ask: async () => ({ available_dt_details: '?' }) });
  await desk.load();
  // The details in that reply are not a list, so it must not replace the good state read before:
  // he can still emit from that.
  expect(desk.canEmit()).toBe(true);

  await desk.emit();
  expect(madeFrom(id)).toHaveLength(1);
  // The note is stored, but the desk cannot learn of it. An empty view keeps him from emitting
  // again until a reply makes sense.
  expect(desk.view()).toBeNull();
  Object.assign(desk, { ask });
  await desk.load();
  expect(desk.view()!.related).toHaveLength(1);
});

it('says so when a browser has quietly sent a receipt twice', async () => {
  const { id } = sourcesOf('receipt').at(-1)!;
  const operator = await Operator.at('CX1');
  operator.types = { total_received_amount: 0.5 };
  const desk = await operator.open({ makes: 'receipt', id });
  // The service takes the same request twice, so two receipts of 0.5 stand where the desk sent
  // one. The alert is how the operator learns of the second.
  tills.control.repeatNext(`sale/${id}/emit-receipt`);
  await operator.touch(desk);
  expect(madeFrom(id)).toHaveLength(2);
  expect(operator.alerts).toContain('Foi Emitido Outro Documento!');
});

it('gives back what a credit note in preparation holds, once that is cancelled', async () => {
  const { id } = sourcesOf('credit-note').at(-1)!;
  const operator = await Operator.at('CX1');
  const desk = await operator.open({ makes: 'credit-note', id });
  await desk.emit();
  const [note] = madeFrom(id);
  // Put into preparation by hand in the simulator's table; the next load has to notice it.
  note!.status = DocumentStatus.in_preparation;
  await desk.load();
  // Only the header is left among the rows, because the pending note holds all that could be taken
  // back.
  expect(desk.view()).toMatchObject({
    rows: [{ type: 'header' }],
    pending: [{ id: note!.id, delete: true }],
  });

  operator.answers = false;
  // Who keeps it has nothing more to do here.
  expect(await desk.cancelPending(note!.id)).toBe(true);
  operator.answers = true;
  // False this time, as there is something to go on with: the lines the note held are free again.
  expect(await desk.cancelPending(note!.id)).toBe(false);
  expect(madeFrom(id)).toEqual([]);
  expect(desk.canEmit()).toBe(true);
});

describe.each(KINDS)('%s', (kind) => {
  it.each([
    ['after the service has stored it', 'after'],
    ['before the service hears of it', 'before'],
    ['while the service is still at work', 'late'],
  ] as const)('is emitted once when the connection breaks %s', async (_when, when) => {
    const { id } = sourcesOf(kind).at(-1)!;
    const operator = await Operator.at('CX1');
    const desk = await operator.open({ makes: kind, id });
    tills.control.dropNextAnswer(SOURCES[kind].path.replace('*', String(id)), when);
    // The source may already have documents made from it, so the counts below are taken relative
    // to this one.
    const before = madeFrom(id).length;
    await operator.touch(desk);
    if (kind !== 'receipt') await desk.emit();
    // Only with 'before' does the service store nothing. In the other two cases the desk has to
    // find the document by itself instead of sending again.
    const isThere = when !== 'before';
    expect(madeFrom(id)).toHaveLength(before + (isThere ? 1 : 0));
    expect(desk.view()!.related).toHaveLength(madeFrom(id).length);
    // What was not emitted can be, as it was chosen.
    if (!isThere) await desk.emit();
    expect(madeFrom(id)).toHaveLength(before + 1);
  });
});

// The time allowed grows with the number of emissions: 60 of them get 60 + 30 = 90 seconds.
it(
  `makes one document of each emission, whatever is pressed and whatever the line does (${SEED})`,
  { timeout: 60_000 + EMISSIONS * 500 },
  async () => {
    const random = randomFrom(SEED);
    const operators = [await Operator.at('CX1'), await Operator.at('CX2')];
    // Each round counts for both operators, so 60 emissions take 30 rounds.
    for (let emitted = 0; emitted < EMISSIONS; emitted += operators.length) {
      const kind = pick(random, KINDS);
      // Earlier rounds use sources up; new history is written once none of this kind is left.
      if (!sourcesOf(kind).length) writeHistory(tills.control.world, company());
      // Both want something of the same document.
      const { id, details, total } = pick(random, sourcesOf(kind) as Found);
      await Promise.all(operators.map((operator) => operator.insist(kind, id, random)));
      // The last trouble may have left the line cut, which would burden the next round.
      tills.control.restore();

      // No more came back, was sold or was paid than there was.
      const made = madeFrom(id);
      const taken = made.flatMap((one) => one.details);
      // Units are summed for each line over all documents made from the source, by either
      // operator. The 1e-9 absorbs what floating point adds when fractions are summed.
      for (const { id: line, base_qty } of details) {
        const units = taken.filter(({ origin_line }) => origin_line === line);
        expect(units.reduce((sum, one) => sum + one.base_qty, 0)).toBeLessThanOrEqual(base_qty + 1e-9);
      }
      expect(made.reduce((sum, { settles }) => sum + settles, 0)).toBeLessThanOrEqual(total + 1e-9);
    }
  },
);

it.each<[Kind, string]>([
  ['receipt', 'O Dinheiro Não é Cobrado Automaticamente!'],
  ['sale-of-order', 'O Dinheiro Não é Cobrado Automaticamente!'],
  ['credit-note', 'O Dinheiro Não é Devolvido Automaticamente!'],
])(
  'books nothing with a card terminal that nobody asks before the operator knows: %s',
  async (makes, title) => {
    tills.control.equip('card-terminal');
    const operator = await Operator.at('CX1');
    operator.chooses = 'Multibanco (Terminal)';
    operator.answers = false;
    const [{ id }] = sourcesOf(makes) as Found;
    const desk = await operator.open({ makes, id });
    await operator.touch(desk);
    await desk.emit();
    // Repeated titles count once, since a receipt already asks on the touch and emit may ask
    // again.
    expect([...new Set(operator.alerts)]).toEqual([title]);
    const asked = tills.control.requests(SOURCES[makes].path.replace('*', String(id)));
    // The single GET is the desk reading its source; after he declined, nothing was posted.
    expect(asked.map(({ method }) => method)).toEqual(['GET']);
  },
);
