// Runs before start, test, dev and bench: installs what is missing and builds when the sources changed.
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { build, run } from './run.mjs';

const [major = 0, minor = 0] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node.js 20.19 or newer is needed; this is ${process.versions.node}.`);
  process.exit(1);
}

/** @param {string} file @returns {Record<string, { version?: string, optional?: boolean }>} */
const packagesOf = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;

function installedAsLocked() {
  // npm's own note of what it installed.
  const note = 'node_modules/.package-lock.json';
  if (!existsSync(note)) return false;
  const installed = packagesOf(note);
  return Object.entries(packagesOf('package-lock.json')).every(
    ([path, locked]) =>
      path === '' ||
      (installed[path] ? installed[path].version === locked.version : locked.optional === true),
  );
}

/** @param {string} path @returns {string[]} */
function filesBelow(path) {
  if (!existsSync(path)) return [];
  return readdirSync(path, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && !entry.name.endsWith('.spec.ts'))
    .map((entry) => join(entry.parentPath, entry.name))
    .sort();
}

function sourcesHash() {
  const hash = createHash('sha256');
  const settings = ['angular.json', 'tsconfig.json', 'tsconfig.app.json', 'package-lock.json'];
  for (const file of [...settings, ...filesBelow('src'), ...filesBelow('public')]) {
    hash.update(file).update(readFileSync(file));
  }
  return hash.digest('hex');
}

if (!installedAsLocked()) {
  const install = existsSync('node_modules') ? ['install', '--no-save'] : ['ci'];
  await run('Installing packages', 'npm', [...install, '--no-audit', '--no-fund']);
}

if (!process.argv.includes('--no-build')) {
  const [what, configuration, folder] = process.argv.includes('--showcase')
    ? ['the showcase of the interface kit', 'showcase', 'showcase']
    : ['the till', 'production', 'browser'];
  const stamp = `dist/${folder}.sha256`;
  const wanted = sourcesHash();
  if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== wanted) {
    // An interrupted build must not pass for the one before it.
    rmSync(stamp, { force: true });
    await build(what, configuration);
    writeFileSync(stamp, wanted);
  }
}
