/** A key that types a character, and when it went down, in milliseconds. */
export interface Stroke {
  readonly character: string;
  readonly at: number;
}

/** Barcode scanners type a character every 5 to 10 ms, the slow ones every 30 to 40: no hand is as quick. */
const QUICK = 45;
/** Two or three keys that a hand rolls over look like a code as well, where a hand types at all. */
const SHORTEST_CODE = 4;
const SHORTEST_LABEL = 2;
/** After as many characters it may stutter: the computer has other things to do too. */
const STEADY = 3;
export const STUTTER = 100;

/** Some wait up to 60 ms after each character. A hand may be as quick for a moment, but never as even for so long. */
const SLOW = 75;
const UNEVEN = 25;
const LONG_CODE = 8;

/** What a hand may be typing when a code comes. */
export type Typing = 'amount' | 'text' | 'nothing';

/** How long after the last character the next one may still belong to it. */
export function patience(strokes: readonly Stroke[]): number {
  return quickOnes(timesOf(strokes)) >= STEADY ? STUTTER : SLOW;
}

/** No hand has typed the last characters, whatever follows. */
export function isScanned(strokes: readonly Stroke[]): boolean {
  return quickOnes(timesOf(strokes)) >= SHORTEST_CODE;
}

/**
 * How many of the last characters are the code that Enter ends `at` this time; 0 when a person has pressed it. In an
 * amount, the key "000" doesn't pass for a scanner, nor when it is pressed together with another one.
 */
export function codeLength(strokes: readonly Stroke[], at: number, typing: Typing): number {
  const times = timesOf(strokes);
  const quick = quickOnes([...times, at]) - 1;
  // Its sign would take a unit off the selected line, and the rest of the label sell something else.
  const isSigned = typing === 'text' && /[+-]/.test(strokes.at(-quick)?.character ?? '');
  const isCode = quick >= (typing === 'nothing' || isSigned ? SHORTEST_LABEL : SHORTEST_CODE);
  const isAmount = typing === 'amount' && isThousands(strokes.slice(-quick));
  const isAtOnce = at - (times.at(-1) ?? -Infinity) <= SLOW;
  const even = isAtOnce ? evenOnes(times) : 0;
  // After a pause of the scanner, the quick ones alone may be the code of another product.
  return Math.max(isCode && !isAmount ? quick : 0, even >= LONG_CODE ? even : 0);
}

function isThousands(strokes: readonly Stroke[]): boolean {
  const text = strokes.map(({ character }) => character).join('');
  return text.replace(/(.)\1\1/gs, '').length < 2;
}

const timesOf = (strokes: readonly Stroke[]): number[] => strokes.map(({ at }) => at);

function quickOnes(times: readonly number[]): number {
  let length = 0;
  for (const [index, at] of times.entries()) {
    const wait = at - (times[index - 1] ?? -Infinity);
    length = wait <= (length >= STEADY ? STUTTER : QUICK) ? length + 1 : 1;
  }
  return length;
}

function evenOnes(times: readonly number[]): number {
  const waits = times.slice(1).map((at, index) => at - times[index]!);
  let [shortest, longest] = [Infinity, 0];
  const end = waits.findLastIndex((wait) => {
    [shortest, longest] = [Math.min(shortest, wait), Math.max(longest, wait)];
    return longest > SLOW || longest - shortest > UNEVEN;
  });
  return waits.length - end;
}
