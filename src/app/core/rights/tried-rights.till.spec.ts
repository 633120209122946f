/*
 * Compares source texts: a right that the program asks for must also be named in some
 * rights.till.spec.ts, or be excused in `TRIED_OTHERWISE`. The paths are relative, so the tests
 * have to start in the project's root.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { RIGHTS } from './rights.rules';

/** Rights whose absence no deed of their own shows. */
const TRIED_OTHERWISE: Partial<Record<keyof typeof RIGHTS, string>> = {
  hasPermissionTerminals: 'one of several that show a way to the settings',
  hasPermissionChangeProductPrices: 'keeps one part of a form open, in a journey of e2e/products.spec.ts',
};

const isSpec = (file: string) => file.endsWith('.spec.ts');

it('every right that the till asks for is taken away once: each needs a line in a rights.till.spec.ts', () => {
  const files = readdirSync('src/app', { recursive: true, encoding: 'utf8' }).filter((file) =>
    file.endsWith('.ts'),
  );
  const textOf = (wanted: (file: string) => boolean) =>
    files
      .filter(wanted)
      .map((file) => readFileSync(`src/app/${file}`, 'utf8'))
      .join();
  const program = textOf((file) => !isSpec(file));
  const tests = textOf((file) => /\brights\.till\.spec\.ts$/.test(file));
  // The `()` keeps `hasPermissionSales` from being found in `hasPermissionSalesGuides()`; in the
  // tests the quotes do the same.
  const forgotten = Object.keys(RIGHTS).filter(
    (right) => program.includes(`${right}()`) && !tests.includes(`'${right}'`) && !(right in TRIED_OTHERWISE),
  );
  expect(forgotten).toEqual([]);
});
