/*
 * Has the master station's agent set up one of its databases anew, or let go of locked numbers and
 * documents. The three restoring methods only supply texts and calls to `restore`, which asks for
 * confirmation and a PIN, does the work and reloads the app. Unlocking goes its own way: it asks
 * for confirmation but for no PIN, and doesn't reload.
 */
import { inject, Injectable } from '@angular/core';
import { NumpadService } from '../components/numpad/numpad.service';
import { deployment } from '../core/environment';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import { DevicesService } from '../devices/devices.service';
import { NumberingService } from './documents/numbering.service';
import { WaitingRecordsService } from './waiting-records.service';

const BY_SUPPORT =
  '<br><br>Esta operação deve ser feita pelo nosso suporte e deve ser sempre feito um backup da base de dados local.<br><br>Para mais informação, por favor contacte o nosso suporte.';

interface Restore {
  /** What is lost by it. */
  text: string;
  /**
   * Shown while `init` and `status` run.
   */
  wait: string;
  /**
   * A function and not a promise, so that nothing starts before the confirmation and the PIN.
   */
  init: () => Promise<unknown>;
  /**
   * Asked after `init`; its answer is dropped, and only a failure matters.
   */
  status: () => Promise<unknown>;
}

/** What the support mends on the master station's agent: databases that are damaged, and a series that nobody lets go. */
@Injectable({ providedIn: 'root' })
export class AgentRestoresService {
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly numbering = inject(NumberingService);
  private readonly numpad = inject(NumpadService);
  private readonly platform = inject(PlatformService);
  private readonly waiting = inject(WaitingRecordsService);

  /** All open sales. */
  posInit(): Promise<void> {
    return this.restore({
      text: 'Ao restaurar, todas as vendas e mesas serão apagadas.',
      wait: 'A Restaurar BD de Dados...<br>Por Favor Aguarde',
      init: () => this.devices.posInit(),
      status: () => this.devices.getPosStatus(),
    });
  }

  dbSyncInit(): Promise<void> {
    return this.restore({
      text: 'Ao restaurar, todos os dados e acções de vendedores serão apagados e não poderão ser recuperados.',
      wait: 'A Restaurar BD de Dados...<br>Por Favor Aguarde',
      init: () => this.devices.syncInit(),
      status: () => this.devices.syncStatus(),
    });
  }

  /**
   * Looks up the unsent sales before the question, so that the question can say how many would be
   * lost. If they can't be read, the restore is still offered, as the database may be the very
   * thing that is damaged.
   */
  async dbOfflineInit(): Promise<void> {
    const waiting = await this.loaders
      .showWhile(
        'A Consultar Vendas por Sincronizar...<br>Por Favor Aguarde.',
        () => this.waiting.documents(),
        { noDismiss: true },
      )
      .catch(() => null);
    // Only a failed lookup leaves the line out. An empty list is truthy, so it still says 0.
    const lost = waiting ? `<b>Vendas por sincronizar: ${waiting.length}</b><br>` : '';
    return this.restore({
      text: `${lost}Ao restaurar, todos os dados/vendas da base de dados offline serão apagados e não poderão ser recuperados.<br> A série offline ficará corrompida e todas as vendas offline não sincronizadas serão perdidas.`,
      wait: 'A Restaurar BD Offline...<br>Por Favor Aguarde',
      init: () => this.devices.offlineInit(),
      status: () => this.devices.offlineStatus(),
    });
  }

  /** For a station that was switched off for good while it was making a document, or annulling one. */
  async dbOfflineUnlockDocumentNumbers(): Promise<void> {
    const isWanted = await this.loaders.confirmActionAlert(
      'Pretende Desbloquear as Numerações?',
      'Atenção, esta operação pode comprometer o fecho de contas em curso. Por favor confirme que ninguém está a finalizar documentos antes de efectuar esta operação',
      { color: 'warning', confirmText: 'Sim, Desbloquear!' },
    );
    if (!isWanted) return;
    await this.loaders
      .showWhile(
        'A Desbloquear Série Offline...<br>Por Favor Aguarde.',
        async () => {
          // One series after the other, from a list that is read once. If a release fails, the
          // rest and the documents below stay locked, and the failure is explained.
          for (const series of await this.waiting.lockedNumbers()) await this.numbering.release(series);
          await this.waiting.unlockDocuments();
        },
        { noDismiss: true },
      )
      .catch(this.loaders.explain('Desbloquear a Série'));
  }

  /**
   * The order is what protects the data: confirmation, PIN, then `init`. Declining or a wrong PIN
   * resolves like a success, so the caller can't tell them apart.
   */
  private async restore({ text, wait, init, status }: Restore): Promise<void> {
    const isWanted = await this.loaders.confirmActionAlert(
      'Atenção! Tem a certeza que deseja restaurar?',
      text + BY_SUPPORT,
      { color: 'danger', confirmText: 'Sim, Restaurar' },
    );
    if (!isWanted) return;
    // Outside the `try` below, so a numpad that rejects passes its rejection to the caller. The
    // PIN is compared as text: '0012' and '12' are different, though they are the same number.
    const { confirmation_pin: pin } = await this.numpad.open({
      options: [{ field: 'confirmation_pin', type: 'text', text: 'Insira PIN' }],
      formButtonText: 'Confirmar',
      usePin: true,
      useDismiss: false,
    });
    // An installation without a PIN has nobody who may do this.
    if (!deployment.supportPin || String(pin) !== deployment.supportPin) {
      await this.loaders.showAlert(
        'Pin Errado!',
        'Pin inserido está errado. Por favor contacte o nosso suporte.',
      );
      // Nothing was touched so far, so there is no reload either.
      return;
    }
    try {
      await this.loaders.showWhile(
        wait,
        async () => {
          // `status` has to wait for `init`, since it asks about the database that was just set
          // up. A failure of either leads to the same alert.
          await init();
          await status();
        },
        { noDismiss: true },
      );
    } catch {
      // Awaited, or the reload would take the message away before anybody has read it.
      await this.loaders.showAlert(
        'Erro ao Restaurar Base de Dados',
        'Não foi possível restaurar a base de dados. Por favor contacte o nosso suporte',
      );
    }
    // Reached after a failure too, as the `catch` doesn't throw again: the app shouldn't go on
    // with what it held before the restore.
    this.platform.reload();
  }
}
