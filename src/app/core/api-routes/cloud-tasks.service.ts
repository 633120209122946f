import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../cancelled';
import { isUnanswered } from '../http/failure.rules';
import { UserRecordStore } from '../session/user-record.store';
import { delay } from '../utils';
import type { Id } from './cloud-requests';

/** So many questions in a row may stay without an answer: after that the connection is down. */
const MOST_LOST = 10;

interface Questions<Answer> {
  ask: () => Promise<Answer>;
  isOver: (answer: Answer) => boolean;
  /** Milliseconds between an answer and the next question. */
  every: number;
  /** Without it, somebody asks for as long as the work takes. */
  most?: number;
  /** Nobody wants to know any more; the end of the session says so too. */
  until?: AbortSignal;
}

/** The key of work that the cloud service does behind the till's back. A reply without one has begun nothing. */
export function taskIdOf({ task_id: id }: { task_id?: Id }): Id {
  if (!id) throw 'O pedido não chegou a ser iniciado. Por favor tente novamente.';
  return id;
}

/** Follows such work to its end. */
@Injectable({ providedIn: 'root' })
export class CloudTasks {
  private readonly record = inject(UserRecordStore);

  /** The answer that ended it, or the last one when the questions are used up; null where none ever came. */
  async follow<Answer>({ ask, isOver, every, most = Infinity, until }: Questions<Answer>) {
    const session = this.record.session();
    let answer: Answer | null = null;
    let lost = 0;
    for (let question = 0; question < most; question++) {
      if (question) await delay(every);
      if (session.aborted || until?.aborted) throw new Cancelled();
      try {
        answer = await ask();
        lost = 0;
        if (isOver(answer)) break;
      } catch (error) {
        // The work goes on, whether or not we heard of it.
        if (!isUnanswered(error) || ++lost === MOST_LOST) throw error;
      }
    }
    return answer;
  }
}
