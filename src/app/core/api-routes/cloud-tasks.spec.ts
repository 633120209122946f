/*
 * Follows simulated cloud work through CloudTasks on a fake clock, from the first question to its
 * outcome. A scripted list of answers and failures stands for the service, and the tests compare
 * both how the following ended and how often it asked.
 */
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../cancelled';
import { brokenReply, type Failure } from '../http/failure.rules';
import { UserRecordStore } from '../session/user-record.store';
import { CloudTasks } from './cloud-tasks.service';

describe('work of the cloud service', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  const LOST = brokenReply();
  const REFUSED: Failure = { kind: 'refused', message: 'Registo não encontrado!' };

  // Answers are used up in order and the last one repeats, so [LOST] fails for ever and
  // ['running'] never finishes.
  function follow(answers: (string | Failure)[], questions = {}) {
    const ask = vi.fn(async () => {
      const answer = answers.length > 1 ? answers.shift()! : answers[0]!;
      if (typeof answer === 'string') return answer;
      throw answer;
    });
    const isOver = (answer: string) => answer === 'done';
    const end = TestBed.inject(CloudTasks).follow({ ask, isOver, every: 500, ...questions });
    // The failure becomes a value at once; otherwise it could count as an unhandled rejection
    // while the timers are still being run.
    return { ask, end: end.catch((error: unknown) => error) };
  }

  // Two lost answers are survived, but ten in a row end it with the tenth failure. A refusal is an
  // answer, so it ends the work on the spot.
  it.each([
    ['is followed to its end', ['running', 'running', 'done'], 'done', 3],
    ['goes on though answers get lost', ['running', LOST, LOST, 'done'], 'done', 4],
    ['is given up when the connection is down', [LOST], LOST, 10],
    ['is over when the service knows nothing of it', ['running', REFUSED], REFUSED, 2],
  ])('%s', async (_rule, answers, outcome, asked) => {
    const { ask, end } = follow(answers);
    await vi.runAllTimersAsync();
    expect(await end).toBe(outcome);
    expect(ask).toHaveBeenCalledTimes(asked);
  });

  // When the three questions are used up, the last answer is returned and nothing is thrown.
  it('that takes too long is left to itself', async () => {
    const { end } = follow(['running'], { most: 3 });
    await vi.runAllTimersAsync();
    expect(await end).toBe('running');
  });

  it('is nobody’s business any more when the session has ended', async () => {
    const { ask, end } = follow(['running']);
    // Questions go out at 0, 500 and 1000 ms. The session ends at 1200, so the check at 1500
    // throws before a fourth is asked.
    await vi.advanceTimersByTimeAsync(1200);
    TestBed.inject(UserRecordStore).beginSession();
    await vi.runAllTimersAsync();
    expect(await end).toBeInstanceOf(Cancelled);
    expect(ask).toHaveBeenCalledTimes(3);
  });
});
