/*
 * Turns a sale into the labelled rows and the one prominent figure of the closing dialog. All of
 * it is computed from the arguments alone, so it can be drawn again after each scan.
 * FinishedSaleService passes in the change and due date as ready texts and appends the rows for
 * waiting codes after the rest.
 */
import type { PosSale } from '../../core/records/sale.model';
import { getSaleTitle } from '../../sale/store/sale-names.rules';
import { isPaidAtClose } from '../payments.rules';
import type { FinishedRow } from './finished-view.component';

interface FinishedFacts {
  posUseTips: boolean;
  /** Without the tip. */
  change: string;
  dueDate: string;
}

export const finishedTitle = (sale: PosSale) => `${getSaleTitle(sale)} Finalizada com Sucesso!`;

/** Whoever doesn't read that a code was kept scans it again, and sells it twice. Behind a part there is no next sale. */
export function nextSaleRows({ is_partial }: PosSale, codes: number): FinishedRow[] {
  if (!codes || is_partial) return [];
  return [{ label: 'Próxima Venda:', value: codes === 1 ? '1 Código Lido' : `${codes} Códigos Lidos` }];
}

export function finishedRows(
  sale: PosSale,
  { posUseTips, change, dueDate }: FinishedFacts,
): { rows: FinishedRow[]; figure: FinishedRow | null } {
  if (!sale.is_valued) return { rows: [], figure: null };
  const rows: FinishedRow[] = [{ label: 'Total:', value: sale._total_amount ?? '' }];
  if (sale.is_internal_consumption || sale.is_reservation) return { rows, figure: null };
  // Such a sale shows what is owed instead of money received: 12.50 still due is coloured as
  // danger, 0 stays plain, and the figure is a date, not change.
  if (!isPaidAtClose(sale)) {
    const due = { label: 'Em Dívida:', value: sale._total_due_amount ?? '' };
    return {
      rows: [...rows, { ...due, color: sale.total_due_amount > 0 ? 'danger' : '' }],
      figure: { label: 'Vence a:', value: dueDate },
    };
  }
  // An amount that is missing becomes NaN, which is not above 0, so the row simply stays
  // uncoloured.
  const isPaid = Number(sale.total_amount_received) > 0;
  rows.push({
    label: 'Recebido:',
    value: sale._total_amount_received ?? '',
    color: isPaid ? 'success' : '',
  });
  if (posUseTips) rows.push({ label: 'Gorjeta:', value: sale._amount_tip ?? '' });
  return { rows, figure: { label: 'Troco:', value: change } };
}
