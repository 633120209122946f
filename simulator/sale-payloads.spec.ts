import { DocumentNature } from '../src/app/core/enums/documents.ts';
import type { LibraryProduct } from '../src/app/core/records/product.model.ts';
import type { SalePayload } from '../src/app/core/records/sale-payload.model.ts';
import { indexProducts } from '../src/app/sale/library/products.rules.ts';
import { getSaleData } from '../src/app/sale/payload.rules.ts';
import { withTotals } from '../src/app/sale/totals.rules.ts';
import { aPayment } from '../src/testing/a-sale.ts';
import { type Assortment, randomFrom, randomSale } from '../src/testing/random-sale.ts';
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

it('comes to the same total as the till, whatever was sold', async () => {
  const library = await readLibrary();
  const { byCode, byId } = indexProducts(library);
  const products = {
    getProductLibrary: (code: string) => byCode.get(code) ?? null,
    getProductLibraryById: (id: number | string) => byId.get(String(id)) ?? null,
  };
  const settings = saleSettings({ terminalPosDocumentNature: DocumentNature.invoice_receipt });
  const assortment = assortmentOf(library);

  for (let seed = 1; seed <= SALES; seed++) {
    const random = randomFrom(seed);
    const sale = withTotals(
      {
        ...randomSale(random, assortment),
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
    expect(await send(payload), `seed ${seed}`).toMatchObject({ total_amount_currency: sale.total_amount });
  }
});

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

/** What can be sold without a choice of lot, size or serial number, and some of it as an extra. */
function assortmentOf(library: LibraryProduct[]): Assortment {
  const plain = library.filter(
    (product) => !product.has_lots && !product.use_serial_number && !product.do_stock_management,
  );
  const codes = plain.map(({ code }) => code);
  return {
    codes: [codes[0] ?? '', ...codes.slice(1)],
    messages: plain.slice(0, 4).map((product, index) => ({
      id: index,
      description: product.short_description,
      extraProductId: product.id,
      extraProductPrice: 0.35 + index * 0.455,
    })),
  };
}
