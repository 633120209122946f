import { inject, Injectable } from '@angular/core';
import { SaleAction } from '../../core/enums';
import { DigitalTableConsultStatus } from '../../core/enums/sale';
import { failureCode } from '../../core/http/failure.rules';
import type { PosSale } from '../../core/records/sale.model';
import { SaleStores } from '../../sale/store/sale-stores.service';
import { type BillAnswers, isRequestOpen } from './bill-request.rules';

const ACTIONS: Record<DigitalTableConsultStatus, SaleAction> = {
  pending: SaleAction.set_digital_table_consult_pending,
  accepted: SaleAction.set_digital_table_consult_accepted,
  rejected: SaleAction.set_digital_table_consult_rejected,
};

/** The kitchen seldom changes the same sale more often in one moment. */
const ATTEMPTS = 3;

/**
 * Writes what a customer answers into the stored sale, and nothing else: the kitchen works on it at the same time, and
 * he is not to read that somebody was quicker. Null when his request is over; rejects when nobody can tell.
 */
@Injectable({ providedIn: 'root' })
export class BillRequestsService {
  private readonly stores = inject(SaleStores);

  setStatus(request: PosSale, status: DigitalTableConsultStatus): Promise<PosSale | null> {
    return this.write(request, { digital_table_consult_status: status }, ACTIONS[status]);
  }

  finishDigitalTableConsult(request: PosSale, answers: BillAnswers): Promise<PosSale | null> {
    const change = { ...answers, digital_table_consult_id: null };
    return this.write(request, change, SaleAction.finish_digital_table_consult);
  }

  private async write(
    request: PosSale,
    change: Partial<PosSale>,
    action: SaleAction,
  ): Promise<PosSale | null> {
    for (let attempt = 1; ; attempt++) {
      const stored = await this.stores.open.read(request.guid);
      if (!isRequestOpen(stored, request)) return null;
      try {
        return await this.stores.open.write({ ...stored, ...change }, action);
      } catch (error) {
        if (attempt === ATTEMPTS || failureCode(error) !== 'sale_out_of_date') throw error;
      }
    }
  }
}
