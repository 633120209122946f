/*
 * Turns customers into list rows and names the orders the list offers. The caller passes the money
 * formatter, so nothing here depends on settings.
 */
import type { ListOrderBy, ListItem } from '../../components/lists/rows/list-item';
import { html } from '../../core/formats/markup.rules';
import type { CustomerRow } from '../../core/records/customer.model';

/**
 * The model is the order chosen at first and has to be one of the option values.
 */
export const CUSTOMERS_ORDER: ListOrderBy = {
  model: 'customer_name',
  label: 'Ordenar por',
  options: [
    { value: 'code', text: 'Código' },
    { value: 'customer_name', text: 'Nome' },
    { value: 'fiscal_number', text: 'Contribuinte' },
    { value: 'current_balance', text: 'Saldo' },
  ],
};

/** A customer in the list of all of them, with what he owes where the cloud service lets that be seen. */
export function customerRow(customer: CustomerRow, money: (amount: number) => string): ListItem {
  // The balance shows only if the customer allows it and one came: 12.5 is "danger", while 0 and a
  // credit are "success".
  const { id, code, customer_name, fiscal_number, street1, street2, current_balance: balance } = customer;
  // Without street1 the address counts as unknown, even if street2 is filled.
  const address = street1 ? [street1, street2].filter(Boolean).join(' ') : 'Desconhecida';
  return {
    id,
    title: code ? html`${customer_name} (${code})` : html`${customer_name}`,
    subTitle: html`Morada: ${address} · NIF: ${fiscal_number}`,
    ...(customer.show_account_movements &&
      balance !== undefined && {
        value: html`<span class="text-size-tiny text-muted">Saldo:</span> ${money(balance || 0)}`,
        valueColor: balance > 0 ? 'danger' : 'success',
      }),
  };
}
