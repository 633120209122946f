// Finds out what `npm test -- …` is to run.

/** Which step runs a test file: the first that fits. @type {Record<string, RegExp>} */
const RUN_BY = {
  journeys: /^e2e\//,
  rules: /\.(rules|till)\.spec\.ts$|^(simulator|scripts)\//,
  components: /^src\//,
};

/**
 * A step's name stands for all of it, a folder or file for its own tests and all types. Gives each chosen step with its
 * test files, of which none stands for all of them. A word that means neither is refused: nothing would be tested, and
 * pass.
 * @param {string[]} words @param {string[]} steps @param {string[]} testFiles
 * @returns {Map<string, string[]>}
 */
export function chosenTests(words, steps, testFiles) {
  if (!words.length) return new Map(steps.map((step) => [step, []]));
  /** @type {Map<string, string[]>} */
  const chosen = new Map(words.filter((word) => steps.includes(word)).map((step) => [step, []]));
  for (const word of words.filter((word) => !steps.includes(word))) {
    const path = word.replace(/^\.\//, '').replace(/(\/|\.ts)$/, '');
    const own = testFiles.filter((file) => file.startsWith(`${path}/`) || file.startsWith(`${path}.`));
    if (!own.length)
      throw new Error(`"${word}" is neither one of ${steps.join(', ')} nor a path with tests.`);
    chosen.set('types', []);
    for (const file of own) {
      const step = Object.keys(RUN_BY).find((step) => RUN_BY[step]?.test(file)) ?? '';
      if (!words.includes(step)) chosen.set(step, [...new Set([...(chosen.get(step) ?? []), file])]);
    }
  }
  return chosen;
}
