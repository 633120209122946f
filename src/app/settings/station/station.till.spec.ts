/*
 * Checks with simulated tills how a station gets its name, how a terminal is bound to it, and
 * which station may become master or give that up. The master tests go through the local helper
 * toggle, which answers the first question itself; any later alert is left to the test. What was
 * really changed is read from the bodies of the POST requests.
 */
import { FormsService } from '../../components/forms/forms.service';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { DocumentNature, SettingsSection } from '../../core/enums';
import { PlatformService } from '../../core/platform/platform.service';
import { UniqueIdService } from '../../core/platform/unique-id.service';
import { Settings } from '../../core/session/settings';
import { OfflineModeService } from '../../offline/offline-mode.service';
import { SaleOfflineService } from '../../offline/sale-offline.service';
import { aLine, aPayment, aSale } from '../../../testing/a-sale';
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
  // The form never opens: the rejection ends the edit, and the test calls the confirm function
  // that was handed over with the name the operator would have typed.
  const form = vi.spyOn(till.get(FormsService), 'open').mockRejectedValue(new Cancelled());
  await workstation.editId().catch(dropCancelled);
  await form.mock.lastCall![0].confirm!({ terminal_mac_address: ' balcão/1 ' });
  await workstation.bindTerminal();
  // The name is trimmed and put in capitals: ' balcão/1 ' becomes 'BALCÃO/1'.
  expect(till.get(Settings).terminalMacAddress).toBe('BALCÃO/1');

  await workstation.releaseTerminal();
  const restored = workstation.restoreOwnId();
  await vi.waitFor(() => expect(till.alert).toBe('Confirma Restaurar ID do Posto?'));
  till.answer();
  await restored;
  // The given name has been dropped and the agent no longer answers, so there is no name left to
  // bind the terminal to.
  tills.control.setMood('off');
  await workstation.bindTerminal().catch(dropCancelled);
  expect(till.alert).toBe('Erro ao Associar Terminal ao Posto de Trabalho');
  // Two requests in all, one to bind and one to release; the failed attempt adds none.
  expect(sent('terminal/')).toEqual([{ terminal_mac_address: 'BALCÃO/1' }, {}]);
});

describe('several stations', () => {
  const toggle = async (till: Till) => {
    // Outside the desktop app toggle would be refused before it gets to the rules tested here.
    Object.assign(till.get(PlatformService), { isDesktopApp: true });
    vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
    const origin = { id: 'toggle-pos-master-station', tab: SettingsSection.multi_station };
    const done = till.get(MultiStationService).toggle(origin).catch(dropCancelled);
    await vi.waitFor(() => expect(till.alert).toBeDefined());
    // Kept before answering, since a later alert could take its place.
    const { alert } = till;
    till.answer();
    await done;
    return alert;
  };

  it('are separated by their master station alone, also under a name that it was given', async () => {
    // The terrace is not the master, so what appears first is the refusal and not the question.
    expect(await toggle(await tills.terrace())).toBe('Erro ao Desactivar Modo Multi-Posto');
    expect(sent('location/update')).toEqual([]);

    tills.control.change({ company: 'FAROIS', location: { pos_master_station_mac: 'CAIXA' } });
    const master = await tills.reception();
    // Given in small letters although the location stores 'CAIXA', so the comparison must not
    // depend on case.
    await master.get(UniqueIdService).setCustomUniqueID('caixa');
    // The master may not drop the name that the location knows it by. That the next toggle gets
    // its question shows that the name is still in place.
    const renamed = master.get(WorkstationService).restoreOwnId().catch(dropCancelled);
    await vi.waitFor(() => expect(master.alert).toBe('Este é o Posto Principal!'));
    master.answer();
    await renamed;
    expect(await toggle(master)).toBe('Confirma a Desactivação do Modo Multi-Posto?');
    expect(sent('location/update')).toEqual([{ pos_use_multi_station: false }]);
  });

  it('get another master once the first one, which sells on by itself, has sent its documents', async () => {
    tills.control.sellOffline();
    tills.control.change({ company: 'FAROIS', location: { pos_use_multi_station: false } });
    const former = await tills.reception();
    await former.get(SaleOfflineService).generateOfflineSale(
      aSale({
        document_nature: DocumentNature.invoice_receipt,
        details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
        payments: [aPayment({ amount_received_currency: 0.8 })],
      }),
    );
    const terrace = await tills.terrace();
    // Not awaited yet: toggle answers the confirmation, and then the save stops at a second alert
    // that the test has to answer.
    const refused = toggle(terrace);
    await vi.waitFor(() => expect(terrace.alert).toBe('Existem Vendas por Sincronizar!'));
    terrace.answer();
    await refused;
    expect(sent('location/update')).toEqual([]);
    // Since the change was refused, the former master keeps the right to sell offline.
    expect(await former.get(OfflineModeService).canUseOfflineSale()).toBe(true);

    // Marked by hand as sent, which removes the only obstacle; the same toggle now goes through
    // without a second alert.
    const [record] = tills.control.station().offlineSales.records;
    record!.synced = true;
    await toggle(terrace);
    expect(sent('location/update')).toMatchObject([{ pos_use_multi_station: true }]);
    // Now that another station is master, the former one may no longer sell offline.
    expect(await former.get(OfflineModeService).canUseOfflineSale()).toBe(false);
  });

  it('get another master once they are separated, should the first one be broken', async () => {
    tills.control.sellOffline();
    tills.control.change({ company: 'FAROIS', location: { pos_use_multi_station: false } });
    // This silences the former master but not the terrace's own station, whose addresses are still
    // found below.
    tills.control.setMood('off');
    const terrace = await tills.terrace();
    const changed = toggle(terrace);
    // A master that does not answer cannot say whether documents are waiting, so the operator is
    // asked and may go on.
    await vi.waitFor(() => expect(terrace.alert).toBe('O Anterior Posto Principal não Responde!'));
    terrace.answer();
    expect(await changed).toBe('Confirma a Activação do Modo Multi-Posto?');
    // Station 1 is the terrace's own; its id is saved in capitals.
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
