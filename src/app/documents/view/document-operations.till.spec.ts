import { FormsService } from '../../components/forms/forms.service';
import { Cancelled } from '../../core/cancelled';
import { DocumentStatus, SaleDocumentKind } from '../../core/enums/documents';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { DocumentOperationsService } from './document-operations.service';
import { DuplicateSaleService } from './duplicate-sale.service';

const tills = tillsBesideSimulator();

it.each([
  { status: DocumentStatus.annulled, isOpenedAnew: true },
  { status: DocumentStatus.finalized, isOpenedAnew: false },
])('sells once more only what is annulled: $status', async ({ status, isOpenedAnew }) => {
  const forms = { open: async () => ({ change_reason: '2' }) };
  const till = await tills.counter([{ provide: FormsService, useValue: forms }]);
  const { id } = tills.control.world.company('MARE')!.tables.documents.at(-1)!;
  const duplicate = vi.spyOn(till.get(DuplicateSaleService), 'duplicate').mockResolvedValue();
  const operations = till.get(DocumentOperationsService);
  vi.spyOn(operations, 'wantsAnnulledPrinted').mockResolvedValue(false);
  const kind = SaleDocumentKind.pos;
  const { document: header, details: lines = [] } = await till
    .get(ApiRoutesService)
    .getDocument(kind, id, true);

  tills.control.refuse(`sale/${id}/annul`, 200, { document_status: status });
  const done = operations.run('duplicate-sale', { id, kind, header: header!, lines, word: 'Venda' });
  await (isOpenedAnew ? done : expect(done).rejects.toThrow(Cancelled));
  expect(duplicate).toHaveBeenCalledTimes(isOpenedAnew ? 1 : 0);
});
