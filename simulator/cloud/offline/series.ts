/*
 * Describes what a location needs to issue documents by itself: its series, the signing key and
 * the print layouts. The series are not stored but worked out at each call from the company's
 * tables and from the documents that have arrived, so number and signature move on as soon as a
 * document is added. The key pair is shared: `offlineInfo` hands out the private half, and the
 * public half verifies what comes back.
 */
import { generateKeyPairSync, type KeyObject } from 'node:crypto';
import { DocumentNature } from '../../../src/app/core/enums/documents.ts';
import type { OfflineInfo, OfflineSeries } from '../../../src/app/core/records/offline.model.ts';
import { receiptTemplate } from '../../data/receipt-template.ts';
import type { Company, Location } from '../company.ts';
import type { Seat } from '../world.ts';

/** What a location may issue by itself. */
const NATURES: DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.invoice_receipt,
  DocumentNature.table_consult,
  DocumentNature.internal_document,
];
const PAID_ON_CLOSE: DocumentNature[] = [DocumentNature.invoice_receipt];
/**
 * Internal documents are left out, so `checkChain` asks no signature of them.
 */
const SIGNED: DocumentNature[] = [
  DocumentNature.invoice,
  DocumentNature.invoice_receipt,
  DocumentNature.table_consult,
];

/**
 * Lives as long as the process. After a restart a new pair is made, and signatures from the old
 * one no longer verify.
 */
let keys: { privateKey: string; publicKey: KeyObject } | undefined;
/** Made when somebody first asks for it: that takes a moment. The tax authority wants 1024 bits. */
export function signingKeys() {
  if (!keys) {
    const made = generateKeyPairSync('rsa', { modulusLength: 1024 });
    // The private key is exported as text because it travels inside JSON; the public one stays a
    // key object, which `verify` accepts.
    keys = {
      privateKey: made.privateKey.export({ type: 'pkcs8', format: 'pem' }) as string,
      publicKey: made.publicKey,
    };
  }
  return keys;
}

/** The series of a location, one for each kind of document, with the last number that has arrived here. */
export function offlineSeries(
  company: Company,
  location: Location,
  serie = company.tables.series.find(({ is_offline }) => is_offline)!,
): OfflineSeries[] {
  return NATURES.map((nature) => {
    // The company needs a document type for each of these natures; if one is missing, reading its
    // code throws.
    const type = company.tables.document_types.find((row) => row.nature === nature)!;
    // Arrived documents are filed under this text. With another format they would no longer be
    // found, and the series would start again at 0.
    const guid = `${company.code}-${location.id}-${serie.code}-${type.code}`;
    // Documents are appended in order of number within a series, so the last match holds the
    // highest.
    const last = location.offline.documents.findLast((document) => document.series === guid);
    return {
      guid,
      document_nature: nature,
      document_id: type.id,
      serie_id: serie.id,
      document_code: type.code,
      serie_code: serie.code,
      document_nature_name: type.description,
      document_nature_code: type.code,
      saft_doc_category: type.saft,
      at_cud: `OFF${location.id}${type.code}7N2`,
      ask_payment_onclose: PAID_ON_CLOSE.includes(nature),
      is_hash_signed: SIGNED.includes(nature),
      can_have_zero_net_total: nature === DocumentNature.internal_document,
      is_party_address_mandatory: nature === DocumentNature.invoice,
      last_number: last?.number ?? 0,
      last_hash: last?.signature ?? null,
      location_code: String(location.id),
    };
  });
}

/** The numbers of records may travel as texts. */
const withTextIds = <T>(info: T): T =>
  JSON.parse(JSON.stringify(info, (key, value) => (/(^|_)id$/.test(key) ? value && String(value) : value)));

export function offlineInfo({ company, location }: Seat): OfflineInfo {
  // `hasKey` decides separately whether the private key goes along, so a location may be allowed
  // offline and still get none.
  const { db_path, db_created, canUseOffline: can_use_offline, hasKey } = location.offline;
  const offline_serie = {
    id: company.tables.series.find((serie) => serie.is_offline)?.id,
    ...(db_path && { db_path, db_created }),
  };
  // Without permission, only the offline series and the refusal itself are told.
  if (!can_use_offline) return withTextIds({ offline_serie, can_use_offline });
  const tickets = company.tables.layouts.filter(({ is_ticket }) => is_ticket).map(({ id }) => id);
  // Turns keys named `id` or ending in `_id` into texts, 5 into "5", while null and 0 stay and
  // `guid` isn't touched. Ids that come back may thus be texts, hence `isSameId` where documents
  // are taken in.
  return withTextIds({
    offline_serie,
    can_use_offline,
    ...(hasKey && { private_key: signingKeys().privateKey }),
    date_key: `${company.code}-${location.id}`,
    serie_info: offlineSeries(company, location),
    tax_region_id: 1,
    tax_region_code: 'PT',
    status_reasons: [{ description: 'Erro de Emissão' }, { description: 'Devolução de Artigos' }],
    layout_info: Object.fromEntries(
      tickets.map((id) => [id, { print_payments: true, print_taxes: true, print_product_code: false }]),
    ),
    print_info: Object.fromEntries(tickets.map((id) => [id, receiptTemplate])),
  });
}
