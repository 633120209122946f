import { DocumentStatus } from '../../src/app/core/enums/documents.ts';
import { KdsOrderStatus } from '../../src/app/core/enums/sale.ts';
import { documentOf } from '../../src/app/offline/documents/sale-record.rules.ts';
import type { StoredDocument } from '../cloud/tables.ts';
import { centsOf, type Evening } from './random-waiter.ts';

const timesIn = (list: readonly string[], code: string) => list.filter((one) => one === code).length;
const codesOn = (documents: readonly StoredDocument[]): string[] =>
  documents.flatMap(({ details }) => details.flatMap((line) => Array<string>(line.base_qty).fill(line.code)));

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
      .filter((code) => dishes.get(code)?.isGone && !dishes.get(code)?.isOffDisplay)
      .map((code) => `${code} is still cooked`);
  }

  private wrongDishes(): string[] {
    const paid = codesOn(this.valid);
    const everPaid = codesOn(this.bills);
    const shown = this.onDisplays();
    const { sure, repeated, annulled } = this.tickets();
    return [...this.evening.dishes].flatMap(([code, dish]) => {
      const { isServed, mayBeGone, isGone, isCooked, isOffDisplay } = dish;
      const [times, tickets, rows] = [timesIn(paid, code), timesIn(sure, code), timesIn(shown, code)];
      const isOut = tickets > 0 || repeated.includes(code);
      const isWanted = isServed && !mayBeGone;
      const wrongs = {
        [`was paid ${times} times`]: times > (isGone ? 0 : 1) || (isWanted && !everPaid.includes(code)),
        [`was cooked ${tickets} times`]: tickets > 1 || (isWanted && !isOut),
        [`was cooked though it was taken back`]: isGone && isOut && !annulled.includes(code),
        [`stands on ${rows} displays`]: !isOffDisplay && (rows > 1 || (isWanted && !isCooked && !rows)),
      };
      return Object.keys(wrongs)
        .filter((wrong) => wrongs[wrong])
        .map((wrong) => `${code} ${wrong}`);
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
    const named = (isRepeated: boolean) =>
      papers
        .filter((paper) => paper.includes('PODE SER REPETIDO') === isRepeated)
        .flatMap((paper) => paper.match(/(?<=^1 )PRATO\d+/gm) ?? []);
    const annulled = papers.flatMap((paper) => paper.match(/(?<=^-1 )PRATO\d+/gm) ?? []);
    return { sure: named(false), repeated: named(true), annulled };
  }

  /** What displays show of open sales, and of those that were paid. */
  private onDisplays(isMeant = (status: KdsOrderStatus) => status !== KdsOrderStatus.annulled): string[] {
    // The orders of a part are those of its table.
    const sales = Object.values(this.evening.control.station().sales.all());
    const orders = sales.filter(({ is_partial }) => !is_partial).flatMap(({ orders_kds = [] }) => orders_kds);
    const rows = orders.flatMap(({ details }) => details);
    return rows.filter(({ status }) => isMeant(status)).map(({ description }) => description);
  }
}
