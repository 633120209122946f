import type { PosSale, SaleDetail } from '../src/app/core/records/sale.model.ts';

/** What the guests eat and drink, by the products' codes. */
export const DISHES = {
  CAFE: { name: 'Café', tile: /^Café(?! Duplo)/, cents: 90 },
  GALAO: { name: 'Galão', tile: /^Galão/, cents: 150 },
  SOPA: { name: 'Sopa do Dia', tile: /^Sopa do Dia/, cents: 220 },
  RISSOL: { name: 'Rissol de Camarão', tile: /^Rissol de Camarão/, cents: 140 },
};
export type Dish = keyof typeof DISHES;
type Tables = Record<number, string>;

interface Served {
  table: number;
  dish: Dish;
  /** The till at which it was paid. */
  till?: string;
}

/** What a careful owner writes down himself: which dish went to which table, and who has taken the money for it. */
export class TablesBook {
  private served: readonly Served[] = [];

  /** The same, by what the tills have stored. */
  static read(sales: readonly PosSale[]): Tables {
    const book = new TablesBook();
    for (const { number, details } of sales) book.serve(number, ...dishesOf(details));
    return book.tables();
  }

  serve(table: number, ...dishes: readonly Dish[]): void {
    this.served = [...this.served, ...dishes.map((dish) => ({ table, dish }))];
  }

  takeBack(table: number, dish: Dish): void {
    this.served = this.served.toSpliced(
      this.served.findIndex((one) => one.table === table && one.dish === dish),
      1,
    );
  }

  move(from: number, to: number): void {
    this.served = this.served.map((one) => (one.table === from ? { ...one, table: to } : one));
  }

  pay(table: number, till: string): void {
    this.served = this.served.map((one) => (one.table === table ? { ...one, till } : one));
  }

  /** What still has to be paid there. */
  at(table: number): Dish[] {
    return this.served.flatMap((one) => (one.table === table && !one.till ? one.dish : [])).sort();
  }

  /** `{ 3: 'CAFE SOPA' }`, where somebody sits. */
  tables(): Tables {
    const open = this.served.flatMap(({ table, till }) => (till ? [] : table));
    return Object.fromEntries(open.map((table) => [table, this.at(table).join(' ')]));
  }

  /** The tables that have had this dish, once for each unit; also when it is paid. */
  tablesWith(dish: Dish): number[] {
    return this.served.flatMap((one) => (one.dish === dish ? one.table : []));
  }

  /** In cents. */
  takenAt(till: string): number {
    return this.served.reduce((sum, one) => sum + (one.till === till ? DISHES[one.dish].cents : 0), 0);
  }
}

export const dishesOf = (lines: readonly Pick<SaleDetail, 'code' | 'base_qty'>[]): Dish[] =>
  lines.flatMap(({ code, base_qty }) => Array<Dish>(base_qty).fill(code as Dish));

export const unitsOf = (dishes: readonly Dish[]): Partial<Record<Dish, number>> =>
  Object.fromEntries(dishes.map((dish) => [dish, dishes.filter((one) => one === dish).length]));
