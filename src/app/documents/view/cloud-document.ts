/*
 * Loads a document from the cloud service, shapes it for the view and passes actions on to
 * DocumentOperationsService. The last response stays in `shown`, which `load` replaces and `run`
 * reads, so an action works on what was last loaded.
 */
import { inject } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { ConsultDocsType, SaleDocumentKind } from '../../core/enums';
import type { DocumentResponse } from '../../core/records/document.model';
import { DOCUMENT_LISTS } from '../lists/document-lists';
import { DocumentOperationsService } from './document-operations.service';
import type { DocumentSource } from './document-source';
import { documentActions, type DocumentActionId, pageOf, printActions, stateOf } from './document-view.rules';

const GONE = 'Ocorreu um erro ao carregar o documento. Por favor verifique as ligações e tente novamente.';

/** A document that the cloud service has. */
export function cloudDocument(type: ConsultDocsType, id: number): DocumentSource {
  const apiRoutes = inject(ApiRoutesService);
  const operations = inject(DocumentOperationsService);
  // Only receipts get the receipt kind; any other type is read as a point-of-sale document.
  const kind = type === ConsultDocsType.receipts ? SaleDocumentKind.receipt : SaleDocumentKind.pos;
  // Until something is loaded there is no header, and `run` returns without doing anything.
  let shown: DocumentResponse = { has_document: false };

  return {
    async load() {
      shown = await apiRoutes.getDocument(kind, id, true, true);
      const { has_document, document } = shown;
      // Either sign of a missing document ends the load, so the fields below can count on one with
      // an id.
      if (!has_document || !document?.id) throw GONE;
      const rights = operations.rights();
      // The reason is given only for an annulled document, and the amount due only above zero: a
      // null total counts as 0 and gives an empty text.
      return {
        name: document.document_name,
        key: document.document_key,
        states: [stateOf(document)],
        reason: document.annuled ? document.status_reason : '',
        due: (document.total_due_amount_currency ?? 0) > 0 ? document._total_due_amount_currency_raw : '',
        atCud: document.at_cud,
        originId: document.origin_document_header_id,
        page: pageOf(shown),
        documentActions: documentActions(document, rights),
        printActions: printActions(document, rights),
      };
    },
    async run(action) {
      // `header` is the object held in `shown`, not a copy. Raising its print count below, say
      // from 1 to 2, is therefore seen by the next action; a rejected operation leaves the count
      // alone.
      const { document: header, details: lines = [], payments = [] } = shown;
      if (!header) return;
      const { word } = DOCUMENT_LISTS[type];
      await operations.run(action as Exclude<DocumentActionId, 'open-origin-document'>, {
        id,
        kind,
        header,
        lines,
        payments,
        word,
      });
      // For that alone the document isn't read again: the next copy may be a second issue.
      if (action === 'print-sale' || action === 'print-a4-sale')
        header.number_of_prints = (header.number_of_prints ?? 0) + 1;
    },
  };
}
