import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { findByField, isSameId } from '../../core/utils/values.rules';
import { joinDisplayOrders, takeDisplayOrders } from '../kitchen/display-orders.rules';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { getSaleBillingName, saleWord } from '../store/sale-names.rules';
import { isUnanswered } from '../store/sale-store';
import { SaleStorageService } from '../store/sale-storage.service';
import { isEmptySale } from '../sale.rules';
import { explain } from './explain';
import { LINE_MOVER } from './line-mover';
import { applySalePartial } from './partial-sales.rules';
import { TRANSFER_RECORD } from './transfer-record';

/** What became of lines that were to leave a table. */
type Left = 'taken' | 'stays' | 'unknown';

/** Moves lines from one table to another. */
@Injectable({ providedIn: 'root' })
export class SaleTransferService {
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly permissions = inject(PermissionsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly record = inject(TRANSFER_RECORD);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);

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

    // Only what stands on the other table leaves this one: a failure between the two loses nothing.
    const dishes = takeDisplayOrders(sale.orders_kds, moved.details, this.saleSettings.current()).moved;
    const target = await this.saleService.changePosSale(
      await this.saleAt(table, sale),
      (newest) => ({
        ...newest,
        details: [...newest.details, ...moved.details],
        orders_kds: joinDisplayOrders(newest, dishes, this.saleSettings.current()),
      }),
      SaleAction.transfer,
    );
    if (!target) throw new Cancelled();
    const left = await this.takeLines(sale, moved);
    if (left !== 'taken') {
      await this.undo(target, sale, moved, left);
      throw new Cancelled();
    }
    this.keepRecord(sale, target, moved);
    return target;
  }

  private async checkMayTransfer(sale: PosSale): Promise<void> {
    if (!sale.number) {
      await this.loaders.showAlert(
        'Mesa Fechada!',
        'Esta mesa encontra-se fechada e não pode ser transferida.',
      );
      throw new Cancelled();
    }
    if (!this.permissions.hasPermissionPosAllowTableTransfer()) {
      const word = `${saleWord(this.auth).toLowerCase()}s`;
      await this.loaders.showAlert(
        `Não pode transferir ${word}!`,
        `Não tem permissões para transferir ${word}.`,
      );
      throw new Cancelled();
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
    const opened = await this.saleService.newPosSale({
      number: table.table_number,
      table,
      skipSeats: true,
    });
    if (!opened) throw 'Não foi possível abrir a mesa de destino.';
    const { table_show_number_of_seats, table_number_of_seats } = origin;
    return table_show_number_of_seats
      ? { ...opened, table_show_number_of_seats, table_number_of_seats }
      : opened;
  }

  /** Takes all of them off, or none. */
  private async takeLines(sale: PosSale, lines: PosSale): Promise<Left> {
    let areThere = false;
    let before: PosSale = sale;
    const saved = await this.saleService.changePosSale(
      sale,
      (newest) => {
        before = newest;
        const settings = this.saleSettings.current();
        const taken = applySalePartial(newest, lines, settings);
        areThere = !taken.unmatched.length;
        const { rest } = takeDisplayOrders(newest.orders_kds, lines.details, settings);
        return areThere ? { ...taken.sale, orders_kds: rest } : newest;
      },
      SaleAction.apply_transfer,
    );
    if (saved && !areThere) return 'stays';
    const rest = saved ?? (await this.savedUnheard(before));
    if (!rest) return rest === null ? 'stays' : 'unknown';
    if (isEmptySale(rest)) await this.storage.removePosSale(rest, SaleAction.apply_transfer, isEmptySale);
    return 'taken';
  }

  /**
   * The sale as this terminal has stored it after all, before the master station went away; null when it has not, and
   * undefined when nobody can tell.
   */
  private async savedUnheard(before: PosSale): Promise<PosSale | null | undefined> {
    try {
      const stored = await this.storage.getPosSale(before);
      const isOurs = isSameId(stored?.updated_terminal_id, this.auth.terminalId);
      return isOurs && stored?.updated !== before.updated ? stored : null;
    } catch (error) {
      // A master station that answers has refused the save as well.
      return isUnanswered(error) ? undefined : null;
    }
  }

  /** Lines that may have left their table stay on the other one: better on two than on none. */
  private async undo(target: PosSale, origin: PosSale, lines: PosSale, left: Left): Promise<void> {
    const isUndone = left === 'stays' && (await this.takeLines(target, lines)) === 'taken';
    const [from, to] = [origin, target].map((sale) => getSaleBillingName(sale, this.auth));
    void this.loaders.showAlert(
      'Transferência de Mesa Cancelada!',
      isUndone
        ? html`Não foi possível retirar os artigos da ${from}. Continuam todos nessa mesa.`
        : html`Os artigos foram lançados na ${to}, mas não foi possível confirmar que saíram da ${from}. Se
          estiverem nas duas mesas, por favor apague-os numa delas.`,
    );
  }

  private keepRecord(sale: PosSale, target: PosSale, { details: lines }: PosSale): void {
    const { posSaveSalesmanActions, posUseSalesmanAuthentication, activeSalesmanId } = this.auth;
    if (!posSaveSalesmanActions) return;
    const salesman = posUseSalesmanAuthentication ? activeSalesmanId : (sale.salesman ?? null);
    // The lines are moved, whether or not it is written down.
    void this.record({
      sale,
      lines,
      salesman,
      originTable: sale.table ?? null,
      targetTable: target.table ?? null,
    }).catch(() => undefined);
  }
}
