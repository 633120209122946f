/*
 * Leads the operator through adding, editing, deleting and assigning the devices of the company.
 * To add one, it asks the agent on the machine what is connected, lets the operator pick, and
 * opens a form prefilled from the choice. The forms and changes run through `RecordsService`,
 * which gets a description of texts, rights and requests rather than doing the work from here.
 * `Settings` tells which devices this terminal uses, and so whether an action sets or removes.
 */
import { inject, Injectable } from '@angular/core';
import { ListsService } from '../../components/lists/lists.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import type { RecordChange, RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { PosDeviceType } from '../../core/enums';
import { deployment } from '../../core/environment';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { dropRestOfDoubleTap } from '../../core/overlays/double-tap';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Hardware } from '../../core/records/hardware.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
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
 * The company's printers, displays, drawers, scales and card terminals, and which of them this terminal uses. Everything
 * rejects with `Cancelled` when the operator steps back, and when it fails: he has read why.
 */
@Injectable({ providedIn: 'root' })
export class HardwareSettingsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly devices = inject(DevicesService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly record = inject(UserRecordStore);
  private readonly records = inject(RecordsService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  /**
   * The part that creating, editing, deleting and assigning have in common. It is spread into the
   * descriptions or passed on as it is, so a change here touches all of them.
   */
  private readonly kept = {
    rights: {
      records: 'Equipamentos',
      newOnes: 'Novos Equipamentos',
      // Kept as functions so that the right is looked up when asked for. This service lives as
      // long as the app, and a value read at its creation would outlast a change of operator.
      create: () => this.permissions.hasPermissionNewConfigPosHardware(),
      change: () => this.permissions.hasPermissionChangeConfigPosHardware(),
      remove: () => this.permissions.hasPermissionDeleteConfigPosHardware(),
    },
    tells: () => ['settings'] as const,
  };

  /**
   * Without a chosen device the form still opens, with an empty name and address for most kinds.
   * For a card terminal the choice doesn't matter: the name is made from the payment provider.
   */
  async openAddHardware(type: HardwareType): Promise<Hardware> {
    // The agent is asked before anything lies above the key.
    dropRestOfDoubleTap();
    const chosen = await this.chooseDevice(type);
    const prefill = prefillFor(type, chosen, this.settings.tpaPaymentSystemProvider);
    return this.records.create(this.hardware(type), prefill);
  }

  openUpdateHardware(id: Id, name: string, type: HardwareType): Promise<Hardware> {
    return this.records.edit(this.hardware(type, name), id);
  }

  /**
   * Resolves to true for whichever action was carried out; stepping back is a rejection and not a
   * false.
   */
  async openHardwareActions(id: Id, name: string, type: HardwareType): Promise<true> {
    const { apiRoutes, settings } = this;
    // The name is escaped for the menu alone. The calls below get it as it was, or it would be
    // escaped twice where they escape it themselves.
    const action = await this.selectors.openSelectOptionModal(
      hardwareActions(settings, { id, name: escapeHtml(name), type }),
    );
    // No default case: with strict null checks, a new `HardwareAction` without a case here fails
    // to compile.
    switch (action) {
      case 'edit-hardware':
        // Waited for, so that a cancelled edit rejects here too instead of counting as done.
        await this.openUpdateHardware(id, name, type);
        return true;
      case 'toggle-default-hardware':
        return this.toggleDefault(id, name);
      case 'toggle-stub-printer':
        // Clearing is wrapped in a function because it takes no id, while setting is handed over
        // directly. Routes handed over like this are called apart from `apiRoutes`, so they can't
        // rely on it as their `this`.
        return this.records.change(
          this.kept,
          id,
          isStubPrinter(settings, id)
            ? { action: 'Remover Impressora Stub', send: () => apiRoutes.clearTerminalStubPrinter() }
            : { action: 'Definir Impressora Stub', send: apiRoutes.setTerminalStubPrinter },
        );
    }
  }

  /**
   * The refusal names the likely cause, a device still assigned to this or to another terminal of
   * the company.
   */
  askDeleteHardware(id: Id, name: string): Promise<true> {
    const remove: RecordChange = {
      ask: { title: 'Ao confirmar, o hardware será eliminado e não poderá ser recuperado.' },
      action: `Apagar ${name}`,
      doing: html`A Eliminar ${name}`,
      send: this.apiRoutes.deleteHardware,
      refusal:
        'Não foi possível apagar este hardware. Verifique se está associado a algum terminal antes de o eliminar. Caso não esteja associado a este terminal, poderá estar associado a outro terminal da empresa.',
    };
    return this.records.remove({ ...this.kept, remove }, id);
  }

  /**
   * `name` appears in the texts of `edit` alone, which is why adding a device can leave it out.
   */
  private hardware(type: HardwareType, name = ''): RecordKind<Hardware> {
    const { apiRoutes } = this;
    const { label, newOne } = HARDWARE_KINDS[type];
    return {
      ...this.kept,
      tabs: hardwareTabs(type),
      // Built from the record it is given, so that fields depending on other values, such as the
      // slideshow, can follow them.
      sections: (record) => hardwareSections(type, record),
      watched: () => HARDWARE_CHANGES,
      create: {
        title: newOne,
        preparing: `Carregar Dados de ${label}`,
        saving: `Adicionar ${label}`,
        get: (prefill) => apiRoutes.getAddHardware(type, prefill),
        post: (values) => apiRoutes.addHardware(type, values),
      },
      edit: {
        title: `Editar ${name}`,
        preparing: `Carregar Dados de ${name}`,
        saving: `Editar ${name}`,
        get: (id) => apiRoutes.getUpdateHardware(id, type),
        post: apiRoutes.updateHardware,
      },
    };
  }

  /**
   * Returns `never`, so the `catch` that calls it can't carry on to look for devices. The address
   * for the download is left out where the deployment has none.
   */
  private explainAgent(): never {
    const { agentDownloadUrl: url } = deployment;
    const download = url ? `<br>Pode descarregar a app em ${escapeHtml(url)}` : '';
    return this.loaders.fail(
      `Comunicar com app ${AGENT}.`,
      `Para criar novo hardware deve descarregar a app ${AGENT} e iniciar a aplicação.${download}`,
    );
  }

  /** Null when the operator leaves the list without a device: he enters it by hand. */
  private async chooseDevice(type: HardwareType): Promise<DeviceChoice | null> {
    const { plural, choose } = HARDWARE_KINDS[type];
    const found = await this.loaders.showWhile(
      `A Carregar ${plural}...<br>Por Favor Aguarde.`,
      async () => {
        // Comes before the search so that a silent agent is explained to the operator, and not
        // taken for a machine without devices.
        await this.devices.getStatus().catch(() => this.explainAgent());
        return this.findDevices(type);
      },
      { noDismiss: true },
    );
    const devices = deviceChoicesFor(type, found);
    // Taken before the list opens, because the operator may change while it waits for an answer.
    const isStillHere = this.record.rememberOperator();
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
    // Checked before the result is used: a list closed by a change of operator also yields no
    // device, and would otherwise open an empty form for somebody else.
    if (!isStillHere()) throw new Cancelled();
    // The list gives back the id of its item, which is the `value` of a device. Nothing picked
    // finds no match and becomes null.
    return devices.find(({ value }) => value === picked?.item) ?? null;
  }

  /**
   * Drawers and card terminals aren't searched for and give an empty list; `deviceChoicesFor` then
   * adds the entry for a card terminal.
   */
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

  private toggleDefault(id: Id, name: string): Promise<true> {
    // Worked out once, so that the question and the request agree. If the id is that of the
    // terminal's cash drawer, for example, the operator is asked about removing it, and
    // `removeHardwareFromTerminal` is sent.
    const isDefault = isDefaultHardware(this.settings, id);
    const action = isDefault ? 'Remover' : 'Definir';
    return this.records.change(this.kept, id, {
      ask: {
        title: `${action} ${name} como Padrão?`,
        text: isDefault
          ? 'Ao remover, este hardware já não será usado por defeito no terminal em que se encontra.'
          : 'Ao definir como padrão, este hardware será usado por defeito no terminal em que se encontra.',
      },
      action: `${action} como Padrão`,
      send: isDefault ? this.apiRoutes.removeHardwareFromTerminal : this.apiRoutes.addHardwareToTerminal,
    });
  }
}
