/*
 * Checks that a document turned back into an open sale costs what it did before. The first test
 * sends random tables through the cloud API and compares the totals of `duplicatedSale` with the
 * original ones. The second values a menu offline and takes the whole way through
 * `DuplicateSaleService`, where a rounding difference of one cent must not keep the table closed.
 */
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { DocumentNature, SaleDocumentKind } from '../../core/enums/documents';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import { Settings } from '../../core/session/settings';
import { valuedSale } from '../../offline/documents/document-values.rules';
import { getSaleData } from '../../sale/document/payload.rules';
import { LibraryService } from '../../sale/library/library.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { withTotals } from '../../sale/totals.rules';
import { aPayment, aSale } from '../../../testing/a-sale';
import { assortmentOf, randomFrom, randomSale } from '../../../testing/random-sale';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { DuplicateSaleService } from './duplicate-sale.service';
import { duplicatedSale } from './duplicated-sale.rules';

const tills = tillsBesideSimulator();

it('costs what its document did, to the cent: otherwise the table would never be opened again', async () => {
  const till = await tills.reception();
  const settings = till.get(SaleSettingsService).current();
  const assortment = assortmentOf(till.get(Settings).terminalMobileProductsLibrary);
  const api = till.get(ApiRoutesService);
  const differing: number[] = [];
  // The seed alone decides what is on the table, so a failing one can be run again by itself. It
  // also goes into the guid, which keeps the 120 sales apart.
  for (let seed = 1; seed <= 120; seed++) {
    const kind = { guid: `table-${seed}`, document_nature: DocumentNature.simplified_invoice };
    const table = withTotals({ ...randomSale(randomFrom(seed), assortment), ...kind }, settings);
    // A table that comes to nothing is left out: there would be no amount to pay.
    if (!table.total_amount) continue;
    const paid = { ...table, payments: [aPayment({ amount_received_currency: table.total_amount })] };
    const { id } = await api.newSale(
      getSaleData(paid, { finalize: true }, settings, till.get(LibraryService)),
    );
    const { document, details } = await api.getDocument(SaleDocumentKind.pos, id!, true);
    // The lines come from the document and the totals are worked out anew, so a price or discount
    // lost on the way shows up here as another amount.
    const again = withTotals(
      duplicatedSale(aSale(), document!, details!, till.get(LibraryService)),
      settings,
    );
    // Collects the seeds instead of stopping at the first, so that one run names every table that
    // differs.
    if (again.total_amount !== table.total_amount) differing.push(seed);
  }
  expect(differing, 'seeds').toEqual([]);
});

it('opens a table once more whose menu was sold offline: half a cent of its dishes rounds the other way', async () => {
  tills.control.sellOffline();
  const dialogs = { closeEverything: async () => undefined, isLocked: () => false };
  const till = await tills.reception([{ provide: Dialogs, useValue: dialogs }]);
  vi.spyOn(till.get(NavService), 'gotoHome').mockReturnValue();
  const [settings, library] = [till.get(SaleSettingsService).current(), till.get(LibraryService)];
  const table = randomSale(randomFrom(1430), assortmentOf(till.get(Settings).terminalMobileProductsLibrary));
  const document = valuedSale(
    { ...table, is_offline: true, document_nature: DocumentNature.simplified_invoice },
    settings,
    till.get(Settings),
    library,
  ) as OfflineDocument;
  // Number 3 is the table under which the sale is looked up afterwards.
  const opened = till
    .get(DuplicateSaleService)
    .duplicateOffline({ ...document, number: 3, doc_key: 'FS 1/1' });
  await vi.waitFor(() => expect(till.alert).toMatch(/^Passo 2/));
  till.answer();
  await opened;
  const again = await till.get(SaleStorageService).getPosSaleByNumber(3);
  // The document says 8.21 and the open sale comes to 8.20. That cent is accepted: the sale
  // exists, and no alert is left standing.
  expect([till.alert, document.total_amount, again?.total_amount]).toEqual([undefined, 8.21, 8.2]);
});
