export interface Denomination {
  /** Identifies the denomination and is shown: "0.10", "50". */
  text: string;
  cents: number;
  image: string;
}

/** How many pieces there are of each denomination, by its text. */
export type CashCounts = Readonly<Record<string, number>>;

const denomination = (text: string, picture: string): Denomination => ({
  text,
  cents: Math.round(Number(text) * 100),
  image: `assets/images/euros/${picture}.png`,
});

export const coins = [
  denomination('0.01', '1_cent'),
  denomination('0.02', '2_cents'),
  denomination('0.05', '5_cents'),
  denomination('0.10', '10_cents'),
  denomination('0.20', '20_cents'),
  denomination('0.50', '50_cents'),
  denomination('1', '1_euro'),
  denomination('2', '2_euros'),
];
export const notes = ['5', '10', '20', '50', '100', '200', '500'].map((text) =>
  denomination(text, `${text}_euros`),
);

interface CountedDenomination extends Denomination {
  count: number;
  /** In euros. */
  subtotal: number;
}

export function counted(counts: CashCounts): CountedDenomination[] {
  return [...coins, ...notes]
    .map((one) => ({ ...one, count: counts[one.text] ?? 0 }))
    .filter(({ count }) => count > 0)
    .map((one) => ({ ...one, subtotal: (one.cents * one.count) / 100 }));
}

/** In euros. Added up in cents, or three coins of 0.10 would be more than 0.30. */
export function cashTotal(counts: CashCounts): number {
  return counted(counts).reduce((cents, one) => cents + one.cents * one.count, 0) / 100;
}

/** The typed quantity as a whole number of pieces, 0 when it is none. */
export function piecesOf(typed: unknown): number {
  return Math.max(0, Number.parseInt(String(typed ?? ''), 10) || 0);
}
