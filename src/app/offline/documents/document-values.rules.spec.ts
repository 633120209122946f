/*
 * Checks the figures of a valued sale on whole documents: lines, the sharing of a menu's price,
 * the list of taxes and the totals. The expected numbers show where values stay exact and where
 * they are rounded: lines and taxes keep up to ten decimals, the totals of the document are in
 * cents. The cases near half a cent matter most, because there net, tax and total could stop
 * adding up.
 */
import { aLine } from '../../../testing/a-sale';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import type { SaleDetail } from '../../core/records/sale.model';

const line = (code: string, line_unit_value: number, change: Partial<SaleDetail> = {}) =>
  aLine({ code, line_unit_value, ...change });
/**
 * The menu costs 10 in itself; its items carry prices that serve to share out those 10.
 */
const menu = (prices: number[], change: Partial<SaleDetail> = {}) =>
  line('COFFEE', 10, {
    is_menu: true,
    menu_items: prices.map((price) => line('WINE', price, { is_menu_child: true })),
    ...change,
  });

it('works out every value of a line from the price that was sold', () => {
  const { details } = anOfflineDocument({
    details: [line('WINE', 10, { base_qty: 2, line_discount1: 10 })],
    global_discount1: 5,
  });
  // 10 less 10 % is 9, less 5 % is 8.55, and without 23 % tax 6.9512195122. Twice that is the net,
  // and 17.10 minus the net is the tax.
  expect(details[0]).toMatchObject({
    quantity: 2,
    net_unit_price_tax_inc: 8.55,
    net_unit_price: 6.9512195122,
    total_gross_amount: 20,
    total_discount_amount: 2.9,
    total_line_discount: 2,
    total_global_discount: 0.9,
    total_net_amount: 13.9024390244,
    total_amount: 17.1,
    total_vat_amount: 3.1975609756,
  });
});

// The menu's own line comes to 0, so its value is not counted twice. Items without prices share
// evenly, and the last one takes the cent that is left: 3.33 + 3.33 + 3.34 = 10.
it.each([
  { prices: [2, 3, 5], totals: [0, 2, 3, 5] },
  { prices: [0, 0, 0], totals: [0, 3.33, 3.33, 3.34] },
])('shares the value of a menu among items of $prices', ({ prices, totals }) => {
  const { details } = anOfflineDocument({ details: [menu(prices)] });
  expect(details.map((item) => item.total_amount)).toEqual(totals);
});

it('keeps the value of a menu for which nothing was chosen', () => {
  // With no items to take the 10, the line of the menu must keep it, or the sale would lose its
  // value.
  const { details } = anOfflineDocument({ details: [menu([])] });
  expect(details.map((item) => item.total_amount)).toEqual([10]);
});

it('lists taxes by their ids, the highest rate first', () => {
  const { taxes } = anOfflineDocument({
    details: [line('LESSON', 30), line('BREAD', 1.06), line('RENT', 70), line('WINE', 1.23)],
  });
  // LESSON and RENT both have rate 0 but different ids, so they stay apart. Among equal rates the
  // order of the lines is kept.
  expect(taxes.map(({ tax, total_net_amount }) => [tax, total_net_amount])).toEqual([
    [1, 1],
    [3, 1],
    [4, 30],
    [5, 70],
  ]);
});

it('charges no tax for a company that is exempt', () => {
  const record = {
    config_system__is_vat_exempt: true,
    config_system__vat_exempt_vat_tax: 9,
    config_system__vat_exempt_tax_exemption__code: 'M10',
  };
  const { taxes, total_net_amount } = anOfflineDocument(
    { details: [line('WINE', 12.3), line('BREAD', 1)] },
    { record },
  );
  // Both products fall under the company's one tax, so a single entry is left and the net is the
  // full 13.30.
  expect(taxes).toMatchObject([{ tax: 9, tax_rate: 0, tax_exempt_code: 'M10', total_tax_amount: 0 }]);
  expect(total_net_amount).toBe(13.3);
});

it('adds net and tax up to the total, to the cent', () => {
  // 0.3 × 3.99 is 1.197, of which 0.973 is net and 0.224 tax. Rounded separately, 0.97 + 0.22
  // would miss 1.20 by a cent, so the net is 1.20 - 0.22 = 0.98.
  const weighed = line('WINE', 3.99, { base_qty: 0.3 });
  expect(anOfflineDocument({ details: [weighed] })).toMatchObject({
    total_amount: 1.2,
    total_net_amount: 0.98,
    total_vat_amount: 0.22,
  });
});

it('shows a single tax as the document shows it, also where the line comes to half a cent', () => {
  // 2.05 less 10 % is 1.845: 1.50 net and 0.345 tax. The single tax entry takes over the
  // document's 1.84 and 1.49 but keeps its own exact tax.
  const { total_amount, taxes } = anOfflineDocument({
    details: [line('WINE', 2.05, { line_discount1: 10 })],
  });
  expect([total_amount, taxes]).toMatchObject([
    1.84,
    // On paper 0,35; the cloud service refuses a tax that it rounds the other way, and all documents behind it wait.
    [{ total_amount: 1.84, total_net_amount: 1.49, total_tax_amount: 0.345 }],
  ]);
});

it('stops at a product that has left the terminal', () => {
  // The code stands escaped in the message, so its brackets cannot act as markup.
  expect(() => anOfflineDocument({ details: [line('<GONE>', 1)] })).toThrow(
    expect.objectContaining({ message: 'Não foi possível identificar o Produto &lt;GONE&gt;' }),
  );
});
