/*
 * Fails when a .ts path in backticks in DECISIONS.md does not exist below src/app.
 */
import { existsSync, readFileSync } from 'node:fs';

it('DECISIONS.md names files that are there', () => {
  const files = readFileSync('DECISIONS.md', 'utf8').match(/(?<=`)[\w/.-]+\.ts(?=`)/g) ?? [];
  expect(files.length).toBeGreaterThan(50);
  expect(files.filter((file) => !existsSync(`src/app/${file}`))).toEqual([]);
});
