import type { PaymentMechanism } from '../enums';

/**
 * The company's own, kept by the cloud service: a new one needs no code, only to be chosen in the company's settings under
 * "Métodos de Pagamento POS". Those to try stand in `simulator/data/tables.ts`.
 */
export interface PaymentMethod {
  id: number;
  code: number;
  description: string;
  payment_mechanism: PaymentMechanism;
  /** Names the payment device that the method belongs to. */
  fintech_code?: string;
  is_customer_mandatory?: boolean;
  /** Not only of cheques: the operator is asked for the payment's reference and date. */
  is_check_mandatory?: boolean;
  can_use_cash_change?: boolean;
  image?: string;
}

export interface PaymentTerm {
  id: number;
  description: string;
  days_to_pay?: number;
}
