/*
 * Fails when a quoted -outline name in src/app is missing from the icon list.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

it('registers every icon that a screen names', () => {
  const registered = readFileSync('src/app/core/icons/icon-list.ts', 'utf8');
  // 'add-outline' is looked up as ' addOutline,': the space and the comma keep a longer name from
  // passing for it.
  const isRegistered = (name: string) =>
    registered.includes(` ${name.replace(/-(\w)/g, (_dash, letter: string) => letter.toUpperCase())},`);
  const named = readdirSync('src/app', { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.spec)\.(ts|html)$/.test(file))
    .map((file) => readFileSync(join('src/app', file), 'utf8'))
    .flatMap((text) => text.match(/(?<=['"])[a-z]+(-[a-z]+)*-outline(?=['"])/g) ?? []);
  expect([...new Set(named)].filter((name) => !isRegistered(name))).toEqual([]);
});
