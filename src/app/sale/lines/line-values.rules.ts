import { roundQuantity } from '../../core/formats/numbers.rules';
import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';
import { messageQuantity, withoutDust } from './line-units.rules';
import type { SaleSettings } from '../sale-settings.model';

/** What the prices of all lines of a sale depend on. */
interface Pricing {
  settings: SaleSettings;
  /** The sale's global discount in percent. */
  discount: number;
  /** Extra products are charged through the messages that brought them, not yet as lines of their own. */
  chargesMessages: boolean;
}

/** Units that are charged at one price, after all discounts; not rounded. */
interface Goods {
  price: number;
  units: number;
}

/**
 * Writing the texts of a line costs far more than adding it up, and from one change of a sale to the next nearly all
 * lines stay the same: what was worked out stays on each. Copies of a line, which may be changed, don't inherit it.
 */
const WORKED_OUT = Symbol('worked out');
type KnownLine = SaleDetail & { readonly [WORKED_OUT]?: { goods: readonly Goods[]; pricing: Pricing } };

/** The lines with their values and texts, and what they come to. */
export function pricedLines(lines: readonly KnownLine[], pricing: Pricing) {
  const details = lines.slice();
  const sold: Goods[] = [];
  // Nearly always all lines know the same one.
  let same: Pricing | undefined;
  for (let place = 0; place < lines.length; place++) {
    const line = lines[place]!;
    const known = line[WORKED_OUT];
    if (known && (known.pricing === same || isSame(known.pricing, pricing))) {
      same = known.pricing;
      sold.push(...known.goods);
      continue;
    }
    const { line: priced, goods } = workOut(line, pricing);
    Object.defineProperty(priced, WORKED_OUT, { value: { goods, pricing } });
    details[place] = priced;
    sold.push(...goods);
  }
  return { details, amount: sumOf(sold) };
}

/**
 * Binary numbers come to another sum in another order, and half a cent then rounds the other way: a table would cost more
 * once its lines are sorted, merged or split. So it is goods that are added up here, the smallest amount first.
 */
function sumOf(sold: readonly Goods[]): number {
  const unitsAt = new Map<number, number>();
  for (const { price, units } of sold) {
    const others = unitsAt.get(price);
    unitsAt.set(price, others === undefined ? units : withoutDust(others + units));
  }
  return [...unitsAt]
    .map(([price, units]) => units * price)
    .sort((one, other) => one - other)
    .reduce((sum, amount) => sum + amount, 0);
}

function isSame(a: Pricing, b: Pricing): boolean {
  return a.settings === b.settings && a.discount === b.discount && a.chargesMessages === b.chargesMessages;
}

function workOut(line: SaleDetail, { settings, discount, chargesMessages }: Pricing) {
  const { formats, currencyNumDecimals, extraDecimalsDisplay } = settings;
  const unitValue = line.line_unit_value || 0;
  const lineDiscount = line.line_discount1 || 0;
  const quantity = roundQuantity(line.base_qty, settings.numDecimalsQuantity);
  const price = less(less(unitValue, lineDiscount), discount);
  const value = quantity * price;
  const messages = chargesMessages
    ? line.order_messages?.map((message) => charged(message, settings))
    : undefined;
  const extras = (messages ?? []).filter((message) => message.extraProductTotalPrice);
  return {
    // Spread, each line would get a shape of its own, and long sales are read ten times as slowly then.
    line: Object.assign({}, line, {
      base_qty: quantity,
      _base_qty: formats.renderFormatQuantity(quantity),
      _line_unit_value: formats.renderFormatCurrency(unitValue),
      line_discount1: lineDiscount,
      _line_discount1: formats.renderFormatDiscounts(lineDiscount),
      line_total_value: value,
      _line_total_value: formats.renderFormatCurrency(value, {
        decimals: currencyNumDecimals + extraDecimalsDisplay,
      }),
      order_messages: messages ?? line.order_messages,
    }),
    goods: [
      { price, units: quantity },
      ...extras.map((message) => ({
        price: less(message.extraProductPrice ?? 0, discount),
        units: Math.sign(quantity) * messageQuantity(message),
      })),
    ],
  };
}

function less(value: number, percent: number): number {
  return percent > 0 ? value - (value * percent) / 100 : value;
}

function charged(message: DetailOrderMessage, settings: SaleSettings): DetailOrderMessage {
  if (!message.extraProductId) return message;
  // As its own line of the document will round it.
  const quantity = roundQuantity(messageQuantity(message), settings.numDecimalsQuantity);
  const price = Math.max(message.extraProductPrice ?? 0, 0) * Math.max(quantity, 0);
  return {
    ...message,
    quantity,
    extraProductTotalPrice: price,
    _extraProductTotalPrice: settings.formats.renderFormatCurrency(price),
  };
}
