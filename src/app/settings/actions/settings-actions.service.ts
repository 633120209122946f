/*
 * Turns a touch in the settings into the dialog, device call or saved change behind it. Keys and
 * plain rows go through `start`, which looks the id up in `starts` and falls back to the branding
 * or the general editors; rows that are records go through `openRecord` and `removeRecord`, which
 * ask `kept` for the handlers of their tab. Both ways share the `HARDWARE` table, so the device
 * tabs need no code of their own for adding, opening and deleting. The promises are awaited all
 * the way, so a rejection reaches the caller.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled } from '../../core/cancelled';
import { PosDeviceType, SettingsSection } from '../../core/enums';
import { deployment } from '../../core/environment';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Hardware } from '../../core/records/hardware.model';
import type { Salesman } from '../../core/records/salesman.model';
import type { TicketCard, TicketConfig, TicketDoor, TicketUser } from '../../core/records/ticket.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { BluetoothPrintersService } from '../../devices/bluetooth/bluetooth-printers.service';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { AliceService } from '../../devices/cash-machine/alice.service';
import { DevicesService } from '../../devices/devices.service';
import { AgentLogsService } from '../../devices/logs/agent-logs.service';
import { SalesmenService } from '../../master-data/salesmen/salesmen.service';
import { TicketRecordsService } from '../../master-data/tickets/ticket-records.service';
import { AgentRestoresService } from '../../offline/agent-restores.service';
import { BrandingSettingsService } from '../branding/branding-settings.service';
import { type ChangeOrigin, SettingsStoresService } from '../editors/settings-stores.service';
import { HardwareSettingsService } from '../hardware/hardware-settings.service';
import type { StartId } from '../setting-ids';
import { BluetoothPrinterService } from '../station/bluetooth-printer.service';
import { MultiStationService } from '../station/multi-station.service';
import { WorkstationService } from '../station/workstation.service';

/** Something that a key or a row starts; `origin` says from where. */
type Start = (origin: ChangeOrigin) => unknown;

/** A list of records among the settings: what its "new" key, a touch on a row, and a row's bin lead to. */
interface Kept<Row> {
  open: (record: Row) => Promise<unknown>;
  /**
   * Left out for records that cannot be deleted, such as the ticket configuration.
   */
  remove?: (record: Row) => Promise<unknown>;
}

/**
 * Serves twice: it gives type and name of the devices of a tab, and its keys decide in `kept`
 * which tabs hold hardware. A section added here also needs an entry in `testHardware`, or the
 * code does not compile.
 */
const HARDWARE = {
  [SettingsSection.printer]: { type: PosDeviceType.pos_printer, name: 'Impressora' },
  [SettingsSection.display]: { type: PosDeviceType.customer_display, name: 'Display de Cliente' },
  [SettingsSection.weight_scale]: { type: PosDeviceType.weight_scale, name: 'Balança' },
  [SettingsSection.tpa]: { type: PosDeviceType.tpa, name: 'TPA' },
} as const;
type HardwareTab = keyof typeof HARDWARE;

/** What a touch in the settings does. A row with an editor opens that; everything else stands in the tables below. */
@Injectable({ providedIn: 'root' })
export class SettingsActionsService {
  private readonly alice = inject(AliceService);
  private readonly branding = inject(BrandingSettingsService);
  private readonly changes = inject(RecordChanges);
  private readonly devices = inject(DevicesService);
  private readonly hardware = inject(HardwareSettingsService);
  private readonly ingenico = inject(IngenicoService);
  private readonly loaders = inject(LoadersService);
  private readonly logs = inject(AgentLogsService);
  /**
   * Chooses and forgets this station's Bluetooth printer; the test print goes through
   * `mobilePrinters` instead.
   */
  private readonly mobilePrinter = inject(BluetoothPrinterService);
  private readonly mobilePrinters = inject(BluetoothPrintersService);
  private readonly multiStation = inject(MultiStationService);
  private readonly restores = inject(AgentRestoresService);
  private readonly salesmen = inject(SalesmenService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);
  private readonly stores = inject(SettingsStoresService);
  private readonly tickets = inject(TicketRecordsService);
  private readonly workstation = inject(WorkstationService);

  /** A key above the rows, or a row that is no record. Rejects with `Cancelled` when the operator steps back. */
  async start(id: string, tab: SettingsSection): Promise<void> {
    // Travels with the change, so that the editors and stores know which key in which tab it came
    // from.
    const origin = { id, tab };
    // The cast admits ids outside `StartId`; for those the lookup gives undefined and the
    // fallbacks below take over.
    const starts = (this.starts as Partial<Record<string, Start>>)[id];
    // The table has to come before the prefix: `brand-intro-image` also begins with `brand-`, but
    // must open its picture and not the branding editor.
    if (starts) await starts(origin);
    else if (id.startsWith('brand-')) await this.branding.edit(id);
    else await this.stores.edit(origin);
  }

  /**
   * The record's type is not checked here, so the caller must pass the tab that the record was
   * listed in. A tab without records does nothing.
   */
  async openRecord(record: unknown, tab: SettingsSection): Promise<void> {
    await this.kept(tab)?.open(record as never);
  }

  async removeRecord(record: unknown, tab: SettingsSection): Promise<void> {
    // The second `?.` is for kinds that can be opened but not removed; a touch on their bin ends
    // without effect.
    await this.kept(tab)?.remove?.(record as never);
  }

  /** Only the pictures of the branding can be deleted without being a record. */
  async removeRow(id: string): Promise<void> {
    // An id other than these two passes both lines and changes nothing.
    if (id === 'brand-intro-image') await this.branding.clearPicture('brand_intro_image');
    if (id === 'brand-screensaver-image') await this.branding.clearPicture('brand_screensaver_image');
  }

  /**
   * Typed by `StartId`, so an id added there without an entry here does not compile. The entries
   * are functions that run at a touch, which is why they may use `testHardware`, a field set
   * further down.
   */
  private readonly starts: Readonly<Record<StartId, Start>> = {
    'contact-us': () => window.open(deployment.support?.contactUrl, '_blank', 'noopener'),
    'mail-us': () => location.assign(`mailto:${deployment.support?.email}`),

    'add-to-mac-address': () => this.workstation.bindTerminal(),
    'remove-from-mac-address': () => this.workstation.releaseTerminal(),
    'set-custom-mac-address': () => this.workstation.editId(),
    'restore-custom-mac-address': () => this.workstation.restoreOwnId(),

    'toggle-pos-master-station': (origin) => this.multiStation.toggle(origin),
    'reset-pos-master-station-ip-address': (origin) => this.multiStation.resetIpAddress(origin),
    'view-history-logs': () => this.chooseLogs(),
    'db-pos-init': () => this.restores.posInit(),

    'toggle-pos-offline': (origin) => this.toggleOffline(origin),
    'send-offline-logs': () => this.logs.emailPosSyncDbs(),
    'db-offline-init': () => this.restores.dbOfflineInit(),
    'db-offline-unlock': async () => {
      // Has to succeed first: if it rejects, the settings are not told of a change that did not
      // happen.
      await this.restores.dbOfflineUnlockDocumentNumbers();
      // Its key goes with the lock.
      await this.changes.tell('settings');
    },
    'db-sync-init': () => this.restores.dbSyncInit(),

    'new-salesman': () => this.salesmen.showAddSalesmanModal(),
    'new-tickets-user': () => this.tickets.showAddTicketUserModal(),
    'new-tickets-door': () => this.tickets.showAddTicketDoorModal(),
    'new-tickets-card': () => this.tickets.showAddTicketCardModal(),
    'new-hardware': ({ tab }) => this.addHardware(tab as HardwareTab),
    'test-hardware': ({ tab }) => this.testHardware[tab as HardwareTab](),

    'search-mobile-printers': (origin) => this.mobilePrinter.choose(origin),
    'delete-mobile-printer': (origin) => this.mobilePrinter.forget(origin),
    'test-mobile-printer': () =>
      this.mobilePrinters.printTestBluetooth().catch(this.loaders.explain('Testar Impressora Bluetooth')),
    'alice-test-connection': () => this.alice.aliceTestConnection(),
    'test-alice-printer': () => this.devices.testPrinter({ isMachineCash: true }),

    'brand-intro-image': () => this.branding.openPicture('brand_intro_image'),
    'brand-screensaver-image': () => this.branding.openPicture('brand_screensaver_image'),
    'clear-branding': () => this.branding.clearAll(),
  };

  /**
   * `Kept<never>` lets handlers for different record types stand in one table, since a function
   * that takes a salesman also fits where nothing can be passed. The price is the cast in
   * `openRecord` and `removeRecord`.
   */
  private kept(tab: SettingsSection): Kept<never> | undefined {
    const { salesmen, tickets } = this;
    const kinds: Partial<Record<SettingsSection, Kept<never>>> = {
      [SettingsSection.salesmen]: {
        open: ({ id }: Salesman) => salesmen.showUpdateSalesmanModal(id),
        remove: ({ id }: Salesman) => salesmen.askDeleteSalesman(id),
      },
      [SettingsSection.ticket_config]: {
        open: ({ key }: TicketConfig) => tickets.showUpdateTicketConfigModal(key),
      },
      [SettingsSection.ticket_user]: {
        // Ticket users are identified by their pin and configurations by their key, whereas
        // salesmen, doors and cards have an id.
        open: ({ pin }: TicketUser) => tickets.showUpdateTicketUserModal(pin),
        remove: ({ pin }: TicketUser) => tickets.askDeleteTicketUser(pin),
      },
      [SettingsSection.ticket_door]: {
        open: ({ id }: TicketDoor) => tickets.showUpdateTicketDoorModal(id),
        remove: ({ id }: TicketDoor) => tickets.askDeleteTicketDoor(id),
      },
      [SettingsSection.ticket_card]: {
        open: ({ id }: TicketCard) => tickets.showUpdateTicketCardModal(id),
        remove: ({ id }: TicketCard) => tickets.askDeleteTicketCard(id),
      },
    };
    // Sections outside `HARDWARE` get their entry from above, or undefined when they list no
    // records. The printer tab goes on below with `pos_printer` and "Impressora".
    if (!(tab in HARDWARE)) return kinds[tab];
    const { type, name } = HARDWARE[tab as HardwareTab];
    return {
      // The actions are titled with the general name of the tab, while the question before
      // deleting gets the device's own description.
      open: ({ id }: Hardware) => this.hardware.openHardwareActions(id, name, type),
      remove: ({ id, description }: Hardware) => this.hardware.askDeleteHardware(id, description),
    };
  }

  private async addHardware(tab: HardwareTab): Promise<void> {
    const { type, name } = HARDWARE[tab];
    // If this rejects, for instance because nothing was added, the actions are not opened: there
    // is no id to open them with.
    const { id } = await this.hardware.openAddHardware(type);
    // Whoever adds a device mostly wants this terminal to use it.
    await this.hardware.openHardwareActions(id, name, type);
  }

  /**
   * One test for each device tab, started by the key `test-hardware`, which is the same id in all
   * of them; the tab makes the difference.
   */
  private readonly testHardware: Record<HardwareTab, () => Promise<unknown>> = {
    [SettingsSection.printer]: () => this.devices.testPrinter(),
    [SettingsSection.display]: async () => {
      // Handed over as a function and not called here, so that `showWhile` can start the test
      // under its loading message.
      const test = () => this.devices.testDisplay();
      // A truthy result ends the test silently; otherwise the operator is told to check the
      // connections and the peripherals application.
      if (await this.loaders.showWhile('A Testar Display de Cliente...<br>Por Favor Aguarde.', test)) return;
      this.loaders.handleLoadingMessageError(
        'Testar Display de Cliente',
        'Por favor verifique as ligações do display e confirme se a aplicação "Tessaro - Periféricos" se encontra aberta.',
      );
    },
    [SettingsSection.weight_scale]: async () => {
      const weight = await this.devices.weightScale().catch(this.loaders.explain('Ler Balança'));
      // A reading of 2 is shown as "Balança: 2 kg".
      this.loaders.showInfoMessage(`Balança: ${weight} kg`);
    },
    [SettingsSection.tpa]: async () => {
      // There is a status check for this one provider; with any other the operator reads that the
      // function is not available, and no card terminal is called.
      if (this.settings.tpaPaymentSystemProvider !== 'ingenico')
        return this.loaders.showInfoMessage('Funcionalidade não foi implementada!');
      await this.ingenico.readStatus();
    },
  };

  private async chooseLogs(): Promise<void> {
    // Its keys are the type of the selector's values, so an option without a function behind it
    // does not compile.
    const run = {
      'download-logs': () => this.logs.downloadPosLogs(),
      'list-logs': () => this.logs.openPosLogsModal(),
      'email-logs': () => this.logs.emailPosLogs(),
    };
    const chosen = await this.selectors.openSelectOptionModal<keyof typeof run>([
      { value: 'download-logs', text: 'Descarregar Logs', icon: 'download-outline' },
      { value: 'list-logs', text: 'Ver Lista Detalhada', icon: 'list-outline' },
      { value: 'email-logs', text: 'Enviar Logs por E-mail', icon: 'mail-outline' },
    ]);
    // Runs after the choice; if the selector rejects, no log is downloaded, listed or sent.
    await run[chosen]();
  }

  /**
   * The two directions differ: switching on goes through the editor, while switching off needs a
   * confirmation and is saved directly.
   */
  private async toggleOffline(origin: ChangeOrigin): Promise<void> {
    if (!this.settings.locationPosMultiStationOffline) return this.stores.edit(origin);
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma a Desactivação do Modo Offline?',
      'Ao desactivar o Modo Offline, perderá a capacidade de poder criar documentos de venda quando o seu serviço de internet estiver indisponível.',
      { color: 'primary', confirmText: 'Desactivar Modo Offline' },
    );
    // A refusal is thrown and not returned, so the caller can tell it from a finished change, and
    // the save below is not reached.
    if (!isConfirmed) throw new Cancelled();
    // Just the one flag, always false, because this point is reached only with the offline mode
    // on.
    const values = { pos_use_multi_station_offline: false };
    await this.stores.save('location', values, 'Alterar Configurações Offline', origin);
  }
}
