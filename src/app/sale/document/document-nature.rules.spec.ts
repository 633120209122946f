/*
 * Checks which document `withDocumentInfo` gives a sale, depending on the nature asked for, the
 * terminal's own one and the offline series. Each case starts from a sale that already carries a
 * document, whose code and key must not survive.
 */
import { DocumentNature } from '../../core/enums';
import type { OfflineSeries } from '../../core/records/offline.model';
import { aSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import { withDocumentInfo } from './document-nature.rules';

const { estimate, invoice, invoice_receipt, simplified_invoice, table_consult } = DocumentNature;
/**
 * Both ids are filled in, because a series that lacks either is not used.
 */
const series = (document_nature: DocumentNature): OfflineSeries => ({
  guid: '',
  document_nature,
  document_id: 40,
  serie_id: 400,
  document_code: 'FR',
  serie_code: 'OFF',
});
/**
 * Only invoice receipts have a series here. So a simplified invoice can go offline by turning into
 * a receipt, while an invoice has to stay online.
 */
const withSeries = saleSettings({
  getSerieOfflineByNature: (nature) => (nature === invoice_receipt ? series(nature) : null),
});

it.each([
  [
    'the document of the terminal',
    simplified_invoice,
    {},
    saleSettings(),
    { document_nature: simplified_invoice, document: 30 },
  ],
  [
    'a simplified invoice for want of a usable one',
    estimate,
    {},
    saleSettings({ terminalPosDocumentNature: estimate }),
    { document_nature: simplified_invoice },
  ],
  [
    'what is asked for, whatever it is',
    simplified_invoice,
    { nature: table_consult },
    saleSettings(),
    { document_nature: table_consult, is_offline: false },
  ],
  [
    'a receipt where a simplified invoice has no numbers of its own offline',
    simplified_invoice,
    { isOffline: true },
    withSeries,
    { document_nature: invoice_receipt, document: 40, is_offline: true },
  ],
  [
    'an online one where the terminal has no series',
    invoice,
    { nature: invoice, isOffline: true },
    withSeries,
    { document_nature: invoice, is_offline: false },
  ],
])('a sale becomes %s', (_, document_nature, options, settings, expected) => {
  const sale = aSale({ document_nature, document: 1, document_code: 'OLD', doc_key: 'OLD/1' });
  const result = withDocumentInfo(sale, settings, options);
  expect(result).toMatchObject({ ...expected, doc_key: null });
  // Holds both ways: online the old code is taken off, and offline the code of the series replaces
  // it.
  expect(result.document_code).not.toBe('OLD');
});
