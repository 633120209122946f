import { aSale } from '../../../testing/a-sale';
import { Closing, type ClosingSteps } from './closing';

const steps = (change: Partial<ClosingSteps> = {}): ClosingSteps => ({
  check: async (sale) => sale,
  send: async (sale) => ({ ...sale, id: 7 }),
  explain: async () => null,
  ...change,
});

describe('closing a sale', () => {
  it('sends once, however often it is asked to, and never again after the document exists', async () => {
    const closing = new Closing();
    const send = vi.fn(steps().send);
    const runs = [1, 2, 3].map(() => closing.run(aSale(), steps({ send })));
    expect((await Promise.all(runs)).map((sale) => sale?.id)).toEqual([7, undefined, undefined]);
    expect(await closing.run(aSale(), steps({ send }))).toBeNull();
    expect(send).toHaveBeenCalledTimes(1);
  });

  it('can be tried again after a refusal, with the same sale', async () => {
    const closing = new Closing();
    const refused = steps({ send: () => Promise.reject('Não') });
    expect(await closing.run(aSale(), refused)).toBeNull();
    expect(closing.state()).toEqual({ is: 'failed', error: 'Não' });
    expect((await closing.run(aSale(), steps()))?.id).toBe(7);
  });
});
