import { inject, Injectable } from '@angular/core';
import { FormsService } from '../components/forms/forms.service';
import { Cancelled } from '../core/cancelled';
import { SaleAction } from '../core/enums';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PaymentMethod } from '../core/records/payment.model';
import type { PaymentDevice, PosSale, SalePayment } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { findByField } from '../core/utils/values.rules';
import { SaleSettingsService } from '../sale/sale-settings.service';
import { SaleService } from '../sale/sale.service';
import { withTotals } from '../sale/totals.rules';
import { deviceOf } from '../sale/device-money/device-money.rules';
import {
  isForFinalCustomer,
  newPayment,
  type PaymentDocument,
  withoutPayments,
  withPayment,
} from './payments.rules';

/** Keeps the payments of a sale. Each change gives the stored sale. */
@Injectable({ providedIn: 'root' })
export class SalePaymentsService {
  private readonly settings = inject(Settings);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);

  /**
   * A payment with this method, once all that it asks for is known; nothing is stored or charged. Rejects with `Cancelled`
   * when the method can't be used for the sale, and the operator has read why.
   */
  async askPaymentDetails(sale: PosSale, methodId: number, amount: number): Promise<SalePayment> {
    const method = findByField(this.settings.paymentMethods, 'id', methodId);
    if (!method) throw new Cancelled();
    if (method.is_customer_mandatory && isForFinalCustomer(sale, this.settings)) {
      return this.refuse('O Método de pagamento não é permitido para consumidores finais.');
    }
    return newPayment(method, amount, method.is_check_mandatory ? await this.askDocument(method) : undefined);
  }

  /** As it will be once the payment is stored; `isWhole`: in place of all that the cashier has taken himself. */
  withPayment(sale: PosSale, payment: SalePayment, isWhole: boolean): PosSale {
    const open = isWhole ? withoutPayments(sale, this.settings) : sale;
    return withTotals(withPayment(open, payment), this.saleSettings.current());
  }

  /** In place of an earlier one with the same method. */
  addPosSalePayment(sale: PosSale, payment: SalePayment): Promise<PosSale> {
    return this.saleService.changePosSale(
      sale,
      (newest) => withPayment(newest, payment),
      SaleAction.add_payment,
    );
  }

  updatePosSalePayment(sale: PosSale, payment: SalePayment): Promise<PosSale> {
    return this.saleService.changePosSale(
      sale,
      (newest) => withPayment(newest, payment),
      SaleAction.update_payment,
    );
  }

  removePosSalePayment(sale: PosSale, methodId: number): Promise<PosSale> {
    return this.saleService.changePosSale(
      sale,
      (newest) => withoutPayments(newest, this.settings, methodId),
      SaleAction.remove_payment,
    );
  }

  /** All but those that a device has taken. */
  removePosSalePayments(sale: PosSale): Promise<PosSale> {
    return this.saleService.changePosSale(
      sale,
      (newest) => withoutPayments(newest, this.settings),
      SaleAction.remove_all_payments,
    );
  }

  /** The device that takes payments of this method by itself. */
  deviceOf(methodId: number): PaymentDevice | null {
    const method = findByField(this.settings.paymentMethods, 'id', methodId);
    return method && deviceOf(method, this.settings);
  }

  /** What would be due if the cashier gave back all that he has taken himself. */
  dueWithoutPayments(sale: PosSale): number {
    return withTotals(withoutPayments(sale, this.settings), this.saleSettings.current()).total_due_amount;
  }

  private refuse(text: string): Promise<never> {
    return this.loaders.refuse('Pagamento Indisponível', text);
  }

  private async askDocument({ description }: PaymentMethod): Promise<PaymentDocument> {
    const values = await this.forms.open({
      title: `Pagamento: ${description}`,
      fields: [
        {
          title: 'Preencha os dados do pagamento:',
          fields: [
            { id: 'payment_doc_reference', type: 'text', label: 'Referência Pagamento', required: true },
            { id: 'payment_doc_date', type: 'date', label: 'Data Pagamento', required: true },
          ],
        },
      ],
      // The form itself marks what is missing.
      confirm: ({ payment_doc_reference: reference, payment_doc_date: date }) =>
        Boolean(String(reference ?? '').trim() && date),
    });
    return {
      payment_doc_reference: String(values['payment_doc_reference'] ?? ''),
      payment_doc_date: String(values['payment_doc_date'] ?? ''),
    };
  }
}
