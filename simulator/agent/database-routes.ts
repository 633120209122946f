/*
 * Maps the agent's HTTP paths onto the stores of the station that a request belongs to: two record
 * databases, the numbering of documents and the offline settings. One generic table is made for
 * both databases, then a few entries are replaced or added for offline sales. Handlers keep no
 * state of their own; refusals are thrown, by the stores or here. A document number is normally
 * locked, confirmed against the last values and then moved on, which also releases the lock.
 */
import type { DocumentNumberRecord, LastDocument } from '../../src/app/core/records/document-number.model.ts';
import type { OfflineSaleRecord, OfflineSalesStored } from '../../src/app/core/records/offline-sale.model.ts';
import { Refusal } from '../answer.ts';
import type { AgentRequest, AgentRoutes } from './agent-request.ts';
import { exportedDatabases } from './exports.ts';
import type { RecordDatabase } from './record-database.ts';
import type { Station } from './station.ts';

/** Both databases can be asked the same. `records` begins the paths of what they keep, `file` those of themselves. */
function databaseRoutes<Added extends { key: string }>(
  records: string,
  file: string,
  databaseOf: (station: Station) => RecordDatabase<Added>,
): AgentRoutes {
  // The database is looked up anew for each request, so that one table serves all stations.
  const on =
    (work: (database: RecordDatabase<Added>, request: AgentRequest) => unknown) => (request: AgentRequest) =>
      work(databaseOf(request.station), request);
  return {
    [`POST ${file}/init`]: on((database, { now }) => database.begin(now)),
    // For `db_sync` both prefixes are the same, so this path stands beside `GET db_sync/:name`.
    // Fastify's router prefers the fixed segment, whatever the order here; a record called
    // `status` or `path` can't be read by name.
    [`GET ${file}/status`]: () => ({ status: true }),
    [`GET ${file}/path`]: on(({ created }, { station }) => ({
      db_path: `/dados/${station.name}/`,
      db_name: `${file}.db`,
      db_created: created.toISOString(),
    })),
    [`GET ${records}`]: on((database, { query }) => database.list(query)),
    [`POST ${records}/add`]: on((database, { body }) => void database.add(body as unknown as Added[])),
    [`POST ${records}/delete_all`]: on((database) => void (database.records = [])),
    [`GET ${records}/:name`]: on((database, { params, query }) =>
      database.get(params.name!, query.get('lock') === 'true'),
    ),
    [`POST ${records}/:name/update`]: on((database, { params, body }) =>
      database.update(params.name!, body as Parameters<typeof database.update>[1]),
    ),
    [`POST ${records}/:name/delete`]: on((database, { params }) => database.delete(params.name!)),
    [`POST ${records}/:name/lock`]: on((database, { params }) => database.lock(params.name!)),
    [`POST ${records}/:name/unlock`]: on((database, { params }) => database.unlock(params.name!)),
    [`POST ${records}/:name/start`]: on((database, { params }) => database.start(params.name!)),
    [`POST ${records}/:name/on_success`]: on((database, { params }) => database.end(params.name!, true)),
    [`POST ${records}/:name/on_error`]: on((database, { params }) => database.end(params.name!, false)),
  };
}

/**
 * `doc_number_data` also carries the `confirmation_…` values: the whole object goes to `confirm`,
 * while `hash_info` is what the number's record keeps afterwards.
 */
interface SingleSale {
  sale: OfflineSaleRecord;
  doc_number_guid: string;
  doc_number_data: { hash_info: string };
}

/** The document, its number and the lock on that change together; when something does not fit, nothing does. */
function addSingle({ station, body }: AgentRequest): OfflineSalesStored {
  const { sale, doc_number_guid: guid, doc_number_data: data } = body as unknown as SingleSale;
  // Throws when the series is missing or corrupted, or when its last values have changed, before
  // anything has been written.
  station.numbering.confirm(guid, data);
  // Reads the header before the sale is stored, since an illegible one must not leave a sale
  // behind without its number.
  const last = lastDocument(sale, data.hash_info);
  const last_guid = station.offlineSales.add([sale]);
  // Comes last because it overwrites the values that `confirm` compares and releases the lock. No
  // step waits, so no other request can come in between.
  station.numbering.moveOn(guid, last);
  return { result: true, last_guid };
}

/**
 * The header is JSON text inside the sale. An absent signature becomes an empty hash, which
 * `confirm` treats the same as a missing one.
 */
function lastDocument({ header }: OfflineSaleRecord, last_hash_info: string): LastDocument {
  try {
    const { document_number, signature_hash_pt = '', document_date, document_time } = JSON.parse(header);
    return {
      last_number: document_number,
      last_hash: signature_hash_pt,
      last_document_date: document_date,
      last_document_time: document_time,
      last_hash_info,
    };
  } catch {
    throw new Refusal(400, { error_code: 'invalid_sale', message: 'O documento não é legível.' });
  }
}

/**
 * Reading a number with `lock=true` changes state as well: it takes the lock, or is refused with
 * 409 if somebody holds it. Any other value of `lock` only reads.
 */
const numberRoutes: AgentRoutes = {
  'GET document_numbers': ({ station }) => [...station.numbering.records.values()],
  'GET document_number/:guid': ({ station, params, query }) =>
    station.numbering.get(params.guid!, query.get('lock') === 'true'),
  'POST document_number/add': ({ station, body }) =>
    station.numbering.add(body as unknown as DocumentNumberRecord),
  'POST document_number/:guid/update': ({ station, params, body }) => {
    // One body serves both calls: `confirm` looks only at `confirmation_…` entries, `moveOn` only
    // at the plain ones. With `last_number` 41 on record, `confirmation_last_number` 41 passes and
    // `last_number` 42 is then stored; a confirmation of 40 gets a 409 and changes nothing.
    station.numbering.confirm(params.guid!, body);
    station.numbering.moveOn(params.guid!, body as unknown as LastDocument);
  },
  'POST document_number/:guid/delete': ({ station, params }) =>
    void station.numbering.records.delete(params.guid!),
  'POST document_number/:guid/lock': ({ station, params }) => station.numbering.lock(params.guid!),
  'POST document_number/:guid/unlock': ({ station, params }) => station.numbering.unlock(params.guid!),
  'POST generate_sha1': ({ station, body }) =>
    station.numbering.sign(String(body.guid), String(body.payload), String(body.key)),
  'GET config_offline/:key': ({ station, params }) => ({ value: station.offlineConfig.get(params.key!) }),
  'POST config_offline/:key/update': ({ station, params, body }) =>
    void station.offlineConfig.set(params.key!, String(body.value)),
};

/** What the master station's agent keeps of selling offline, and what waits there for the cloud service. */
export const agentDatabaseRoutes: AgentRoutes = {
  ...databaseRoutes('db_sync', 'db_sync', (station) => station.syncData),
  ...databaseRoutes('offline_sales', 'db_offline', (station) => station.offlineSales),
  'POST offline_sales/add': ({ station, body }): OfflineSalesStored => {
    // Replaces the generic `add` of the same key, which answers nothing, so this entry has to stay
    // below the spread tables. `result` is false when the store gives back no guid.
    const last_guid = station.offlineSales.add(body as unknown as OfflineSaleRecord[]);
    return { result: last_guid !== undefined, last_guid };
  },
  'POST offline_sales/add_single': addSingle,
  'GET db_sync/export': ({ station }) => exportedDatabases(station),
  ...numberRoutes,
};
