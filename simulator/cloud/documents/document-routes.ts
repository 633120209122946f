/*
 * Serves what is done with single documents: creating, viewing, printing, annulling, cancelling,
 * tipping, seeking by key and communicating. The actions in `ACTIONS` are registered twice, below
 * `sale/` and below `receipt/`, and `documentOf` fetches the stored document and checks that it
 * fits the address before the action runs. Actions then work on that stored object, testing every
 * condition before they change it. A new sale and a later print share `printed`, so both count
 * prints and choose the output alike.
 */
import { SaleDocumentKind } from '../../../src/app/core/enums/documents.ts';
import type {
  AnnulReply,
  AnnulValues,
  DocumentResponse,
  NewDocument,
} from '../../../src/app/core/records/document.model.ts';
import type { PrintOptions } from '../../../src/app/core/records/print-options.model.ts';
import type { PrintOutput } from '../../../src/app/core/records/print-reply.model.ts';
import type { FormMetadata } from '../../../src/app/core/records/server-form.model.ts';
import type { Call, Routes } from '../call.ts';
import { documentReply } from './document-views.ts';
import { communicate, isIssued, Nature, occasionOf, Status, undo } from './documents.ts';
import { madeFrom } from './emissions.ts';
import { rowOf } from '../forms.ts';
import { moneyText, round } from '../money.ts';
import { accessLines, documentLines, documentTitle, giftLines, stubLines } from './receipts.ts';
import { notFound, refuse } from '../refusal.ts';
import type { StoredDocument } from '../tables.ts';
import { emit, type Payload } from './sales.ts';
import { commandsFor, pagesFor, pdfFor } from './tickets.ts';
import { today } from '../session/till-sessions.ts';

/** Receipts have addresses of their own; everything else is reached as a sale. */
function documentOf({ company, params }: Call, isReceipt: boolean): StoredDocument {
  const document = rowOf(company, 'documents', params.id);
  // A receipt asked for as a sale, or a sale as a receipt, is answered as not found, so an action
  // never runs under the wrong address.
  if ((document.nature === Nature.receipt) !== isReceipt) throw notFound();
  return document;
}

function newSale(call: Call): NewDocument {
  const { company, body } = call;
  // Everything below reads the emitted document, so this has to come first.
  const document = emit(occasionOf(call), body as Payload);
  // Access tickets get a command list of their own, apart from the print_commands of the document.
  // That list is there whenever the document has tickets, even if auto_print is off.
  return {
    id: document.id,
    is_status_finalized: isIssued(document),
    total_amount_currency: document.total,
    _total_amount_currency: moneyText(company, document.total),
    instance: { document_key: document.key },
    ...(document.tickets && {
      tickets: document.tickets,
      print_ticket_commands: commandsFor(documentTitle(document), accessLines(document)),
    }),
    ...(body.auto_print ? printed(call, document) : {}),
  };
}

/** For the receipt printer, or as a file where the till prints through the browser. */
function printed({ world, origin, company, body, query }: Call, document: StoredDocument): PrintOutput {
  const options = body as PrintOptions;
  // The kind of slip is read from the query, while copies, print mode and gift details come from
  // the body.
  const isAsked = (slip: string): boolean => query.get(slip) === 'true';
  const title = documentTitle(document);
  // If several slips are asked for at once, the gift ticket wins, then the accessory ticket, then
  // the stub; with none, the whole document is printed.
  const lines = isAsked('is_gift_ticket')
    ? giftLines(company, document, options.gift_details)
    : isAsked('is_accessory_ticket')
      ? accessLines(document)
      : isAsked('is_stub_ticket')
        ? stubLines(document)
        : documentLines(company, document);
  // Counts requests, not copies, and covers both the file and the receipt printer. HTML and e-mail
  // never get here and leave the count alone.
  document.prints += 1;
  if (options.print_mode === 'browser') {
    // Each run of other characters becomes one hyphen, so the key `FT A/12` gives `FT-A-12.pdf`. A
    // slash left in would read as part of a path.
    const filename = `${document.key.replace(/\W+/g, '-')}.pdf`;
    return { report_url: origin + world.publish(filename, pdfFor(title, lines)), filename };
  }
  // A missing, zero or unreadable number of copies means one.
  const copies = Number(options.print_copies) || 1;
  return { print_commands: Array.from({ length: copies }, () => commandsFor(title, lines)).flat() };
}

/**
 * HTML is tested first and wins over e-mail; whatever is neither goes on to `printed`. The e-mail
 * path has nothing to return.
 */
function print(call: Call, document: StoredDocument): PrintOutput | undefined {
  const { world, company } = call;
  const options = call.body as PrintOptions;
  if (options.format === 'html')
    return { printable: pagesFor(documentTitle(document), documentLines(company, document)) };
  if (!options.is_email) return printed(call, document);
  const addresses = [options.email_address, options.email_cc, options.email_bcc].flat().filter(Boolean);
  if (!addresses.length) throw refuse('Indique o endereço de e-mail.');
  const title = documentTitle(document);
  // The attachment is the whole document even if the query names a slip, since only `printed`
  // looks at those flags.
  world.mail({
    to: addresses.join(', '),
    subject: options.email_subject ?? '',
    text: options.email_message ?? '',
    attachment: { name: `${title}.pdf`, content: pdfFor(title, documentLines(company, document)) },
  });
  return undefined;
}

const REASONS = [
  { value: '1', text: 'Erro no Lançamento' },
  { value: '2', text: 'Desistência do Cliente' },
  { value: '3', text: 'Dados Fiscais Errados' },
];

/**
 * All refusals and the request for confirmation come before `undo`, the only step that changes
 * anything, so a call that stops early can simply be repeated.
 */
function annul(call: Call, document: StoredDocument): AnnulReply {
  const { world, company } = call;
  const values = call.body as Partial<AnnulValues>;
  if (!isIssued(document)) throw refuse('Só documentos finalizados podem ser anulados.');
  // While `madeFrom` returns any document, this one stays as it is. The refusal names only the
  // first, even if there are more.
  const [later] = madeFrom(company, document);
  if (later) throw refuse(`Este documento deu origem a ${documentTitle(later)}. Anule primeiro esse.`);
  const reason = REASONS.find((choice) => choice.value === String(values.change_reason));
  if (!reason) throw refuse('Indique o motivo da anulação.');
  // The code ties the confirmation to one document: for id 57 of an earlier day, the call must be
  // repeated with `ANULAR-57`, and a code given for another document is not accepted.
  const code = `ANULAR-${document.id}`;
  if (document.date < today(world, company) && values.confirm !== code) {
    return {
      error_code: 'confirmation_required',
      title: 'Documento de outro dia',
      message: `O documento ${document.key} não é de hoje. Pretende mesmo anulá-lo?`,
      code,
    };
  }
  undo(company, document, values.status_reason || reason.text);
  // The status is read back from the document, so the reply has to follow `undo`.
  return { document_status: document.status };
}

function cancel({ company }: Call, document: StoredDocument): void {
  if (document.status !== Status.in_preparation)
    throw refuse('Só documentos em preparação podem ser cancelados.');
  // The document disappears from the table instead of getting another status. The array is
  // replaced, not altered, so a reference to the old one goes stale.
  company.tables.documents = company.tables.documents.filter((other) => other !== document);
}

function addTip({ body }: Call, document: StoredDocument): void {
  const tip = Number(body.amount_tip);
  // Written as a negation so that NaN, from text that is no number, is refused along with zero and
  // negative amounts; `tip <= 0` would let it through.
  if (!(tip > 0)) throw refuse('Indique o valor da gorjeta.');
  if (!isIssued(document) || !document.is_paid_on_close) throw refuse('Só documentos pagos aceitam gorjeta.');
  // Tips add up: 1.5 followed by 2 leaves 3.5.
  document.tip = round(document.tip + tip);
}

/**
 * The keys lack the resource name, which `actionsOf` puts in after the method. Each action can
 * rely on being given a document that exists and fits its address.
 */
const ACTIONS: Record<string, (call: Call, document: StoredDocument) => unknown> = {
  'GET :id/annul': (): FormMetadata => ({
    change_reason: { label: 'Motivo', choices: REASONS },
    status_reason: { label: 'Motivo da Anulação' },
  }),
  'POST :id/annul': annul,
  'POST :id/cancel': cancel,
  'POST :id/print': print,
  'POST :id/add-tip': addTip,
};

/**
 * Only the first space is replaced, so `POST :id/annul` becomes `POST sale/:id/annul`.
 */
const actionsOf = (resource: 'sale' | 'receipt'): Routes =>
  Object.fromEntries(
    Object.entries(ACTIONS).map(([name, act]) => [
      name.replace(' ', ` ${resource}/`),
      (call: Call) => act(call, documentOf(call, resource === 'receipt')),
    ]),
  );

/**
 * Does not go through `documentOf`: each of the view addresses shows a document of any nature, and
 * an unknown id gives `has_document: false` instead of a refusal.
 */
const view = ({ company, params, query }: Call): DocumentResponse => {
  const document = company.tables.documents.find(({ id }) => id === Number(params.id));
  if (!document) return { has_document: false };
  const isAsked = (what: string): boolean => query.get(what) === 'true';
  return documentReply(company, document, isAsked('include_details'), isAsked('include_payments'));
};

export const documentRoutes: Routes = {
  ...actionsOf('sale'),
  ...actionsOf('receipt'),
  ...Object.fromEntries(
    [
      SaleDocumentKind.sale,
      SaleDocumentKind.receipt,
      SaleDocumentKind.auto_sale,
      SaleDocumentKind.pre_sale,
    ].map((name) => [`GET ${name}/:id`, view]),
  ),
  'POST sale/new': newSale,
  'POST document/seek': ({ company, body }) => {
    // An empty or missing key finds nothing, and the reply is then an empty object.
    const document = company.tables.documents.find((row) => body.doc_key && row.key === body.doc_key);
    return document ? { id: document.id } : {};
  },
  'GET bulk-communicate-pos-docs': ({ company }) => {
    const count = communicate(company);
    return { total_selected: count, total_communicated: count };
  },
};
