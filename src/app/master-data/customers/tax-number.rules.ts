/** "PT" when no country is given. The other countries' numbers are only asked to be there. */
export function validateFiscalNumber(number: string | null | undefined, country = 'PT'): boolean {
  if (!number) return false;
  if (country.toUpperCase() !== 'PT') return true;
  if (!/^[1-9]\d{8}$/.test(number)) return false;
  const digits = [...number].map(Number);
  const sum = digits.slice(0, 8).reduce((total, digit, index) => total + digit * (9 - index), 0);
  const rest = sum % 11;
  // A rest of 1 would ask for the digit 10: it counts as 0 too.
  return digits[8] === (rest < 2 ? 0 : 11 - rest);
}
