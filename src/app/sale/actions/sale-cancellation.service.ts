/*
 * Takes an open sale or table out of the store, or empties it, after checking rights, the
 * connection to the master station and money that could be lost. Questions come first and each no
 * throws `Cancelled`, which ends the whole run. Only then are partial payments deleted, kitchen
 * orders annulled and the sale removed, each step working on the copy that the one before
 * returned. The removal compares that copy with the stored one, so that additions from another
 * terminal are not deleted unseen.
 */
import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { type ConfirmOptions, LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { DeviceMoneyService } from '../device-money/device-money.service';
import { SaleOrdersService } from '../kitchen/sale-orders.service';
import { SaleRightsService } from '../sale-rights.service';
import { SaleService } from '../sale.service';
import { MasterConnectionService } from '../store/master-connection.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { saleWord } from '../store/sale-names.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { SaleRestService } from '../tables/sale-rest.service';
import { cancelTexts, refusalToDelete } from './sale-cancellation.rules';

interface CancelOptions {
  noConfirm?: boolean;
  onlyLines?: boolean;
  /** Called once nothing is left to ask: what is sold from now on belongs to another sale. */
  letGo?: () => void;
}

/** Cancels open sales and tables. */
@Injectable({ providedIn: 'root' })
export class SaleCancellationService {
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly master = inject(MasterConnectionService);
  private readonly orders = inject(SaleOrdersService);
  private readonly permissions = inject(PermissionsService);
  private readonly rights = inject(SaleRightsService);
  private readonly sales = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);
  private readonly tables = inject(SaleRestService);

  /**
   * Cancels a sale, or with `onlyLines` empties it, after all the warnings that this needs; `noConfirm` leaves out the
   * last question. Nothing changes before that is answered.
   */
  confirmCancelTable(sale: PosSale, options: CancelOptions = {}): Promise<void> {
    // Names the action in the message if something fails, so that emptying a sale is not reported
    // as cancelling it.
    const action = options.onlyLines ? 'Apagar Linhas' : 'Cancelar Venda';
    return this.cancelTable(sale, options).catch(this.loaders.explain(action));
  }

  /**
   * The order matters: whatever can refuse or ask about the sale runs before the first step that
   * changes it.
   */
  private async cancelTable(
    sale: PosSale,
    { noConfirm, onlyLines = false, letGo }: CancelOptions,
  ): Promise<void> {
    await this.checkRights(sale);
    if (!(await this.master.checkServerConnection())) throw new Cancelled();
    // A copy that can't be read is no reason to stop here; the check below then uses the one
    // passed in.
    const stored = await this.storage.getPosSale(sale).catch(() => null);
    await this.deviceMoney.refuseToLose([stored ?? sale]);
    // Cancelling a partial payment returns its lines to the table, so the warning about issued
    // table bills does not concern it.
    const isConsulted = !sale.is_partial && Boolean(sale.table_consults?.length);
    const hasPartials = await this.confirmPartials(sale);
    if (isConsulted) {
      await this.ask(
        'Atenção! Já Foram Emitidas Consultas de Mesa!',
        '<span class="text-danger"><b>Já existem Consultas de Mesa associadas a esta Mesa!</b></span><br>Ao cancelar, estas não ficarão associadas a nenhuma venda ou documento fiscal.',
      );
    }
    // The warnings above are asked even with `noConfirm`.
    if (!noConfirm) {
      const { action, text } = cancelTexts(sale, { onlyLines, word: saleWord(this.settings) });
      await this.ask(`Confirma ${action}?`, text, { confirmText: action });
    }
    // Deleting the partial payments gives back the table to go on with; without any, the newest
    // copy is fetched, as the questions may have taken a while.
    const whole = hasPartials ? await this.withoutPartials(sale) : await this.storage.newestPosSale(sale);
    const left = await this.withoutOrders(whole);
    // Comes after the question about printing annulments, which is the last that may appear, and
    // before the removal. It has therefore been called even when the removal fails.
    letGo?.();
    await this.remove(left, onlyLines);
  }

  private async checkRights(sale: PosSale): Promise<void> {
    // Ownership is checked first, so somebody else's sale is turned down before the rights to
    // cancel are looked at.
    await this.rights.checkOwner(sale);
    const word = saleWord(this.settings);
    const refusal = refusalToDelete(sale, {
      word,
      mayCancel: this.permissions.hasPermissionPosCancelSale(),
      mayDeleteBeforeSubtotal: this.permissions.hasPermissionPosAllowDeleteLinesBeforeSubtotal(),
      mayDeleteAfterSubtotal: this.permissions.hasPermissionPosAllowDeleteLinesAfterSubtotal(),
      posAllowEmitTableConsultation: this.settings.posAllowEmitTableConsultation,
    });
    if (!refusal) return;
    return this.loaders.refuse(refusal.title, refusal.text);
  }

  /**
   * Tells whether there are partial payments to delete, and asks before saying so. False means
   * that there was nothing to ask; a no from the operator throws instead.
   */
  private async confirmPartials(sale: PosSale): Promise<boolean> {
    if (!this.settings.isPosBillingSystemTables || sale.is_partial) return false;
    if (!(await this.storage.hasPartialPosSaleByNumber(sale.number))) return false;
    await this.ask(
      'Atenção! Existem Pagamentos Parciais em Curso!',
      'Para fechar a mesa deve terminar ou cancelar os pagamentos parciais em curso.',
      { confirmText: 'Ok, Apagar Mesa!' },
    );
    return true;
  }

  private async withoutPartials(sale: PosSale): Promise<PosSale> {
    // No table in return means that the copy at hand no longer fits: the operator is told, and
    // nothing further is removed.
    const whole = await this.tables.deleteSalePartials(sale);
    if (whole) return whole;
    await this.storage.errorPosSaleOutOfDate(sale);
    throw new Cancelled();
  }

  /** The kitchen hears of it. The dishes of a part are still for the table, unless that orders what it has paid. */
  private async withoutOrders(sale: PosSale): Promise<PosSale> {
    if (sale.is_partial) await this.tables.dropOrderOf(sale);
    if (!this.settings.posUseOrders || sale.is_partial) return sale;
    // Without orders there is nothing to annul, and a sale that has an `id` passes through
    // unchanged too.
    if (!this.orders.hasSaleOrders(sale) || sale.id) return sale;
    // The question about printing is answered before the annulment begins, since arguments are
    // evaluated first.
    return this.orders.annulSaleOrders(sale, await this.orders.askToPrintAnnulments());
  }

  private async remove(sale: PosSale, onlyLines: boolean): Promise<void> {
    // Emptying keeps the sale open with its other fields, so neither locks nor removal are needed.
    if (onlyLines) {
      await this.sales.changePosSale(
        sale,
        (newest) => ({ ...newest, details: [] }),
        SaleAction.remove_all_details,
      );
      return;
    }
    // Without tables every till may open a sale that another one has begun, and holds.
    const isOthers = !sale.table && !this.locks.canAcquirePosSale(sale);
    // From here on the acquired copy counts, and its `updated` is the one compared below.
    const held = isOthers ? await this.locks.acquirePosSale(sale) : sale;
    // What another terminal has added meanwhile, and perhaps sent to the kitchen, does not go with it.
    let isOvertaken = false;
    // The callback sees the stored sale just before it would go, and returning false keeps it. It
    // also notes why, since the result alone does not tell an overtaken sale from a failed
    // removal.
    const isRemoved = await this.storage.removePosSale(held, SaleAction.delete, ({ updated }) => {
      isOvertaken = (updated ?? '') !== (held.updated ?? '');
      return !isOvertaken;
    });
    if (isOvertaken) await this.storage.errorPosSaleOutOfDate(sale);
    else if (!isRemoved) {
      this.loaders.handleLoadingMessageError(
        'Cancelar Venda',
        `Não foi possível retirar a ${saleWord(this.settings)} das vendas em aberto. Por favor tente novamente.`,
      );
    }
    // Both failures have been shown by now; throwing keeps callers from going on as if the sale
    // were gone.
    if (!isRemoved) throw new Cancelled();
  }

  private async ask(title: string, text: string, options: ConfirmOptions = {}): Promise<void> {
    // `options` is spread last, so a caller may replace the colour as well as add a button text.
    if (!(await this.loaders.confirmActionAlert(title, text, { color: 'danger', ...options })))
      throw new Cancelled();
  }
}
