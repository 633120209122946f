import { inject, Injectable } from '@angular/core';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { isUnanswered } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { generateGuid } from '../../core/utils';
import { joinDisplayOrders, takeDisplayOrders } from '../kitchen/display-orders.rules';
import { sumOfEqual } from '../lines/lines.rules';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { SalesmanRecordService } from '../salesman-record.service';
import { hasSaveMark, withSaveMark } from '../store/save-marks.rules';
import { getSaleBillingName } from '../store/sale-names.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { isWorthLater } from '../store/sale-store';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { isEmptySale } from '../sale.rules';
import { awaitingLines } from './arrival.rules';
import { applySalePartial } from './partial-sales.rules';
import { standsOn } from './shown-bills.rules';

/** Lines on their way to another table, with both sales as they were before. */
interface Transfer {
  id: string;
  origin: PosSale;
  target: PosSale;
  lines: readonly SaleDetail[];
}

/** `undone`: they are where they were. `unknown`: they may stand on both tables. */
type TransferEnd = 'moved' | 'undone' | 'unknown';

/**
 * Carries lines from one table to another, whatever happens on the way. What a failure leaves half done is finished, or
 * undone, when the master station is back.
 */
@Injectable({ providedIn: 'root' })
export class LineTransfersService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly records = inject(SalesmanRecordService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);
  private readonly transfers = inject(UnfinishedWorksService).of<Transfer>('transfer', (transfer) =>
    this.finish(transfer),
  );

  /** Gives the receiving sale. Rejects with `Cancelled` when the lines did not move, and the operator has read why. */
  async move(lines: readonly SaleDetail[], origin: PosSale, target: PosSale): Promise<PosSale> {
    const transfer = { id: generateGuid(), origin, target, lines };
    const received = await this.transfers
      .carryOut(transfer, () => this.begin(transfer))
      .catch((error: unknown) => {
        if (!isWorthLater(error)) throw error;
        this.tellInterrupted(transfer, isUnanswered(error));
        return null;
      });
    if (received) return received;
    await this.saleService.clearEmptyActiveSale(target);
    throw new Cancelled();
  }

  /**
   * Only what stands on the other table leaves this one: a failure between the two loses nothing. Null when the lines
   * did not move, and the operator has read why.
   */
  private async begin(transfer: Transfer): Promise<PosSale | null> {
    const { id, origin, target } = transfer;
    const saved = await this.saleService
      .changePosSale(target, (newest) => this.withLines(newest, transfer), SaleAction.transfer)
      .catch(dropCancelled);
    const received = saved ?? (await this.stored(target));
    // The operator has read that the other table could not be saved.
    if (!hasSaveMark(received, id)) return null;
    const end = await this.settle(transfer, received, origin);
    if (end === 'moved') return received;
    this.tellEnd(transfer, end);
    return null;
  }

  /** Later, and quietly: what the stored sales say decides how far the transfer had come. */
  private async finish(transfer: Transfer): Promise<void> {
    const [target, origin] = [await this.stored(transfer.target), await this.stored(transfer.origin)];
    const end = await this.settle(transfer, target, origin);
    if (end === 'undone') await this.saleService.clearEmptyActiveSale(target);
    this.tellEnd(transfer, end);
  }

  /** Takes the lines off the table that they leave or, where they are no more, off the other again. */
  private async settle(
    transfer: Transfer,
    target: PosSale | null,
    origin: PosSale | null,
  ): Promise<TransferEnd> {
    const { id, lines } = transfer;
    const takenBack = `${id}-back`;
    const hasLeft = hasSaveMark(origin, id);
    if (!hasLeft && (!hasSaveMark(target, id) || hasSaveMark(target, takenBack))) return 'undone';
    if (!origin) return 'unknown';
    if (await this.takeLines(origin, transfer, id)) {
      this.records.keep({ sale: origin, lines, target: transfer.target });
      return 'moved';
    }
    return target && (await this.takeLines(target, transfer, takenBack)) ? 'undone' : 'unknown';
  }

  /**
   * Takes all of them off, or none; once for each mark. A table that is left empty is closed. Rejects while a colleague
   * works there, or nobody can tell: then it is tried again later.
   */
  private async takeLines(sale: PosSale, transfer: Transfer, mark: string): Promise<boolean> {
    const rest = await this.storage
      .changeQuietly(
        sale,
        (stored) => (hasSaveMark(stored, mark) ? stored : this.withoutLines(stored, transfer, mark)),
        SaleAction.apply_transfer,
      )
      .catch((error: unknown) => {
        if (isWorthLater(error)) throw error;
        return null;
      });
    // They are there no more.
    if (!hasSaveMark(rest, mark)) return false;
    if (isEmptySale(rest)) await this.storage.removePosSale(sale, SaleAction.apply_transfer, isEmptySale);
    return true;
  }

  /** With their dishes on the kitchen's displays. */
  private withLines(stored: PosSale, transfer: Transfer): PosSale {
    const { id, origin, lines } = transfer;
    const settings = this.saleSettings.current();
    const isWhole = isEmptySale(this.withoutLines(origin, transfer, id));
    const sale = awaitingLines(stored, origin, lines, isWhole);
    const { moved } = takeDisplayOrders(origin.orders_kds, lines, settings);
    const orders_kds = joinDisplayOrders(sale, moved, settings);
    return withSaveMark({ ...sale, details: [...sale.details, ...lines], orders_kds }, id);
  }

  /** As it was when they are not all there, or not as they went to the other table: a dish would be ordered twice. */
  private withoutLines(sale: PosSale, { id, origin, lines }: Transfer, mark: string): PosSale {
    const present = new Map(sumOfEqual(sale.details).map((line) => [line.hash, line.base_qty]));
    const areThere = sumOfEqual(lines).every((line) => (present.get(line.hash) ?? 0) >= line.base_qty);
    if (!areThere) return sale;
    const settings = this.saleSettings.current();
    const { rest } = takeDisplayOrders(sale.orders_kds, lines, settings);
    const left = applySalePartial(sale, { ...sale, details: lines }, settings).sale;
    const bills =
      mark === id
        ? left.table_consults
        : left.table_consults?.filter(
            (bill) => !origin.table_consults?.includes(bill) || standsOn(left.details, bill),
          );
    return withSaveMark({ ...left, orders_kds: rest, table_consults: bills }, mark);
  }

  /** Null also where a master station that answers does not give it; rejects where none answers. */
  private async stored(sale: PosSale): Promise<PosSale | null> {
    try {
      return await this.storage.getPosSale(sale);
    } catch (error) {
      if (isUnanswered(error)) throw error;
      return null;
    }
  }

  private tellInterrupted(transfer: Transfer, isMasterAway: boolean): void {
    const { from, to } = this.names(transfer);
    const [reason, end] = isMasterAway
      ? ['O Posto Principal deixou de responder', 'ele voltar']
      : ['Outro posto abriu uma das mesas', 'ele sair'];
    void this.loaders.showAlert(
      'Transferência de Mesa por Concluir!',
      html`${reason} enquanto os artigos passavam da ${from} para a ${to}. A transferência será concluída
      assim que ${end}. Por favor não a repita.`,
    );
  }

  private tellEnd(transfer: Transfer, end: TransferEnd): void {
    const { from, to } = this.names(transfer);
    const [title, text] = {
      moved: ['Transferência de Mesa Concluída!', html`Os artigos da ${from} estão agora na ${to}.`],
      undone: [
        'Transferência de Mesa Cancelada!',
        html`Não foi possível retirar os artigos da ${from}. Continuam todos nessa mesa.`,
      ],
      unknown: [
        'Transferência de Mesa Cancelada!',
        html`Os artigos foram lançados na ${to}, mas não foi possível confirmar que saíram da ${from}. Por
        favor confirme as duas mesas, e apague o que estiver a mais.`,
      ],
    }[end] as [string, string];
    void this.loaders.showAlert(title, text);
  }

  private names({ origin, target }: Transfer): { from: string; to: string } {
    return { from: getSaleBillingName(origin, this.settings), to: getSaleBillingName(target, this.settings) };
  }
}
