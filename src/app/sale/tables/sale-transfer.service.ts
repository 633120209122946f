import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable } from '../../core/records/restaurant.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { generateGuid } from '../../core/utils';
import { findByField } from '../../core/utils/values.rules';
import { joinDisplayOrders, takeDisplayOrders } from '../kitchen/display-orders.rules';
import { sumOfEqual } from '../lines.rules';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { SalesmanRecordService } from '../salesman-record.service';
import { hasSaveMark, withSaveMark } from '../store/save-marks.rules';
import { SaleLocksService } from '../store/sale-locks.service';
import { getSaleBillingName, saleWord } from '../store/sale-names.rules';
import { isUnanswered } from '../store/sale-store';
import { SaleStorageService } from '../store/sale-storage.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { isEmptySale } from '../sale.rules';
import { explain } from './explain';
import { LINE_MOVER } from './line-mover';
import { applySalePartial } from './partial-sales.rules';

/** Two terminals that work on a table at once seldom meet more often. */
const ATTEMPTS = 3;

/** Lines on their way to another table, with both sales as they were before. */
interface Transfer {
  id: string;
  origin: PosSale;
  target: PosSale;
  lines: readonly SaleDetail[];
}

/** `undone`: they are where they were. `unknown`: they may stand on both tables. */
type TransferEnd = 'moved' | 'undone' | 'unknown';

/** Moves lines from one table to another. */
@Injectable({ providedIn: 'root' })
export class SaleTransferService {
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly permissions = inject(PermissionsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly records = inject(SalesmanRecordService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);
  private readonly transfers = inject(UnfinishedWorksService).of<Transfer>('transfer', (transfer) =>
    this.finish(transfer),
  );

  /**
   * The operator chooses the lines, and the table when none is given. Gives the receiving sale; whatever else happens
   * rejects with `Cancelled`, the lines are where they were, and the operator has read why.
   */
  transferSale(sale: PosSale, tableNumber?: number): Promise<PosSale> {
    return this.transfer(sale, tableNumber).catch(explain(this.loaders, `Transferir ${saleWord(this.auth)}`));
  }

  private async transfer(sale: PosSale, tableNumber?: number): Promise<PosSale> {
    await this.checkMayTransfer(sale);
    const table = this.findTable(tableNumber ?? (await this.prompts.askTargetNumber()));
    if (!table?.table_number) throw new Cancelled();
    const { partial: moved } = await this.moveLines({
      sale,
      action: 'transfer',
      title: 'Tranferir Mesa:',
      actionTitle: table.description || `Mesa ${table.table_number}`,
    });

    const target = await this.saleAt(table, sale);
    const transfer = { id: generateGuid(), origin: sale, target, lines: moved.details };
    const received = await this.transfers
      .carryOut(transfer, () => this.begin(transfer))
      .catch((error: unknown) => {
        if (!isUnanswered(error)) throw error;
        this.tellInterrupted(transfer);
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
    const { id, origin, target, lines } = transfer;
    const dishes = takeDisplayOrders(origin.orders_kds, lines, this.saleSettings.current()).moved;
    const saved = await this.saleService.changePosSale(
      target,
      (newest) =>
        withSaveMark(
          {
            ...newest,
            details: [...newest.details, ...lines],
            orders_kds: joinDisplayOrders(newest, dishes, this.saleSettings.current()),
          },
          id,
        ),
      SaleAction.transfer,
    );
    const received = saved ?? (await this.stored(target));
    // The operator has read that the other table could not be saved.
    if (!hasSaveMark(received, id)) return null;
    const end = await this.end(transfer, received, origin);
    if (end === 'moved') return received;
    this.tellEnd(transfer, end);
    return null;
  }

  /** The master station is back: what the stored sales say decides how far the transfer had come. */
  private async finish(transfer: Transfer): Promise<void> {
    const [target, origin] = [await this.stored(transfer.target), await this.stored(transfer.origin)];
    const end = await this.end(transfer, target, origin);
    if (end === 'undone') await this.saleService.clearEmptyActiveSale(target);
    this.tellEnd(transfer, end);
  }

  private async checkMayTransfer(sale: PosSale): Promise<void> {
    if (!sale.number) {
      return this.loaders.refuse(
        'Mesa Fechada!',
        'Esta mesa encontra-se fechada e não pode ser transferida.',
      );
    }
    if (!this.permissions.hasPermissionPosAllowTableTransfer()) {
      const word = `${saleWord(this.auth).toLowerCase()}s`;
      return this.loaders.refuse(
        `Não pode transferir ${word}!`,
        `Não tem permissões para transferir ${word}.`,
      );
    }
  }

  /** A number means the table that has it, even where another one is called so. */
  private findTable(wanted: number | string): RestTable | null {
    const tables = this.auth.restZones.flatMap((zone) => zone.tables ?? []);
    const byNumber = typeof wanted === 'number' && findByField(tables, 'table_number', wanted);
    return byNumber || this.auth.getRestTable(String(wanted));
  }

  private async saleAt(table: RestTable, origin: PosSale): Promise<PosSale> {
    const open = await this.storage.getPosSaleByNumber(table.table_number);
    if (open && this.locks.canAcquirePosSale(open)) return open;
    if (open) {
      await this.locks.errorPosSaleAlreadyLocked(open);
      throw new Cancelled();
    }
    // Stored before it gets the lines: another terminal may be opening the same table.
    const opened = await this.saleService.newPosSale({
      number: table.table_number,
      table,
      skipSeats: true,
      save: true,
    });
    const { table_show_number_of_seats, table_number_of_seats } = origin;
    const seated =
      opened && isEmptySale(opened) && table_show_number_of_seats
        ? await this.saleService.changePosSale(opened, (newest) => ({
            ...newest,
            table_show_number_of_seats,
            table_number_of_seats,
          }))
        : opened;
    if (!seated) throw 'Não foi possível abrir a mesa de destino.';
    return seated;
  }

  /** Takes the lines off the table that they leave or, where they are no more, off the other again. */
  private async end(
    transfer: Transfer,
    target: PosSale | null,
    origin: PosSale | null,
  ): Promise<TransferEnd> {
    const { id, lines } = transfer;
    const takenBack = `${id}-back`;
    const hasLeft = hasSaveMark(origin, id);
    if (!hasLeft && (!hasSaveMark(target, id) || hasSaveMark(target, takenBack))) return 'undone';
    if (!origin) return 'unknown';
    if (await this.takeLines(origin, lines, id)) {
      this.records.keep({ sale: origin, lines, target: transfer.target });
      return 'moved';
    }
    return target && (await this.takeLines(target, lines, takenBack)) ? 'undone' : 'unknown';
  }

  /** Takes all of them off, or none; once for each mark. A table that is left empty is closed. */
  private async takeLines(sale: PosSale, lines: readonly SaleDetail[], mark: string): Promise<boolean> {
    let rest: PosSale | null = sale;
    for (let attempt = 0; rest && !hasSaveMark(rest, mark); attempt++) {
      if (attempt === ATTEMPTS) return false;
      const saved: PosSale | null = await this.saleService.changePosSale(
        rest,
        (newest) => this.without(newest, lines, mark),
        SaleAction.apply_transfer,
      );
      // They are there no more.
      if (saved && !hasSaveMark(saved, mark)) return false;
      // Another terminal may have been quicker: what it has left there is tried next.
      rest = saved ?? (await this.stored(rest));
    }
    if (rest && isEmptySale(rest))
      await this.storage.removePosSale(rest, SaleAction.apply_transfer, isEmptySale);
    return rest !== null;
  }

  /** As it was when they are not all there, or not as they went to the other table: a dish would be ordered twice. */
  private without(sale: PosSale, lines: readonly SaleDetail[], mark: string): PosSale {
    const present = new Map(sumOfEqual(sale.details).map((line) => [line.hash, line.base_qty]));
    const areThere = sumOfEqual(lines).every((line) => (present.get(line.hash) ?? 0) >= line.base_qty);
    if (!areThere) return sale;
    const settings = this.saleSettings.current();
    const { rest } = takeDisplayOrders(sale.orders_kds, lines, settings);
    const left = applySalePartial(sale, { ...sale, details: lines }, settings).sale;
    return withSaveMark({ ...left, orders_kds: rest }, mark);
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

  private tellInterrupted(transfer: Transfer): void {
    const { from, to } = this.names(transfer);
    void this.loaders.showAlert(
      'Transferência de Mesa por Concluir!',
      html`O Posto Principal deixou de responder enquanto os artigos passavam da ${from} para a ${to}. A
      transferência será concluída assim que ele voltar. Por favor não a repita.`,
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
        html`Os artigos foram lançados na ${to}, mas não foi possível confirmar que saíram da ${from}. Se
        estiverem nas duas mesas, por favor apague-os numa delas.`,
      ],
    }[end] as [string, string];
    void this.loaders.showAlert(title, text);
  }

  private names({ origin, target }: Transfer): { from: string; to: string } {
    return { from: getSaleBillingName(origin, this.auth), to: getSaleBillingName(target, this.auth) };
  }
}
