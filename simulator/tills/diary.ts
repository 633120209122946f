import { dropCancelled } from '../../src/app/core/cancelled.ts';
import { SaleStorageService } from '../../src/app/sale/store/sale-storage.service.ts';
import { delay } from '../../src/app/core/utils/browser.ts';
import type { StoredDocument } from '../cloud/tables.ts';
import type { Control } from '../control.ts';
import type { Person } from './person.ts';

/** By then even a busy printer has done its work. */
const THINKS_FOR = 20_000;
/**
 * The diary reads the sales through his till, which asks nothing again for up to two seconds: his next step would seem to
 * need fewer requests than it does.
 */
const LOOKS_BEFORE_NEXT = 2000;

/**
 * What people do in a shop, a line for each step: how long it kept them, how many requests their till sent meanwhile, what
 * they have read since their last one, which printers gave paper, and what became of documents and open sales.
 */
export class Diary {
  readonly lines: string[] = [];
  private readonly printed = new Map<string, number>();
  private totals = new Map<string, string | undefined>();
  private documents: readonly StoredDocument[];

  constructor(private readonly control: Control) {
    this.documents = this.issued;
  }

  async step(who: Person, what: string, work: () => Promise<unknown>): Promise<void> {
    const [begun, asked] = [Date.now(), who.requests];
    // As the first thing that each till notices of a finger; here, all tills share one window.
    window.dispatchEvent(new Event('pointerdown'));
    await work().catch(dropCancelled);
    const [seconds, requests] = [(Date.now() - begun) / 1000, who.requests - asked];
    await delay(THINKS_FOR - LOOKS_BEFORE_NEXT);
    const told = [
      `${who.name}: ${what}`,
      `${seconds.toFixed(1)} s`,
      `${requests} requests`,
      ...who.reads.splice(0).map((text) => `reads "${text}"`),
      ...this.newPapers(),
      ...this.newDocuments(),
      ...(await this.changedSales(who)),
    ];
    this.lines.push(told.join(' · '));
    await delay(LOOKS_BEFORE_NEXT);
  }

  private get issued(): readonly StoredDocument[] {
    return this.control.world.companies.flatMap(({ tables }) => tables.documents);
  }

  private newPapers(): string[] {
    const printers = this.control.stations.flatMap(({ devices }) => [...devices.printers.values()]);
    const busy = printers.filter(({ name, papers }) => papers.length > (this.printed.get(name) ?? 0));
    for (const { name, papers } of busy) this.printed.set(name, papers.length);
    return busy.length
      ? [`paper: ${busy.map(({ name }) => name.replace(/^Impressora d[ao] /, '')).join(', ')}`]
      : [];
  }

  private newDocuments(): string[] {
    const before = new Set(this.documents);
    this.documents = this.issued;
    return this.documents
      .filter((document) => !before.has(document))
      .map(({ key, total }) => `${key}: ${total.toFixed(2).replace('.', ',')} €`);
  }

  private async changedSales(who: Person): Promise<string[]> {
    const sales = await who.get(SaleStorageService).getPosSales();
    const before = this.totals;
    this.totals = new Map(
      sales
        .filter(({ details }) => details.length)
        .map((sale) => [`${sale.number}${sale.partial_number ?? ''}`, sale._total_amount]),
    );
    return [...new Set([...before.keys(), ...this.totals.keys()])]
      .filter((number) => before.get(number) !== this.totals.get(number))
      .map((number) => `sale ${number}: ${this.totals.get(number) ?? 'gone'}`);
  }
}
