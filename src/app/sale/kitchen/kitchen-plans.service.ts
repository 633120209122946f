import { inject, Injectable } from '@angular/core';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import type { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { generateGuid } from '../../core/utils';
import { SaleService } from '../sale.service';
import { SalesmanRecordService } from '../salesman-record.service';
import { getSaleBillingName, listOf } from '../store/sale-names.rules';
import { hasSaveMark, withSaveMark } from '../store/save-marks.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { KitchenPrintingService } from './kitchen-printing.service';
import type { KitchenPlan } from './order-plan.rules';
import type { SectionLine } from './sections.rules';
import { isStale } from './ticket.model';

/** An order with the mark that tells whether its save has arrived. It is kept as JSON, which has no maps. */
interface Order extends Omit<KitchenPlan, 'orders' | 'annulments'> {
  id: string;
  orders: [string, readonly SectionLine[]][];
  annulments: [string, readonly SectionLine[]][];
  print: boolean;
  /** In milliseconds. */
  writtenAt: number;
}

interface SentOrder {
  sale: PosSale;
  /** False as soon as a ticket has to wait. */
  isPrinted: Promise<boolean>;
}

/**
 * Carries out what `order-plan.rules.ts` has worked out: first the sale is stored, and only then the kitchen is told.
 * The order is written down before: a till that is started anew in between, or never hears whether the sale was stored,
 * finds that out later and tells the kitchen then.
 */
@Injectable({ providedIn: 'root' })
export class KitchenPlansService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly printing = inject(KitchenPrintingService);
  private readonly records = inject(SalesmanRecordService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);
  private readonly orders = inject(UnfinishedWorksService).of<Order>('order', (order) => this.finish(order));

  /** Plans with the newest copy of the sale. Rejects with `Cancelled` when that could not be stored. */
  async carryOut(
    sale: PosSale,
    plan: (newest: PosSale) => KitchenPlan,
    { action, print }: { action: SaleAction; print: boolean },
  ): Promise<SentOrder> {
    const newest = await this.storage.newestPosSale(sale);
    const { orders, annulments, ...planned } = plan(newest);
    const order = {
      ...planned,
      id: generateGuid(),
      orders: [...orders],
      annulments: [...annulments],
      print,
      writtenAt: Date.now(),
    };
    const done = await this.orders
      .carryOut(order, async () => {
        const saved = await this.save(newest, order, action);
        if (!saved || saved === 'overtaken') return saved;
        this.records.keep({ sale: saved, lines: planned.cancelled });
        const tickets = { orderId: order.id, orders, annulments, print };
        return { saved, printTickets: await this.printing.prepareSaleOrders(saved, tickets) };
      })
      .catch(() => null);
    if (!done) throw new Cancelled();
    if (done === 'overtaken') return this.carryOut(sale, plan, { action, print });

    const { saved, printTickets } = done;
    const copy = { ...saved, is_active: true };
    const sent = sale.is_active
      ? ((await this.saleService.setPosSale(copy).catch(dropCancelled)) ?? copy)
      : saved;
    const { handedOver, isPrinted } = printTickets();
    await handedOver;
    return { sale: sent, isPrinted };
  }

  /**
   * Null when it was not stored. `overtaken`: a touch has changed the sale since the order was written down. Rejects
   * while nobody can tell whether the master station has stored it.
   */
  private async save(
    newest: PosSale,
    { id, sale }: Order,
    action: SaleAction,
  ): Promise<PosSale | 'overtaken' | null> {
    // The others must know of it: a waiter's working copy goes back to the station that all share.
    const marked = withSaveMark(newest.is_active ? { ...sale, is_active: false } : sale, id);
    const answered = await this.saleService
      .changePosSale(newest, (current) => (current === newest ? marked : current), action)
      .catch(dropCancelled);
    if (answered) return hasSaveMark(answered, id) ? answered : 'overtaken';
    const stored = await this.storage.getPosSale(newest);
    // A colleague may have closed the table, or moved its dishes on, after they were stored as ordered.
    if (!stored) throw new Error('The sale that tells it is gone');
    return hasSaveMark(stored, id) ? stored : null;
  }

  /** What was stored, the kitchen hears of now. */
  private async finish({ id, print, writtenAt, ...plan }: Order): Promise<void> {
    const sale = await this.storage.getPosSale(plan.sale);
    const name = getSaleBillingName(sale ?? plan.sale, this.settings);
    const [orders, annulments] = [new Map(plan.orders), new Map(plan.annulments)];
    if (!sale) {
      const lines = [...annulments.values(), ...orders.values()].flat();
      void this.loaders.showAlert(
        'Pedido por Confirmar!',
        html`A ${name} foi fechada sem que a cozinha tenha recebido este pedido. Por favor confirme com ela:` +
          listOf(lines),
      );
      return;
    }
    if (!hasSaveMark(sale, id)) return;
    this.records.keep({ sale, lines: plan.cancelled });
    const tickets = { orderId: id, orders, annulments, print, lateSince: writtenAt };
    (await this.printing.prepareSaleOrders(sale, tickets))();
    // The operator reads then that they are not printed any more.
    if (isStale({ writtenAt })) return;
    void this.loaders.showAlert(
      'Pedido Concluído!',
      html`O pedido da ${name} tinha ficado gravado e segue agora para a cozinha. Por favor não o repita.`,
    );
  }
}
