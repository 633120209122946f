import { inject, Injectable } from '@angular/core';
import { SaleAction } from '../../core/enums';
import { DigitalTableConsultStatus } from '../../core/enums/sale';
import type { PosSale } from '../../core/records/sale.model';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { type BillAnswers, isRequestOpen } from './bill-request.rules';

const ACTIONS: Record<DigitalTableConsultStatus, SaleAction> = {
  pending: SaleAction.set_digital_table_consult_pending,
  accepted: SaleAction.set_digital_table_consult_accepted,
  rejected: SaleAction.set_digital_table_consult_rejected,
};

/**
 * Writes what a customer answers into the stored sale, and nothing else: the kitchen works on it at the same time, and
 * he is not to read that somebody was quicker. Null when his request is over; rejects when nobody can tell.
 */
@Injectable({ providedIn: 'root' })
export class BillRequestsService {
  private readonly storage = inject(SaleStorageService);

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
    let isOpen = false;
    const answer = (stored: PosSale) => {
      isOpen = isRequestOpen(stored, request);
      return isOpen ? { ...stored, ...change } : stored;
    };
    const saved = await this.storage.changeQuietly(request.guid, answer, action);
    return isOpen ? saved : null;
  }
}
