/*
 * Runs document operations on tills beside a simulator and checks when a sale may be opened anew,
 * when the operator is warned about card payments and which copies are offered. The services come
 * from the till, apart from the forms and methods that a test replaces, and `tills.control` both
 * sets replies and lists the requests that arrived. Where the operator has to answer, the test
 * starts the operation, attaches the expected rejection, waits for the alert and only then
 * answers.
 */
import { EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled } from '../../core/cancelled';
import { ConsultDocsType } from '../../core/enums';
import { DocumentStatus, SaleDocumentKind } from '../../core/enums/documents';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { StoredDocumentsService } from '../../offline/documents/stored-documents.service';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import { newPayment } from '../../payment/payments.rules';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { cloudDocument } from './cloud-document';
import { DocumentOperationsService } from './document-operations.service';
import { DuplicateSaleService } from './duplicate-sale.service';
import { offlineDocument } from './offline-document';

/**
 * One set serves the whole file, while each test opens its own counter or reception.
 */
const tills = tillsBesideSimulator();

it.each([
  { status: DocumentStatus.annulled, isOpenedAnew: true },
  { status: DocumentStatus.finalized, isOpenedAnew: false },
])('sells once more only what is annulled: $status', async ({ status, isOpenedAnew }) => {
  // Any form that is opened resolves at once with this reason, so the test has no dialog to fill
  // in.
  const forms = { open: async () => ({ change_reason: '2' }) };
  const till = await tills.counter([{ provide: FormsService, useValue: forms }]);
  const { id } = tills.control.world.company('MARE')!.tables.documents.at(-1)!;
  const duplicate = vi.spyOn(till.get(DuplicateSaleService), 'duplicate').mockResolvedValue();
  const operations = till.get(DocumentOperationsService);
  // Without this, `run` would wait for an answer about printing that the test does not give.
  vi.spyOn(operations, 'wantsAnnulledPrinted').mockResolvedValue(false);
  const kind = SaleDocumentKind.pos;
  const { document: header, details: lines = [] } = await till
    .get(ApiRoutesService)
    .getDocument(kind, id, true);

  // Both rows get a 200, so only `document_status` tells them apart. With `finalized`, the service
  // reads the document again, finds it still valid and rejects.
  tills.control.refuse(`sale/${id}/annul`, 200, { document_status: status });
  const done = operations.run('duplicate-sale', {
    id,
    kind,
    header: header!,
    lines,
    payments: [],
    word: 'Venda',
  });
  await (isOpenedAnew ? done : expect(done).rejects.toThrow(Cancelled));
  expect(duplicate).toHaveBeenCalledTimes(isOpenedAnew ? 1 : 0);
});

it('annuls no bill that was paid by card before the operator knows that the guest would pay twice', async () => {
  const till = await tills.counter();
  const { id } = tills.control.world.company('MARE')!.tables.documents.at(-1)!;
  const card = findByField(till.get(Settings).paymentMethods, 'fintech_code', 'tpa_ingenico')!;
  const kind = SaleDocumentKind.pos;
  const { document: header, details: lines = [] } = await till
    .get(ApiRoutesService)
    .getDocument(kind, id, true);
  // The id of the method is enough, because an open document needs nothing else of a payment.
  const payments = [{ payment_method: card.id }];
  const done = till
    .get(DocumentOperationsService)
    .run('duplicate-sale', { id, kind, header: header!, lines, payments, word: 'Venda' });
  // The expectation is attached before the alert is answered, so the rejection already has a
  // handler when it comes.
  const left = expect(done).rejects.toThrow(Cancelled);
  await vi.waitFor(() => expect(till.alert).toBe('O Dinheiro Não é Devolvido Automaticamente!'));
  till.answer(false);
  await left;
  // Proves the order of the steps: the question about the card comes before the request, so a no
  // leaves nothing sent.
  expect(tills.control.requests(`sale/${id}/annul`)).toEqual([]);
});

it('says so as well of a bill that was made offline', async () => {
  tills.control.equip('card-terminal', true, 'FAROIS');
  const till = await tills.reception();
  const card = findByField(till.get(Settings).paymentMethods, 'fintech_code', 'tpa_ingenico')!;
  const document = anOfflineDocument({ payments: [newPayment(card, 1)] });
  vi.spyOn(till.get(StoredDocumentsService), 'look').mockResolvedValue({ document, cloudId: 0 });
  const annul = vi.spyOn(till.get(StoredDocumentsService), 'annul');
  // `offlineDocument` is a plain function without an injector of its own. Here it gets the till's,
  // and with it the same `StoredDocumentsService` whose methods are replaced above.
  const source = runInInjectionContext(till.get(EnvironmentInjector), () => offlineDocument('FR 1/1'));
  await source.load();
  const left = expect(source.run('annul-sale')).rejects.toThrow(Cancelled);
  await vi.waitFor(() => expect(till.alert).toBe('O Dinheiro Não é Devolvido Automaticamente!'));
  till.answer(false);
  await left;
  expect(annul).not.toHaveBeenCalled();
});

it('offers a second issue of what was printed just before, though the document isn’t read again', async () => {
  const till = await tills.counter();
  const { id } = tills.control.world.company('MARE')!.tables.documents.at(-1)!;
  // The choice is fixed, so both rounds print the same way and only the options on offer can
  // differ.
  const ask = vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue('Original');
  const source = runInInjectionContext(till.get(EnvironmentInjector), () =>
    cloudDocument(ConsultDocsType.sales, id),
  );
  await source.load();
  // `load` ran once, before the loop. The first print must not offer the second issue and the next
  // one must, so that knowledge has to come from the print itself.
  for (const isOffered of [false, true]) {
    await source.run('print-sale');
    expect(ask.mock.lastCall![0].some(({ text }) => text === '2ª Via')).toBe(isOffered);
  }
});
