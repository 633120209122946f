import { inject, Injectable, signal } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { SettingsSender } from '../../core/session/settings-sender.service';
import { delay, inTime } from '../../core/utils';
import { DevicesService } from '../../devices/devices.service';

const RETRIES = 3;
const RETRY_AFTER = 1000;
/** After this the operator reads what he waits for. */
const WAITS_UNTOLD = 1000;
/** A busy agent answers within seconds. One that is silent for longer is away, and somebody has to look after it. */
const ANSWERS_WITHIN = 7000;
/**
 * A till that was answered within this time (ms) doesn't ask whether anybody answers. Were it longer, the operator would
 * often read that some request has failed, and not that the master station has gone.
 */
const ANSWER_COUNTS_FOR = 2000;

/** Whether the master station, which keeps the sales of the location, can be reached. */
@Injectable({ providedIn: 'root' })
export class MasterConnectionService {
  private readonly sender = inject(SettingsSender);
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  /** One test for all who ask meanwhile. */
  private check: Promise<boolean> | null = null;

  /** What the last test has found. */
  readonly isConnected = signal(true);

  /** Where it can't be reached the operator has read so. The master station itself is only tested when forced. */
  async checkServerConnection(force = false): Promise<boolean> {
    if (!this.settings.locationPosUseMultiStation) return true;
    const isMaster = await this.devices.isPosMaster();
    if (isMaster && !force) return true;
    if (this.isConnected() && this.devices.hasMasterAnswered(ANSWER_COUNTS_FOR)) return true;
    this.check ??= this.probe(isMaster)
      .then((isThere) => {
        this.isConnected.set(isThere);
        return isThere;
      })
      .finally(() => (this.check = null));
    return this.check;
  }

  /** Whether it answers at this moment, whatever it says. Nobody is told; without other stations there is none to ask. */
  async isThere(): Promise<boolean> {
    return !this.settings.locationPosUseMultiStation || this.devices.isMasterThere();
  }

  /** Whether it answers now or in the next moments; the operator reads what he waits for. */
  async isBack(): Promise<boolean> {
    if (!this.settings.locationPosUseMultiStation) return true;
    return this.waitFor(this.ask((within) => this.devices.isMasterThere(within)));
  }

  private async probe(isMaster: boolean): Promise<boolean> {
    if (await this.waitFor(this.ask((within) => this.devices.getPosStatus(within)))) return true;
    if (isMaster) {
      const ip = await this.devices.getIpAddress().catch(() => '');
      const known = this.settings.locationPosMasterStationIp;
      if (ip && known && ip !== known) {
        await this.offerNewAddress(known, ip);
        return false;
      }
    }

    await this.loaders.showAlert(
      'Erro de Ligação ao Posto Principal!',
      'Certifique-se que o Posto Principal se encontra ligado e com ligação à mesma rede local. <br>Pode também fechar a sua aplicação e voltar a abrir novamente para actualizar os endereços dos postos.<br><br>Caso o erro persista, por favor contacte o nosso suporte para mais informação.',
    );
    return false;
  }

  /**
   * One that is away, or not ready, is asked again. An agent that is busy, be it with this till's own requests, is asked
   * nothing on top: its late answer counts.
   */
  private async ask(isUp: (within: number) => Promise<boolean>): Promise<boolean> {
    const end = performance.now() + ANSWERS_WITHIN;
    for (let retry = 0; retry <= RETRIES && performance.now() < end; retry++) {
      if (retry) await delay(RETRY_AFTER);
      if (await isUp(ANSWERS_WITHIN)) return true;
    }
    return false;
  }

  private async waitFor(answer: Promise<boolean>): Promise<boolean> {
    if (await inTime(answer, WAITS_UNTOLD, false)) return true;
    return this.loaders.showWhile(
      'Erro de Ligação ao Posto Principal...<br>Estamos a Tentar Recuperar Ligação...',
      () => inTime(answer, ANSWERS_WITHIN - WAITS_UNTOLD, false),
      { noDismiss: true },
    );
  }

  /** The other stations look for the master under the address that the location names. */
  private async offerNewAddress(known: string, current: string): Promise<void> {
    const wanted = await this.loaders.confirmActionAlert(
      'IP do Posto Principal foi Alterado!',
      html`IP Posto Principal: ${known}<br />IP Actual: ${current}<br /><br />Para corrigir a situação deve
        actualizar o IP do Posto Principal com o IP actual da máquina de forma a que todos os terminais
        consigam comunicar com ele.<br /><br />Caso não pretenda actualizar, o sistema irá dar erro de ligação
        e apenas ficará resolvido quando alterar o IP actual do posto para -> ${known}`,
      { confirmText: 'Actualizar IP do Posto!' },
    );
    if (!wanted) return;
    try {
      await this.loaders.showWhile(
        'A Actualizar IP do Posto Principal...<br>Por Favor Aguarde.',
        () => this.sender.send('location', { pos_master_station_ip: current }),
        { noDismiss: true },
      );
    } catch (error) {
      this.loaders.handleLoadingMessageError('Actualizar IP do Posto Principal', error);
      return;
    }
    this.platform.reload();
  }
}
