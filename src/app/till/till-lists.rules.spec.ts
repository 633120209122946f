/*
 * Checks how a row of the movements list reads: title, badge, customer and signed amount. Each
 * case changes a few fields of one ordinary cash sale and looks only at the parts of the item that
 * they affect.
 */
import { DocumentNature, DocumentStatus, ModuleOrigin } from '../core/enums';
import type { ConsultRow } from '../core/records/consult-row.model';
import { movementsList } from './till-lists.rules';

const { row } = movementsList('', { finalCustomerId: 1, finalFiscalNumber: '999999990' });
const sale = { id: 5, doc_key: 'FS A/7', payment_method_description: 'Dinheiro', credit_amount: '2,00 €' };
const shown = (change: Partial<ConsultRow>) => row({ ...sale, ...change });

it.each([
  ['an annulled sale', {}, 'Dinheiro'],
  ['annulled money that was taken out', { document_nature: DocumentNature.till_out }, 'Dinheiro'],
])('shows %s as what it is', (_what, change, title) => {
  const annulled = shown({ ...change, document_status: DocumentStatus.annulled });
  expect(annulled).toMatchObject({ title, titleColor: 'danger', badge: 'Anulado' });
  expect(shown(change).badge).toBeUndefined();
});

it('tells a sale of a machine from those of the counter', () => {
  expect(shown({ module_origin: ModuleOrigin.auto_sale }).badge).toBe('Auto-Venda');
});

// The first two share the final customer's id, so only a different fiscal number brings out the
// 'NIF'. The third also shows that names are escaped.
it.each([
  [{ party_id: 1, party_fiscal_number: '999999990' }, 'FS A/7 - Cons. Final'],
  [{ party_id: 1, party_fiscal_number: '123456789' }, 'FS A/7 - NIF: 123456789'],
  [{ party_id: 8, party_code: 'C8', party_name: 'Silva <Lda>' }, 'FS A/7 - C8: Silva &lt;Lda&gt;'],
  [{}, 'FS A/7 - Sem Cliente'],
])('names the customer of %j', (party, subTitle) => {
  expect(shown(party).subTitle).toBe(subTitle);
});

// An amount without any digit from 1 to 9 counts as zero and gets no minus sign.
it.each([
  ['4,00 €', '-4,00 €'],
  ['0,00 €', '0,00 €'],
])('shows %s that were taken out as %s', (debit_amount, value) => {
  expect(shown({ document_nature: DocumentNature.till_out, debit_amount }).value).toBe(value);
});
