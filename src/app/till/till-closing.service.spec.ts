import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import type { AuthUser } from '../core/session/user-record.rules';
import { UserRecordStore } from '../core/session/user-record.store';
import { aUserRecord } from '../../testing/a-user-record';
import { TillClosingService } from './till-closing.service';

describe('closing a till', () => {
  const setUp = (change: Partial<AuthUser> = {}) => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    const strict = {
      config_system__pos_can_close_tills_with_pending_sales: false,
      config_system__pos_can_close_tills_with_pending_sales_ignore_staff: false,
    };
    TestBed.inject(UserRecordStore).replace(aUserRecord({ ...strict, ...change }));
    return TestBed.inject(TillClosingService);
  };
  const store = (terminal: number, guid: string, sale: object) =>
    localStorage.setItem(
      `CapacitorStorage.company_code__CAFE__terminal_id_${terminal}__pos_sale__${guid}`,
      JSON.stringify(sale),
    );

  beforeEach(() => localStorage.clear());

  it('is free to go when nobody waits to pay', async () => {
    store(1, 'empty', { total_amount: 0, details: [] });
    store(1, 'share', { total_amount: 5, is_partial: true });
    store(1, 'staff meal', { total_amount: 5, is_internal_consumption: true });
    store(2, 'another terminal', { total_amount: 5 });
    await expect(setUp().canCloseTills()).resolves.toBe(true);
  });

  it('waits for a sale with lines, unless the company or the staff rule says otherwise', async () => {
    store(1, 'coffee', { guid: 'coffee', number: 1, total_amount: 0, details: [{ code: 'CAFE' }] });
    const till = setUp();
    const record = TestBed.inject(UserRecordStore);
    await expect(till.canCloseTills()).resolves.toBe(false);

    record.merge({ config_system__pos_can_close_tills_with_pending_sales_ignore_staff: true });
    await expect(till.canCloseTills()).resolves.toBe(false);
    record.merge({ is_staff: true });
    await expect(till.canCloseTills()).resolves.toBe(true);
  });

  it('stops with the reason when the master station can not be asked', async () => {
    const till = setUp({
      location__pos_use_multi_station: true,
      location__pos_master_station_ip: '10.0.0.9',
    });
    const http = TestBed.inject(HttpTestingController);
    const answer = till.canCloseTills();
    const refusal = expect(answer).rejects.toBeInstanceOf(Cancelled);

    const agent = (path: string) => vi.waitFor(() => http.expectOne(({ url }) => url.includes(path)));
    (await agent('127.0.0.1:4100/mac_address')).flush({ mac_address: 'A', ip_address: '10.0.0.1' });
    (await agent('10.0.0.9:4100/pos_sales')).error(new ProgressEvent('error'));
    await refusal;
    expect(TestBed.inject(LoadersService).alerts.current()?.text).toContain('Não foi possível ler');
  });
});
