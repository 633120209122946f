import { FormsService } from '../../components/forms/forms.service';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { SettingsSection } from '../../core/enums';
import { PlatformService } from '../../core/platform/platform.service';
import { UniqueIdService } from '../../core/platform/unique-id.service';
import { Settings } from '../../core/session/settings';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { MultiStationService } from './multi-station.service';
import { WorkstationService } from './workstation.service';

const tills = tillsBesideSimulator();
const sent = (path: string) =>
  tills.control
    .requests(path)
    .filter(({ method }) => method === 'POST')
    .map(({ body }) => body);

it('fixes the terminal to the name that its station was given, and never to none', async () => {
  const till = await tills.counter();
  const workstation = till.get(WorkstationService);
  const form = vi.spyOn(till.get(FormsService), 'open').mockRejectedValue(new Cancelled());
  await workstation.editId().catch(dropCancelled);
  await form.mock.lastCall![0].confirm!({ terminal_mac_address: ' balcão/1 ' });
  await workstation.bindTerminal();
  expect(till.get(Settings).terminalMacAddress).toBe('BALCÃO/1');

  await workstation.releaseTerminal();
  const restored = workstation.restoreOwnId();
  await vi.waitFor(() => expect(till.alert).toBe('Confirma Restaurar ID do Posto?'));
  till.answer();
  await restored;
  tills.control.setMood('off');
  await workstation.bindTerminal().catch(dropCancelled);
  expect(till.alert).toBe('Erro ao Associar Terminal ao Posto de Trabalho');
  expect(sent('terminal/')).toEqual([{ terminal_mac_address: 'BALCÃO/1' }, {}]);
});

describe('several stations', () => {
  const toggle = async (till: Till) => {
    Object.assign(till.get(PlatformService), { isDesktopApp: true });
    vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
    const origin = { id: 'toggle-pos-master-station', tab: SettingsSection.multi_station };
    const done = till.get(MultiStationService).toggle(origin).catch(dropCancelled);
    await vi.waitFor(() => expect(till.alert).toBeDefined());
    const { alert } = till;
    till.answer();
    await done;
    return alert;
  };

  it('are separated by their master station alone, also under a name that it was given', async () => {
    expect(await toggle(await tills.terrace())).toBe('Erro ao Desactivar Modo Multi-Posto');
    expect(sent('location/update')).toEqual([]);

    tills.control.change({ company: 'FAROIS', location: { pos_master_station_mac: 'CAIXA' } });
    const master = await tills.reception();
    await master.get(UniqueIdService).setCustomUniqueID('caixa');
    expect(await toggle(master)).toBe('Confirma a Desactivação do Modo Multi-Posto?');
    expect(sent('location/update')).toEqual([{ pos_use_multi_station: false }]);
  });

  it('get another master once they are separated, should the first one be broken', async () => {
    tills.control.change({ company: 'FAROIS', location: { pos_use_multi_station: false } });
    expect(await toggle(await tills.terrace())).toBe('Confirma a Activação do Modo Multi-Posto?');
    const { mac, address } = tills.control.station(1);
    expect(sent('location/update')).toEqual([
      {
        pos_use_multi_station: true,
        pos_master_station_ip: address,
        pos_master_station_mac: mac.toUpperCase(),
      },
    ]);
  });
});
