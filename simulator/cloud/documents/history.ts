import { DateTime } from 'luxon';
import { ProductType } from '../../../src/app/core/enums/products.ts';
import { nextId, priceOf, type Company, type TillSession } from '../company.ts';
import {
  communicate,
  DELIVERY_NOTE,
  GLOBAL_GUIDE,
  INVOICES,
  moveCash,
  Nature,
  RESERVATION,
  SELF_BILLING,
} from './documents.ts';
import { receive } from './emissions.ts';
import { round } from '../money.ts';
import { emit } from './sales.ts';
import { figuresOf } from '../session/till-figures.ts';
import { today } from '../session/till-sessions.ts';
import type { SalePayloadDetail } from '../../../src/app/core/records/sale-payload.model.ts';
import type { StoredDocument } from '../tables.ts';
import type { World } from '../world.ts';

const DAYS = [0, 1, 1, 2, 3, 4, 6, 9, 13, 20, 34];
/** Between them and a year before, for figures that are shown beside others. */
const FORMER_DAYS = [5, 7, 8, 10, 11, 12, 14, 15, 16, 17, 18, 19, 364, 365, 370, 395];
/** One of them a day, in turn, beside the sales. */
const PAPERS = [Nature.purchase_order, Nature.estimate, Nature.transport_guide];
/** Of these a shop writes one now and then. */
const RARE_PAPERS = ['FO', RESERVATION, SELF_BILLING, DELIVERY_NOTE, GLOBAL_GUIDE];

/** The same numbers at every start. */
function* digits(): Generator<number, number> {
  for (let seed = 2025; ; seed = (seed * 48_271) % 2_147_483_647) yield seed;
}

/** Sales of the last weeks, through the same door as the till's own, so that lists and figures have something to show. */
export function writeHistory(world: World, company: Company): void {
  const user = world.users[0]!;
  const random = digits();
  const pick = <T>(from: readonly T[]): T => from[random.next().value % from.length]!;
  const products = company.tables.products.filter(
    (product) =>
      !product.has_lots &&
      !product.variants &&
      !product.is_disable_touch &&
      !product.is_obsolete &&
      product.product_type === ProductType.product,
  );
  const stocks = products.map((product) => ({ ...product.stock }));
  const someLines = (): SalePayloadDetail[] =>
    Array.from({ length: 1 + (random.next().value % 4) }, () => pick(products)).map((product) => ({
      code: product.code,
      base_qty: product.read_weight_from_scale ? 0.5 : 1 + (random.next().value % 3),
      line_unit_value: priceOf(product, 1),
    }));

  for (const [index, daysAgo] of [...DAYS].reverse().entries()) {
    const till = company.tills[random.next().value % company.tills.length]!;
    const seat = world.seatAt(user, company, till);
    const now = DateTime.fromJSDate(world.now(), { zone: company.timeZone });
    const date = DateTime.fromISO(today(world, company), { zone: company.timeZone }).minus({ days: daysAgo });
    // Today's first shift has just ended, whatever the hour; other days were worked through.
    const at = (hour: number): DateTime =>
      daysAgo === 0
        ? now.minus({ minutes: (20 - hour) * 4 })
        : date.set({ hour, minute: random.next().value % 60 });
    const session: TillSession = {
      id: nextId(company.sessions),
      tillId: till.id,
      userId: user.id,
      date: date.toISODate() ?? '',
      isOpen: false,
      workingCapital: 50,
      asksOpenValue: false,
      openedAt: at(8).toUTC().toISO() ?? '',
      closedAt: at(20).toUTC().toISO(),
    };
    company.sessions.push(session);
    const occasion = (hour: number) => ({ ...seat, session, at: at(hour).toJSDate() });

    for (let hour = 9; hour < 14; hour += 1) {
      emit(occasion(hour), {
        document_nature: pick([Nature.simplified_invoice, Nature.invoice_receipt]),
        salesman: pick([1, 2, 3]),
        details: someLines(),
        payments: [{ payment_method: pick([1, 1, 2, 4]) }],
      });
    }
    const onCredit = { party_id: pick([2, 3, 5]), salesman: pick([1, 2, 3]) };
    const invoice = emit(occasion(14), {
      ...onCredit,
      document_nature: Nature.invoice,
      payment_term: 2,
      details: someLines(),
    });
    if (daysAgo > 9) receive(occasion(15), invoice, round(invoice.due / 2), 1);
    emit(occasion(16), {
      ...onCredit,
      document_nature: PAPERS[index % PAPERS.length],
      details: someLines(),
    });
    if (daysAgo === 6)
      for (const code of RARE_PAPERS)
        emit(occasion(17), {
          ...onCredit,
          document: company.tables.document_types.find((type) => type.code === code)!.id,
          details: [{ code: products[0]!.code, base_qty: 12, line_unit_value: priceOf(products[0]!, 1) }],
          required_delivery_date: date.plus({ days: 8 }).toISODate()!,
          our_reference: '912 345 678',
        });
    moveCash(occasion(18), true, 'Depósito Bancário', Math.floor(figuresOf(company, [session]).sales / 2));
  }
  writeFormerDays(company, today(world, company));
  communicate(company);
  // The shelves of the first morning are as the demo data says.
  products.forEach((product, index) => (product.stock = stocks[index]!));
}

/** Those sales have a series of their own: lists and journeys find the others under the numbers that they have always had. */
function writeFormerDays({ tables: { documents } }: Company, day: string): void {
  const sales = documents.filter(({ is_paid_on_close, origin }) => is_paid_on_close && !origin);
  const firstId = nextId(documents);
  const former = FORMER_DAYS.flatMap((daysAgo, week) => {
    const date = DateTime.fromISO(day).minus({ days: daysAgo }).toISODate()!;
    return [0, 1, 2, 3].map((at): StoredDocument => {
      const index = week * 4 + at;
      const sale = structuredClone(sales[(index * 7) % sales.length]!);
      const key = sale.key.replace(/ .*/, ` ${date.slice(0, 4)}B/${index + 1}`);
      return { ...sale, id: firstId + index, number: index + 1, key, date, day: date, session: 0 };
    });
  });
  documents.unshift(...former);
}

/** Sales of former years, until the company has so many documents. */
export function fillArchive({ tables: { documents } }: Company, count: number): void {
  const sales = documents.filter(({ nature }) => INVOICES.includes(nature));
  const firstId = nextId(documents);
  for (let at = 0; documents.length < count; at++) {
    const sale = sales[at % sales.length]!;
    const year = sale.date.slice(0, 4);
    const before = (text: string): string => text.replace(year, String(Number(year) - 1));
    const number = 1000 + at;
    const key = `${before(sale.key).split('/')[0]}/${number}`;
    const date = before(sale.date);
    documents.push({ ...sale, id: firstId + at, number, key, date, day: date });
  }
}
