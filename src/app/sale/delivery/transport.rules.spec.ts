/*
 * Runs an untouched transport form through to the data that is sent, and checks when a sale is
 * marked as a transport document.
 */
import { aSale } from '../../../testing/a-sale';
import { getTransportData } from '../../core/api-routes/transport-data.rules';
import { DocumentNature } from '../../core/enums/documents';
import { transportData, transportForm, withTransport } from './transport.rules';

it('sends everything that the form asks, and nothing for what was left empty', () => {
  const fields = transportForm(aSale(), { countries: [], warehouses: [] }).flatMap((one) => one.fields);
  // Stands for an operator who fills in nothing: each field id of the form gets an empty string.
  const values = Object.fromEntries(fields.map(({ id }) => [id!, '']));
  const guide = withTransport(aSale({ document_nature: DocumentNature.transport_guide }), false);
  const sent = getTransportData({ ...guide, ...transportData({ ...values, vehicle_plate: 'AA-00-BB' }) });
  // The form itself gives 18 keys, 4 + 6 for loading and 2 + 6 for unloading;
  // `is_transport_document` is not among them.
  expect(Object.keys(sent)).toHaveLength(19);
  expect(sent).toMatchObject({ vehicle_plate: 'AA-00-BB', load_date: null, unload_shipment: null });
});

it.each([
  [DocumentNature.transport_guide, false, true],
  [DocumentNature.invoice, true, true],
  [DocumentNature.invoice, false, false],
])('marks a sale of nature %i, asked %s, as a transport document: %s', (document_nature, asked, is) => {
  expect(withTransport(aSale({ document_nature }), asked).is_transport_document).toBe(is);
});
