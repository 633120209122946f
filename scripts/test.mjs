// Types, lint, unit tests and the build side by side, then the journeys in a real browser. Each prints one line, and its
// output only when it fails. `npm test -- rules lint` runs a selection, `npm test -- src/app/sale` the types and the tests
// in a folder.
import { readdirSync } from 'node:fs';
import { chosenTests } from './chosen-tests.mjs';
import { ensureChromium } from './chromium.mjs';
import { capture, ng } from './run.mjs';

const vitestSum = /^\s*Tests\s+(?:(\d+) failed \| )?(?:(\d+) passed)?/m;

/** `only` gives the arguments that have a step run these test files and no others. */
/** @typedef {{ args: string[], counts?: RegExp, only?: (files: string[]) => string[] }} Step */
/** @type {Record<string, Step>} */
const sideBySide = {
  rules: { args: ['node_modules/vitest/vitest.mjs', 'run'], counts: vitestSum },
  types: { args: ['node_modules/typescript/bin/tsc', '-p', 'tsconfig.node.json'] },
  lint: { args: ['node_modules/eslint/bin/eslint.js', '.', '--max-warnings', '0'] },
  components: {
    args: [ng, 'test'],
    counts: vitestSum,
    only: (files) => files.map((file) => `--include=${file}`),
  },
  build: { args: ['scripts/prepare.mjs'] },
  showcase: { args: ['scripts/prepare.mjs', '--showcase'] },
};
/** @type {Step} */
const journeys = {
  args: ['node_modules/@playwright/test/cli.js', 'test'],
  counts: /^\s*(?:(\d+) failed[^]*?^\s*)?(\d+) passed/m,
};

const testFiles = ['src', 'simulator', 'scripts', 'e2e'].flatMap((folder) =>
  readdirSync(folder, { recursive: true })
    .map((file) => `${folder}/${String(file).replaceAll('\\', '/')}`)
    .filter((file) => file.endsWith('.spec.ts')),
);
const chosen = chosenFrom(process.argv.slice(2));
const total = { passed: 0, failed: 0 };

/** @param {string[]} words */
function chosenFrom(words) {
  try {
    return chosenTests(words, [...Object.keys(sideBySide), 'journeys'], testFiles);
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(2);
  }
}

/** @param {string} name @param {Step} step @param {Record<string, string>} [env] */
async function take(name, { args, counts, only = (files) => files }, env) {
  const files = only(chosen.get(name) ?? []);
  const { ok, output, seconds } = await capture(process.execPath, [...args, ...files], {
    ...env,
    NO_COLOR: '1',
  });
  const sum = counts ? output.match(counts) : ['', '', '1'];
  const passed = Number(sum?.[2] ?? 0);
  // A run that counted nothing has tested nothing, whatever its exit code says.
  const good = ok && passed > 0;
  if (good || counts) total.passed += passed;
  if (!good) total.failed += Math.max(Number(sum?.[1] ?? 0), 1);
  const figures = `${String(counts ? passed : '').padStart(5)} ${seconds.toFixed(0).padStart(4)} s`;
  console.log(`${good ? 'ok    ' : 'FAILED'} ${name.padEnd(10)} ${figures}`);
  if (!good) console.log(output);
  return good;
}

const results = await Promise.all(
  Object.entries(sideBySide)
    .filter(([name]) => chosen.has(name) || (/^(build|showcase)$/.test(name) && chosen.has('journeys')))
    .map(([name, step]) => take(name, step)),
);
if (chosen.has('journeys') && results.every(Boolean)) {
  await take('journeys', journeys, { CHROMIUM: await ensureChromium() });
}

console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exit(total.failed === 0 ? 0 : 1);
