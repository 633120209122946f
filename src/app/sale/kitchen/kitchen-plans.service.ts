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
import { MasterConnectionService } from '../store/master-connection.service';
import { getSaleBillingName, listOf } from '../store/sale-names.rules';
import { hasSaveMark, withSaveMark } from '../store/save-marks.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { KitchenPrintingService } from './kitchen-printing.service';
import type { KitchenPlan } from './order-plan.rules';
import type { SectionLine } from './sections.rules';

/** An order whose save got no answer. It is kept as JSON, which has no maps. */
interface UnheardOrder extends Omit<KitchenPlan, 'orders' | 'annulments'> {
  id: string;
  orders: [string, readonly SectionLine[]][];
  annulments: [string, readonly SectionLine[]][];
  print: boolean;
}

/**
 * Carries out what `order-plan.rules.ts` has worked out: first the sale is stored, and only then the kitchen is told.
 * When the answer to the save is lost, it finds out later whether the order was stored, and tells the kitchen then.
 */
@Injectable({ providedIn: 'root' })
export class KitchenPlansService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly printing = inject(KitchenPrintingService);
  private readonly records = inject(SalesmanRecordService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);
  private readonly unheard = inject(UnfinishedWorksService).of<UnheardOrder>('order', (order) =>
    this.finish(order),
  );

  /** Plans with the newest copy of the sale, and gives the plan once that is stored; rejects with `Cancelled` when it is not. */
  async carryOut(
    sale: PosSale,
    plan: (newest: PosSale) => KitchenPlan,
    { action, print }: { action: SaleAction; print: boolean },
  ): Promise<KitchenPlan> {
    const id = generateGuid();
    const planned: KitchenPlan[] = [];
    const answered = await this.saleService
      .changePosSale(
        sale,
        (newest) => {
          const next = plan(newest);
          planned.push(next);
          // The others must know of it: a waiter's working copy goes back to the station that all share.
          return withSaveMark(newest.is_active ? { ...next.sale, is_active: false } : next.sale, id);
        },
        action,
      )
      .catch(dropCancelled);
    const [done] = planned;
    if (!done) throw new Cancelled();
    const saved = answered ?? (await this.savedUnheard(sale, { ...done, id, print }));
    if (!saved) throw new Cancelled();
    this.records.keep({ sale: saved, lines: done.cancelled });
    if (!sale.is_active) return { ...done, sale: saved };
    const copy = { ...saved, is_active: true };
    return { ...done, sale: (await this.saleService.setPosSale(copy).catch(dropCancelled)) ?? copy };
  }

  /** False when the kitchen may not have heard of it yet. */
  async print({ sale, orders, annulments }: KitchenPlan): Promise<boolean> {
    if (!orders.size && !annulments.size) return true;
    const isMasterThere =
      !this.settings.terminalPosUseLayoutOrdersOffline || (await this.master.checkServerConnection());
    // Without the master station, `KitchenPrintingService` keeps the tickets until it is back.
    return this.printing.printSaleOrders(sale, orders, annulments).then(
      () => isMasterThere,
      () => false,
    );
  }

  /**
   * The master station may have stored an order although its answer was lost. Null when it has not; while it is away
   * nobody can tell, and the order waits for it.
   */
  private async savedUnheard(sale: PosSale, plan: KitchenPlan & { id: string; print: boolean }) {
    try {
      const stored = await this.storage.getPosSale(sale);
      return hasSaveMark(stored, plan.id) ? stored : null;
    } catch {
      await this.unheard.keep({
        ...plan,
        orders: [...plan.orders],
        annulments: [...plan.annulments],
      });
      return null;
    }
  }

  /** The master station is back: what it had stored, the kitchen hears of now. */
  private async finish({ id, print, ...plan }: UnheardOrder): Promise<void> {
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
    if (print) await this.print({ ...plan, sale, orders, annulments });
    void this.loaders.showAlert(
      'Pedido Concluído!',
      html`O Posto Principal voltou a responder. O pedido da ${name} tinha ficado gravado e já seguiu para a
      cozinha. Por favor não o repita.`,
    );
  }
}
