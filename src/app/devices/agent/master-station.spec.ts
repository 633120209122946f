/*
 * Drives `MasterStation` with a fake HTTP backend: a test sets the user record, asks
 * `isPosMaster`, and answers or fails the request for the station's own addresses. `expectOne` and
 * `expectNone` then show whether the agent was asked at all.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { UserRecordStore } from '../../core/session/user-record.store';
import { aUserRecord } from '../../../testing/a-user-record';
import { MasterStation } from './master-station';

const OWN_ADDRESSES = 'http://127.0.0.1:4100/mac_address/?';

describe('the master station', () => {
  const location = { location__pos_use_multi_station: true, location__pos_master_station_mac: 'aa:01' };
  let station: MasterStation;
  let http: HttpTestingController;
  let record: UserRecordStore;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    station = TestBed.inject(MasterStation);
    http = TestBed.inject(HttpTestingController);
    record = TestBed.inject(UserRecordStore);
    record.replace(aUserRecord(location));
  });

  // `isPosMaster` sends its request before it first waits, so `expectOne` finds it at once. The
  // promise is returned unawaited, as it settles only after the flush.
  const answered = (mac: string) => {
    const answer = station.isPosMaster();
    http.expectOne(OWN_ADDRESSES).flush({ mac_address: mac, ip_address: '10.0.0.1' });
    return answer;
  };

  it('is every station of a location that has no other', async () => {
    // Without several stations `isPosMaster` is true before any address is needed.
    record.replace(aUserRecord());
    await expect(station.isPosMaster()).resolves.toBe(true);
    http.expectNone(OWN_ADDRESSES);
  });

  it('is the one that the location names, and is asked for once', async () => {
    // "AA:01" matches the location's "aa:01", as case does not count.
    await expect(answered('AA:01')).resolves.toBe(true);
    await expect(station.isPosMaster()).resolves.toBe(true);
    http.expectNone(OWN_ADDRESSES);
  });

  it('is looked for again in another company', async () => {
    await answered('AA:01');
    record.replace(
      aUserRecord({ ...location, company_code: 'LOJA', location__pos_master_station_mac: 'aa:02' }),
    );
    await expect(answered('AA:01')).resolves.toBe(false);
  });

  it('is looked for again when the agent was not there yet', async () => {
    const answer = station.isPosMaster();
    // The failure counts as not being the master and clears `own`, so the next call sends a new
    // request.
    http.expectOne(OWN_ADDRESSES).error(new ProgressEvent('error'));
    await expect(answer).resolves.toBe(false);
    await expect(answered('AA:01')).resolves.toBe(true);
  });
});
