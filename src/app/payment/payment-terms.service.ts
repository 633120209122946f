import { inject, Injectable } from '@angular/core';
import { DatesService } from '../core/formats/dates.service';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { daysToPay } from './payments.rules';

/** When documents that run on a term are to be paid. */
@Injectable({ providedIn: 'root' })
export class PaymentTermsService {
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);

  /** "YYYY-MM-DD" by the company's calendar, or "--". */
  getPaymentDueDate(sale: PosSale): string {
    const days = daysToPay(sale, this.settings.paymentTerms);
    return days === null ? '--' : this.dates.getLocalDateStr(this.dates.getDateAddDays(days));
  }
}
