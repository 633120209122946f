import { inject, Injectable } from '@angular/core';
import { DatesService } from '../core/formats/dates.service';
import type { PosSale } from '../core/records/sale.model';
import { AuthService } from '../core/session/auth.service';
import { daysToPay } from './payments.rules';

/** When documents that run on a term are to be paid. */
@Injectable({ providedIn: 'root' })
export class PaymentTermsService {
  private readonly auth = inject(AuthService);
  private readonly dates = inject(DatesService);

  /** "YYYY-MM-DD" by the company's calendar, or "--". */
  getPaymentDueDate(sale: PosSale): string {
    const days = daysToPay(sale, this.auth.paymentTerms);
    return days === null ? '--' : this.dates.getLocalDateStr(this.dates.getDateAddDays(days));
  }
}
