/*
 * Tests the header bar through its rendered buttons: a scale that fails when touched, and the
 * connection key while the master station is silent. The scale cases replace DevicesService with
 * two mocks, while the other services are the real ones, so the texts are read from
 * LoadersService's alert and toast.
 */
import { TestBed } from '@angular/core/testing';
import { SyncingStatus } from '../core/enums';
import { LoadersService } from '../core/overlays/loaders.service';
import { UserRecordStore } from '../core/session/user-record.store';
import { DevicesService } from '../devices/devices.service';
import { SyncState } from '../offline/sync-state';
import { aUserRecord } from '../../testing/a-user-record';
import { SessionHeaderPosComponent } from './session-header-pos.component';

const open = vi.fn();
const weigh = vi.fn();

it.each([
  [
    'does not weigh',
    'Prato vazio',
    () => weigh.mockRejectedValue({ kind: 'refused', message: 'Prato vazio' }),
  ],
  ['is off', 'confirme os cabos', () => open.mockResolvedValue(false)],
])('turns red and says what is wrong when a touched scale %s', async (_what, why, fail) => {
  // Both cases share the mocks and the second one leaves this answering false, so each run first
  // sets it back to true.
  open.mockResolvedValue(true);
  const devices = { openWeightScale: open, weightScale: weigh };
  TestBed.configureTestingModule({ providers: [{ provide: DevicesService, useValue: devices }] });
  TestBed.inject(UserRecordStore).replace(
    aUserRecord({ terminal__use_weight_scale: true, terminal__weight_scale_id: 4 }),
  );
  const fixture = TestBed.createComponent(SessionHeaderPosComponent);
  // Simple is true by default and gives no device buttons, so there would be no scale to find.
  fixture.componentRef.setInput('simple', false);
  await fixture.whenStable();
  // Looked up again at each use, and by the start of the label, because its end changes between ON
  // and OFF.
  const scale = () => fixture.nativeElement.querySelector('[aria-label^="Balança"]') as HTMLElement;
  expect(scale().className, 'nobody is alarmed before it was asked').not.toMatch(/danger|is-off/);
  fixture.componentInstance.resetPosDevices();
  // The scale has to be ON before fail() changes the mocks; otherwise the later OFF would not
  // prove that the touch caused it.
  await vi.waitFor(() => expect(scale().getAttribute('aria-label')).toBe('Balança: ON'));

  fail();
  scale().click();
  const { alerts, toast } = TestBed.inject(LoadersService);
  await vi.waitFor(() => expect(alerts.current()?.text).toContain(why));
  await vi.waitFor(() => expect(scale().getAttribute('aria-label')).toBe('Balança: OFF'));
  expect(toast()).toBeNull();
});

it('says that offline sales are not sent while the master station’s agent is not there', async () => {
  const fixture = TestBed.createComponent(SessionHeaderPosComponent);
  // Enough to make the station count as having a silent master: the click then ends in the toast,
  // without a sync.
  TestBed.inject(SyncState).status.set(SyncingStatus.has_warnings);
  await fixture.whenStable();
  const name = 'Sincronização: Posto Principal não Responde';
  (fixture.nativeElement.querySelector(`[aria-label="${name}"]`) as HTMLElement).click();
  const { toast } = TestBed.inject(LoadersService);
  await vi.waitFor(() => expect(toast()?.header).toBe('O Posto Principal não Responde!'));
});
