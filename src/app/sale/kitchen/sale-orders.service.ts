import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { generateGuid } from '../../core/utils';
import { OrderNumbersService } from '../orders/order-numbers.service';
import { hasPendingSaleAnnuls, hasPendingSaleOrders, hasSaleOrders, isPending } from '../pending-lines.rules';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { MasterConnectionService } from '../store/master-connection.service';
import { getSaleBillingName, listOf } from '../store/sale-names.rules';
import { hasSaveMark, withSaveMark } from '../store/save-marks.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { LINE_MOVER } from '../tables/line-mover';
import { CANCELLED_RECORD } from './cancelled-record';
import { canDeleteDetail } from './delete-lines.rules';
import { KitchenPrintingService } from './kitchen-printing.service';
import { KitchenSettingsService } from './kitchen-settings.service';
import {
  type KitchenPlan,
  needsOrderNumber,
  pendingLines,
  planAnnulments,
  planOrders,
  withAnnulments,
} from './order-plan.rules';
import { type OrderProgress, OrderProgressService } from './order-progress';
import type { SectionLine } from './sections.rules';

const CONTACT = '<br>Para mais informação por favor contacte a gerência e tente novamente.';

/** An order whose save got no answer. */
interface UnheardOrder extends Omit<KitchenPlan, 'orders' | 'annulments'> {
  id: string;
  orders: [string, readonly SectionLine[]][];
  annulments: [string, readonly SectionLine[]][];
  print: boolean;
}

/**
 * Sends the lines of a table to the kitchen and takes them back. Each order is planned first, then stored, and only
 * then printed: what the kitchen is told is what the stored sale says. Whatever stops on the way rejects with
 * `Cancelled`; the sale is then as it was, and the operator has read why.
 */
@Injectable({ providedIn: 'root' })
export class SaleOrdersService {
  private readonly auth = inject(AuthService);
  private readonly keepCancelled = inject(CANCELLED_RECORD);
  private readonly kitchen = inject(KitchenSettingsService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly numbers = inject(OrderNumbersService);
  private readonly permissions = inject(PermissionsService);
  private readonly printing = inject(KitchenPrintingService);
  private readonly progress = inject(OrderProgressService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);
  private readonly unheard = inject(UnfinishedWorksService).of<UnheardOrder>('order', (order) =>
    this.finish(order),
  );

  // Pending lines

  hasPendingSaleOrders(sale: PosSale | null): boolean {
    return hasPendingSaleOrders(sale, this.saleSettings.current());
  }

  hasPendingSaleAnnuls(sale: PosSale | null): boolean {
    return hasPendingSaleAnnuls(sale, this.saleSettings.current());
  }

  hasSaleOrders(sale: PosSale | null): boolean {
    return hasSaleOrders(sale, this.saleSettings.current());
  }

  /** Goes on only when nothing waits for the kitchen. */
  async handleHasPendingSaleOrders(sale: PosSale | null, annulling = false): Promise<void> {
    if (!this.hasPendingSaleOrders(sale)) return;
    await this.loaders.showAlert(
      'Tem Pedidos por Efectuar!',
      `Para ${annulling ? 'anular artigos' : 'voltar a mesas'} deve <span class="text-success">Pedir</span> ou <span class="text-danger">Limpar</span> os artigos pendentes da mesa.`,
    );
    throw new Cancelled();
  }

  // Sending

  /** Sends all that waits. */
  async processSaleOrders(sale: PosSale, skipPrint = false): Promise<PosSale> {
    const newest = await this.newestOf(sale);
    return this.hasPendingSaleOrders(newest) ? this.send(newest, { print: !skipPrint }) : newest;
  }

  /**
   * Takes units of sent lines back: each line is given with as many as are to go. All that waits is sent with them.
   */
  annulDetails(sale: PosSale, lines: readonly SaleDetail[], print = true): Promise<PosSale> {
    return this.send(sale, { print, annulled: lines });
  }

  private async send(
    sale: PosSale,
    { print, annulled = [] }: { print: boolean; annulled?: readonly SaleDetail[] },
  ): Promise<PosSale> {
    const progress = this.progress.open();
    try {
      const prepare = (newest: PosSale) => withAnnulments(newest, annulled);
      const prepared = prepare(await this.newestOf(sale));
      await this.checkQuantities(prepared, progress);
      const number = needsOrderNumber(prepared) ? await this.orderNumber(progress) : '';
      const done = await this.carryOut(
        sale,
        (stored) => planOrders(prepare(stored), number, this.kitchen.current()),
        { action: SaleAction.order_details, print },
      );
      if (!done) {
        await progress.failed('Pedido Falhou!', 'Erro ao gravar venda!');
        throw new Cancelled();
      }
      if (!print || (await this.print(done))) await progress.succeeded();
      else await progress.failed('Impressão do Pedido Falhou!', 'Erro ao Imprimir Pedido!');
      return done.sale;
    } finally {
      await progress.close();
    }
  }

  /** The copy in hand may lack the line that was touched just before. */
  private async newestOf(sale: PosSale): Promise<PosSale> {
    return (await this.saleService.changePosSale(sale, (newest) => newest)) ?? sale;
  }

  /** Waiters type quantities in a hurry: 155 coffees are 15. */
  private async checkQuantities(sale: PosSale, progress: OrderProgress): Promise<void> {
    const { terminalPosUseLayoutOrders, terminalPosLayoutOrdersMaxQuantityOrdered: most } = this.auth;
    if (!terminalPosUseLayoutOrders || most <= 0) return;
    if (pendingLines(sale).every((line) => line.base_qty <= most)) return;
    await progress.close();
    await this.loaders.showAlert(
      'Quantidade Máxima a Pedir Ultrapassada!',
      `Não pode pedir items com quantidade maior que ${most}.<br>Para mais informação por favor consulte a sua gerência.`,
    );
    throw new Cancelled();
  }

  private async orderNumber(progress: OrderProgress): Promise<string> {
    const number = await this.numbers.incrementSaleOrderNumber();
    if (number) return number;
    await progress.close();
    const goesOn = await this.loaders.confirmActionAlert(
      'Erro ao Gerar Nº de Pedido',
      '** Atenção ** Não foi possível gerar a numeração para o pedido seguinte.<br><br>Ao continuar o pedido será gerado com uma numeração aleatória não ordernada.',
      { color: 'danger', confirmText: 'Continuar Pedido Mesmo Assim?' },
    );
    if (!goesOn) throw new Cancelled();
    return String(1000 + Math.floor(Math.random() * 9000));
  }

  private async print({ sale, orders, annulments }: KitchenPlan): Promise<boolean> {
    if (!orders.size && !annulments.size) return true;
    const isMasterThere =
      !this.auth.terminalPosUseLayoutOrdersOffline || (await this.master.checkServerConnection());
    // Without it the tickets wait there until it is back.
    return this.printing.printSaleOrders(sale, orders, annulments).then(
      () => isMasterThere,
      () => false,
    );
  }

  /** Plans with the newest copy of the sale, and gives the plan only when that is stored. */
  private async carryOut(
    sale: PosSale,
    plan: (newest: PosSale) => KitchenPlan,
    { action, print }: { action: SaleAction; print: boolean },
  ): Promise<KitchenPlan | null> {
    const id = generateGuid();
    const planned: KitchenPlan[] = [];
    const answered = await this.saleService.changePosSale(
      sale,
      (newest) => {
        const next = plan(newest);
        planned.push(next);
        // The others must know of it: a waiter's working copy goes back to the station that all share.
        return withSaveMark(newest.is_active ? { ...next.sale, is_active: false } : next.sale, id);
      },
      action,
    );
    const [done] = planned;
    if (!done) return null;
    const saved = answered ?? (await this.savedUnheard(sale, { ...done, id, print }));
    if (!saved) return null;
    this.recordCancelled(saved, done.cancelled);
    if (!sale.is_active) return { ...done, sale: saved };
    const copy = { ...saved, is_active: true };
    return { ...done, sale: (await this.saleService.setPosSale(copy)) ?? copy };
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
    const name = getSaleBillingName(sale ?? plan.sale, this.auth);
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
    this.recordCancelled(sale, plan.cancelled);
    if (print) await this.print({ ...plan, sale, orders, annulments });
    void this.loaders.showAlert(
      'Pedido Concluído!',
      html`O Posto Principal voltou a responder. O pedido da ${name} tinha ficado gravado e já seguiu para a
      cozinha. Por favor não o repita.`,
    );
  }

  /** Who took what back is known whether or not a printer works; nobody waits for it. */
  private recordCancelled(sale: PosSale, lines: readonly SaleDetail[]): void {
    const { posSaveSalesmanActions, posUseSalesmanAuthentication, activeSalesmanId } = this.auth;
    if (!posSaveSalesmanActions || !lines.length) return;
    const salesman = posUseSalesmanAuthentication ? activeSalesmanId : (sale.salesman ?? null);
    void this.keepCancelled({ sale, lines, salesman }).catch(() => undefined);
  }

  // Taking back

  /** Takes back all that the kitchen has of a table. */
  async annulSaleOrders(sale: PosSale, print: boolean): Promise<PosSale> {
    const done = await this.carryOut(sale, (newest) => planAnnulments(newest, this.kitchen.current()), {
      action: SaleAction.annul_order_details,
      print,
    });
    if (!done) throw new Cancelled();
    if (print) await this.print(done);
    return done.sale;
  }

  /** The operator chooses which sent lines the kitchen is to drop. */
  async annulSaleOrdersBulk(sale: PosSale): Promise<PosSale> {
    if (
      !this.permissions.hasPermissionPosAllowDeleteLinesBeforeSubtotal() &&
      !this.permissions.hasPermissionPosAllowDeleteLinesAfterSubtotal()
    ) {
      await this.loaders.showAlert(
        'Não pode Apagar Linhas!',
        'Não pode apagar linhas já lançadas.<br>Para mais informação, por favor contacte a gerência e tente novamente.',
      );
      throw new Cancelled();
    }
    const { partial } = await this.moveLines({
      sale,
      action: 'annul',
      title: 'Anular Artigos:',
      actionTitle: 'A Anular',
      formButtonText: 'Anular',
      formButtonColor: 'danger',
      formButtonIcon: 'close-circle-outline',
    });
    const refused = partial.details.find((line) => !this.canDeleteDetail(line));
    if (refused) {
      await this.canDeleteDetailErrorMsg(true, refused.in_table_consults);
      throw new Cancelled();
    }
    const print = await this.loaders.confirmActionAlert(
      'Pretende Imprimir as Anulações?',
      'Ao confirmar, os pedidos serão anulados e impressos nas respectivas impressoras.',
      { color: 'danger', confirmText: 'Sim, Imprimir Anulações!', cancelText: 'Não Imprimir' },
    );
    return this.annulDetails(sale, partial.details, print);
  }

  /** Drops what waits; when nothing does, the operator chooses what the kitchen is to drop. */
  async cancelSaleOrders(sale: PosSale): Promise<PosSale> {
    if (!this.auth.posUseOrders) return sale;
    if (this.hasPendingSaleOrders(await this.newestOf(sale))) {
      const left = await this.saleService.changePosSale(
        sale,
        (newest) => ({ ...newest, details: newest.details.filter((line) => !isPending(line)) }),
        SaleAction.cancel_order_details,
      );
      return left ?? sale;
    }
    if (sale.details.length) return this.annulSaleOrdersBulk(sale);
    await this.loaders.showAlert('Aviso!', 'Não foram encontrados artigos para anular.', {
      color: 'warning',
    });
    return sale;
  }

  // Rights

  /** Whether this line may be deleted, changed or lowered by whoever works at the till. */
  canDeleteDetail(line: SaleDetail): boolean {
    return canDeleteDetail(line, {
      posUseOrders: this.auth.posUseOrders,
      beforeSubtotal: this.permissions.hasPermissionPosAllowDeleteLinesBeforeSubtotal(),
      afterSubtotal: this.permissions.hasPermissionPosAllowDeleteLinesAfterSubtotal(),
    });
  }

  canDeleteDetailErrorMsg(editing: boolean, inTableConsults = false): Promise<void> {
    const [title, verb] = editing ? ['Editar', 'editar'] : ['Apagar', 'apagar'];
    const which = inTableConsults ? 'já lançadas em consultas de mesa' : 'já lançadas';
    return this.loaders.showAlert(
      `Não pode ${title} esta Linha!`,
      `Não pode ${verb} linhas ${which}.${CONTACT}`,
    );
  }
}
