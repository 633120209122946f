// Runs in a browser: the rules of the sale and its store, without screens.
import type { SaleDetail } from '../src/app/core/records/sale.model.ts';
import { addLine, removeLine } from '../src/app/sale/lines.rules.ts';
import { OwnSaleStore } from '../src/app/sale/store/sale-store.ts';
import { SaleTexts } from '../src/app/sale/store/sale-texts.ts';
import { withTotals } from '../src/app/sale/totals.rules.ts';
import { aLine, aTableSale } from '../src/testing/a-sale.ts';
import { saleSettings } from '../src/testing/sale-settings.ts';

const ADDED = 100;

async function costOfLine(lines: number): Promise<number> {
  const settings = saleSettings();
  const store = new OwnSaleStore('pos_sale__', new SaleTexts());
  let added = 0;
  const withNewLine = (details: readonly SaleDetail[]) =>
    addLine(details, aLine({ code: `P${added}`, short_description: `Produto ${added++}` })).details;
  let details: readonly SaleDetail[] = [];
  while (added < lines) details = withNewLine(details);
  let sale = await store.write(withTotals(aTableSale({ guid: `${lines}-${Date.now()}`, details }), settings));

  let cost = 0;
  for (let run = 0; run < ADDED; run++) {
    // An operator does not touch without a pause either, and the browser has others to serve in between.
    await new Promise((resolve) => setTimeout(resolve, 10));
    const start = performance.now();
    sale = await store.write(withTotals({ ...sale, details: withNewLine(sale.details) }, settings));
    cost += performance.now() - start;
    // The sale stays as long as it was, and all its lines become new ones in time.
    const shorter = removeLine(sale.details, sale.details[0]!);
    sale = await store.write(withTotals({ ...sale, details: shorter }, settings));
  }
  await store.remove(sale.guid);
  return cost / ADDED;
}

Object.assign(globalThis, { costOfLine });
