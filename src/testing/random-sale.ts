/*
 * Makes sales that look arbitrary but follow from a seed and an assortment alone. `randomFrom`
 * gives the stream of numbers, and `randomSale` and its lines take from it in a fixed order,
 * directly or through `pick`. Adding, removing or moving one draw therefore changes what an old
 * seed yields from that point on. The assortment decides which codes and messages can come up: the
 * built-in one, or one taken from a library.
 */
import type { LibraryProduct } from '../app/core/records/product.model';
import type { DetailOrderMessage, PosSale, SaleDetail } from '../app/core/records/sale.model';
import { withIdentity } from '../app/sale/lines/line-identity.rules';
import { aLine, aTableSale } from './a-sale';

/** Numbers from 0 to 1, the same for the same seed: a sale that fails can be made again. */
export type Random = () => number;

export function randomFrom(seed: number): Random {
  let state = seed;
  return () => {
    // `| 0` and `Math.imul` keep to 32 bits; plain arithmetic would grow past what a number holds
    // exactly and lose the low bits.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // `>>> 0` drops the sign, so the result is at least 0 and stays below 1, which `pick` needs
    // for its index.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/**
 * A value listed twice comes up twice as often: of [0, 0, 10, 7.5, 33.33], a draw of 0.3 gives
 * index 1 and so 0, while 0.7 gives index 3 and so 7.5.
 */
export function pick<T>(random: Random, values: readonly [T, ...T[]]): T {
  return values[Math.floor(random() * values.length)] ?? values[0];
}

/** What random sales are made of. */
export interface Assortment {
  codes: readonly [string, ...string[]];
  /** Part of each menu. */
  drink: string;
  messages: readonly DetailOrderMessage[];
}

const BAR: Assortment = {
  codes: ['COFFEE', 'BURGER', 'SOUP', 'WINE'],
  drink: 'DRINK',
  messages: [
    { id: 1, description: 'Queijo', extraProductId: 901, extraProductPrice: 0.5 },
    { id: 2, description: 'Bacon', extraProductId: 902, extraProductPrice: 1.15 },
    { id: 3, description: 'Mal passado', extraProductId: null },
    {
      id: 4,
      description: 'Molho',
      has_option: true,
      option_id: 41,
      option_description: 'Molho',
      extraProductId: 903,
      extraProductPrice: 0.35,
    },
    { id: '$$separator_-', description: '----------', is_separator: true },
  ],
};

/** What can be sold without a choice of lot, size or serial number, and some of it as an extra. */
export function assortmentOf(library: LibraryProduct[]): Assortment {
  const plain = library.filter(
    (product) => !product.has_lots && !product.use_serial_number && !product.do_stock_management,
  );
  const codes = plain.map(({ code }) => code);
  return {
    codes: [codes[0] ?? '', ...codes.slice(1)],
    drink: codes.at(-1) ?? '',
    messages: plain.slice(0, 4).map((product, index) => ({
      id: index,
      description: product.short_description,
      extraProductId: product.id,
      extraProductPrice: 0.35 + index * 0.455,
    })),
  };
}

/** A table's sale with fractions, discounts, extra products and menus, some of it with the kitchen already. */
export function randomSale(random: Random, assortment = BAR): PosSale {
  const details = Array.from({ length: 1 + Math.floor(random() * 6) }, (_, index) =>
    randomLine(random, assortment, index),
  );
  return aTableSale({ details, global_discount1: pick(random, [0, 0, 10, 7.5, 33.33]) });
}

function randomLine(random: Random, { codes, drink, messages }: Assortment, index: number): SaleDetail {
  const isMenu = random() < 0.15;
  const isSent = random() < 0.4;
  // Menus are sold in whole numbers, other lines also in fractions.
  const quantity = isMenu ? pick(random, [1, 2, 3]) : pick(random, [1, 1, 2, 3, 7, 0.5, 2.5, 0.333]);
  const line = aLine({
    code: pick(random, codes),
    base_qty: quantity,
    line_unit_value: pick(random, [0.8, 1, 1.25, 2.675, 8, 12.345, 0]),
    line_discount1: pick(random, [0, 0, 10, 12.5, 100]),
    order: isSent,
    order_number: isSent ? pick(random, ['0001', '0002']) : '',
    order_group_id: pick(random, [1, 5, 'B']),
    order_messages: messages
      .filter(() => random() < 0.25)
      .map((message) =>
        message.is_separator ? message : { ...message, quantity: pick(random, [quantity, 1, 2]) },
      ),
  });
  if (!isMenu) return withIdentity(line);
  // Both parts are copies of the menu's own line, with its quantity, price and discount but
  // without its messages; the second gets its identity anew after its code has changed.
  const item = withIdentity({ ...line, is_menu_child: true, order_messages: [] });
  const menu_items = [item, withIdentity({ ...item, code: drink })];
  return withIdentity({ ...line, timestamp: index + 1, is_menu: true, menu_items });
}
