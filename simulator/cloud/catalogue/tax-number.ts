/** Ninth digit of a Portuguese tax number, from its first eight. */
function checkDigit(firstEight: string): number {
  const sum = [...firstEight].reduce((total, digit, index) => total + Number(digit) * (9 - index), 0);
  return sum % 11 === 0 ? 0 : (11 - (sum % 11)) % 10;
}

export const withCheckDigit = (firstEight: string): string => firstEight + checkDigit(firstEight);

export function isTaxNumber(text: string, country = 'PT'): boolean {
  if (country.toUpperCase() !== 'PT') return text !== '';
  return /^[1-9]\d{8}$/.test(text) && checkDigit(text.slice(0, 8)) === Number(text[8]);
}
