/*
 * Plays 300 random sales through the till's own rules and posts each to a running simulator, which
 * must come to the same total. The product library is read from the simulator first, and feeds
 * both the random sales and the product lookups of the payload. A sale then goes through totals,
 * payment and payload in that order, since the amount paid is the total just computed. Nothing is
 * reset between the sales, which differ by their guid.
 */
import { DocumentNature } from '../src/app/core/enums/documents.ts';
import type { LibraryProduct } from '../src/app/core/records/product.model.ts';
import type { SalePayload } from '../src/app/core/records/sale-payload.model.ts';
import type { SaleDetail } from '../src/app/core/records/sale.model.ts';
import { indexProducts } from '../src/app/sale/library/products.rules.ts';
import { pendingTwin } from '../src/app/sale/lines/line-units.rules.ts';
import { getSaleData } from '../src/app/sale/document/payload.rules.ts';
import { moveLines } from '../src/app/sale/tables/partial-sales.rules.ts';
import { withTotals } from '../src/app/sale/totals.rules.ts';
import { aPayment } from '../src/testing/a-sale.ts';
import { assortmentOf, pick, type Random, randomFrom, randomSale } from '../src/testing/random-sale.ts';
import { saleSettings } from '../src/testing/sale-settings.ts';
import { startSimulator, type Simulator } from './simulator.ts';

const SALES = 300;
let simulator: Simulator;
let headers: Record<string, string>;

beforeAll(async () => {
  simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
  headers = { authorization: `Token ${simulator.control.signIn()}`, 'content-type': 'application/json' };
});
afterAll(() => simulator.close());

it('comes to the same total as the till, whatever was sold, moved and taken back', async () => {
  const library = await readLibrary();
  const { byCode, byId } = indexProducts(library);
  const products = {
    getProductLibrary: (code: string) => byCode.get(code) ?? null,
    // The map is asked with strings, so the ids 7 and '7' find the same product; an unknown one
    // gives null.
    getProductLibraryById: (id: number | string) => byId.get(String(id)) ?? null,
  };
  const settings = saleSettings({ terminalPosDocumentNature: DocumentNature.invoice_receipt });
  const assortment = assortmentOf(library);

  for (let seed = 1; seed <= SALES; seed++) {
    // This generator also decides whether lines are moved and by how much, so one more draw in
    // between changes what a seed stands for.
    const random = randomFrom(seed);
    const sold = randomSale(random, assortment);
    const sale = withTotals(
      {
        ...sold,
        details: random() < 0.5 ? sold.details : movedAndTakenBack(sold.details, random),
        guid: `sale-${seed}`,
        document_nature: DocumentNature.invoice_receipt,
        party_fiscal_number: '',
      },
      settings,
    );
    const payments = [aPayment({ amount_received_currency: sale.total_amount })];
    const payload = getSaleData({ ...sale, payments }, { finalize: true }, settings, products);
    // The operator took the money for the total on the screen.
    expect(payload.total_amount, `seed ${seed}`).toBe(sale.total_amount);
    // The status of the answer is not looked at: any answer without this very total fails here,
    // and the message names the seed to repeat.
    expect(await send(payload), `seed ${seed}`).toMatchObject({ total_amount_currency: sale.total_amount });
  }
});

/** Part of each line came to this table; of the sent ones a unit was taken back. */
function movedAndTakenBack(lines: readonly SaleDetail[], random: Random): readonly SaleDetail[] {
  const { to } = moveLines({ from: lines, to: [] }, lines, pick(random, [0.333, 0.5, 2, 5]));
  // Taking one from a line of 2 leaves 1, while a line of 1 or 0.5 would end at zero or below.
  const annulled = to.filter((line) => line.order && line.base_qty > 1);
  return [...to, ...annulled.map((line) => pendingTwin(line, -1))];
}

async function readLibrary(): Promise<LibraryProduct[]> {
  const response = await fetch(`${simulator.url}/v2/info/?only=library`, { headers });
  return (
    ((await response.json()) as Record<string, LibraryProduct[]>)['terminal__mobile_products_library'] ?? []
  );
}

async function send(payload: SalePayload): Promise<unknown> {
  const body = JSON.stringify(payload);
  return (await fetch(`${simulator.url}/v2/sale/new/`, { method: 'POST', headers, body })).json();
}
