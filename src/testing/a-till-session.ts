import type { TillSession } from '../app/core/records/till.model';

/** An open till with a float of 50 €; a test names only what matters to it. */
export const aTillSession = (change: Partial<TillSession> = {}): TillSession => ({
  is_session_open: true,
  session_description: 'Caixa 1, Data: 2025-03-14',
  session_date: '2025-03-14',
  session_terminal: 'Balcão',
  session_till: 'Caixa 1',
  session_location: 'Baixa',
  current_till_incoming_amount: '0,00 €',
  current_till_exit_amount: '0,00 €',
  current_till_documents_amount: '1.234,35 €',
  current_till_receipts_amount: '0,00 €',
  current_till_amount: '1.234,35 €',
  current_working_capital: '50,00 €',
  current_till_amount_with_working_capital: '1.284,35 €',
  ...change,
});
