/*
 * Lets the operator pick a Bluetooth printer from a list that can be searched again, and saves the
 * choice to the terminal's settings. Whether the terminal uses Bluetooth LE decides how the search
 * works and what is saved: a classic printer needs its name and address, an LE printer also the
 * service and characteristic to write to. Each step waits for the one before, so a step that
 * rejects leaves the settings unchanged.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ListItem, ListReset } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import { Cancelled } from '../../core/cancelled';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import type { BluetoothDevice } from '../../core/platform/device-shell';
import { BluetoothService } from '../../devices/bluetooth/bluetooth.service';
import { type ChangeOrigin, SettingsStoresService } from '../editors/settings-stores.service';

const SAVE = 'Guardar Impressora Bluetooth';
const SEARCH = 'Pesquisar Impressoras Bluetooth';
const NONE_FOUND: ListItem = { title: 'Não foram encontradas impressoras', align: 'center' };

/** Finds the receipt printer of a phone or tablet, and has the terminal remember it. */
@Injectable({ providedIn: 'root' })
export class BluetoothPrinterService {
  private readonly bluetooth = inject(BluetoothService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);
  private readonly stores = inject(SettingsStoresService);

  async choose(origin: ChangeOrigin): Promise<void> {
    const usesLowEnergy = this.settings.terminalPosTerminalMobilePrinterUseBle;
    const printer = await this.pick(usesLowEnergy);
    // An LE printer has to be connected before its characteristics are known, so the second
    // question comes only after the printer is chosen.
    const values = usesLowEnergy
      ? await this.pickCharacteristic(printer)
      : { mobile_printer_name: printer.name, mobile_printer_address: printer.id };
    await this.stores.save('terminal', values, SAVE, origin);
  }

  async forget(origin: ChangeOrigin): Promise<void> {
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma Apagar?',
      'Esta acção irá limpar as configurações da impressora.',
    );
    // Declining is reported as a cancellation rather than a normal return, so the caller can tell
    // it from a printer that was forgotten.
    if (!isConfirmed) throw new Cancelled();
    const values = { mobile_printer_name: '', mobile_printer_address: '', mobile_printer_use_ble: false };
    await this.stores.save('terminal', values, 'Limpar Impressora Bluetooth', origin);
  }

  /**
   * Opens the list with nothing but its heading and fills it when the search is done. Each search
   * replaces all rows, and the promise settles with the device behind the row that was tapped.
   */
  private pick(usesLowEnergy: boolean): Promise<BluetoothDevice> {
    const heading: ListItem = {
      type: 'header',
      title: 'Impressora',
      ...(!usesLowEnergy && { subTitle: 'Endereço' }),
    };
    const onReset = new Subject<ListReset>();
    // Shared by the search and the tap: it holds the devices of the latest search, which are the
    // ones on screen.
    let devices: BluetoothDevice[] = [];
    const search = async () => {
      // A device without an id could not be found again after a tap, and one without a name would
      // be an empty row.
      devices = (await this.search(usesLowEnergy)).filter(({ id, name }) => id && name);
      // Names and addresses come from the devices, so they are escaped before they become part of
      // a row.
      const rows = devices.map(({ id, name }) => ({
        id,
        title: escapeHtml(name),
        ...(usesLowEnergy ? { subTitle: html`Endereço: ${id}` } : { value: escapeHtml(id) }),
      }));
      // The heading is sent along each time because a reset replaces the whole list. If nothing
      // usable is left, a single row says so.
      onReset.next([heading, ...(rows.length ? rows : [NONE_FOUND])]);
    };
    const answer = dialogAnswer<BluetoothDevice>(
      (pick) =>
        this.lists.open({
          title: 'Impressoras Encontradas',
          hideSearch: true,
          tappable: true,
          items: [heading],
          onReset,
          extraButton: {
            text: 'Tentar Novamente',
            color: 'primary',
            helpTexts: [
              '1. Ligue a Impressora.',
              '2. Aceda às configurações do seu dispositivo e seleccione a opção Bluetooth.',
              '3. Verifique se o Bluetooth está activo e seleccione o dispositivo.',
              '4. Se a impressora pedir um PIN, experimente 0000 ou 1234.',
            ],
          },
          // Another try runs the same search into the same open list.
          extraButtonClick: () => void search(),
          itemClick: ({ item }) => pick(devices.find(({ id }) => id === item)!),
        }),
      { atOnce: true },
    );
    // Started after the list has been opened, because a Subject does not repeat a reset to someone
    // who subscribes later. It need not be awaited: a failed search comes back as an empty one.
    void search();
    return answer;
  }

  /** A search that fails has found nothing; the operator has read why. */
  private async search(usesLowEnergy: boolean): Promise<BluetoothDevice[]> {
    const { bluetooth } = this;
    try {
      // The await matters: without it a rejection would leave this method before the catch could
      // turn it into an empty result.
      return await this.loaders.showWhile(
        'A Procurar Impressoras Bluetooth...<br>Por Favor Aguarde.',
        async () => {
          // The classic search starts right away, while LE first asks whether Bluetooth is ready.
          // If it is not, the operator gets advice and the list shows that nothing was found, with
          // the button to try again.
          if (!usesLowEnergy) return bluetooth.listPrinters();
          if (await bluetooth.isEnabledBLEFull()) return bluetooth.scanBLE();
          this.loaders.handleLoadingMessageError(
            'Verificar Bluetooth',
            'Por favor verifique o estado do bluetooth do seu aparelho e tente novamente.',
          );
          return [];
        },
        { goesOn: true },
      );
    } catch (error) {
      this.loaders.handleLoadingMessageError(SEARCH, error);
      return [];
    }
  }

  /** A Bluetooth LE device has several places to write to; only one of them prints. */
  private async pickCharacteristic(printer: BluetoothDevice): Promise<Record<string, unknown>> {
    // explain turns a failed connection into a message under this title, and nothing further is
    // asked or saved.
    const { id, name, characteristics } = await this.loaders
      .showWhile('A Conectar a Impressora BLE...<br>Por Favor Aguarde.', () =>
        this.bluetooth.connectBLE(printer),
      )
      .catch(this.loaders.explain('Conectar à Impressora'));
    // A characteristic without properties offers no operation, so it is not put up for choice.
    const usable = characteristics.filter(({ properties }) => properties.length > 0);
    const { item } = await this.lists.pick({
      title: escapeHtml(name),
      subTitle: 'Impressora BLE',
      hideSearch: true,
      items: [
        { type: 'header', title: 'Comando de Impressão' },
        ...usable.map(({ characteristic, properties }, index) => {
          // Read wins: a characteristic that can be both read and written is labelled "Leitura" in
          // the danger colour, and only those without Read appear as "Escrita".
          const isRead = properties.includes('Read');
          return {
            id: index + 1,
            title: `Comando: ${isRead ? 'Leitura' : 'Escrita'}`,
            titleColor: isRead ? 'danger' : 'primary',
            subTitle: escapeHtml(characteristic),
          };
        }),
      ],
    });
    // Undoes the numbering from 1 above. The third command has id 3 and is usable[2]; the header
    // row does not count, as the index comes from usable alone.
    const { service, characteristic } = usable[Number(item) - 1]!;
    // Name and address are taken from the connected device, not from the row that was tapped.
    return {
      mobile_printer_name: name,
      mobile_printer_address: id,
      mobile_printer_use_ble: true,
      mobile_printer_ble_service: service,
      mobile_printer_ble_feature: characteristic,
    };
  }
}
