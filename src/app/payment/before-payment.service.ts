/*
 * Leads a sale through the questions that must be answered before payment: the right to close,
 * salesman, customer, laundry, delivery and finally the merging of lines. Each step takes the sale
 * that the one before it gave back, and changes go through `SaleService`, so later steps build on
 * what is stored. A step that rejects ends the chain, while the answers saved until then remain.
 */
import { inject, Injectable } from '@angular/core';
import { Cancelled, isCancelled } from '../core/cancelled';
import { SaleAction } from '../core/enums';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { AudioService } from '../core/utils/audio.service';
import { isSameId } from '../core/utils/values.rules';
import { SaleActionsService } from '../sale/actions/sale-actions.service';
import { SaleLaundriesService } from '../sale/delivery/sale-laundries.service';
import { SaleReservationsService } from '../sale/delivery/sale-reservations.service';
import {
  canFinalizeWithFinalCustomer,
  canShowRequiredDeliveryDate,
} from '../sale/document/document-nature.rules';
import { SaleRightsService } from '../sale/sale-rights.service';
import { SaleService } from '../sale/sale.service';
import { mergeSaleDetails } from '../sale/sale.rules';
import { SaleSettingsService } from '../sale/sale-settings.service';
import { CANNOT_FINALIZE } from './closing/failure-texts.rules';

/** The operator wants to choose a customer before he pays. */
export class CustomerWanted extends Cancelled {}

/** What must be known of a sale before it is paid. Every step stores its answer, also when a later one is left. */
@Injectable({ providedIn: 'root' })
export class BeforePaymentService {
  private readonly actions = inject(SaleActionsService);
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly laundries = inject(SaleLaundriesService);
  private readonly loaders = inject(LoadersService);
  private readonly reservations = inject(SaleReservationsService);
  private readonly rights = inject(SaleRightsService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);

  /** Gives the sale as it is stored then; rejects with `Cancelled` once the operator has read why, or stepped back. */
  async prepare(sale: PosSale): Promise<PosSale> {
    // A total of exactly 0 passes, provided there is at least one line.
    if (!sale.details.length || sale.total_amount < 0) {
      return this.loaders.refuse(CANNOT_FINALIZE.title, CANNOT_FINALIZE.text);
    }
    await this.rights.checkMayCloseAccounts(sale);
    const sold = await this.withSalesman(sale);
    await this.validateCustomer(sold);
    // The inner call runs first, so the delivery questions see the sale with its laundry details.
    const delivered = await this.withDelivery(await this.withLaundry(sold));
    return this.merged(delivered);
  }

  /**
   * Where salesmen identify themselves, or the company wants one in each document, no sale goes without; elsewhere the
   * payment screen offers the choice.
   */
  private async withSalesman(sale: PosSale): Promise<PosSale> {
    const {
      askSalesmanInPos,
      salesmen,
      posUseSalesmanAuthentication,
      posUpdateSalesmanOnFinalize,
      activeSalesmanId: active,
    } = this.settings;
    // Authentication is enough by itself, even with no salesmen listed; the other setting counts
    // only when there is somebody to choose.
    const isWanted = posUseSalesmanAuthentication || (askSalesmanInPos && salesmen.length > 0);
    if (!isWanted || sale.is_internal_consumption) return sale;
    // With salesman 4 in the sale and 7 active, the sale changes to 7 only if
    // `posUpdateSalesmanOnFinalize` is on. A sale without a salesman takes 7 either way, and one
    // that has 7 already is not saved again.
    const takesActive = active && (!sale.salesman || posUpdateSalesmanOnFinalize);
    const sold =
      takesActive && !isSameId(sale.salesman, active)
        ? await this.save(
            sale,
            { salesman: active, _salesman: this.settings.activeSalesman },
            SaleAction.set_active_salesman,
          )
        : sale;
    // Without an active salesman the sale may still have none, and only then is the operator
    // asked.
    if (sold.salesman) return sold;
    try {
      return await this.actions.selectSalesmanModal(sold);
    } catch (error) {
      // The beeps are for stepping back only; both kinds of error go on to the caller and stop the
      // payment.
      if (isCancelled(error)) this.audio.tripleErrorBeep();
      throw error;
    }
  }

  /**
   * Returns only when the customer will do. Otherwise it throws whatever the operator answers, so
   * `prepare` has to be started again once a customer is chosen.
   */
  private async validateCustomer(sale: PosSale): Promise<void> {
    const allowsFinal = canFinalizeWithFinalCustomer(sale);
    const isFinal = isSameId(sale.party_id, this.settings.finalCustomerId);
    // Having no customer at all never passes, even where the final customer is allowed.
    if (sale.party_id && (allowsFinal || !isFinal)) return;
    const isWanted = sale.party_id
      ? await this.loaders.confirmActionAlert(
          'Não pode finalizar documento com Consumidor Final!',
          'Para continuar e finalizar a venda, deve indicar um cliente diferente do consumidor final.',
          { confirmText: 'Indicar Cliente' },
        )
      : await this.loaders.confirmActionAlert(
          'Nenhum Cliente Seleccionado!',
          `Para continuar e finalizar a venda, deve indicar um cliente.${allowsFinal ? '' : '<br><br>Atenção: Este documento não pode ser finalizado com consumidor final.'}`,
          { confirmText: 'Indicar Cliente' },
        );
    // The subclass lets a caller tell the wish to choose a customer from simply stepping back.
    throw isWanted ? new CustomerWanted() : new Cancelled();
  }

  private async withLaundry(sale: PosSale): Promise<PosSale> {
    const { useLaundryOptions, askLaundryHangerInDetails, useAutomaticHangerNumeration } = this.settings;
    if (!useLaundryOptions || !sale.is_laundry) return sale;
    let washed = sale;
    // One hanger for the whole sale is asked for only when both settings are off.
    if (!askLaundryHangerInDetails && !useAutomaticHangerNumeration) {
      const hanger_description = await this.laundries
        .askLaundryHangerDescription(sale.hanger_description)
        .catch((error: unknown) => {
          // Clothes may go without a hanger.
          if (isCancelled(error)) return null;
          throw error;
        });
      // Only null, from stepping back, skips saving; an empty description is still stored.
      if (hanger_description !== null)
        washed = await this.save(sale, { hanger_description }, SaleAction.set_laundry_details);
    }
    // Stepping back here is not caught, unlike above: it ends the preparation, with the hanger
    // already saved.
    const details = await this.laundries.askLaundryDetails(washed);
    return this.save(washed, details, SaleAction.set_laundry_details);
  }

  private async withDelivery(sale: PosSale): Promise<PosSale> {
    let dated = sale;
    // Laundry sales skip this date, but still come to the reservation below if they are one.
    if (canShowRequiredDeliveryDate(sale) && !sale.is_laundry) {
      const required_delivery_date = await this.reservations.askRequiredDeliveryDate(sale);
      dated = await this.save(sale, { required_delivery_date }, SaleAction.set_delivery_date);
    }
    if (!sale.is_reservation) return dated;
    // Asked with `dated`, so that the reservation starts from the delivery date just stored.
    const data = await this.reservations.askReservationData(dated);
    return this.save(dated, data, SaleAction.set_reservation_data);
  }

  private async merged(sale: PosSale): Promise<PosSale> {
    const { posMergeDetailsOnFinalize, posUseOrders } = this.settings;
    // Merging needs both settings on, and lines of a pre-payment stay as they are.
    if (!posMergeDetailsOnFinalize || !posUseOrders || sale.is_pre_payment) return sale;
    const settings = this.saleSettings.current();
    // Merges the lines of `newest`, which the service hands over, not those of the `sale` held
    // here.
    return this.saleService.changePosSale(
      sale,
      (newest) => mergeSaleDetails(newest, settings),
      SaleAction.merge_details,
    );
  }

  /**
   * Lays just the changed fields over the `newest` sale. With a change of `{ salesman: 7 }`, its
   * lines and customer are kept as the service has them, even if `sale` is older.
   */
  private save(sale: PosSale, change: Partial<PosSale>, action: SaleAction): Promise<PosSale> {
    return this.saleService.changePosSale(sale, (newest) => ({ ...newest, ...change }), action);
  }
}
