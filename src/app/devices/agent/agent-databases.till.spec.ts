/*
 * Runs the device services of two tills, reception and terrace, against simulated agents, to test
 * how offline documents are numbered, signed, stored and sent. Both tills work on the database of
 * the master station, so what one writes or locks the other one meets. A document goes through
 * fixed steps: its series is added, the number is read under a lock, and the sale is stored
 * together with a confirmation of the state that was read. `tills.control` brings about lost
 * answers, corrupted numbers and refusals, and lists the calls that agents received.
 */
import { createVerify, generateKeyPairSync } from 'node:crypto';
import { OfflineStatus } from '../../core/enums/synchronisation';
import { DocumentNature, DocumentStatus } from '../../core/enums/documents';
import type { OfflineSaleRecord } from '../../core/records/offline-sale.model';
import type { OfflineSeries } from '../../core/records/offline.model';
import { DevicesService } from '../devices.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const agentOf = async (till: 'reception' | 'terrace') => (await tills[till]()).get(DevicesService);

const GUID = 'FAROIS-1-OFF-FR';
const series: OfflineSeries = {
  guid: GUID,
  document_nature: DocumentNature.invoice_receipt,
  document_id: 1,
  serie_id: 2,
  document_code: 'FR',
  serie_code: 'OFF',
};

/**
 * The signature holds the number, so a test can tell from `last_hash` which document came last.
 * The `key` is the one that the list requests below ask for.
 */
const aSale = (number: number, change: Partial<OfflineSaleRecord> = {}): OfflineSaleRecord => ({
  key: 'FAROIS-1-2',
  doc_key: `FR OFF/${number}`,
  doc_status: DocumentStatus.finalized,
  header: JSON.stringify({
    document_number: number,
    signature_hash_pt: `signature ${number}`,
    document_date: '2025-03-31',
    document_time: '13:00:00.000',
  }),
  details: '[]',
  taxes: '[]',
  payments: '[]',
  extra: '',
  action_description: '',
  ...change,
});

/**
 * The lock reserves the number until the sale is stored: another locked read before that is
 * refused with `config_doc_number_is_locked`.
 */
const takeNumber = (agent: DevicesService) => agent.documentNumberGet(GUID, { lock: true });

/** Stores a document under the next number, as a till does that closes a sale. */
async function close(agent: DevicesService, taken = takeNumber(agent)): Promise<string> {
  // Unless the caller hands over a number it has already asked for, the default parameter takes
  // one at the moment of the call.
  const record = (await taken)!;
  // A series without documents counts from 0: its first sale gets 0 + 1 and the key "FR OFF/1".
  const sale = aSale((record.last_number ?? 0) + 1);
  // The confirmation repeats the state as it was read under the lock, not the new one; for "FR
  // OFF/1" it says 0 and an empty hash.
  await agent.offlineSalesAddSingle(sale, GUID, {
    guid: GUID,
    confirmation_last_number: record.last_number ?? 0,
    confirmation_last_hash: record.last_hash ?? '',
    confirmation_last_document_date: record.last_document_date ?? '',
    confirmation_last_document_time: record.last_document_time ?? '',
    confirmation_last_hash_info: record.last_hash_info ?? '',
    hash_info: 'text',
  });
  return sale.doc_key;
}

describe('the numbers of offline documents', () => {
  it('go to one of two stations that close a sale in the same moment; the other one gets the next', async () => {
    const [first, second] = [await agentOf('reception'), await agentOf('terrace')];
    await first.documentNumberAdd({ ...series, location_code: 1 });
    // Both requests leave before either is awaited; awaited one after the other, they would not
    // compete for the lock.
    const taken = [takeNumber(first), takeNumber(second)];
    const outcomes = await Promise.allSettled(taken);
    // Either station may win, so the rest goes by index: with winner 0 the refused one is 1 - 0 =
    // 1, and the other way round.
    const winner = outcomes.findIndex(({ status }) => status === 'fulfilled');
    expect(outcomes[1 - winner]).toMatchObject({ reason: { code: 'config_doc_number_is_locked' } });
    const [quick, slow] = winner === 0 ? [first, second] : [second, first];
    // The array awaits its elements in order. The winner stores its sale with the number it holds,
    // which frees the lock; only then does the other one ask afresh and read 1 as the last number.
    // Begun together, the second would be refused again.
    expect([await close(quick, taken[winner]), await close(slow)]).toEqual(['FR OFF/1', 'FR OFF/2']);
    // The hash comes out of the header of the second sale, and the location code, added as a
    // number, comes back as text.
    expect(await first.documentNumbers()).toMatchObject([
      { guid: GUID, location_code: '1', last_number: 2, last_hash: 'signature 2', is_locked: false },
    ]);
  });

  it('are not taken twice when the answer of the first time was lost', async () => {
    const agent = await agentOf('reception');
    await agent.documentNumberAdd(series);
    // Only the answer is lost, the agent has done its work. So `close` rejects as unanswered
    // although the sale is stored.
    tills.control.dropNextAnswer('agent/offline_sales/add_single');
    await expect(close(agent)).rejects.toMatchObject({ kind: 'unanswered' });
    // The document stands, and whoever sends it again is refused.
    await expect(
      agent.documentNumberUpdate(GUID, {
        last_number: 1,
        last_hash: 'signature 1',
        last_document_date: '',
        last_document_time: '',
        last_hash_info: '',
        confirmation_last_number: 0,
        confirmation_last_hash: '',
      }),
    ).rejects.toMatchObject({ kind: 'agent' });
    // There is still one record, the series stands at 1 and its lock is gone: storing the sale did
    // all of this, without the till hearing of it. The update above confirmed 0 as the last
    // number, which no longer held.
    expect((await agent.offlineSalesList()).map(({ doc_key }) => doc_key)).toEqual(['FR OFF/1']);
    expect(await agent.documentNumberGet(GUID)).toMatchObject({ last_number: 1, is_locked: false });
  });

  it('are given by no agent that found their signatures broken', async () => {
    const agent = await agentOf('terrace');
    await agent.documentNumberAdd(series);
    tills.control.corruptNumbers(GUID);
    await expect(close(agent)).rejects.toMatchObject({ code: 'corrupted_hash' });
    // Read without a lock, the damaged series still comes, with its mark; a guid that is not there
    // gives null instead of a rejection.
    expect(await agent.documentNumberGet(GUID)).toMatchObject({ is_corrupted: true });
    expect(await agent.documentNumberGet('another')).toBeNull();
  });

  it('are signed with the key of the company, which nobody writes down', async () => {
    const { privateKey, publicKey } = generateKeyPairSync('rsa', {
      modulusLength: 1024,
      privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
      publicKeyEncoding: { type: 'spki', format: 'pem' },
    });
    // The private key reaches the till through the record of the company, so the test can check
    // the signature with the public half.
    tills.control.change({ company: 'FAROIS', record: { offline_info: { private_key: privateKey } } });
    const agent = await agentOf('terrace');
    await agent.documentNumberAdd(series);
    const signature = await agent.generateDocHash(GUID, '2025-03-31;2025-03-31T13:00:00;FR OFF/1;2.90;');
    const check = createVerify('RSA-SHA1').update('2025-03-31;2025-03-31T13:00:00;FR OFF/1;2.90;');
    // A key of 1024 bits signs with 128 bytes, which base64 writes as 43 groups of 4 characters:
    // 172.
    expect([signature.length, check.verify(publicKey, signature, 'base64')]).toEqual([172, true]);
    // The heading of a PEM private key contains these words, so finding them in a recorded call
    // would give the key away.
    expect(JSON.stringify(tills.control.agentCalls())).not.toContain('PRIVATE KEY');
  });
});

describe('the offline documents on the master station', () => {
  const docKeys = (records: readonly { doc_key: string }[]) => records.map(({ doc_key }) => doc_key);

  it('are found by both stations, the other agent keeps none of them', async () => {
    const [first, second] = [await agentOf('reception'), await agentOf('terrace')];
    // "FR OFF/2" is added twice on purpose: the agent accepts a repeated `doc_key`, and the lookup
    // below has to cope with it.
    expect(await second.offlineSalesAdd([aSale(1), aSale(2), aSale(2)])).toMatchObject({ result: true });
    // Descending with a limit of 2 takes the two newest of three records, which leaves "FR OFF/1"
    // out.
    expect(docKeys(await first.offlineSalesList({ synced: false }, { limit: 2, descending: true }))).toEqual([
      'FR OFF/2',
      'FR OFF/2',
    ]);
    expect(await first.offlineSalesGetByDocKey('FR OFF/1')).toMatchObject({ doc_key: 'FR OFF/1' });
    // Nobody can tell which one is meant.
    expect(await first.offlineSalesGetByDocKey('FR OFF/2')).toBeNull();
    expect(tills.control.station(1).offlineSales.records).toEqual([]);
  });

  it('are asked for in the words that agents know', async () => {
    const agent = await agentOf('reception');
    // A filter of null means no filter: `synced` is missing from the first query expected below.
    await agent.offlineSalesList({ synced: null, doc_key: 'FR OFF/1' });
    await agent.offlineSalesList({ synced: true }, { limit: 9, descending: true });
    await agent.documentsOfFormerMaster();
    // These are the defaults of `listPart`, as texts because they travel in the address.
    const usual = { key: 'FAROIS-1-2', limit: '999', offset: '0', order: 'id', order_direction: 'ASC' };
    expect(tills.control.agentCalls('offline_sales').map(({ query }) => query)).toEqual([
      { ...usual, doc_key: 'FR OFF/1' },
      { ...usual, synced: 'true', limit: '9', order_direction: 'DESC' },
      { ...usual, synced: 'false' },
    ]);
  });

  it('are changed by one station at a time, and by none while they are on their way', async () => {
    const [first, second] = [await agentOf('reception'), await agentOf('terrace')];
    await first.offlineSalesAdd([aSale(1), aSale(2), aSale(3)]);
    const annulled = (await first.offlineSalesGetByDocKey('FR OFF/2', { lock: true }))!;
    expect(annulled.is_locked).toBe(true);
    const refused = { code: 'offline_sale_is_locked' };
    await expect(second.offlineSalesGetByDocKey('FR OFF/2', { lock: true })).rejects.toMatchObject(refused);

    // Those after it wait too: the cloud service gets them in the order of their numbers.
    expect(docKeys(await first.offlineSalesStart())).toEqual(['FR OFF/1']);
    // A sale that is part of a run is refused with the same code as one that a station has locked.
    await expect(second.offlineSalesGetByDocKey('FR OFF/1', { lock: true })).rejects.toMatchObject(refused);
    // Success takes "FR OFF/1" out of the next run; the change to "FR OFF/2" follows while its
    // lock is still held, so no other station can get in between.
    await first.offlineSalesOnSuccess();
    await first.offlineSalesUpdate(annulled.guid, { doc_status: DocumentStatus.annulled });
    await first.offlineSalesUnlock(annulled.guid);
    // With the lock gone the run goes past "FR OFF/2", and sends it as annulled.
    expect(await first.offlineSalesStart()).toMatchObject([
      { doc_status: DocumentStatus.annulled },
      { doc_key: 'FR OFF/3' },
    ]);
    // A run that ended without success is sent again.
    await first.offlineSalesOnFinish();
    expect(docKeys(await first.offlineSalesList({ synced: false }))).toEqual(['FR OFF/2', 'FR OFF/3']);
  });

  it('are gone when their database is begun anew, and its mark is another one', async () => {
    const agent = await agentOf('reception');
    await agent.offlineSalesAdd([aSale(1)]);
    const before = await agent.offlinePath();
    // Asking again leaves the mark as it is, so the difference found below comes from
    // `offlineInit`.
    expect(await agent.offlinePath()).toEqual(before);
    await agent.offlineInit();
    expect(await agent.offlineSalesList()).toEqual([]);
    expect((await agent.offlinePath()).db_created).not.toBe(before.db_created);
  });
});

it('takes an agent that answers nonsense for one that did not answer, never for one that has nothing', async () => {
  const agent = await agentOf('reception');
  // With status 200 nothing fails on the way, so the rejections have to come from looking at the
  // shape of the reply.
  tills.control.refuse('agent/', 200, { message: 'Olá' });
  for (const ask of [
    () => agent.offlineSalesList(),
    () => agent.offlineSalesStart(),
    () => agent.offlineSalesGet('1'),
    () => agent.documentNumbers(),
    () => agent.documentNumberGet(GUID),
    () => agent.getPosLogs(),
  ])
    await expect(ask()).rejects.toMatchObject({ kind: 'unanswered' });
  // The two questions about the status do not reject: a reply without a usable status counts as
  // offline storage being off.
  expect([await agent.offlineStatus(), await agent.getOfflineStatus()]).toEqual([false, OfflineStatus.off]);
});
