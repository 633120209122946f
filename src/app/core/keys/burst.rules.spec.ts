/*
 * Runs invented key times through withCharacter and asks codeBeforeEnter whether the Enter ends a
 * scanner's code; no clock takes part.
 */
import { type Burst, codeBeforeEnter, withCharacter } from './burst.rules';

/** Types `text` and Enter with `gap` ms between the keys. */
function type(text: string, gap: number): string | null {
  const burst = [...text].reduce<Burst | null>(
    (typed, character, index) => withCharacter(typed, character, index * gap),
    null,
  );
  // Enter comes one gap after the last character. At 60 ms each character begins a new burst, so
  // only the last "0" is left: too short.
  return codeBeforeEnter(burst, text.length * gap);
}

it.each([
  ['a barcode, 5 ms apart', '5601234567890', 5, '5601234567890'],
  ['a barcode from a slow scanner', '5601234567890', 30, '5601234567890'],
  ['a code with signs that are shortcuts elsewhere', '+AB-1X2', 10, '+AB-1X2'],
  ['a quick hand', '5601234567890', 60, null],
  ['two keys pressed at once', '12', 5, null],
  ['Enter alone', '', 5, null],
])('%s', (_case, text, gap, code) => {
  expect(type(text, gap)).toBe(code);
});

it('lets a scanner stutter once it is known as one', () => {
  // From 16 to 90 it takes 74 ms: more than 35, but within the 100 granted once three characters
  // stand.
  const keys = [
    ['5', 0],
    ['6', 8],
    ['0', 16],
    ['1', 90],
    ['2', 98],
  ] as const;
  const burst = keys.reduce<Burst | null>((typed, [key, at]) => withCharacter(typed, key, at), null);
  expect(codeBeforeEnter(burst, 170)).toBe('56012');
});

it('leaves out what was typed by hand just before', () => {
  // The 5 comes 150 ms after the 7, so it begins a new burst.
  const keys = [
    ['7', 0],
    ['5', 150],
    ['6', 158],
    ['0', 166],
  ] as const;
  const burst = keys.reduce<Burst | null>((typed, [key, at]) => withCharacter(typed, key, at), null);
  expect(codeBeforeEnter(burst, 174)).toBe('560');
});
