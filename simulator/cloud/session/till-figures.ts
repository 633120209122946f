import type { Company, Row, TillSession } from '../company.ts';
import { moneyText, round } from '../money.ts';
import { CASH_IN, CASH_OUT, isIssued, Nature } from '../documents/documents.ts';

const CASH = 61;

export interface TillFigures {
  incoming: number;
  exits: number;
  /** Sales paid in cash. */
  sales: number;
  receipts: number;
  workingCapital: number;
}

const sum = (values: readonly number[]): number => round(values.reduce((all, value) => all + value, 0));

/** What the drawers of these sessions should hold, worked out from their documents. */
export function figuresOf(company: Company, sessions: readonly TillSession[]): TillFigures {
  const ids = sessions.map((session) => session.id);
  const documents = company.tables.documents.filter(
    (document) => ids.includes(document.session) && isIssued(document),
  );
  const totalOf = (nature: number): number =>
    sum(documents.filter((document) => document.nature === nature).map((document) => document.total));
  const cash = (isReceipt: boolean): number =>
    sum(
      documents
        .filter((document) => (document.nature === Nature.receipt) === isReceipt)
        .flatMap((document) =>
          (document.payments as Row[])
            .filter((payment) => payment.mechanism === CASH)
            // Refunds leave the till.
            .map(({ amount }) => (document.nature === Nature.credit_note ? -amount : amount)),
        ),
    );
  return {
    incoming: totalOf(CASH_IN),
    exits: totalOf(CASH_OUT),
    sales: cash(false),
    receipts: cash(true),
    workingCapital: sum(sessions.map((session) => session.workingCapital)),
  };
}

export const amountInTill = ({ incoming, exits, sales, receipts }: TillFigures): number =>
  round(incoming - exits + sales + receipts);

/** The figures as the till shows them: formatted texts, under the names of one session or of a whole day. */
export function figureTexts(
  company: Company,
  figures: TillFigures,
  prefix: 'current_' | 'current_total_',
): Record<string, string> {
  const amount = amountInTill(figures);
  const text = (value: number): string => moneyText(company, value);
  return {
    [`${prefix}till_incoming_amount`]: text(figures.incoming),
    [`${prefix}till_exit_amount`]: text(figures.exits),
    [`${prefix}till_documents_amount`]: text(figures.sales),
    [`${prefix}till_receipts_amount`]: text(figures.receipts),
    [`${prefix}till_amount`]: text(amount),
    [`${prefix}working_capital`]: text(figures.workingCapital),
    [`${prefix}till_amount_with_working_capital`]: text(amount + figures.workingCapital),
  };
}
