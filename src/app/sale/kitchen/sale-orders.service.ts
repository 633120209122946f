import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { DeviceMoneyService } from '../device-money/device-money.service';
import { OrderNumbersService } from '../orders/order-numbers.service';
import {
  hasPendingSaleAnnuls,
  hasPendingSaleOrders,
  hasSaleOrders,
  isCookedFor,
  isOrderedOnLeaving,
  isOrderedWhenPaid,
  isPending,
  isWithKitchen,
  offersOrdering,
  withoutPending,
} from '../lines/pending-lines.rules';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { SaleStorageService } from '../store/sale-storage.service';
import { LINE_MOVER } from '../tables/line-mover';
import { applySalePartial } from '../tables/partial-sales.rules';
import { SaleRestService } from '../tables/sale-rest.service';
import { canDeleteDetail } from './delete-lines.rules';
import { KitchenPlansService } from './kitchen-plans.service';
import { KitchenSettingsService } from './kitchen-settings.service';
import {
  afterParts,
  asOrdered,
  isToCook,
  pendingLines,
  planAnnulments,
  planOrders,
  withAnnulments,
} from './order-plan.rules';
import { type OrderProgress, OrderProgressService } from './order-progress';

const CONTACT = '<br>Para mais informação por favor contacte a gerência e tente novamente.';

interface Sending {
  print: boolean;
  /** Sent lines of which so many units are taken back. */
  annulled?: readonly SaleDetail[];
  /** What goes on waiting. */
  left?: (stored: PosSale) => readonly SaleDetail[];
}

/**
 * Sends the lines of a table to the kitchen and takes them back. Whatever stops on the way rejects with `Cancelled`;
 * the sale is then as it was, and the operator has read why.
 */
@Injectable({ providedIn: 'root' })
export class SaleOrdersService {
  private readonly settings = inject(Settings);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly kitchen = inject(KitchenSettingsService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly numbers = inject(OrderNumbersService);
  private readonly permissions = inject(PermissionsService);
  private readonly plans = inject(KitchenPlansService);
  private readonly progress = inject(OrderProgressService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);
  private readonly tables = inject(SaleRestService);

  // Pending lines

  isOrderedOnLeaving(sale: PosSale): boolean {
    return isOrderedOnLeaving(sale, this.saleSettings.current());
  }

  offersOrdering(sale: PosSale | null): boolean {
    return offersOrdering(sale, this.saleSettings.current());
  }

  isCookedFor(sale: PosSale | null): boolean {
    return isCookedFor(sale, this.saleSettings.current());
  }

  isWithKitchen(line: SaleDetail): boolean {
    return isWithKitchen(line, this.saleSettings.current());
  }

  hasPendingSaleOrders(sale: PosSale | null): boolean {
    return hasPendingSaleOrders(sale, this.saleSettings.current());
  }

  hasPendingSaleAnnuls(sale: PosSale | null): boolean {
    return hasPendingSaleAnnuls(sale, this.saleSettings.current());
  }

  hasSaleOrders(sale: PosSale | null): boolean {
    return hasSaleOrders(sale, this.saleSettings.current());
  }

  /**
   * Goes on only when nothing waits for the kitchen, with the sale as it is then. Phones have no keys for either way out
   * beside the sale, so the alert itself offers them.
   */
  async handleHasPendingSaleOrders(sale: PosSale | null, annulling = false): Promise<PosSale | null> {
    if (!sale || !this.hasPendingSaleOrders(sale)) return sale;
    // Another table may stand on the screen by now.
    const table = sale.table_description || sale.number;
    const way = await this.loaders.offerWaysOut(
      'Tem Pedidos por Efectuar!',
      html`Para ${annulling ? 'anular artigos' : 'voltar a mesas'} deve
        <b><span class="text-success">Pedir</span></b> ou <b><span class="text-danger">Limpar</span></b> os
        artigos pendentes da mesa #${table}.`,
      [
        { text: 'Limpar', color: 'danger', answer: 'clear' },
        { text: 'Pedir', color: 'success', answer: 'order' },
      ],
    );
    return way === 'order' ? this.processSaleOrders(sale) : this.cancelSaleOrders(sale);
  }

  // Sending

  /** Sends all that waits. */
  async processSaleOrders(sale: PosSale, skipPrint = false): Promise<PosSale> {
    const newest = await this.storage.newestPosSale(sale);
    if (!this.hasPendingSaleOrders(newest)) return newest;
    await this.checkQuantities(newest);
    return (await this.send(newest, { print: !skipPrint })).sale;
  }

  /** Before a table pays or is left alone. A take-away, and a table that pays first, order with their document. */
  async sendBeforeLeaving(sale: PosSale): Promise<PosSale> {
    return this.isOrderedOnLeaving(sale) ? this.processSaleOrders(sale) : sale;
  }

  /**
   * Take-aways, and tables that pay first, order with their document: only what is paid, and the dishes of a part at its
   * table. Gives the same sale, whose lines now say that the kitchen has them; nothing that the customer has read changes.
   */
  async orderPaid(paid: PosSale): Promise<PosSale> {
    if (!isOrderedWhenPaid(paid)) return paid;
    const whole = paid.is_partial ? await this.tables.tableOf(paid) : null;
    // A colleague would lose what he does there meanwhile.
    const table = whole ? await this.locks.takePosSale(whole) : paid;
    const newest = await this.storage.newestPosSale(table);
    const left = (stored: PosSale) =>
      applySalePartial(stored, paid, this.saleSettings.current()).sale.details.filter(isToCook);
    if (!this.hasPendingSaleOrders(newest) || !pendingLines(newest, left(newest)).length) return paid;
    const { number } = await this.send(table, { print: true, left });
    const ordered = asOrdered(paid, number);
    // Paid later after all, it must not be ordered again.
    if (table !== paid) await this.storage.changeWithoutTotals(paid, (stored) => asOrdered(stored, number));
    return ordered;
  }

  /**
   * Takes units of sent lines back: each line is given with as many as are to go. What waits is sent with them, unless it
   * has to be paid first, or no kitchen shall hear of it.
   */
  async annulDetails(sale: PosSale, lines: readonly SaleDetail[], print = true): Promise<PosSale> {
    // Somebody may have paid for them already, though the answer was lost; and a part of the bill still asks for them.
    const parts = await this.storage.getPartialPosSalesByNumber(sale.number).catch(() => []);
    await this.deviceMoney.refuseToLose([sale, ...parts]);
    if (parts.length) await this.tables.removeParts(sale);
    const present = afterParts(lines, parts);
    const annulled = present.filter((line) => !isPending(line));
    const waiting = present.filter(isPending);
    if (waiting.length) {
      const clear = (newest: PosSale) => ({ ...newest, details: withoutPending(newest.details, waiting) });
      const cleared = await this.saleService.changePosSale(sale, clear, SaleAction.cancel_order_details);
      if (!annulled.length) return cleared;
    }
    const sendsAll = this.isOrderedOnLeaving(sale);
    if (sendsAll) await this.checkQuantities(await this.storage.newestPosSale(sale));
    const left = ({ details }: PosSale) => (sendsAll ? [] : details.filter(isToCook));
    return (await this.send(sale, { print, annulled, left })).sale;
  }

  private async send(
    sale: PosSale,
    { print, annulled = [], left = () => [] }: Sending,
  ): Promise<{ sale: PosSale; number: string }> {
    const progress = this.progress.open();
    try {
      const prepare = (newest: PosSale) => withAnnulments(newest, annulled);
      const prepared = prepare(await this.storage.newestPosSale(sale));
      const lines = pendingLines(prepared, left(prepared));
      const number = lines.some(isToCook) ? await this.orderNumber(progress) : '';
      const plan = (stored: PosSale) =>
        planOrders(prepare(stored), number, this.kitchen.current(), left(prepare(stored)));
      const { sale: sent, isPrinted } = await this.plans
        .carryOut(sale, plan, { action: SaleAction.order_details, print })
        .catch(async (error: unknown) => {
          await progress.failed('Pedido Falhou!', 'Erro ao gravar venda!');
          throw error;
        });
      await progress.sent(isPrinted);
      return { sale: sent, number };
    } finally {
      await progress.close();
    }
  }

  /** Waiters type quantities in a hurry: 155 coffees are 15. Ask before anybody pays for what is ordered then. */
  async checkQuantities(sale: PosSale): Promise<void> {
    const { terminalPosUseLayoutOrders, terminalPosLayoutOrdersMaxQuantityOrdered: most } = this.settings;
    if (!terminalPosUseLayoutOrders || most <= 0 || !this.hasPendingSaleOrders(sale)) return;
    if (pendingLines(sale).every((line) => line.base_qty <= most)) return;
    return this.loaders.refuse(
      'Quantidade Máxima a Pedir Ultrapassada!',
      `Não pode pedir items com quantidade maior que ${most}.<br>Para mais informação por favor consulte a sua gerência.`,
    );
  }

  private async orderNumber(progress: OrderProgress): Promise<string> {
    const number = await this.numbers.incrementSaleOrderNumber();
    if (number) return number;
    await progress.close();
    const goesOn = await this.loaders.confirmActionAlert(
      'Erro ao Gerar Nº de Pedido',
      '** Atenção ** Não foi possível gerar a numeração para o pedido seguinte.<br><br>Ao continuar o pedido será gerado com uma numeração aleatória não ordenada.',
      { color: 'danger', confirmText: 'Continuar Pedido Mesmo Assim?' },
    );
    if (!goesOn) throw new Cancelled();
    return String(1000 + Math.floor(Math.random() * 9000));
  }

  // Taking back

  /** Takes back all that the kitchen has of a table. */
  async annulSaleOrders(sale: PosSale, print: boolean): Promise<PosSale> {
    const sent = await this.plans.carryOut(sale, (newest) => planAnnulments(newest, this.kitchen.current()), {
      action: SaleAction.annul_order_details,
      print,
    });
    return sent.sale;
  }

  /** Either way the dishes are taken back: a kitchen that reads paper must not miss it because somebody left. */
  askToPrintAnnulments(): Promise<boolean> {
    return this.loaders.confirmActionAlert(
      'Pretende Imprimir as Anulações?',
      'Ao confirmar, os pedidos serão anulados e impressos nas respectivas impressoras.',
      {
        color: 'danger',
        confirmText: 'Sim, Imprimir Anulações!',
        cancelText: 'Não Imprimir',
        mustChoose: true,
      },
    );
  }

  /** The operator chooses which sent lines the kitchen is to drop. */
  async annulSaleOrdersBulk(sale: PosSale): Promise<PosSale> {
    if (
      !this.permissions.hasPermissionPosAllowDeleteLinesBeforeSubtotal() &&
      !this.permissions.hasPermissionPosAllowDeleteLinesAfterSubtotal()
    ) {
      return this.loaders.refuse(
        'Não pode Apagar Linhas!',
        'Não pode apagar linhas já lançadas.<br>Para mais informação, por favor contacte a gerência e tente novamente.',
      );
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
    await this.checkMayDelete(sale, partial.details);
    return this.annulDetails(sale, partial.details, await this.askToPrintAnnulments());
  }

  /**
   * Drops what waits; when nothing does, the operator chooses what the kitchen is to drop. `seen` is the sale as it was
   * when he said so: what he has touched since is not meant.
   */
  async cancelSaleOrders(sale: PosSale, seen?: PosSale | null): Promise<PosSale> {
    if (!this.settings.posUseOrders) return sale;
    const meant = seen ?? (await this.storage.newestPosSale(sale));
    if (this.hasPendingSaleOrders(meant)) {
      // A take-away is shown its bill before the kitchen hears of it. What only takes units back may always go.
      await this.checkMayDelete(
        meant,
        meant.details.filter((line) => isPending(line) && line.base_qty > 0),
      );
      return this.saleService.changePosSale(
        sale,
        (newest) => ({ ...newest, details: withoutPending(newest.details, meant.details) }),
        SaleAction.cancel_order_details,
      );
    }
    if (meant.details.length) return this.annulSaleOrdersBulk(sale);
    await this.loaders.showAlert('Aviso!', 'Não foram encontrados artigos para anular.', {
      color: 'warning',
    });
    return sale;
  }

  // Rights

  /** Whether this line may be deleted, changed or lowered by whoever works at the till. */
  canDeleteDetail(sale: PosSale, line: SaleDetail): boolean {
    return canDeleteDetail(line, {
      isCookedFor: this.isCookedFor(sale),
      beforeSubtotal: this.permissions.hasPermissionPosAllowDeleteLinesBeforeSubtotal(),
      afterSubtotal: this.permissions.hasPermissionPosAllowDeleteLinesAfterSubtotal(),
    });
  }

  private async checkMayDelete(sale: PosSale, lines: readonly SaleDetail[]): Promise<void> {
    const refused = lines.find((line) => !this.canDeleteDetail(sale, line));
    if (!refused) return;
    await this.canDeleteDetailErrorMsg(true, refused.in_table_consults);
    throw new Cancelled();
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
