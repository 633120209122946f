/** The number for a new sale: the terminal's own when it is free, else the first gap after a taken one. */
export function freeSaleNumber(
  taken: readonly number[],
  { ownNumber, onlyOwn }: { ownNumber: number; onlyOwn: boolean },
): number | null {
  const numbers = new Set(taken);
  if (ownNumber > 0 && !numbers.has(ownNumber)) return ownNumber;
  if (onlyOwn) return null;
  const last = taken.toSorted((a, b) => a - b).find((number) => number > 0 && !numbers.has(number + 1));
  return (last ?? 0) + 1;
}
