import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { DocumentNature, SaleDocumentKind } from '../../core/enums/documents';
import { Settings } from '../../core/session/settings';
import { getSaleData } from '../../sale/document/payload.rules';
import { LibraryService } from '../../sale/library/library.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { withTotals } from '../../sale/totals.rules';
import { aPayment, aSale } from '../../../testing/a-sale';
import { assortmentOf, randomFrom, randomSale } from '../../../testing/random-sale';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { duplicatedSale } from './duplicated-sale.rules';

const tills = tillsBesideSimulator();

it('costs what its document did, to the cent: otherwise the table would never be opened again', async () => {
  const till = await tills.reception();
  const settings = till.get(SaleSettingsService).current();
  const assortment = assortmentOf(till.get(Settings).terminalMobileProductsLibrary);
  const api = till.get(ApiRoutesService);
  const differing: number[] = [];
  for (let seed = 1; seed <= 120; seed++) {
    const kind = { guid: `table-${seed}`, document_nature: DocumentNature.simplified_invoice };
    const table = withTotals({ ...randomSale(randomFrom(seed), assortment), ...kind }, settings);
    if (!table.total_amount) continue;
    const paid = { ...table, payments: [aPayment({ amount_received_currency: table.total_amount })] };
    const { id } = await api.newSale(
      getSaleData(paid, { finalize: true }, settings, till.get(LibraryService)),
    );
    const { document, details } = await api.getDocument(SaleDocumentKind.pos, id!, true);
    const again = withTotals(
      duplicatedSale(aSale(), document!, details!, till.get(LibraryService)),
      settings,
    );
    if (again.total_amount !== table.total_amount) differing.push(seed);
  }
  expect(differing, 'seeds').toEqual([]);
});
