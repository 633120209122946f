import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RestTable } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { DeviceMoneyService } from '../device-money/device-money.service';
import { askPaymentOnClose } from '../document/document-nature.rules';
import { afterParts } from '../kitchen/order-plan.rules';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleRightsService } from '../sale-rights.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { saleWord } from '../store/sale-names.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { LINE_MOVER } from './line-mover';
import { LineTransfersService } from './line-transfers.service';
import { partsAmong } from './partial-sales.rules';
import { SaleRestService } from './sale-rest.service';

/** Moves lines from one table to another. */
@Injectable({ providedIn: 'root' })
export class SaleTransferService {
  private readonly settings = inject(Settings);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly permissions = inject(PermissionsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly rest = inject(SaleRestService);
  private readonly rights = inject(SaleRightsService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);
  private readonly transfers = inject(LineTransfersService);

  /**
   * The operator chooses the lines, and the table when none is given. Gives the receiving sale; whatever else happens
   * rejects with `Cancelled`, the lines are where they were, and the operator has read why.
   */
  transferSale(sale: PosSale, tableNumber?: number): Promise<PosSale> {
    return this.transfer(sale, tableNumber).catch(
      this.loaders.explain(`Transferir ${saleWord(this.settings)}`),
    );
  }

  private async transfer(sale: PosSale, tableNumber?: number): Promise<PosSale> {
    await this.checkMayTransfer(sale);
    const sales = await this.storage.getPosSales({ withPartials: true });
    // Paid lines would be asked for again at the other table.
    const parts = partsAmong(sales, sale.number);
    await this.deviceMoney.refuseToLose([sale, ...parts]);
    const table = this.settings.getRestTable(tableNumber ?? (await this.prompts.askTargetNumber()));
    if (!table?.table_number) throw new Cancelled();
    const open = sales.find((one) => !one.is_partial && isSameId(one.number, table.table_number));
    await this.checkMayReceive(table, open, sale);
    const { partial: moved } = await this.moveLines({
      sale,
      action: 'transfer',
      title: 'Transferir Mesa:',
      actionTitle: table.description || `Mesa ${table.table_number}`,
    });

    return this.loaders.showWhile(
      `A Transferir ${saleWord(this.settings)}...<br>Por Favor Aguarde.`,
      async () => {
        // Its parts hold lines that are about to leave: they would be charged at both tables.
        const origin = (parts.length && (await this.rest.deleteSalePartials(sale))) || sale;
        const target = await this.saleAt(table, Boolean(open));
        return this.transfers.move(afterParts(moved.details, parts), origin, target);
      },
      { noDismiss: true },
    );
  }

  private async checkMayTransfer(sale: PosSale): Promise<void> {
    if (!sale.number) {
      return this.loaders.refuse(
        'Mesa Fechada!',
        'Esta mesa encontra-se fechada e não pode ser transferida.',
      );
    }
    if (!this.permissions.hasPermissionPosAllowTableTransfer()) {
      const word = `${saleWord(this.settings).toLowerCase()}s`;
      return this.loaders.refuse(
        `Não pode transferir ${word}!`,
        `Não tem permissões para transferir ${word}.`,
      );
    }
    await this.rights.checkOwner(sale);
    if (sale.is_internal_consumption) return this.refuseConsumption();
  }

  /** Asked before the operator chooses lines for it. */
  private async checkMayReceive(table: RestTable, open: PosSale | undefined, sale: PosSale): Promise<void> {
    const zone = this.settings.getRestZone(table.pos_zone);
    if (this.settings.useInternalConsumption && zone?.is_internal_consumption)
      return this.refuseConsumption();
    if (!open) return;
    await this.rights.checkOwner(open);
    // The lines become part of its document: one on credit is closed without any money.
    if (askPaymentOnClose(sale) && !askPaymentOnClose(open)) await this.rights.checkMayChangeDocument(sale);
  }

  /** Nobody pays for what the staff consumes. */
  private refuseConsumption(): Promise<never> {
    return this.loaders.refuse(
      'Não pode transferir Consumos Internos!',
      'Os artigos das mesas não podem passar a consumo interno, nem os de consumo interno passar para as mesas.',
    );
  }

  private async saleAt(table: RestTable, wasOpen: boolean): Promise<PosSale> {
    const open = wasOpen && (await this.storage.getPosSaleByNumber(table.table_number));
    if (open && this.locks.canAcquirePosSale(open)) return open;
    if (open) {
      await this.locks.errorPosSaleAlreadyLocked(open);
      throw new Cancelled();
    }
    // Stored before it gets the lines: another terminal may have opened the same table since, and they go there then.
    const opened = await this.saleService.newPosSale({
      number: table.table_number,
      table,
      skipSeats: true,
      save: true,
    });
    if (!opened) throw 'Não foi possível abrir a mesa de destino.';
    return opened;
  }
}
