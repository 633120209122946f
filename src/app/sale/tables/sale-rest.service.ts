import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { AuthService } from '../../core/session/auth.service';
import { generateGuid } from '../../core/utils';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleService } from '../sale.service';
import { MasterConnectionService } from '../store/master-connection.service';
import { getSaleBillingName, listOf, saleWord } from '../store/sale-names.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { explain } from './explain';
import { LINE_MOVER } from './line-mover';
import { applySalePartial, newSalePartial, splitAmong } from './partial-sales.rules';

/**
 * Pays a table in parts. A part is a sale of its own under the table's number; the table keeps all lines until the
 * part is paid. Everything that stops on the way rejects with `Cancelled`, and the operator has read why.
 */
@Injectable({ providedIn: 'root' })
export class SaleRestService {
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly moveLines = inject(LINE_MOVER);
  private readonly prompts = inject(SalePromptsService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);

  newSalePartial(sale: PosSale, partialNumber = this.auth.restSalePartialNumber): PosSale {
    return newSalePartial(sale, { guid: generateGuid(), partialNumber }, this.saleSettings.current());
  }

  /** Removes the parts that are still to be paid, and reads the table again. */
  async deleteSalePartials(sale: PosSale): Promise<PosSale | null> {
    for (const partial of await this.storage.getPartialPosSalesByNumber(sale.number)) {
      if (await this.storage.removePosSale(partial)) continue;
      this.loaders.handleLoadingMessageError(
        'Remover Pagamentos Parciais',
        'Não foi possível remover os pagamentos parciais. Por favor tente novamente.',
      );
      throw new Cancelled();
    }
    return this.storage.getPosSale(sale);
  }

  /** The operator chooses what is paid now. */
  partialSale(sale: PosSale): Promise<PosSale> {
    return this.payPart(sale).catch(explain(this.loaders, 'Iniciar Pagamento Parcial'));
  }

  private async payPart(sale: PosSale): Promise<PosSale> {
    const whole = await this.withoutPartials(sale, 'não pode emitir um pagamento parcial');
    const { partial } = await this.moveLines({
      sale: whole,
      action: 'partial',
      title: 'Pagamento Parcial:',
      actionTitle: 'A Pagar',
    });
    return this.stored(partial);
  }

  /** Deals the sale to several people, and gives the first share. */
  splitSale(sale: PosSale): Promise<PosSale | null> {
    return this.split(sale).catch(explain(this.loaders, `Dividir ${saleWord(this.auth)}`));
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
      for (const share of shares) stored.push(await this.stored(share));
    } catch (error) {
      // With a share missing, its lines would never be asked for.
      for (const share of stored) await this.storage.removePosSale(share);
      throw error;
    }
    return stored[0] ?? null;
  }

  /** Takes what was paid off the table, and gives the table; null when it could not be stored. */
  async applySalePartial(sale: PosSale, paid: PosSale): Promise<PosSale | null> {
    // The money is taken: a master station that is away for a moment is worth waiting for.
    await this.master.checkServerConnection();
    const rest = await this.takeOff(sale, paid);
    if (rest) await this.storage.removePosSale(paid);
    return rest;
  }

  /** The same for a part whose table has to be found first; the part itself is removed by whoever was paid. */
  async takePaidPartOffTable(paid: PosSale): Promise<PosSale | null> {
    await this.master.checkServerConnection();
    try {
      const table = await this.storage.getPosSaleByNumber(paid.number);
      return table && (await this.takeOff(table, paid));
    } catch {
      return this.tellStillOnTable(paid);
    }
  }

  private async takeOff(sale: PosSale, paid: PosSale): Promise<PosSale | null> {
    let unmatched: readonly SaleDetail[] = [];
    const rest = await this.saleService.changePosSale(
      sale,
      (newest) => {
        const applied = applySalePartial(newest, paid, this.saleSettings.current());
        unmatched = applied.unmatched;
        return applied.sale;
      },
      SaleAction.apply_partial,
    );
    if (!rest) return this.tellStillOnTable(paid);
    if (unmatched.length) {
      void this.loaders.showAlert(
        'Artigos Pagos Já Não Estavam na Conta!',
        html`Foram pagos artigos que entretanto saíram da ${getSaleBillingName(sale, this.auth)}:` +
          listOf(unmatched),
      );
    }
    return rest;
  }

  /** Otherwise the next bill of the table would charge it again. */
  private tellStillOnTable(paid: PosSale): null {
    void this.loaders.showAlert(
      'Artigos Pagos Continuam na Conta!',
      html`O pagamento de <b>${paid._total_amount}</b> foi feito, mas não foi possível retirar os artigos da
        ${getSaleBillingName(paid, this.auth)}. Por favor não volte a cobrá-los:` + listOf(paid.details),
    );
    return null;
  }

  private async withoutPartials(sale: PosSale, refusal: string): Promise<PosSale> {
    if (!sale.number) {
      void this.loaders.showAlert('Mesa Fechada!', `Esta mesa encontra-se fechada e ${refusal}.`);
      throw new Cancelled();
    }
    const hasPartials = await this.storage.hasPartialPosSaleByNumber(sale.number);
    const whole = hasPartials ? await this.deleteSalePartials(sale) : sale;
    if (whole) return whole;
    await this.storage.errorPosSaleOutOfDate(sale);
    throw new Cancelled();
  }

  private async stored(partial: PosSale): Promise<PosSale> {
    const stored = await this.saleService.setPosSale(partial, SaleAction.new_partial);
    if (!stored) throw new Cancelled();
    return stored;
  }
}
