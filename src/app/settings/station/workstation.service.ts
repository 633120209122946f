import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { UniqueIdService } from '../../core/platform/unique-id.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { isSameAddress } from '../../devices/agent/master-station.rules';
import { DevicesService } from '../../devices/devices.service';
import { SettingsStoresService } from '../editors/settings-stores.service';
import type { Workstation } from '../tabs/station-tabs.rules';

/** Which computer, tablet or phone this is, and the terminal that is fixed to it. */
@Injectable({ providedIn: 'root' })
export class WorkstationService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly devices = inject(DevicesService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly settings = inject(Settings);
  private readonly stores = inject(SettingsStoresService);
  private readonly uniqueId = inject(UniqueIdService);

  /** What can't be found out stays empty: the device agent may be off. */
  async describe(): Promise<Workstation> {
    const { uniqueId } = this;
    const [{ mac, ip }, hasCustomId, ownId] = await Promise.all([
      this.addresses(),
      uniqueId.hasCustomUniqueID(),
      uniqueId.getUniqueID(true),
    ]);
    if (!this.platform.isWeb) return { id: await uniqueId.getUniqueID(), ip: '', ownId, hasCustomId };
    const id = hasCustomId ? await uniqueId.getCustomUniqueID() : mac;
    return { id: id.toUpperCase(), ip: ip.toUpperCase(), ownId, hasCustomId };
  }

  /** From then on nobody enters this terminal from elsewhere. */
  async bindTerminal(): Promise<void> {
    await this.change('Associar Terminal ao Posto de Trabalho', async () => {
      const { id } = await this.describe();
      if (!id) throw 'Não foi possível obter o endereço deste posto de trabalho.';
      return this.apiRoutes.setTerminalToMacAddress(this.settings.terminalId, id);
    });
  }

  async releaseTerminal(): Promise<void> {
    await this.change('Remover Terminal do Posto de Trabalho', () =>
      this.apiRoutes.removeTerminalFromMacAddress(this.settings.terminalId),
    );
  }

  /** Gives the device a name that takes the place of its own; the device alone keeps it. */
  async editId(): Promise<void> {
    await this.stores.refuseWithoutRight('terminal');
    await this.refuseAsNamedMaster();
    const { terminalId } = this.settings;
    let id = '';
    await this.forms.openServerForm({
      title: 'Edite e valide o ID do dispositivo:',
      preparing: 'Carregar ID do Dispositivo',
      saving: 'Editar ID do Dispositivo',
      sends: 'all',
      get: async () => {
        ({ id } = await this.describe());
        return this.apiRoutes.getUpdateTerminal(terminalId);
      },
      post: async ({ terminal_mac_address: typed }) => {
        const name = String(typed ?? '').trim();
        if (!name) throw 'Por favor indique o ID do dispositivo.';
        await this.uniqueId.setCustomUniqueID(name);
      },
      sections: () => [
        {
          title: 'ID do Dispositivo',
          isOwn: true,
          fields: [
            {
              id: 'terminal_mac_address',
              type: 'text',
              label: 'ID do Dispositivo',
              required: true,
              value: id,
            },
          ],
        },
      ],
      extraButton: {
        helpTexts: [
          'Aqui pode editar o ID do dispositivo a fim de o tornar único e garantir um acesso exclusivo a este terminal através da opção "Associar ao Terminal".',
        ],
      },
    });
    await this.changes.tell('settings');
  }

  async restoreOwnId(): Promise<void> {
    await this.stores.refuseWithoutRight('terminal');
    await this.refuseAsNamedMaster();
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma Restaurar ID do Posto?',
      'Ao confirmar, esta acção irá restaurar o ID do dispositivo e definir o endereço original.',
      { color: 'primary', confirmText: 'Repor ID' },
    );
    if (!isConfirmed) return;
    await this.uniqueId.deleteCustomerUniqueID();
    await this.changes.tell('settings');
  }

  /** Under another name it would no longer be the master station, and nobody would send what the location sells offline. */
  private async refuseAsNamedMaster(): Promise<void> {
    const { locationPosUseMultiStation, locationPosMasterStationMac: master } = this.settings;
    const name = await this.uniqueId.getCustomUniqueID();
    if (!locationPosUseMultiStation || !name || !isSameAddress(name, master)) return;
    await this.loaders.refuse(
      'Este é o Posto Principal!',
      'Os outros postos conhecem-no por este ID. Para o alterar, desactive primeiro o Modo Multi-Posto.',
    );
  }

  private async change(action: string, send: () => Promise<unknown>): Promise<void> {
    await this.stores.refuseWithoutRight('terminal', this.settings.isStaff);
    await this.loaders
      .showWhile(`A ${action}...<br>Por Favor Aguarde.`, send, { noDismiss: true })
      .catch(this.loaders.explain(action));
    await this.changes.tell('settings');
  }

  private async addresses(): Promise<{ mac: string; ip: string }> {
    const nowhere = { mac: '', ip: '' };
    return this.platform.isWeb ? this.devices.getAddresses().catch(() => nowhere) : nowhere;
  }
}
