import { DocumentStatus } from '../../src/app/core/enums/documents.ts';
import { KdsOrderStatus } from '../../src/app/core/enums/sale.ts';
import { documentOf } from '../../src/app/offline/documents/sale-record.rules.ts';
import type { StoredDocument } from '../cloud/tables.ts';
import { centsOf, type Evening } from './random-waiter.ts';

const timesIn = (list: readonly string[], code: string) => list.filter((one) => one === code).length;
const timesOf = (code: string, units: number): string[] => Array<string>(units).fill(code);
const codesOn = (documents: readonly StoredDocument[]): string[] =>
  documents.flatMap(({ details }) => details.flatMap((line) => timesOf(line.code, line.base_qty)));

/** What went wrong in an evening: every dish is cooked once and paid once, to the cent, and has one document. */
export class EveningBooks {
  constructor(private readonly evening: Evening) {}

  wrongs(): string[] {
    return [...this.wrongDishes(), ...this.wrongAmounts(), ...this.strayDocuments()];
  }

  /** Dishes that were taken back, and that the kitchen goes on cooking. */
  stillCooked(): string[] {
    const { dishes } = this.evening;
    return this.onDisplays((status) => status === KdsOrderStatus.in_preparation)
      .filter((code) => {
        const { units, gone, isOffDisplay } = dishes.get(code)!;
        return gone === units && !isOffDisplay;
      })
      .map((code) => `${code} is still cooked`);
  }

  private wrongDishes(): string[] {
    const paid = codesOn(this.valid);
    const everPaid = codesOn(this.bills);
    const shown = this.onDisplays();
    const { sure, repeated, annulled } = this.tickets();
    return [...this.evening.dishes].flatMap(([code, dish]) => {
      const { isServed, units, mayBeGone, gone, isCooked, isOffDisplay } = dish;
      const [times, rows] = [timesIn(paid, code), timesIn(shown, code)];
      const [cooked, back] = [timesIn(sure, code), timesIn(annulled, code)];
      const mayBeCooked = cooked + timesIn(repeated, code);
      const isWanted = isServed && !mayBeGone;
      const wrongs = {
        [`was paid ${times} times`]: times > units - gone || (isWanted && timesIn(everPaid, code) < units),
        [`was cooked ${cooked} times, and taken back ${back} times`]:
          Math.max(cooked, Math.min(mayBeCooked, units)) - back > units - gone ||
          (isWanted && mayBeCooked < units),
        [`stands on ${rows} displays`]:
          !isOffDisplay && (rows > units || (isWanted && !isCooked && rows < units)),
      };
      return Object.keys(wrongs)
        .filter((wrong) => wrongs[wrong])
        .map((wrong) => `${code}, served ${units} times, ${wrong}`);
    });
  }

  /** What was paid is what the goods cost, and what the document says. */
  private wrongAmounts(): string[] {
    return this.valid.flatMap(({ key, details, payments, global_discount1, total }) => {
      const cost = details.reduce((sum, { code, base_qty }) => sum + base_qty * centsOf(code), 0);
      const due = cost * (1 - global_discount1 / 100);
      const paid = Math.round(payments.reduce((sum, { amount }) => sum + amount * 100, 0));
      const isRight = Math.abs(paid - due) < 0.501 && paid === Math.round(total * 100);
      return isRight ? [] : [`${key} took ${paid} cents for ${due}, and says ${total}`];
    });
  }

  /** Each document that the restaurant has made itself stands at the cloud service as on the master station. */
  private strayDocuments(): string[] {
    return this.evening.control.station().offlineSales.records.flatMap((record) => {
      const here = documentOf(record).document_status;
      const copies = this.evening.documents().filter(({ key }) => key === record.doc_key);
      const there = copies.map(({ status }) => status).join();
      return there === String(here) ? [] : [`${record.doc_key} is ${here} here and ${there} there`];
    });
  }

  private get bills(): StoredDocument[] {
    return this.evening.documents().filter(({ payments }) => payments.length);
  }

  private get valid(): StoredDocument[] {
    return this.bills.filter(({ status }) => status !== DocumentStatus.annulled);
  }

  /** Dishes that the kitchen's tickets name: for sure, on those that may be repeated, and to take them back. */
  private tickets(): Record<'sure' | 'repeated' | 'annulled', string[]> {
    const papers = this.evening.control.station().papers();
    const unitsOn = (paper: string, sign: '' | '-') =>
      [...paper.matchAll(new RegExp(`^${sign}(\\d+) (PRATO\\d+)`, 'gm'))].flatMap(([, units, code]) =>
        timesOf(code!, Number(units)),
      );
    const named = (isRepeated: boolean) =>
      papers
        .filter((paper) => paper.includes('PODE SER REPETIDO') === isRepeated)
        .flatMap((paper) => unitsOn(paper, ''));
    const annulled = papers.flatMap((paper) => unitsOn(paper, '-'));
    return { sure: named(false), repeated: named(true), annulled };
  }

  /** What displays show of open sales, and of those that were paid. */
  private onDisplays(isMeant = (status: KdsOrderStatus) => status !== KdsOrderStatus.annulled): string[] {
    // The orders of a part are those of its table.
    const sales = Object.values(this.evening.control.station().sales.all());
    const orders = sales.filter(({ is_partial }) => !is_partial).flatMap(({ orders_kds = [] }) => orders_kds);
    const rows = orders.flatMap(({ details }) => details);
    return rows
      .filter(({ status }) => isMeant(status))
      .flatMap(({ description, quantity }) => timesOf(description, quantity));
  }
}
