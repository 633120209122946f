/**
 * The number that a typed or pasted text means, or NaN. `getFloat` reads the separators; here a text
 * that is only partly a number is refused, since "12x" saved as 12 is a loss that nobody sees.
 */
export function readTypedNumber(text: string, getFloat: (text: string) => number): number {
  const bare = text.replace(/[\s€%]/g, '');
  if (!/^[-+]?(?=.*\d)[\d.,]+$/.test(bare)) return NaN;
  // Two equal separators can only stand between thousands.
  const repeated = ['.', ','].find(
    (separator) => bare.split(separator).length > 2 && !bare.includes(separator === '.' ? ',' : '.'),
  );
  const number = getFloat(repeated ? bare.replaceAll(repeated, '') : bare);
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : NaN;
}
