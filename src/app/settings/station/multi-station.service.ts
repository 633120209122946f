/*
 * Switches the shared mode of a location on or off and renews the address of its master station.
 * Both actions first obtain this station's id and address, then check whether it may act, ask the
 * operator, and save to the location's settings. A refusal or a declined question ends the action
 * before anything is saved.
 */
import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { type ChangeOrigin, SettingsStoresService } from '../editors/settings-stores.service';
import { WorkstationService } from './workstation.service';

const ASK_SUPPORT = 'Caso tenha alguma dúvida por favor contacte o nosso suporte.';
const IMPORTANT = 'IMPORTANTE!<br><br>';
const NEW_ADDRESS = 'Actualizar Endereço IP do Posto Principal';

/** Several stations that share their sales and tables: whether they do, and which of them keeps those for all. */
@Injectable({ providedIn: 'root' })
export class MultiStationService {
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly settings = inject(Settings);
  private readonly stores = inject(SettingsStoresService);
  private readonly workstation = inject(WorkstationService);

  /** Switched on, it makes this station the one that all others work with. */
  async toggle(origin: ChangeOrigin): Promise<void> {
    // Asked for in both directions, although switching off does not use the values: this is also
    // what keeps the action to the desktop app.
    const { id, ip } = await this.addresses();
    // Read once, so that the question asked and the values saved agree even if the settings change
    // while the dialog is open.
    const isOn = this.settings.locationPosUseMultiStation;
    // Only switching off is reserved for the master. For switching on, a master address left from
    // before is no obstacle, which is how another station can take over.
    if (isOn && (await this.isMasterElsewhere())) {
      this.loaders.fail(
        'Desactivar Modo Multi-Posto',
        'Apenas o Posto Principal pode desactivar o Modo Multi-Posto. Por favor repita a operação nesse posto.',
      );
    }
    const isConfirmed = isOn
      ? await this.loaders.confirmActionAlert(
          'Confirma a Desactivação do Modo Multi-Posto?',
          `${IMPORTANT}Ao desactivar o Modo Multi-Posto, todos os terminais trabalharão de forma independente e não poderão partilhar vendas/mesas.<br><br>Atenção! Todas as vendas/mesas em curso serão apagadas.`,
          { color: 'danger', confirmText: 'Inactivar Multi-Posto' },
        )
      : await this.loaders.confirmActionAlert(
          'Confirma a Activação do Modo Multi-Posto?',
          `${IMPORTANT}Ao activar o modo Multi-Posto, todos os terminais irão partilhar as vendas / mesas em curso. Ao confirmar este será o posto principal e como tal, terá que estar sempre ligado para todos os terminais funcionarem.<br><br>Nota: Sugerimos que configure um IP fixo para este posto principal, de forma a que a ligação ao mesmo seja sempre bem sucedida.`,
          { color: 'primary', confirmText: 'Activar Multi-Posto' },
        );
    if (!isConfirmed) throw new Cancelled();
    // Switching off sends the flag alone and leaves the stored master address out of the request.
    // Switching on names this station as master by its id and address in the same save, so the
    // mode is not turned on without a master.
    const values = isOn
      ? { pos_use_multi_station: false }
      : { pos_use_multi_station: true, pos_master_station_ip: ip, pos_master_station_mac: id };
    await this.stores.save('location', values, 'Alterar Configurações Multi-Posto', origin);
  }

  /** For a master station that the network has given another address. */
  async resetIpAddress(origin: ChangeOrigin): Promise<void> {
    const { ip } = await this.addresses();
    // explain gives back a function that shows its message under this title and ends the action,
    // so the checks below need no else.
    const refuse = this.loaders.explain(NEW_ADDRESS);
    if (!this.settings.locationPosUseMultiStation)
      refuse('Apenas pode redefinir o IP do Posto Principal no modo de funcionamento Multi-Posto.');
    if (await this.isMasterElsewhere())
      refuse(
        'Apenas pode redefinir o IP do Posto Principal a partir do próprio terminal.<br>Para forçar a edição poderá fazê-lo em BackOffice e editar manualmente.',
      );
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma o Restauro do Endereço IP?',
      `${IMPORTANT}Ao confirmar o endereço ip do posto principal será actualizado com o ip actual da máquina.`,
      { confirmText: 'Restaurar IP' },
    );
    if (!isConfirmed) throw new Cancelled();
    const values = { pos_master_station_ip: ip };
    await this.stores.save('location', values, 'Restaurar Endereço IP do Posto Principal', origin);
  }

  /**
   * Without a stored master nobody else can be it, so the answer is false and the device agent is
   * not asked. Otherwise it is true whenever the agent does not confirm this station as master.
   */
  private async isMasterElsewhere(): Promise<boolean> {
    return !!this.settings.locationPosMasterStationMac && !(await this.devices.isPosMaster());
  }

  private async addresses(): Promise<{ id: string; ip: string }> {
    if (!this.platform.isDesktopApp)
      this.loaders.fail(
        'Activar/Desactivar Modo Multi-Posto',
        `Apenas pode definir opções de multi-posto através da aplicação Tessaro - Desktop. ${ASK_SUPPORT}`,
      );
    const { id, ip } = await this.loaders.showWhile(
      'A Obter Endereço do Posto...<br>Por Favor Aguarde.',
      () => this.workstation.describe(),
      { noDismiss: true },
    );
    // Both are needed: with an empty one, the location would be given a master that the other
    // stations cannot recognise or reach.
    if (!id || !ip)
      this.loaders.fail(
        'Obter Endereço MAC / Endereço IP',
        `Não foi possível obter os endereços MAC / IP do seu posto. ${ASK_SUPPORT}`,
      );
    return { id, ip };
  }
}
