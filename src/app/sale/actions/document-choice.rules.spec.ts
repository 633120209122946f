/*
 * Checks which documents are offered for a sale and what a sale looks like after one is chosen.
 * The first suite builds real rights from a settings record and compares the texts in order; the
 * second runs sales through `withChosenDocument` and looks at the customer and the flags that
 * follow from the choice.
 */
import { aSale } from '../../../testing/a-sale';
import { rightsTo } from '../../../testing/rights-to';
import { saleSettings } from '../../../testing/sale-settings';
import { settingsOf } from '../../../testing/settings-of';
import { DocumentNature } from '../../core/enums/documents';
import { RightsTable } from '../../core/rights/rights.rules';
import { documentChoices, RESERVATION, withChosenDocument } from './document-choice.rules';

describe('documentChoices', () => {
  // Grants all that the listed cases need, so a missing entry is due to the case itself.
  // "Factura-Recibo" and "Folha de Obra" have no right here and therefore never appear.
  const record = {
    permissions: rightsTo(
      'invoices:add',
      'pos_create_invoices:view',
      'simplified_invoices:add',
      'purchase_orders:add',
      'internal_documents:add',
      'transport_guides:add',
    ),
    config_system__use_product_reservations: true,
    config_system__use_pos_shipment_guides: true,
  };
  // Rights and settings come from the same merged record, so an override in a case reaches both.
  const offered = (change: object, isPaying = false) => {
    const settings = settingsOf({ ...record, ...change });
    return documentChoices({ can: new RightsTable(settings), settings, isPaying }).map(({ text }) => text);
  };
  const money = ['Factura', 'Factura Simplificada'];

  // The restaurant layout removes orders and reservations but keeps the transport guide; paying
  // removes all three. The comparison also fixes the order of the entries.
  it.each([
    ['at the counter', {}, false, [...money, 'Encomenda', 'Reserva', 'Guia de Transporte']],
    ['in a restaurant', { terminal__pos_layout_mode: 'restaurant' }, false, [...money, 'Guia de Transporte']],
    ['while the customer pays', {}, true, money],
  ])('offers %s what the company uses and the operator may make', (_where, change, isPaying, texts) => {
    expect(offered(change, isPaying)).toEqual(texts);
  });
});

describe('withChosenDocument', () => {
  const settings = { ...saleSettings(), finalFiscalNumber: '999999990' };
  const nobody = { party_id: null, party_name: '', party_fiscal_number: '' };
  const finalConsumer = { party_id: 1, party_name: 'Consumidor Final', party_fiscal_number: '999999990' };
  const customer = { party_id: 7, party_name: 'Rui', party_fiscal_number: '123456789' };

  // A sale counts as having its own customer only if its id is set and differs from the final
  // consumer's. The last case has the final consumer's id under another name, so the name must be
  // replaced.
  it.each([
    ['an order names its customer', finalConsumer, DocumentNature.purchase_order, nobody],
    ['an order keeps the one it has', customer, DocumentNature.purchase_order, customer],
    ['a receipt takes the final consumer', nobody, DocumentNature.simplified_invoice, finalConsumer],
    [
      'a receipt does not name whom the goods were kept for',
      { ...finalConsumer, party_name: 'Ana Luz' },
      DocumentNature.invoice_receipt,
      finalConsumer,
    ],
  ])('%s', (_what, before, choice, after) => {
    expect(withChosenDocument(aSale(before), choice, settings)).toMatchObject(after);
  });

  // Each step starts from the sale the step before it produced, so a flag that was not reset would
  // show up. `is_valued` must stay false from reservation to guide and turn true only with the
  // receipt.
  it('leaves nothing of the document before', () => {
    const reservation = withChosenDocument(aSale(), RESERVATION, settings);
    expect(reservation).toMatchObject({ document_nature: 371, is_reservation: true, is_valued: false });
    const guide = withChosenDocument(reservation, DocumentNature.transport_guide, settings);
    expect(guide).toMatchObject({
      is_reservation: false,
      is_valued: false,
      is_transport_document: true,
      ...nobody,
    });
    const receipt = withChosenDocument(guide, DocumentNature.simplified_invoice, settings);
    expect(receipt).toMatchObject({ is_valued: true, is_transport_document: false, document: 30 });
  });
});
