import { TestBed } from '@angular/core/testing';
import { LoadersService } from '../core/overlays/loaders.service';
import { UserRecordStore } from '../core/session/user-record.store';
import { DevicesService } from '../devices/devices.service';
import { aUserRecord } from '../../testing/a-user-record';
import { SessionHeaderPosComponent } from './session-header-pos.component';

it('turns red and says what is wrong when a touched scale does not answer', async () => {
  const devices = { openWeightScale: vi.fn().mockResolvedValue(true), weightScale: vi.fn() };
  TestBed.configureTestingModule({ providers: [{ provide: DevicesService, useValue: devices }] });
  TestBed.inject(UserRecordStore).replace(
    aUserRecord({ terminal__use_weight_scale: true, terminal__weight_scale_id: 4 }),
  );
  const fixture = TestBed.createComponent(SessionHeaderPosComponent);
  fixture.componentRef.setInput('simple', false);
  await fixture.whenStable();
  const scale = () => fixture.nativeElement.querySelector('[aria-label^="Balança"]') as HTMLElement;
  fixture.componentInstance.resetPosDevices();
  await vi.waitFor(() => expect(scale().getAttribute('aria-label')).toBe('Balança: ON'));

  devices.weightScale.mockRejectedValue({ kind: 'refused', message: 'Prato vazio' });
  scale().click();
  const { alerts, toast } = TestBed.inject(LoadersService);
  await vi.waitFor(() => expect(alerts.current()?.text).toContain('Prato vazio'));
  await vi.waitFor(() => expect(scale().getAttribute('aria-label')).toBe('Balança: OFF'));
  expect(toast()).toBeNull();
});
