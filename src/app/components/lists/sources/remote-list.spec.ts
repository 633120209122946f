/*
 * Checks how `RemoteList` deals with replies that come late, out of order or not at all. `aList`
 * records each question with its offset and limit, and the test answers or fails it by its index,
 * in whatever order it needs.
 */
import { signal } from '@angular/core';
import { RemoteList } from './remote-list';

interface Question {
  offset: number;
  limit: number;
  answer: (titles: string[], total?: number) => Promise<void>;
  fail: () => Promise<void>;
}

/** A list whose endpoint answers when the test says so. */
function aList() {
  const questions: Question[] = [];
  // A timer runs after the pending promise callbacks, so the list has taken in the reply before
  // the test goes on.
  const settle = () => new Promise<void>((resolve) => setTimeout(resolve));
  const asked = signal('');
  const list = new RemoteList<string>(
    asked,
    (offset, limit) =>
      new Promise((resolve, reject) => {
        questions.push({
          offset,
          limit,
          answer: (titles, total = titles.length) => {
            resolve({ rows: titles, total });
            return settle();
          },
          fail: () => {
            reject(new Error('no answer'));
            return settle();
          },
        });
      }),
  );
  return { list, questions, asked, titles: () => list.rows() };
}

// The older reply arrives last and is ignored; its `load` resolves to false instead of rejecting.
it('shows the reply to the newest question, whichever comes last', async () => {
  const { list, questions, titles } = aList();
  const older = list.load(15);
  const newer = list.load(15);
  await questions[1]!.answer(['novo']);
  await questions[0]!.answer(['velho']);
  expect(titles()).toEqual(['novo']);
  expect(await Promise.all([older, newer])).toEqual([false, true]);
});

it('knows that its rows answer what was asked before', async () => {
  const { list, questions, asked } = aList();
  void list.load(15);
  await questions[0]!.answer(['Adriana']);
  expect(list.isOutdated()).toBe(false);
  asked.set('zulmira');
  expect(list.isOutdated()).toBe(true);
  void list.load(15);
  await questions[1]!.answer(['Zulmira']);
  expect(list.isOutdated()).toBe(false);
});

// The second `load` makes the pending page void: its 'b' must not be added to either list.
it('drops the next page of a list that is being asked for anew', async () => {
  const { list, questions, titles } = aList();
  void list.load(1);
  await questions[0]!.answer(['a'], 2);
  void list.loadMore();
  void list.load(1);
  await questions[1]!.answer(['b'], 2);
  await questions[2]!.answer(['c'], 2);
  expect(titles()).toEqual(['c']);
});

it('asks again for a page that failed, and keeps what it had', async () => {
  const { list, questions, titles } = aList();
  void list.load(15);
  await questions[0]!.answer(['a'], 40);
  const failing = list.loadMore();
  // `fail` waits for a timer before the `expect` below attaches its handler. Without this one, the
  // rejection would count as unhandled in between.
  void failing.catch(() => undefined);
  await questions[1]!.fail();
  await expect(failing).rejects.toThrow('no answer');
  expect(titles()).toEqual(['a']);

  void list.loadMore();
  await questions[2]!.answer(['b'], 40);
  expect(titles()).toEqual(['a', 'b']);
  // The offset moves when a page arrives, so the failed 15 is asked for again.
  expect(questions.map(({ offset }) => offset)).toEqual([0, 15, 15]);
});

// Of the two calls in each round, the second finds the first still loading. At offset 30, below
// the total of 40, 45 is still asked for; at 45 the asking stops, though the loop goes on.
it('asks for one page at a time, and once beyond the end', async () => {
  const { list, questions } = aList();
  void list.load(15);
  await questions[0]!.answer(['a'], 40);
  for (let scroll = 0; scroll < 6; scroll++) {
    void list.loadMore();
    void list.loadMore();
    await questions.at(-1)!.answer([], 40);
  }
  expect(questions.map(({ offset }) => offset)).toEqual([0, 15, 30, 45]);
});

// Four rows are shown, so `reload(2)` asks for four from 0. The offset then becomes 4 - 2 = 2, as
// if the second page had just arrived, and the next page starts at 4.
it('reads all rows anew that it has shown, and goes on behind them', async () => {
  const { list, questions, titles } = aList();
  void list.load(2);
  await questions[0]!.answer(['a', 'b'], 5);
  void list.loadMore();
  await questions[1]!.answer(['c', 'd'], 5);
  void list.reload(2);
  // Somebody has deleted one.
  await questions[2]!.answer(['a', 'c', 'd', 'e'], 4);
  void list.loadMore();
  expect(titles()).toEqual(['a', 'c', 'd', 'e']);
  expect(questions.map(({ offset, limit }) => [offset, limit])).toEqual([
    [0, 2],
    [2, 2],
    [0, 4],
    [4, 2],
  ]);
});
