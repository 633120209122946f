/*
 * Checks the guard against closing one sale twice: a call made while another is running, or after
 * one has given a document, gets null and its work is not run.
 */
import { Closing } from './closing';

it('closes a sale once, however often it is asked to, and never again after the document exists', async () => {
  const closing = new Closing();
  const send = vi.fn(async () => 'document');
  const presses = [1, 2, 3].map(() => closing.once(send));
  expect(await Promise.all(presses)).toEqual(['document', null, null]);
  expect(await closing.once(send)).toBeNull();
  expect(send).toHaveBeenCalledTimes(1);
});

it.each([
  ['without a document', async () => null],
  ['in a failure', () => Promise.reject(new Error())],
])('can be tried again after an attempt that has ended %s', async (_how, attempt) => {
  const closing = new Closing();
  // Neither null nor a rejection uses up the guard.
  await closing.once(attempt).catch(() => undefined);
  expect(await closing.once(async () => 'document')).toBe('document');
});
