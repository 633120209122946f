/*
 * Takes in sales that a location issued while offline and turns them into ordinary documents of
 * the company. Each record is parsed, looked up by its key, and then either noted as a repeat or
 * checked and passed to `emit`. The list `location.offline.documents` carries the state:
 * `offlineSeries` reads the last number and signature from it, and the next document must continue
 * from there. Records must therefore be handled one after another, in the order of their series.
 */
import { createVerify } from 'node:crypto';
import { DocumentStatus } from '../../../src/app/core/enums/documents.ts';
import type { OfflineDocument } from '../../../src/app/core/records/offline-document.model.ts';
import type { StoredOfflineSale } from '../../../src/app/core/records/offline-sale.model.ts';
import type { OfflineSeries } from '../../../src/app/core/records/offline.model.ts';
import { isSameId } from '../../../src/app/core/utils/values.rules.ts';
import type { Call } from '../call.ts';
import { find } from '../company.ts';
import { undo } from '../documents/documents.ts';
import { emit } from '../documents/sales.ts';
import { totalsOf } from '../documents/totals.ts';
import { refuse } from '../refusal.ts';
import { offlineSeries, signingKeys } from './series.ts';

/** A document that a location made by itself, as it arrived here. */
export interface ArrivedDocument {
  /** Its own series: location, series and kind of document. */
  series: string;
  /**
   * Identifies the document when it is sent again; compared with `doc_key`.
   */
  key: string;
  number: number;
  /**
   * Becomes the `last_hash` that the next document of the series must name.
   */
  signature: string;
  /** The document that it became. */
  id: number;
}

/** Here the tax of each rate is rounded by itself, there only their sum. */
const HALF_A_CENT = 0.0051;

/** Takes each document once, in the order of its series, and only if every figure and signature is right. */
export function takeOfflineSales(call: Call): void {
  const { location, body } = call;
  if (!Array.isArray(body.records)) throw refuse('Faltam os documentos.');
  // A refusal stops the loop, and nothing here takes back the records before it. When the whole
  // batch is sent again, those count as repeats and the rest goes on.
  for (const record of body.records as StoredOfflineSale[]) {
    const document = readDocument(record);
    // Looked up anew for each record, so a document that comes twice within one request is found
    // too.
    const known = location.offline.documents.find(({ key }) => key === record.doc_key);
    if (!known) take(call, document);
    else if (known.signature === document.signature_hash_pt) location.offline.repeated.push(record.doc_key);
    else throw refuse(`Já existe outro documento ${record.doc_key}.`);
  }
}

/**
 * The header's fields are spread first, so lines, taxes and payments come from their own texts
 * even if the header has such keys.
 */
function readDocument({ header, details, taxes, payments }: StoredOfflineSale): OfflineDocument {
  try {
    return {
      ...JSON.parse(header),
      details: JSON.parse(details),
      taxes: JSON.parse(taxes),
      payments: JSON.parse(payments),
    };
  } catch {
    throw refuse('Um documento não é legível.');
  }
}

function take(call: Call, document: OfflineDocument): void {
  const { world, company, location } = call;
  const { doc_key: key, document_number: number, signature_hash_pt: signature } = document;
  // The location may have been given another series since.
  const serie = company.tables.series.find(({ code }) => key.includes(` ${code}/`));
  // A key that names no known series leaves `serie` undefined, and `offlineSeries` falls back to
  // the offline one. The key then fails in `checkChain` at the latest.
  const series = offlineSeries(company, location, serie).find(({ document_id }) =>
    isSameId(document_id, document.document),
  );
  if (!series) throw refuse(`${key} não pertence a uma série desta localização.`);
  // Both checks come before `emit`, so a refused document is neither issued nor added to the
  // chain.
  checkChain(document, series);
  checkFigures(document);

  // Till and user fall back to those of the call; the session doesn't, and without it the document
  // is refused.
  const till = company.tills.find(({ id }) => isSameId(id, document.till_id)) ?? call.till;
  const session = company.sessions.find(({ id }) => isSameId(id, document.session_id));
  const user = world.users.find(({ id }) => isSameId(id, document.closed_user)) ?? call.user;
  if (!session) throw refuse(`${key} não tem sessão de caixa.`);
  // Issued under the document's own till, session, user and time instead of those of the upload,
  // with the key and number it already bears. An empty signature adds no `signed`.
  const stored = emit(
    { ...call, till, session, user, at: new Date(document.system_date) },
    {
      guid: document.guid,
      document: series.document_id,
      document_nature: document.document_nature,
      total_amount: document.total_amount,
      is_tax_included: document.is_tax_included,
      global_discount1: document.global_discount1,
      party_id: document.party_id ?? undefined,
      party_name: document.party_name,
      party_fiscal_number: document.party_fiscal_number,
      payment_term: document.payment_term ?? undefined,
      salesman: document.salesman ?? undefined,
      details: [...document.details],
      payments: [...document.payments],
    },
    undefined,
    { key, number, ...(signature && { signed: { at_cud: document.at_cud, hash: signature } }) },
  );
  // An annulled document is issued first and undone afterwards, so it still takes its number in
  // the series.
  if (document.document_status === DocumentStatus.annulled)
    undo(company, find(company, 'documents', stored.id)!, document.status_reason ?? '');
  // Last step, once the document exists: from here on it is the end of its series. After number 7,
  // only 8 is accepted.
  location.offline.documents.push({ series: series.guid, key, number, signature, id: stored.id });
}

/** Each document follows the one before it: by its number, and by the signature that it was signed with. */
function checkChain(document: OfflineDocument, series: OfflineSeries): void {
  const { doc_key: key, document_number: number, last_hash, signature_hash_pt: signature } = document;
  // A series without documents counts from 0, so its first document must be number 1.
  if (number !== (series.last_number ?? 0) + 1)
    throw refuse(`${key} não segue o documento ${series.last_number} da sua série.`);
  // Document code A, series code B and number 4 allow only the key `A B/4`.
  if (key !== `${series.document_code} ${series.serie_code}/${number}`)
    throw refuse(`${key} tem o número ${number}.`);
  // Internal documents end here: number and key alone link them.
  if (!series.is_hash_signed) return;
  // The first document of a series has no predecessor and must carry an empty text, not null.
  if (last_hash !== (series.last_hash ?? ''))
    throw refuse(`${key} não segue a assinatura do documento anterior.`);
  const { document_date_tz: date, system_date_tz: moment, total_amount: total } = document;
  // Must equal the signed text to the last character: dates go in as they were sent, and a total
  // of 12.5 as `12.50`.
  const signed = `${date};${moment};${key};${total.toFixed(2)};${last_hash}`;
  if (!createVerify('RSA-SHA1').update(signed).verify(signingKeys().publicKey, signature, 'base64'))
    throw refuse(`A assinatura de ${key} não é válida.`);
}

/** Works the taxes out once more, from what was sold. `emit` does so for the total. */
function checkFigures(document: OfflineDocument): void {
  const { doc_key: key, details, global_discount1 = 0, total_amount, total_net_amount } = document;
  const { taxes } = totalsOf(
    details.map((line) => ({
      quantity: line.base_qty,
      unitValue: line.line_unit_value,
      discount: line.line_discount1 ?? 0,
      taxRate: line.vat_tax_rate,
    })),
    global_discount1,
    true,
  );
  for (const { rate, tax } of taxes) {
    const said = document.taxes.filter(({ tax_rate }) => tax_rate === rate);
    // Entries of the same rate are added up. With none the sum is 0, which still passes for a rate
    // of 0%.
    const sum = said.reduce((all, one) => all + one.total_tax_amount, 0);
    // For 1.80 at 23% the tax here is 0.34: an unrounded 0.3366 passes, 0.35 doesn't.
    if (Math.abs(sum - tax) > HALF_A_CENT) throw refuse(`O IVA a ${rate}% de ${key} não confere.`);
  }
  // Leaves room for the remainders of binary fractions, but not for a cent.
  if (Math.abs(total_net_amount + document.total_vat_amount - total_amount) > 0.001)
    throw refuse(`O total de ${key} não é a soma de valor líquido e IVA.`);
}
