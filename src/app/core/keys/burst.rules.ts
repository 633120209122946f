/** Barcode scanners type a character every 5 to 10 ms, the slow ones every 30: no hand is as quick. */
const QUICK = 35;
/** Two keys pressed at once look like a burst as well. */
const SHORTEST_CODE = 3;
/** What is a scanner's by now may stutter: the computer has other things to do too. */
const STUTTER = 100;

/** Characters that came as quickly as only a scanner types. */
export interface Burst {
  readonly text: string;
  /** When its last character came, in milliseconds. */
  readonly at: number;
}

export function isCode(burst: Burst | null): burst is Burst {
  return burst !== null && burst.text.length >= SHORTEST_CODE;
}

/** How long after its last character the burst may still go on. */
export function patience(burst: Burst | null): number {
  return isCode(burst) ? STUTTER : QUICK;
}

export function isContinued(burst: Burst | null, at: number): burst is Burst {
  return burst !== null && at - burst.at <= patience(burst);
}

/** A character belongs to the burst before it, or begins a new one. */
export function withCharacter(burst: Burst | null, character: string, at: number): Burst {
  return { text: (isContinued(burst, at) ? burst.text : '') + character, at };
}

/** The code that ends with an Enter pressed `at` this time; null when a person has pressed it. */
export function codeBeforeEnter(burst: Burst | null, at: number): string | null {
  return isCode(burst) && isContinued(burst, at) ? burst.text : null;
}
