/*
 * Divides the kitchen orders of a sale when lines leave it, and joins the leaving share to the
 * sale that receives the lines. The `moved` half of the split is what the receiving side takes in,
 * while `kept` replaces the orders of the sale that was left. Nothing is stored or changed in
 * place: both sides get new objects.
 */
import { KdsOrderStatus } from '../../core/enums';
import type { KdsOrder, KdsOrderDetail } from '../../core/records/kds-order.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { takeUnits } from '../line-units.rules';
import { sumOfEqual } from '../lines.rules';
import type { SaleFormats } from '../sale-settings.model';

type Orders = readonly KdsOrder[];

/**
 * Kitchen displays read what to cook, and for which table, in the sale itself: lines that move to another table take
 * their share of it along. Otherwise an emptied table would take its dishes off the displays.
 */
export function splitKdsOrders(
  orders: Orders,
  lines: readonly SaleDetail[],
  formats: Pick<SaleFormats, 'renderFormatQuantity'>,
): { kept: Orders; moved: Orders } {
  // Equal lines are summed first, so that each detail meets the full quantity that moves; a line
  // that was not ordered has nothing to look for here.
  const sent = sumOfEqual(lines).filter((line) => line.order);
  const shares = orders.map((order) => {
    const kept: KdsOrderDetail[] = [];
    const moved: KdsOrderDetail[] = [];
    for (const detail of order.details) {
      const line = sent.find(
        ({ hash, order_number }) => hash === detail.hash && order_number === order.number,
      );
      // Annulled details stay behind, even where their line moves.
      if (!line || detail.status === KdsOrderStatus.annulled) {
        kept.push(detail);
        continue;
      }
      // Dressed as a line, the detail can be divided by the same rule as the sale: of 3 on the
      // display with 2 moving, 2 go along and 1 is kept.
      const whole = { ...line, base_qty: detail.quantity, order_messages: detail.messages };
      const withShare = ({ base_qty, order_messages }: SaleDetail): KdsOrderDetail => ({
        ...detail,
        quantity: base_qty,
        _quantity: formats.renderFormatQuantity(base_qty),
        messages: order_messages,
      });
      const { taken, rest } = takeUnits(whole, line.base_qty);
      moved.push(withShare(taken));
      if (rest) kept.push(withShare(rest));
    }
    return { kept: { ...order, details: kept }, moved: { ...order, details: moved } };
  });
  // An order without details on one side is dropped from that side.
  const filled = (some: Orders) => some.filter((order) => order.details.length > 0);
  return { kept: filled(shares.map(({ kept }) => kept)), moved: filled(shares.map(({ moved }) => moved)) };
}

/** The sale with orders that came from another table, now under its own name. */
export function withKdsOrders(sale: PosSale, moved: Orders): PosSale {
  if (!moved.length) return sale;
  const arrived = moved.map((order) => ({
    ...order,
    sale_guid: sale.guid,
    table_number: sale.table_number,
    table_description: sale.table_description,
    table_zone_id: sale.table_zone,
    table_zone: sale._table_zone,
  }));
  // Both must match: the same number under another printer type stays an order by itself.
  const isSame = (a: KdsOrder, b: KdsOrder) => a.number === b.number && a.printer_type === b.printer_type;
  const present = sale.orders_kds ?? [];
  return {
    ...sale,
    orders_kds: [
      ...present.map((order) => {
        const more = arrived.find((one) => isSame(one, order));
        return more ? { ...order, status: more.status, details: [...order.details, ...more.details] } : order;
      }),
      ...arrived.filter((order) => !present.some((one) => isSame(one, order))),
    ],
  };
}
