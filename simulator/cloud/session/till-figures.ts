/*
 * Works out from the documents how much cash a set of till sessions should hold, and words it for
 * the till. figuresOf gathers the plain numbers, amountInTill reduces them to one balance, and
 * sessionFigures and dayFigures show them as money text under different names. Nothing is stored,
 * so a result reflects the documents as they are at the time of the call.
 */
import { PaymentMechanism } from '../../../src/app/core/enums/products.ts';
import type { TillDay, TillSession as SessionFigures } from '../../../src/app/core/records/till.model.ts';
import type { Company, TillSession } from '../company.ts';
import { moneyText, round } from '../money.ts';
import { isIssued, Nature } from '../documents/documents.ts';

interface TillFigures {
  incoming: number;
  exits: number;
  /** Sales paid in cash. */
  sales: number;
  receipts: number;
  workingCapital: number;
}

/**
 * Rounds once, after adding. The starting 0 lets an empty list through, where reduce would
 * otherwise throw.
 */
const sum = (values: readonly number[]): number => round(values.reduce((all, value) => all + value, 0));

/** What the drawers of these sessions should hold, worked out from their documents. */
export function figuresOf(company: Company, sessions: readonly TillSession[]): TillFigures {
  const ids = sessions.map((session) => session.id);
  const documents = company.tables.documents.filter(
    (document) => ids.includes(document.session) && isIssued(document),
  );
  const totalOf = (nature: Nature): number =>
    sum(documents.filter((document) => document.nature === nature).map((document) => document.total));
  // Counts payments rather than document totals, so a sale paid with 10 in cash and 5 by card adds
  // 10. With isReceipt false it takes every nature but receipts: a cash sale of 20 and a cash
  // refund of 5 give 15.
  const cash = (isReceipt: boolean): number =>
    sum(
      documents
        .filter((document) => (document.nature === Nature.receipt) === isReceipt)
        .flatMap((document) =>
          document.payments
            .filter((payment) => payment.mechanism === PaymentMechanism.cash)
            // Refunds leave the till.
            .map(({ amount }) => (document.nature === Nature.credit_note ? -amount : amount)),
        ),
    );
  return {
    incoming: totalOf(Nature.till_in),
    exits: totalOf(Nature.till_out),
    sales: cash(false),
    receipts: cash(true),
    workingCapital: sum(sessions.map((session) => session.workingCapital)),
  };
}

/**
 * Leaves the working capital out, so callers that want it must add it. Incoming 50, exits 20,
 * sales 100 and receipts 30 give 160.
 */
export const amountInTill = ({ incoming, exits, sales, receipts }: TillFigures): number =>
  round(incoming - exits + sales + receipts);

/**
 * Picks the keys that begin with current_, so the compiler checks the two builders below against
 * those fields and no others.
 */
type Figures<Shown> = Pick<Shown, keyof Shown & `current_${string}`>;

/** The figures of one session, as the till shows them. */
export function sessionFigures(company: Company, figures: TillFigures): Figures<SessionFigures> {
  // Kept as a number because it is shown twice: 160 with a working capital of 40 appears as 160
  // and as 200.
  const amount = amountInTill(figures);
  return {
    current_till_incoming_amount: moneyText(company, figures.incoming),
    current_till_exit_amount: moneyText(company, figures.exits),
    current_till_documents_amount: moneyText(company, figures.sales),
    current_till_receipts_amount: moneyText(company, figures.receipts),
    current_till_amount: moneyText(company, amount),
    current_working_capital: moneyText(company, figures.workingCapital),
    current_till_amount_with_working_capital: moneyText(company, amount + figures.workingCapital),
  };
}

/** The same of all tills on one day, under names of their own. */
export const dayFigures = (company: Company, figures: TillFigures): Figures<TillDay> => ({
  current_total_till_incoming_amount: moneyText(company, figures.incoming),
  current_total_till_exit_amount: moneyText(company, figures.exits),
  current_total_till_documents_amount: moneyText(company, figures.sales),
  current_total_till_receipts_amount: moneyText(company, figures.receipts),
  current_total_till_amount: moneyText(company, amountInTill(figures)),
});
