import { inject, Injectable } from '@angular/core';
import { FormsService, type ServerFormRequest } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { PosDeviceType } from '../../core/enums';
import { deployment } from '../../core/environment';
import { HandlersService } from '../../core/events/handlers.service';
import { escapeHtml } from '../../core/formats/markup.rules';
import { isRefused } from '../../core/http/failure.rules';
import { dropRestOfDoubleTap } from '../../core/overlays/double-tap';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Hardware } from '../../core/records/hardware.model';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { hardwareActions, isDefaultHardware, isStubPrinter } from './hardware-actions.rules';
import { HARDWARE_CHANGES, hardwareSections, hardwareTabs } from './hardware-form.rules';
import {
  type DeviceChoice,
  deviceChoicesFor,
  HARDWARE_KINDS,
  type HardwareType,
  prefillFor,
} from './hardware-kinds.rules';

const AGENT = '"Tessaro - Periféricos"';

/**
 * The company's printers, displays, drawers, scales and card terminals, and which of them this terminal uses. Every
 * change is told on `settingsSubject`. Everything rejects with `Cancelled` when the operator steps back, and when it
 * fails: he has read why.
 */
@Injectable({ providedIn: 'root' })
export class HardwareSettingsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly devices = inject(DevicesService);
  private readonly forms = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  async openAddHardware(type: HardwareType): Promise<Hardware> {
    const { label, newOne } = HARDWARE_KINDS[type];
    // The agent is asked before anything lies above the key.
    dropRestOfDoubleTap();
    const chosen = await this.chooseDevice(type);
    const prefill = prefillFor(type, chosen, this.settings.tpaPaymentSystemProvider);
    return this.openForm(type, {
      title: newOne,
      preparing: `Carregar Dados de ${label}`,
      saving: `Adicionar ${label}`,
      get: () => this.apiRoutes.getAddHardware(type, prefill),
      post: (values) => this.apiRoutes.addHardware(type, values),
    });
  }

  openUpdateHardware(id: Id, name: string, type: HardwareType): Promise<Hardware> {
    return this.openForm(type, {
      pk: id,
      title: `Editar ${name}`,
      preparing: `Carregar Dados de ${name}`,
      saving: `Editar ${name}`,
      get: () => this.apiRoutes.getUpdateHardware(id, type),
      post: (values) => this.apiRoutes.updateHardware(id, values),
    });
  }

  async openHardwareActions(id: Id, name: string, type: HardwareType): Promise<true> {
    const action = await this.selectors.openSelectOptionModal(
      hardwareActions(this.settings, { id, name: escapeHtml(name), type }),
    );
    switch (action) {
      case 'edit-hardware':
        await this.openUpdateHardware(id, name, type);
        return true;
      case 'toggle-default-hardware':
        return this.toggleDefault(id, name);
      case 'toggle-stub-printer':
        return isStubPrinter(this.settings, id)
          ? this.change('Remover Impressora Stub', () => this.apiRoutes.clearTerminalStubPrinter())
          : this.change('Definir Impressora Stub', () => this.apiRoutes.setTerminalStubPrinter(id));
    }
  }

  async askDeleteHardware(id: Id, name: string): Promise<true> {
    const title = 'Ao confirmar, o hardware será eliminado e não poderá ser recuperado.';
    if (!(await this.loaders.confirmActionAlert(title))) throw new Cancelled();
    return this.change(
      `Apagar ${name}`,
      () => this.apiRoutes.deleteHardware(id),
      `A Eliminar ${escapeHtml(name)}`,
      'Não foi possível apagar este hardware. Verifique se está associado a algum terminal antes de o eliminar. Caso não esteja associado a este terminal, poderá estar associado a outro terminal da empresa.',
    );
  }

  private explainAgent(): never {
    const { agentDownloadUrl: url } = deployment;
    const download = url ? `<br>Pode descarregar a app em ${escapeHtml(url)}` : '';
    return this.loaders.explain(`Comunicar com app ${AGENT}.`)(
      `Para criar novo hardware deve descarregar a app ${AGENT} e iniciar a aplicação.${download}`,
    );
  }

  /** Null when the operator leaves the list without a device: he enters it by hand. */
  private async chooseDevice(type: HardwareType): Promise<DeviceChoice | null> {
    const { plural, choose } = HARDWARE_KINDS[type];
    const found = await this.loaders.showWhile(
      `A Carregar ${plural}...<br>Por Favor Aguarde.`,
      async () => {
        await this.devices.getStatus().catch(() => this.explainAgent());
        return this.findDevices(type);
      },
      { noDismiss: true },
    );
    const devices = deviceChoicesFor(type, found);
    const picked = await this.lists
      .pick({
        title: `Lista de ${plural}`,
        cssClass: 'modal-medium',
        items: [
          { type: 'header', title: choose },
          ...devices.map(({ value, text }) => ({ id: value, title: escapeHtml(text) })),
        ],
      })
      .catch(dropCancelled);
    return devices.find(({ value }) => value === picked?.item) ?? null;
  }

  private async findDevices(type: HardwareType): Promise<DeviceChoice[]> {
    switch (type) {
      case PosDeviceType.pos_printer:
        return this.devices.getPrinters();
      case PosDeviceType.customer_display:
        return this.devices.getDisplays();
      case PosDeviceType.weight_scale:
        return this.devices.getWeightScales();
      default:
        return [];
    }
  }

  private async openForm(
    type: HardwareType,
    form: Omit<ServerFormRequest<Hardware>, 'sections'>,
  ): Promise<Hardware> {
    const saved = await this.forms.openServerForm({
      ...form,
      tabs: hardwareTabs(type),
      sections: (record) => hardwareSections(type, record),
      onChange: Object.keys(HARDWARE_CHANGES),
      onChangeEndpoints: HARDWARE_CHANGES,
    });
    this.handlers.settingsSubject.next(true);
    return saved;
  }

  private async toggleDefault(id: Id, name: string): Promise<true> {
    const isDefault = isDefaultHardware(this.settings, id);
    const action = isDefault ? 'Remover' : 'Definir';
    const isConfirmed = await this.loaders.confirmActionAlert(
      `${action} ${name} como Padrão?`,
      isDefault
        ? 'Ao remover, este hardware já não será usado por defeito no terminal em que se encontra.'
        : 'Ao definir como padrão, este hardware será usado por defeito no terminal em que se encontra.',
    );
    if (!isConfirmed) throw new Cancelled();
    return this.change(`${action} como Padrão`, () =>
      isDefault ? this.apiRoutes.removeHardwareFromTerminal(id) : this.apiRoutes.addHardwareToTerminal(id),
    );
  }

  /** `refusal` takes the place of the reason that the cloud service gives. */
  private async change(
    action: string,
    request: () => Promise<unknown>,
    doing = `A ${action}`,
    refusal?: string,
  ): Promise<true> {
    await this.loaders
      .showWhile(`${doing}...<br>Por Favor Aguarde.`, request, { noDismiss: true })
      .catch((error: unknown) => this.loaders.explain(action)(refusal && isRefused(error) ? refusal : error));
    this.handlers.settingsSubject.next(true);
    return true;
  }
}
