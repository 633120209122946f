import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { isUnanswered } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { generateGuid, succeeds } from '../../core/utils';
import { isSameId } from '../../core/utils/values.rules';
import { DeviceMoneyService } from '../device-money/device-money.service';
import { KitchenPlansService } from '../kitchen/kitchen-plans.service';
import { KitchenSettingsService } from '../kitchen/kitchen-settings.service';
import { planUnpaid } from '../kitchen/order-plan.rules';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { isEmptySale } from '../sale.rules';
import { MasterConnectionService } from '../store/master-connection.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { getSaleBillingName, listOf, saleWord } from '../store/sale-names.rules';
import { hasSaveMark, withSaveMark } from '../store/save-marks.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { SentSalesService } from '../store/sent-sales.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { LINE_MOVER } from './line-mover';
import { applySalePartial, newSalePartial, partsAmong, splitAmong } from './partial-sales.rules';
import { billsOfPart } from './shown-bills.rules';

interface PaidPart {
  id: string;
  paid: PosSale;
}

/**
 * Pays a table in parts. A part is a sale of its own under the table's number; the table keeps all lines until the
 * part is paid. Everything that stops on the way rejects with `Cancelled`, and the operator has read why.
 */
@Injectable({ providedIn: 'root' })
export class SaleRestService {
  private readonly settings = inject(Settings);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly kitchen = inject(KitchenSettingsService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly master = inject(MasterConnectionService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly plans = inject(KitchenPlansService);
  private readonly prompts = inject(SalePromptsService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);
  private readonly paidParts = inject(UnfinishedWorksService).of<PaidPart>('paid_part', (part) =>
    this.finish(part),
  );

  newSalePartial(sale: PosSale, partialNumber = this.settings.restSalePartialNumber): PosSale {
    return newSalePartial(sale, { guid: generateGuid(), partialNumber }, this.saleSettings.current());
  }

  /** Removes the parts that are still to be paid, and reads the table again. */
  async deleteSalePartials(sale: PosSale): Promise<PosSale | null> {
    await this.removeParts(sale);
    return this.storage.getPosSale(sale);
  }

  /** Removes the parts of a table that are still to be paid. None goes when one of them holds money. */
  async removeParts(sale: PosSale): Promise<void> {
    const partials = await this.storage.getPartialPosSalesByNumber(sale.number);
    await this.deviceMoney.refuseToLose(partials);
    for (const partial of partials) await this.dropOrderOf(partial);
    for (const partial of partials)
      if (!(await this.storage.removePosSale(partial)))
        return this.loaders.fail(
          'Remover Pagamentos Parciais',
          'Não foi possível remover os pagamentos parciais. Por favor tente novamente.',
        );
  }

  /** The kitchen may have got the dishes of a part as it was paid, though that was refused then. */
  async dropOrderOf(part: PosSale): Promise<void> {
    const { ordered_as } = part;
    const table = ordered_as && (await this.tableOf(part));
    if (!table || !table.details.some(({ order_number }) => order_number === ordered_as)) return;
    const held = await this.locks.takePosSale(table);
    await this.plans.carryOut(held, (newest) => planUnpaid(newest, part, this.kitchen.current()), {
      action: SaleAction.annul_order_details,
      print: true,
    });
  }

  /** The operator chooses what is paid now. */
  partialSale(sale: PosSale): Promise<PosSale> {
    const chosen = async () =>
      this.choosePart(await this.withoutPartials(sale, 'não pode emitir um pagamento parcial'));
    return chosen().catch(this.loaders.explain('Iniciar Pagamento Parcial'));
  }

  /** The same at a table that was just read, and has no parts. */
  nextPart(table: PosSale): Promise<PosSale> {
    return this.choosePart(table).catch(this.loaders.explain('Iniciar Pagamento Parcial'));
  }

  private async choosePart(whole: PosSale): Promise<PosSale> {
    const { partial } = await this.moveLines({
      sale: whole,
      action: 'partial',
      title: 'Pagamento Parcial:',
      actionTitle: 'A Pagar',
    });
    return this.stored(partial, whole);
  }

  /** Deals the sale to several people, and gives the first share. */
  splitSale(sale: PosSale): Promise<PosSale | null> {
    return this.split(sale).catch(this.loaders.explain(`Dividir ${saleWord(this.settings)}`));
  }

  private async split(sale: PosSale): Promise<PosSale | null> {
    const whole = await this.withoutPartials(sale, 'não pode ser dividida');
    const people = await this.prompts.askNumberOfSeatsModal(
      whole.table_number_of_seats,
      'Nº de Pessoas a Dividir?',
    );
    const shares = splitAmong(whole, people, this.saleSettings.current(), generateGuid);
    const stored: PosSale[] = [];
    try {
      for (const share of shares) stored.push(await this.stored(share, whole));
    } catch (error) {
      // With a share missing, its lines would never be asked for.
      for (const share of stored) await this.storage.removePosSale(share);
      throw error;
    }
    return stored[0] ?? null;
  }

  /**
   * Takes what was paid off its table, then removes the part, and closes the table when nothing is left. Never rejects:
   * the money is taken. What can't be done now is done when the master station is back.
   */
  async takePaidPartOffTable(paid: PosSale): Promise<void> {
    const work = () =>
      this.takeOff(paid).catch(async (error: unknown) => {
        // A master station that is away for a moment is worth waiting for.
        if (!isUnanswered(error) || !(await this.master.checkServerConnection())) throw error;
        await this.takeOff(paid);
      });
    const isDone = await succeeds(this.paidParts.carryOut({ id: paid.guid, paid }, work));
    if (!isDone) this.tellStillThere(paid);
  }

  /**
   * Call it before a table is paid, divided or moved, and read it after that: what was paid of it here may not have left
   * it yet. Rejects with `Cancelled` where it can't now, and the operator has read so.
   */
  async refuseToChargeAgain(table: PosSale): Promise<void> {
    const left = await this.paidParts.finishNow();
    const part = left.find(({ paid }) => isPartOf(paid, table));
    if (!part) return;
    this.tellStillThere(part.paid);
    throw new Cancelled();
  }

  private tellStillThere(paid: PosSale): void {
    void this.loaders.showAlert(
      'Artigos Pagos Continuam na Conta!',
      html`O pagamento de <b>${paid._total_amount}</b> foi feito, mas não foi possível retirar os artigos da
        ${getSaleBillingName(paid, this.settings)}. Serão retirados assim que possível; até lá, por favor não
        volte a cobrá-los:` + listOf(paid.details),
    );
  }

  private async finish({ paid }: PaidPart): Promise<void> {
    await this.takeOff(paid);
    void this.loaders.showAlert(
      'Artigos Pagos Retirados da Conta!',
      html`Os artigos do pagamento de <b>${paid._total_amount}</b> já não estão na
        ${getSaleBillingName(paid, this.settings)}.`,
    );
  }

  /**
   * Once for each part, however often it is tried. Rejects when the table could not be read or stored, or while a
   * colleague works on it: until he leaves, what was paid stands on his bill, too.
   */
  private async takeOff(paid: PosSale): Promise<void> {
    const rest = await this.tableWithout(paid).catch(async (error: unknown) => {
      await this.sentSales.rememberIssued(paid).catch(() => undefined);
      throw error;
    });
    // Not before: should this till go dark, the others find there that it was paid.
    await this.storage.removeFinalizedPosSale(paid);
    // What is paid has left the table, whether or not that can be closed now.
    if (rest && isEmptySale(rest)) await this.close(rest).catch(() => undefined);
  }

  /** The table that a part was paid of; null once it is closed, though the next guests may sit there by now. */
  async tableOf(part: PosSale): Promise<PosSale | null> {
    return (await this.tableAndParts(part)).table;
  }

  /** The same, with the parts that are still to be paid. */
  async tableAndParts(part: PosSale): Promise<{ table: PosSale | null; parts: readonly PosSale[] }> {
    const sales = await this.storage.getPosSales({ withPartials: true });
    const table = sales.find((sale) => !sale.is_partial && isPartOf(part, sale)) ?? null;
    return { table, parts: partsAmong(sales, part.number) };
  }

  private async tableWithout(paid: PosSale): Promise<PosSale | null> {
    const table = await this.tableOf(paid);
    if (!table) {
      // Where the part is gone too, another terminal has finished this.
      if (await this.storage.getPosSale(paid)) this.tellUnmatched(paid, paid.details);
      return null;
    }
    let unmatched: readonly SaleDetail[] = [];
    const rest = await this.storage.changeQuietly(
      table,
      (stored) => {
        unmatched = [];
        if (hasSaveMark(stored, paid.guid)) return stored;
        const applied = applySalePartial(stored, paid, this.saleSettings.current());
        unmatched = applied.unmatched;
        return withSaveMark(applied.sale, paid.guid);
      },
      SaleAction.apply_partial,
    );
    if (unmatched.length) this.tellUnmatched(paid, unmatched);
    // Somebody has closed it in this moment.
    return rest ?? this.tableWithout(paid);
  }

  private tellUnmatched(paid: PosSale, lines: readonly SaleDetail[]): void {
    void this.loaders.showAlert(
      'Artigos Pagos Já Não Estavam na Conta!',
      html`Foram pagos artigos que entretanto saíram da ${getSaleBillingName(paid, this.settings)}:` +
        listOf(lines),
    );
  }

  private async close(table: PosSale): Promise<void> {
    await this.removeParts(table);
    await this.storage.removePosSale(table, undefined, isEmptySale);
  }

  private async withoutPartials(sale: PosSale, refusal: string): Promise<PosSale> {
    if (!sale.number)
      return this.loaders.refuse('Mesa Fechada!', `Esta mesa encontra-se fechada e ${refusal}.`);
    // Its lines would leave what was paid for them.
    await this.deviceMoney.refuseToLose([sale]);
    // What was paid of it may have left it since it was opened.
    const sales = await this.storage.getPosSales({ withPartials: true });
    const hasPartials = sales.some((one) => one.is_partial && isSameId(one.number, sale.number));
    const whole = hasPartials
      ? await this.deleteSalePartials(sale)
      : sales.find(({ guid }) => guid === sale.guid);
    if (whole) return whole;
    await this.storage.errorPosSaleOutOfDate(sale);
    throw new Cancelled();
  }

  private stored(partial: PosSale, whole: PosSale): Promise<PosSale> {
    const table_consults = billsOfPart(whole, whole.details, partial.details);
    return this.saleService.setPosSale({ ...partial, table_consults }, SaleAction.new_partial);
  }
}

/** The next guests may sit there by now. */
const isPartOf = (part: PosSale, table: PosSale): boolean =>
  isSameId(part.number, table.number) && part.created === table.created;
