/*
 * Answers the addresses that list, show, create, print, annul, cancel and seek documents. The
 * lists share one path: a predicate picks stored rows from the company's tables, `consultRow`
 * shapes them, and `listPage` applies the query. Actions on one document look up the stored row by
 * the id in the address and mostly change it in place, so the next list or view shows the result.
 * In printing, annulling and cancelling, the checks that refuse come before the first write, and a
 * refused call leaves the document as it was.
 */
import type { Call, Routes } from './call.ts';
import { find, type Row } from './company.ts';
import { datesOf } from './date-ranges.ts';
import { consultRow, documentReply } from './document-views.ts';
import { rowOf } from './forms.ts';
import { listPage } from './lists.ts';
import { moneyText, round } from './money.ts';
import { documentLines, documentTitle, printable, printCommands } from './receipts.ts';
import { Refusal } from '../answer.ts';
import { refuse } from './refusal.ts';
import { ANNULLED, emit, FINALIZED, IN_PREPARATION, type Occasion } from './sales.ts';
import { today } from './till-sessions.ts';

/**
 * Session and time are read once here, so everything that works from one occasion sees the same
 * moment. The spread keeps the call's own fields, which lets the result stand in for the call.
 */
export const occasionOf = (call: Call): Occasion => ({
  ...call,
  session: call.world.openSession(call)!,
  at: call.world.now(),
});

/**
 * Nature 305 also has the `creditnotes` list to itself, so such a document appears in both lists.
 */
const SALES = [301, 302, 303, 305, 334];

/** Lists of documents by the name of their address. */
const LISTS: Record<string, (document: Row) => boolean> = {
  // Only documents in preparation are kept out, and `restore-docs` lists those. Annulled documents
  // stay in the list.
  sales: (document) => SALES.includes(document.nature) && document.status !== IN_PREPARATION,
  orders: (document) => document.nature === 351,
  estimates: (document) => document.nature === 353,
  work_sheets: (document) => document.nature === 354,
  guides: (document) => document.nature === 321 || document.nature === 322,
  receipts: (document) => document.nature === 341,
  creditnotes: (document) => document.nature === 305,
  movements: (document) => document.nature === 702 || document.nature === 703,
  'emit-receipts': (document) => document.due > 0 && document.status === FINALIZED,
  'emit-creditnotes': (document) =>
    [301, 302, 303].includes(document.nature) && document.status === FINALIZED,
  'restore-docs': (document) => document.status === IN_PREPARATION,
};

/** `paid`, `in_debt`, and for convertible documents `pending`, `satisfied`. */
function hasStatus(row: Record<string, any>, status: string): boolean {
  // One comparison serves both words: `pending` needs is_converted to be false, `satisfied` needs
  // it to be true.
  if (status === 'pending' || status === 'satisfied') return row.is_converted === (status === 'satisfied');
  return status === 'all' || row.status === status;
}

/**
 * The predicate is bound once, when the routes are built, but the documents table is read inside
 * the inner function on each call. That matters because cancelling replaces the whole array.
 */
const list =
  (belongs: (document: Row) => boolean) =>
  ({ world, company, query }: Call): unknown =>
    listPage(
      company.tables.documents.filter(belongs).map((document) => consultRow(company, document)),
      query,
      {
        searched: [
          'doc_key',
          'document_name',
          'party_name',
          'party_code',
          'party_fiscal_number',
          'description',
        ],
        filters: {
          status: hasStatus,
          date_range: ({ document_date }, range) => {
            const [from, to] = datesOf(range, today(world, company));
            // Both ends count as inside, so a range that starts and ends on the same day finds
            // that day. The comparison is of text, so dates must be written year first and
            // zero-padded.
            return document_date >= from && document_date <= to;
          },
        },
        orderKeys: { total_amount_currency: 'total_amount_raw' },
      },
    );

function newSale(call: Call): unknown {
  const { company, body } = call;
  // The sale must be emitted first, because the reply and the print commands are read from the
  // document it returns.
  const document = emit(occasionOf(call), body);
  return {
    id: document.id,
    is_status_finalized: document.status === FINALIZED,
    total_amount_currency: document.total,
    _total_amount_currency: moneyText(company, document.total),
    ...(body.auto_print && {
      print_commands: printCommands(documentTitle(document), documentLines(company, document)),
    }),
  };
}

/**
 * The order of the tests decides the outcome: `html` wins over e-mail, and e-mail wins over the
 * print mode. Only the last path, for the receipt printer, raises the print count.
 */
function print({ world, company, params, body }: Call): unknown {
  const document = rowOf(company, 'documents', params.id);
  const lines = documentLines(company, document);
  if (body.format === 'html') return { printable: printable(documentTitle(document), lines) };
  if (body.is_email) {
    // Each of the three fields may hold one address or an array of them; flattening joins them and
    // the filter drops empty and missing ones.
    const addresses = [body.email_address, body.email_cc, body.email_bcc].flat().filter(Boolean);
    if (!addresses.length) throw refuse('Indique o endereço de e-mail.');
    world.outbox.push({
      at: world.now().toISOString(),
      to: addresses.join(', '),
      subject: String(body.email_subject ?? ''),
      text: `${body.email_message ?? ''}\n\n${documentTitle(document)}`,
    });
    return {};
  }
  if (body.print_mode === 'browser')
    throw new Refusal(501, { errors: 'O simulador ainda não imprime em A4.' });
  // The count goes up once for each request, not for each copy: a first request for three copies
  // leaves it at 1.
  document.prints = (document.prints ?? 0) + 1;
  return {
    print_commands: Array.from({ length: Number(body.print_copies) || 1 }, () =>
      printCommands(documentTitle(document), lines),
    ).flat(),
  };
}

const REASONS = [
  { value: '1', text: 'Erro no Lançamento' },
  { value: '2', text: 'Desistência do Cliente' },
  { value: '3', text: 'Dados Fiscais Errados' },
];

/**
 * Annulling a document from an earlier day takes two calls. For document 57 the first call changes
 * nothing and returns the code `ANULAR-57`; the second must send that code back in `confirm`. A
 * document of today goes through at once.
 */
function annul({ world, company, params, body }: Call): unknown {
  const document = rowOf(company, 'documents', params.id);
  if (document.status !== FINALIZED) throw refuse('Só documentos finalizados podem ser anulados.');
  // The choice is compared as text, so 1 and '1' both select the first reason.
  const reason = REASONS.find((choice) => choice.value === String(body.change_reason));
  if (!reason) throw refuse('Indique o motivo da anulação.');
  const code = `ANULAR-${document.id}`;
  if (document.date < today(world, company) && body.confirm !== code) {
    return {
      error_code: 'confirmation_required',
      title: 'Documento de outro dia',
      message: `O documento ${document.key} não é de hoje. Pretende mesmo anulá-lo?`,
      code,
    };
  }
  // An empty status_reason falls back to the text of the chosen reason. Setting `due` to zero
  // means the document no longer counts as in debt.
  Object.assign(document, { status: ANNULLED, reason: body.status_reason || reason.text, due: 0 });
  // Each quantity goes back to the warehouse the document names, rounded to three decimals so that
  // sums like 0.1 + 0.2 give 0.3. Lines whose product is gone or keeps no stock are passed over.
  // The status test above stops a second call from returning the goods twice.
  for (const line of document.details as Row[]) {
    const product = find(company, 'products', line.product);
    if (product?.do_stock_management)
      product.stock[document.warehouse] = round(product.stock[document.warehouse] + line.base_qty, 3);
  }
  return { id: document.id, document_status: ANNULLED };
}

const view = ({ company, params, query }: Call): unknown => {
  // An unknown id is an ordinary answer here, `has_document: false`, and not a refusal.
  const document = find(company, 'documents', params.id);
  return document
    ? documentReply(
        company,
        document,
        query.get('include_details') === 'true',
        query.get('include_payments') === 'true',
      )
    : { has_document: false };
};

export const documentRoutes: Routes = {
  ...Object.fromEntries(Object.entries(LISTS).map(([name, belongs]) => [`GET ${name}`, list(belongs)])),
  'POST sale/new': newSale,
  'GET sale/:id': view,
  'GET auto-sale/:id': view,
  'GET pre-sale/:id': view,
  'POST sale/:id/print': print,
  'GET sale/:id/annul': () => ({
    change_reason: { label: 'Motivo', choices: REASONS },
    status_reason: { label: 'Motivo da Anulação' },
  }),
  'POST sale/:id/annul': annul,
  'POST sale/:id/cancel': ({ company, params }) => {
    const document = rowOf(company, 'documents', params.id);
    if (document.status !== IN_PREPARATION) throw refuse('Só documentos em preparação podem ser cancelados.');
    // Unlike annulling, this removes the row altogether. A new array is assigned, so code still
    // holding the old one keeps seeing the cancelled document.
    company.tables.documents = company.tables.documents.filter((other) => other !== document);
    return {};
  },
  'POST document/seek': ({ company, body }) => {
    // Without the first test, a request with no key would match a row that has no key either.
    const document = company.tables.documents.find((row) => body.doc_key && row.key === body.doc_key);
    return document ? { id: document.id } : {};
  },
};
