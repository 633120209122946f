/*
 * Shows and handles a sale that was made offline, switching to the cloud service's copy as soon as
 * there is one. `load` sends what is waiting, looks at the stored document, then asks the cloud
 * service, and builds the page from the stored one only if that yields no id. The actions work on
 * the `document` that `load` has set, so it has to run first. Once `copy` is set, loading and
 * actions both go there.
 */
import { inject, Injector, runInInjectionContext } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { ConsultDocsType, DocumentNature, DocumentStatus } from '../../core/enums';
import { isRefused } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import { Settings } from '../../core/session/settings';
import { StoredDocumentsService } from '../../offline/documents/stored-documents.service';
import { injectSync } from '../../offline/fetch-sync';
import { SyncState } from '../../offline/sync-state';
import { SEND_AT_MASTER } from '../../offline/unsent-documents.service';
import { OfflineReceiptsService } from '../../offline/receipts/offline-receipts.service';
import { DocumentActionsService } from '../../sale/actions/document-actions.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { ConsultDocsService } from '../consult-docs.service';
import { cloudDocument } from './cloud-document';
import { DocumentOperationsService } from './document-operations.service';
import { actionKey, type DocumentSource } from './document-source';
import { annulmentActions } from './document-view.rules';
import { DuplicateSaleService } from './duplicate-sale.service';

/**
 * A document that the location made without the cloud service. It is shown as the master station keeps it; once the
 * cloud service has it, that one's copy takes its place.
 */
export function offlineDocument(docKey: string): DocumentSource {
  const apiRoutes = inject(ApiRoutesService);
  const consultDocs = inject(ConsultDocsService);
  const documentActions = inject(DocumentActionsService);
  const duplicates = inject(DuplicateSaleService);
  // Kept because `load` creates the cloud document after awaiting, when the injection context of
  // this function is long gone.
  const injector = inject(Injector);
  const loaders = inject(LoadersService);
  const network = inject(NetworkService);
  const operations = inject(DocumentOperationsService);
  const prints = inject(SalePrintsService);
  const receipts = inject(OfflineReceiptsService);
  const settings = inject(Settings);
  const stored = inject(StoredDocumentsService);
  const sync = injectSync();
  const syncState = inject(SyncState);

  // Set once and never taken back: from then on the stored document is neither loaded nor acted
  // upon here.
  let copy: DocumentSource | null = null;
  let document: OfflineDocument;
  let hasSent = false;

  const send = () => sync((engine) => engine.syncAllUntilCompleted());
  // Gives 0 for no network, a failed request and an unknown key alike, so that `load` can go on
  // with the stored document.
  const seek = async () => {
    if (!(await network.checkNetworkStatus(true))) return 0;
    const found = await apiRoutes.getDocumentByKey(docKey).catch(() => undefined);
    return found?.id ?? 0;
  };

  /** Rejects with `Cancelled` when the document stays valid. */
  const annul = async (isFirstStep: boolean) => {
    // The order matters: paying back and the reason come before anything is changed, so a
    // rejection in either leaves the document as it was.
    await operations.askToPayBack(document.payments);
    const reason = await documentActions.askReason(
      `${isFirstStep ? 'Passo 1: ' : ''}Anular Venda (Obrigatório para SAFT-PT)`,
      'Motivo de Anulação',
      settings.statusReasons.map(({ description }) => ({ value: description, text: description })),
    );
    // The annulled state replaces the old one, so that the paper below and a duplication right
    // after it work with the annulled document.
    document = await loaders
      .showWhile('A Anular Venda...<br>Por Favor Aguarde.', () => stored.annul(docKey, reason), {
        noDismiss: true,
      })
      .catch(loaders.explain('Anular Venda'));
    // It is annulled, with or without its paper.
    if (await operations.wantsAnnulledPrinted())
      void receipts.printSaleOffline(document, undefined, loaders.tellLater()).catch(() => undefined);
  };

  const actions: Record<string, () => Promise<void>> = {
    'sync-all': async () => {
      if (!(await network.checkNetworkStatus())) return;
      // When this station may not start the sending, the operator is told so and nothing is sent.
      if (!syncState.canStart()) return loaders.showAlert(...SEND_AT_MASTER);
      await send();
    },
    'print-sale': async () => {
      const options = await prints.openPrintSaleModal(
        {
          document_key: docKey,
          document_name: document.document_name ?? '',
          document_nature: document.document_nature,
          number_of_prints: 1,
        },
        prints.getPrintData(),
      );
      const tell = loaders.tellLater();
      // Another station may have annulled it meanwhile.
      const newest = await stored.look(docKey).catch(loaders.explain('Imprimir', tell));
      // Without a stored document the one that was loaded last is printed.
      await receipts
        .printSaleOffline(newest?.document ?? document, options, tell)
        .catch(loaders.explain('Imprimir', tell));
    },
    'annul-sale': () => annul(false),
    'duplicate-sale': async () => {
      // One annulled before, perhaps by an earlier attempt that went no further, goes straight to
      // the duplication. If the operator gives up the annulment, the rejection ends the action
      // here and no table is opened.
      if (document.document_status !== DocumentStatus.annulled) await annul(true);
      await duplicates.duplicateOffline(document);
    },
  };

  return {
    async load() {
      if (copy) return copy.load();
      if (!hasSent) {
        // Set before the wait, so that another `load` in the meantime, or a later one, doesn't
        // send everything again.
        hasSent = true;
        await send();
      }
      let unreachable: unknown;
      // A refusal is final and goes to the caller at once. Any other failure is only remembered,
      // as the cloud service may still have the document.
      const kept = await stored.look(docKey).catch((error: unknown) => {
        if (isRefused(error)) throw error;
        unreachable = error;
        return null;
      });
      // The cloud service may have it by now, also when the master station is off.
      const id = kept?.cloudId || (await seek());
      // The id comes from the stored document or, if that has none, from a search by key; 0 means
      // that neither knows one.
      if (id > 0) {
        copy = runInInjectionContext(injector, () => cloudDocument(ConsultDocsType.sales, id));
        return copy.load();
      }
      // Only now, with the cloud service asked in vain, does the remembered failure count. Thrown
      // earlier, it would hide a document that can be shown.
      if (unreachable) throw unreachable;
      // Found nowhere, and without a failure to report: the list of sales is opened instead, and
      // `Cancelled` ends the loading.
      if (!kept) {
        void consultDocs.consultDocs(ConsultDocsType.sales);
        throw new Cancelled();
      }
      ({ document } = kept);
      // A table consult gets no print actions at all; for other documents the status and the
      // operator's rights decide about annulling and duplicating.
      const { document_nature } = document;
      const isAnnulled = document.document_status === DocumentStatus.annulled;
      return {
        name: document.document_name ?? '',
        key: docKey,
        states: [
          { text: 'Venda por Sincronizar', color: 'danger' },
          ...(isAnnulled ? [{ text: 'Anulado', color: 'danger' }] : []),
        ],
        reason: document.status_reason,
        page: `<pre>${receipts.previewSaleOffline(document)}</pre>`,
        documentActions: [actionKey('sync-all', 'Sincronizar', 'sync-outline')],
        printActions:
          document_nature === DocumentNature.table_consult
            ? []
            : [
                ...annulmentActions(
                  { finalized: !isAnnulled, annuled: isAnnulled, document_nature },
                  operations.rights(),
                ),
                actionKey('print-sale', 'Imprimir Talão', 'print-outline'),
              ],
      };
    },
    run: (action) => (copy ?? { run: (id: string) => actions[id]!() }).run(action),
  };
}
