/*
 * Checks what `getSaleData` makes of a table sale for the cloud service: its lines with their
 * extras, its payments, and the fields that depend on customer and document. Most cases go through
 * `payloadOf`, which lays a few changes over a table sale and finalizes it with common settings
 * and products; the case of a vanished product brings its own lookup.
 */
import { DocumentNature } from '../../core/enums';
import type { SalePayload } from '../../core/records/sale-payload.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { aLine, aPayment, aTableSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import type { ProductLookup } from '../lines/extra-products.rules';
import { withIdentity } from '../lines/line-identity.rules';
import { getSaleData } from './payload.rules';

/**
 * Knows a single product, and only by its id: a search by code finds nothing.
 */
const products: ProductLookup = {
  getProductLibrary: () => null,
  getProductLibraryById: (id) =>
    id === 9 ? { id: 9, code: 'CHEESE', short_description: 'Queijo', order_group_id: 7 } : null,
};
const payloadOf = (sale: Partial<PosSale>, settings = saleSettings()): SalePayload =>
  getSaleData(aTableSale(sale), { finalize: true }, settings, products);
/**
 * Two burgers with two messages, of which only the cheese names an extra product. The other is
 * plain text and must not become a line. The identity is worked out after `change` is applied, so
 * it belongs to the line as the case wants it.
 */
const burger = (change: Partial<SaleDetail> = {}) =>
  withIdentity(
    aLine({
      code: 'BURGER',
      base_qty: 2,
      line_unit_value: 8,
      order: true,
      order_number: '0001',
      order_messages: [
        { id: 1, description: 'Queijo', quantity: 2, extraProductId: 9, extraProductPrice: 0.5 },
        { id: 2, description: 'Mal passado', quantity: 2 },
      ],
      ...change,
    }),
  );

describe('the lines', () => {
  const codes = ({ details }: SalePayload) => details.map(({ code, base_qty }) => [code, base_qty]);

  it('name each extra product once, after the line that it belongs to', () => {
    const payload = payloadOf({ details: [burger(), aLine({ order: true })], global_discount1: 10 });
    expect(codes(payload)).toEqual([
      ['BURGER', 2],
      ['CHEESE', 2],
      ['COFFEE', 1],
    ]);
    expect(payload.details[1]?.short_description).toBe('+ Queijo');
    // The 10% discount is already off: 17.80 less 1.78.
    expect(payload.total_amount).toBe(16.02);
  });
  it('count what is left after annulments, sent to the kitchen or not', () => {
    // An annulment is a line of its own with a negative quantity, while its messages keep a
    // positive one. Both have to be subtracted: 2 - 1 leaves one burger and one cheese.
    const back = burger({
      base_qty: -1,
      order: false,
      order_messages: burger().order_messages?.map((message) => ({ ...message, quantity: 1 })),
    });
    expect(codes(payloadOf({ details: [burger(), back] }))).toEqual([
      ['BURGER', 1],
      ['CHEESE', 1],
    ]);
  });
  it('charge an extra whose product has gone by the code of its message, and never for nothing', () => {
    // No lookup in this case finds product 404 by its id, so the code can only come from the
    // messages of the burger's own product.
    const details = [
      burger({ order_messages: [{ id: 1, description: 'Ovo', extraProductId: 404, extraProductPrice: 1 }] }),
    ];
    // `as never` lets an incomplete record pass for a whole product.
    const library = (messages: unknown): ProductLookup => ({
      getProductLibrary: (code) => ({ id: 1, code, short_description: '', messages }) as never,
      getProductLibraryById: () => null,
    });
    const send = (lookup: ProductLookup) =>
      getSaleData(aTableSale({ details }), { finalize: true }, saleSettings(), lookup);
    // The message has no quantity, and the extra is expected once although there are two burgers.
    expect(codes(send(library([{ id: 1, description: 'Ovo', product: { code: 'EGG' } }])))).toContainEqual([
      'EGG',
      1,
    ]);
    // With no code to be found, sending has to fail and name the extra; leaving it out would give
    // it away unpaid.
    expect(() => send(library([]))).toThrow(/"Ovo"/);
  });
  it('use the names of the cloud service', () => {
    const details = [
      aLine({ use_sizes_colors: true, size: 1, color: 2, use_serial_number: true, serial_number: 'A,B' }),
    ];
    // Two names differ from those of the line: `use_sizes_colors` loses an "s", and
    // `serial_number` becomes a list. The text "A,B" stays one entry and is not split at the
    // comma.
    expect(payloadOf({ details }).details[0]).toMatchObject({
      use_sizes_color: true,
      size: 1,
      color: 2,
      serial_numbers: ['A,B'],
    });
  });
});

it('sends a single exact payment without its amount, and the tip on a copy of the last one', () => {
  // Makes one payment for each amount, in the order given, which matters because the tip goes with
  // the last.
  const pay = (...amounts: number[]) =>
    amounts.map((amount_received_currency) => aPayment({ amount_received_currency }));
  const details = [aLine({ line_unit_value: 10 })];
  expect(payloadOf({ details, payments: pay(10) }).payments?.[0]).not.toHaveProperty(
    'amount_received_currency',
  );
  // 5 and 10 for a sale of 10: neither a single payment nor an exact one, so the amounts have to
  // be sent.
  const payments = pay(5, 10);
  expect(payloadOf({ details, payments, amount_tip: 2 }).payments).toMatchObject([
    { amount_received_currency: 5 },
    { amount_received_currency: 10, amount_tip: 2 },
  ]);
  // The sale's own payment must stay as it was: a tip written into it would remain there after
  // sending.
  expect(payments[1]).not.toHaveProperty('amount_tip');
});

// Each row gives the change to the sale, what must be sent, and which keys must be absent. The
// reservation shows the most at once: it goes out as an internal document, its date gains the last
// minute of the day, and total and payments are left out.
it.each<[string, Partial<PosSale>, Partial<SalePayload>, (keyof SalePayload)[]]>([
  [
    'the final consumer with the number typed for him',
    { party_id: 1, party_fiscal_number: '123' },
    { party_id: 1, party_fiscal_number: '123' },
    ['party_name'],
  ],
  [
    'a customer by his id',
    { party_id: 5, party_fiscal_number: '123' },
    { party_id: 5 },
    ['party_fiscal_number'],
  ],
  [
    'a reservation without prices, by name',
    { is_reservation: true, party_name: 'Rui', required_delivery_date: '2025-04-01' },
    {
      is_valued: false,
      document_nature: DocumentNature.internal_document,
      document: 71,
      party_name: 'Rui',
      required_delivery_date: '2025-04-01 23:59',
    },
    ['party_id', 'total_amount', 'payments'],
  ],
  [
    'an invoice with its term',
    { document_nature: DocumentNature.invoice, payment_term: 3 },
    { payment_term: 3 },
    ['payments'],
  ],
  ['a discount as plain text', { global_discount1: 12.5 }, { global_discount1: '12.5' }, []],
  [
    'a table without a name',
    { table_description: undefined },
    { table_id: 112, table_description: '', global_discount1: '0' },
    ['table_consults'],
  ],
])('sends %s', (_, sale, expected, absent) => {
  const payload = payloadOf({ details: [aLine()], ...sale });
  expect(payload).toMatchObject(expected);
  // `toMatchObject` lets additional keys pass, so the ones that must not be sent need a check of
  // their own.
  for (const key of absent) expect(payload).not.toHaveProperty(key);
});
