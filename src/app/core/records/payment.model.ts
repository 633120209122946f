import type { PaymentMechanism } from '../enums';

export interface PaymentMethod {
  id: number;
  code: number;
  description: string;
  payment_mechanism: PaymentMechanism;
  /** Names the payment device that the method belongs to. */
  fintech_code?: string;
  is_customer_mandatory?: boolean;
  is_check_mandatory?: boolean;
  can_use_cash_change?: boolean;
  image?: string;
}

export interface PaymentTerm {
  id: number;
  description: string;
  days_to_pay?: number;
}
