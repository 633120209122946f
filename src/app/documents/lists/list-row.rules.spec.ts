/*
 * Tests the row drawers and filters through `DOCUMENT_LISTS`, so the link between a list type and
 * its drawer is covered along with the drawing. Each case of the big table changes a few fields of
 * one base record, draws it and compares a single line of text that `read` puts together. What
 * this text leaves out, such as row ids and filters, has tests of its own below. Settings and
 * formatters are plain values, so no injector is needed.
 */
import {
  AtReportStatus,
  ConsultDocsType,
  DocumentNature,
  DocumentStatus,
  EstimateSubStatus,
  ModuleOrigin,
  PaymentMechanism,
  ServiceStatus,
} from '../../core/enums';
import { stripHtmlTags } from '../../core/formats/markup.rules';
import type { ConsultRow } from '../../core/records/consult-row.model';
import { DOCUMENT_LISTS } from './document-lists';
import type { RowFacts } from './list-row.rules';

/**
 * The formatters here add next to nothing, so the expected texts show the drawers' own work. The
 * choices hold no entry for the received state, which makes the laundry cases use the fallback
 * word.
 */
const facts: RowFacts = {
  settings: {
    finalCustomerId: 1,
    finalFiscalNumber: '999999990',
    hangerDescription: 'Cabide',
    serviceStatusChoices: [
      [0, ''],
      [3, 'Pronto'],
    ],
  },
  // A fixed day, which due dates are compared with: 2025-03-02 is still in time, 2025-03-01 has
  // passed.
  today: () => '2025-03-02',
  // Ignores `isBare`, so these cases can't tell whether a drawer asked for the short form.
  day: (date) => date,
  quantity: String,
  // Of the drawers in `list-row.rules` only `cardTicketRow` calls this; the others show the amount
  // that the record holds as text.
  money: (amount) => `${amount} €`,
};
/**
 * `party_id` equals `finalCustomerId`, hence 'Cons. Final' in the texts unless a case changes the
 * customer. There is no nature here, so rules that depend on one apply only where a case sets it.
 * The finalized status keeps `badges` from returning early.
 */
const row: ConsultRow = {
  id: 7,
  doc_key: 'X A/7',
  document_name: 'Doc',
  document_serie_code: 'A',
  document_number: 7,
  document_status: DocumentStatus.finalized,
  party_id: 1,
  total_amount_currency: '5 €',
};

/** Title, badges, subtitle and value, as the operator reads them. */
function read(type: ConsultDocsType, change: Partial<ConsultRow>): string {
  const { title, badge, badge2, subTitle, value } = DOCUMENT_LISTS[type].row({ ...row, ...change }, facts);
  // The second badge is read before the first, and empty parts vanish: the refused estimate gives
  // 'Recusado / Parcial/Convertido', while an order without a second badge goes from title to
  // state. Colours and icons are not compared.
  return [title, badge2, badge, subTitle, value]
    .filter(Boolean)
    .map((part) => stripHtmlTags(String(part)))
    .join(' / ');
}

const { annulled, in_preparation } = DocumentStatus;
const { invoice, credit_note, table_consult, estimate, simplified_invoice } = DocumentNature;
const T = ConsultDocsType;
/**
 * Paying on close gives a sale no debt state and titles it by its method. The seconds are there to
 * be cut: 09:05:33 reads 09:05.
 */
const cash = {
  ask_payment_onclose: true,
  payment_mechanism: PaymentMechanism.cash,
  payment_method_description: 'Dinheiro',
  document_time_tz: '09:05:33',
};
/**
 * An invoice with an open amount, which `debt` reports as owed. `saleRow` goes by `is_paid`
 * instead, which is unset here, and so comes to 'Em Dívida' as well. The due line appears once a
 * case adds `due_date`.
 */
const credit = { document_nature: invoice, payment_term_description: '30 Dias', total_due_amount_raw: 5 };

// Neighbouring cases differ in little, to show which rule wins. Annulling the credit sale replaces
// its debt badge and removes its due line; a table's bill shows no badge even when annulled. A
// customer named 'Silva <Lda>' and the message 'NIF <?>' must come through whole: unescaped, their
// angle brackets would be taken for tags and stripped.
it.each<[ConsultDocsType, Partial<ConsultRow>, string]>([
  [T.sales, cash, 'Dinheiro / X A/7 - Cons. Final às 09:05 / 5 €'],
  [T.sales, { ...cash, document_nature: credit_note }, '-Dinheiro / X A/7 - Cons. Final às 09:05 / -5 €'],
  [
    T.sales,
    { ...credit, due_date: '2025-03-02' },
    '30 Dias / Em Dívida / X A/7 - Cons. Final Vence a: 2025-03-02 / 5 €',
  ],
  [
    T.sales,
    { ...credit, due_date: '2025-03-01', document_status: annulled },
    '30 Dias / Anulado / X A/7 - Cons. Final / 5 €',
  ],
  [
    T.sales,
    { document_nature: table_consult, document_status: annulled },
    'Consulta de Mesa / X A/7 - Cons. Final / 5 €',
  ],
  [
    T.sales,
    { is_paid: true, payment_term_description: '0' },
    'Desconhecido / Pago / X A/7 - Cons. Final / 5 €',
  ],
  [T.orders, { is_converted: true }, 'Doc A/7 / Satisfeita / Cons. Final Entrega: -- / 5 €'],
  [
    T.estimates,
    {
      document_nature: estimate,
      document_sub_status: EstimateSubStatus.refused,
      lines_converted_quantity: 1,
    },
    'Doc A/7 / Recusado / Parcial/Convertido / Cons. Final / 5 €',
  ],
  [
    T.auto_invoicing,
    { ...credit, total_due_amount: '5 €', due_date: '2025-03-01' },
    'Doc A/7 / Em Dívida: 5 € / Cons. Final Venceu a: 2025-03-01 / 5 €',
  ],
  [
    T.delivery_notes,
    { is_valued: false, module_origin: ModuleOrigin.pre_sale },
    'Doc A/7 / Pré-Venda / Por Facturar / Cons. Final / Não Valorizado',
  ],
  [T.work_sheets, { document_status: annulled, is_converted: true }, 'Doc A/7 / Anulado / Cons. Final / 5 €'],
  [
    T.guides,
    {
      load_date_tz: '2025-03-02T10:20:30',
      at_report_status: AtReportStatus.pending,
      at_doc_message: 'NIF <?>',
    },
    'Doc A/7 / Por Facturar / Cons. Final Carga: 2025-03-02 10:20 Comunicação AT: Pendente Mensagem AT: NIF <?> / 5 €',
  ],
  [
    T.global_guides,
    { at_report_status: AtReportStatus.communicated, at_doc_message: 'OK' },
    'Doc A/7 / Cons. Final Carga: -- Comunicação AT: Comunicado / 5 €',
  ],
  [T.restore_docs, { document_status: in_preparation }, 'Doc A/7 / Em Preparação / Cons. Final / 5 €'],
  [
    T.emit_receipts,
    { ...credit, total_due_amount: '3 €', party_id: 8, party_code: 'C8', party_name: 'Silva <Lda>' },
    'Doc A/7 / Em Dívida: 3 € / C8: Silva <Lda> / 5 €',
  ],
  [
    T.emit_creditnotes,
    { document_nature: simplified_invoice, total_due_amount_raw: 0 },
    'Factura Simpli. A/7 / Pago / Cons. Final / 5 €',
  ],
  [T.receipts, { party_id: 8, party_name: 'Silva' }, 'Doc A/7 / Sem Cliente / 5 €'],
  [T.receipts, { total_due_amount: '0 €', total_due_amount_raw: 0 }, 'Doc A/7 / Cons. Final / 5 €'],
  [
    T.receipts,
    { total_due_amount: '2 €', total_due_amount_raw: 2 },
    'Doc A/7 / Em Dívida: 2 € / Cons. Final / 5 €',
  ],
  [T.creditnotes, { total_due_amount_raw: 0 }, 'Doc A/7 / Cons. Final / 5 €'],
  [
    T.laundries,
    { detail_description: 'Fato', detail_service_status: ServiceStatus.ready, detail_base_qty: 2 },
    'X A/7 - Fato / Pronto / Cons. Final | Contacto: -- / Cabide: -- | Qtd: 2',
  ],
  [
    T.laundries,
    { detail_description: 'Fato', header_hanger_description: '12', detail_base_qty: 1 },
    'X A/7 - Fato / Recebido / Cons. Final | Contacto: -- / Cabide: 12 | Qtd: 1',
  ],
  [
    T.reservations,
    { lines_total_quantity: 3, lines_converted_quantity: 3, our_reference: '91' },
    'Doc - X A/7 / Pendente / Cons. Final | Contacto: 91 / Items: 3',
  ],
  [
    T.reservations,
    { lines_total_quantity: 3, lines_converted_quantity: 1 },
    'Doc - X A/7 / Parcial/Facturado / Cons. Final | Contacto: -- / Items: 3',
  ],
  [
    T.tpa_tickets,
    { transaction_number: '44', transaction_time: '10:11:12', transaction_value: 5 },
    'Talão nº: 44 / X A/7 - Cons. Final às 10:11 / 5 €',
  ],
])('in the list of %s, %j reads "%s"', (type, change, expected) => {
  expect(read(type, change)).toBe(expected);
});

// Both `id` (7) and `session_pk` (3) are filled, so the null can't come from a record that merely
// lacks an id.
it.each([T.movements, T.sessions])('opens no document for a row of %s', (type) => {
  expect(DOCUMENT_LISTS[type].row({ ...row, session_pk: 3 }, facts).id).toBeNull();
});

it('tells garments apart, those of one sale and those that two sales number alike', () => {
  const garments = [
    { id: 7, detail_id: 1 },
    { id: 7, detail_id: 2 },
    { id: 8, detail_id: 1 },
  ];
  // The ids come out as '7-1', '7-2' and '8-1'. Either number alone would give just two different
  // values, so this fails if one of them is dropped.
  const ids = garments.map((garment) => DOCUMENT_LISTS[T.laundries].row({ ...row, ...garment }, facts).id);
  expect(new Set(ids).size).toBe(3);
});

it('offers restaurants their sales without a filter, and every company that of its laundry', () => {
  // One list serves all three settings; its first entry must not turn up among the options.
  const choices = [
    [0, '---'],
    [1, 'Recebido'],
  ] as [number, string][];
  const settings = { rangeDatesChoices: choices, serviceStatusChoices: choices, subStatusChoices: choices };
  // The `!` holds for the two types used here; a type without `filters` would throw.
  const filtersOf = (type: ConsultDocsType, terminalPosLayoutModeIsRestaurant: boolean) =>
    DOCUMENT_LISTS[type].filters!({ ...settings, terminalPosLayoutModeIsRestaurant });
  expect(filtersOf(T.sales, true)).toEqual([]);
  expect(filtersOf(T.sales, false)).toMatchObject([{ id: 'status', model: 'all' }]);
  // `toMatchObject` overlooks properties that aren't named but wants arrays of equal length, so a
  // leftover '---' would fail here.
  expect(filtersOf(T.laundries, true)).toMatchObject([
    { id: 'required_delivery_date_range', options: [{ value: 1, text: 'Recebido' }] },
    { id: 'status', options: [{ text: 'Todos' }, { text: 'Recebido' }] },
  ]);
});
