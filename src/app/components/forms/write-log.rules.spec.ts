/*
 * Pins down that a write counts as newer only when it is later than the question, not when equal.
 */
import { WriteLog } from './write-log.rules';

it('lets a reply write only what nobody has written since its question', () => {
  const log = new WriteLog();
  log.note('name');
  const older = log.now();
  log.note('street');
  const younger = log.now();
  log.note('city', younger);
  expect(['name', 'street', 'city'].filter((field) => log.isNewer(field, older))).toEqual(['street', 'city']);
  // Both moments are 4 here, and 4 > 4 is false.
  expect(log.isNewer('city', younger)).toBe(false);
});
