import { OfflineStatus } from '../../core/enums';
import type {
  DocumentNumberRecord,
  DocumentNumberUpdate,
  LastDocument,
} from '../../core/records/document-number.model';
import type { OfflineSeries } from '../../core/records/offline.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from './agent';
import { jsonOrNull, listOf, recordOf } from './replies.rules';

/** The document that becomes the last one of its series. */
interface NumberedDocument {
  document_number?: number;
  signature_hash_pt?: string;
  document_date?: string;
  document_time?: string;
}

/**
 * The switch of the offline mode, the numbers of the offline documents, and their signatures. All stations number from
 * the records of the master station's agent: whoever takes a number locks the record, and a commit unlocks it again.
 */
export const numberingOperations = (agent: Agent, settings: Settings) => {
  const configOf = (key: string) => `config_offline/${encodeURIComponent(key)}`;
  const readConfig = async (key: string) =>
    (await agent.get<{ value?: string } | null>('master', configOf(key)))?.value;
  const writeConfig = (key: string, value: string) =>
    agent.post('master', `${configOf(key)}/update/`, { value });
  const change = (guid: string, step: string, body?: object) =>
    agent.post('master', `document_number/${encodeURIComponent(guid)}/${step}`, body);

  return {
    setOfflineStatus: (value: OfflineStatus) => writeConfig('OFFLINE_STATUS', value),
    getOfflineStatus: async (): Promise<OfflineStatus> =>
      (await readConfig('OFFLINE_STATUS')) === OfflineStatus.on ? OfflineStatus.on : OfflineStatus.off,

    setDocumentNumberLastSale: (record: DocumentNumberRecord, document: NumberedDocument) =>
      writeConfig(
        record.guid,
        JSON.stringify({
          last_hash_info: record.last_hash_info ?? '',
          last_number: document.document_number ?? '',
          last_hash: document.signature_hash_pt ?? '',
          last_document_date: document.document_date ?? '',
          last_document_time: document.document_time ?? '',
        }),
      ),
    getDocumentNumberLastSale: async (record: DocumentNumberRecord): Promise<LastDocument | null> =>
      jsonOrNull<LastDocument>(await readConfig(record.guid)),

    /** Signs the text for a document of this numbering record. The keys go to the agent only: nobody logs or shows them. */
    generateDocHash: (guid: string, payload: string): Promise<string> =>
      agent.post('master', 'generate_sha1/', {
        guid,
        payload,
        date_key: settings.dateKey,
        key: settings.privateKey,
      }),

    /** Those of all series. */
    documentNumbers: async (): Promise<DocumentNumberRecord[]> =>
      listOf(await agent.get('master', 'document_numbers')),
    /**
     * null when there is none. One that somebody else has locked is refused with the code "config_doc_number_is_locked",
     * one with a broken chain with "corrupted_hash".
     */
    documentNumberGet: async (guid: string, { lock = false } = {}): Promise<DocumentNumberRecord | null> =>
      recordOf<DocumentNumberRecord>(
        await agent.get('master', `document_number/${encodeURIComponent(guid)}/`, lock ? { lock } : {}),
      ),
    documentNumberAdd: (series: OfflineSeries) =>
      agent.post('master', 'document_number/add', {
        ...series,
        location_code: String(series.location_code ?? ''),
      }),
    /** Moves the record on to a document that is stored, and unlocks it. Without an answer it may have done so. */
    documentNumberUpdate: (guid: string, values: DocumentNumberUpdate) => change(guid, 'update', values),
    documentNumberDelete: (guid: string) => change(guid, 'delete'),
    documentNumberUnlock: (guid: string) => change(guid, 'unlock'),
    documentNumberLock: (guid: string) => change(guid, 'lock'),
  };
};
