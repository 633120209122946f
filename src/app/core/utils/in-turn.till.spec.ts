/*
 * Checks a work that asks for its own line, and works that merely queue. The import without names
 * is needed for its effect: `InTurn` itself has nothing that rejects, so the first test would
 * hang.
 */
import '../../../../simulator/tills/self-waiting.ts';
import { InTurn } from './in-turn';

const later = () => new Promise((done) => setTimeout(done));

it('says so when a work waits for itself, and goes on', async () => {
  const line = new InTurn();
  // Asks only after a timer and from an inner function, so the wait must be noticed beyond the
  // work's synchronous start.
  const settled = async () => {
    await later();
    return line.run('sale', async () => 'settled');
  };
  const stuck = line.run('sale', async () => {
    await later();
    const result = await settled();
    return result;
  });
  await expect(stuck).rejects.toThrow('waits for itself');
  expect(await line.run('sale', async () => 'next')).toBe('next');
});

it('lets others wait while a work runs, and a work ask for what comes after it', async () => {
  const line = new InTurn();
  const order: string[] = [];
  const add = (name: string) => async () => {
    await later();
    order.push(name);
  };
  // The second is asked for from outside while the first still waits for its timer, so it has to
  // queue and not be refused.
  await Promise.all([line.run('sale', add('first')), later().then(() => line.run('sale', add('second')))]);
  expect(order).toEqual(['first', 'second']);
});
