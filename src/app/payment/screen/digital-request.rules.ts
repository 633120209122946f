/*
 * Turns the request for a bill that a sale carries into rows for a card: one function gives its
 * state and the chosen payment, the other the data for the invoice. Both give an empty list while
 * the sale has no request. What the customer's data contribute to a value is escaped first.
 */
import type { CardAction } from '../../components/cards/card-actions.component';
import { DigitalTableConsultStatus } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { Customer } from '../../core/records/customer.model';
import type { PosSale } from '../../core/records/sale.model';

const STATES = {
  [DigitalTableConsultStatus.pending]: { value: 'Pendente', color: 'primary' },
  [DigitalTableConsultStatus.accepted]: { value: 'Aceite', color: 'success' },
  [DigitalTableConsultStatus.rejected]: { value: 'Rejeitada', color: 'danger' },
};

/** The bill that the customer has asked for on his telephone, and how he wants to pay it. */
export function requestedPayment(sale: PosSale): CardAction[] {
  const { digital_table_consult_status: status } = sale;
  if (!status) return [];
  const state = { type: 'header', text: 'Pedido de Conta', ...STATES[status] };
  // A pending or rejected request shows its state alone; the way of paying follows once it is
  // accepted, with -- where none was chosen.
  if (status !== DigitalTableConsultStatus.accepted) return [state];
  const value = escapeHtml(sale._digital_table_consult_payment_method || '--');
  return [state, { id: 'customer_payment_method', text: 'Pagamento', value }];
}

/** Whom he wants the invoice to name. */
export function requestedCustomer(
  sale: PosSale,
  { customer, canAdd }: { customer: Customer | null; canAdd: boolean },
): CardAction[] {
  if (!sale.digital_table_consult_status) return [];
  const { digital_table_consult_customer_nif: number, digital_table_consult_customer_name: name } = sale;
  const isKnown = Boolean(sale.digital_table_consult_customer_id);
  const question = { type: 'header', text: 'Dados para Factura?', skipSemiColon: true };
  // The number decides: without it the answer is Não, even if a name or a customer id is there.
  if (!number) return [{ ...question, value: 'Não', color: 'danger' }];
  // A number without a customer id gives Sim and an open NIF row, whose Novo button is active only
  // with canAdd. With an id the NIF is locked and a Cliente row comes before it, empty while the
  // customer record is null.
  return [
    { ...question, value: 'Sim', color: 'success' },
    ...(isKnown
      ? [
          {
            id: 'customer_id',
            text: 'Cliente',
            value: customer ? escapeHtml(`${customer.code}: ${customer.customer_name}`) : '',
          },
        ]
      : []),
    {
      id: 'customer_nif',
      text: 'NIF',
      value: escapeHtml(number),
      disabled: isKnown,
      extra: { active: !isKnown && canAdd, text: 'Novo', color: 'warning' },
    },
    ...(name ? [{ text: 'Nome', value: escapeHtml(name), disabled: true }] : []),
  ];
}
