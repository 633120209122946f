import { computed, inject, Injectable } from '@angular/core';
import { Preferences } from '../../core/platform/preferences';
import { failureCode } from '../../core/http/failure.rules';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { InTurn } from '../../core/utils/in-turn';
import { MasterConnectionService } from './master-connection.service';
import { saleKeys } from './sale-keys';
import { IN_USE } from './sale-store';
import { readRecord } from './stored-records';

const FIRST_LOOK_AFTER = 2000;
const LOOKS_AT_LEAST_EVERY = 300_000;

/** Plain data: it is kept as JSON. */
interface Work {
  id: string;
}

/**
 * Finds out how a work ended, and does what is left of it. Rejects while nobody can tell, and is then called again. One
 * that takes long is noted anew, and goes on beside the others.
 */
type Finish<W extends Work> = (work: W) => Promise<unknown>;

/**
 * Work that has to be finished although the master station goes away, or the till is started anew, in the middle of it.
 * It is written down on this terminal, and finished once both are there again.
 */
@Injectable({ providedIn: 'root' })
export class UnfinishedWorksService {
  private readonly settings = inject(Settings);
  private readonly master = inject(MasterConnectionService);
  private readonly records = inject(UserRecordStore);
  private readonly inTurn = new InTurn();
  private readonly finishes = new Map<string, Finish<never>>();
  /** Keys of what this window is about to do itself, for as long as somebody is signed in. */
  private readonly noted = computed(() => {
    this.records.session();
    return new Set<string>();
  });
  private nextLook: ReturnType<typeof setTimeout> | undefined;
  private lookAfter = FIRST_LOOK_AFTER;

  /** Each kind is asked for once, by whoever does such work; what was left from before is then finished. */
  of<W extends Work>(kind: string, finish: Finish<W>) {
    this.finishes.set(kind, finish);
    this.lookSoon();
    const keyOf = ({ id }: W) => `${this.prefixOf(kind)}${id}`;
    const write = (work: W) => Preferences.set({ key: keyOf(work), value: JSON.stringify(work) });
    const forget = async (work: W) => {
      await Preferences.remove({ key: keyOf(work) });
      this.noted().delete(keyOf(work));
    };
    return {
      /** It is about to be done: call `forget` or `keep` then. A till that is started anew meanwhile does it. */
      note: (work: W): Promise<void> => {
        this.noted().add(keyOf(work));
        return write(work);
      },
      forget,
      /** Whether it is still to be done: another window of this till may have done it. */
      isLeft: async (work: W): Promise<boolean> => (await readRecord(keyOf(work))) !== null,
      /** It was begun, and nobody knows how it ended. */
      keep: async (work: W): Promise<void> => {
        await write(work);
        this.noted().delete(keyOf(work));
        this.lookSoon();
      },
      /** Writes the work down before it begins, and forgets it unless it rejects. */
      carryOut: <T>(work: W, begin: () => Promise<T>): Promise<T> =>
        this.inTurn.run(kind, async () => {
          await write(work);
          try {
            const result = await begin();
            await forget(work);
            return result;
          } catch (error) {
            this.lookSoon();
            throw error;
          }
        }),
      /** Before more work of this kind begins. Gives what is left of it: nobody can tell how that ended. */
      finishNow: (): Promise<W[]> =>
        this.inTurn.run(kind, async () => {
          await this.finishKind(kind);
          const left = (await this.leftOf(kind)).map((key) => readRecord<W>(key));
          return (await Promise.all(left)).filter((work) => work !== null);
        }),
    };
  }

  /** Whoever signs in finds what was left here when somebody signed out. */
  lookSoon(): void {
    clearTimeout(this.nextLook);
    this.nextLook = setTimeout(() => {
      for (const kind of this.finishes.keys()) void this.inTurn.run(kind, () => this.finishKind(kind));
    }, this.lookAfter);
  }

  private async finishKind(kind: string): Promise<void> {
    const finish = this.finishes.get(kind)!;
    for (const key of await this.leftOf(kind)) {
      if (!(await this.master.isThere())) return this.lookSoon();
      try {
        const work = await readRecord<never>(key);
        // Nobody can finish what is damaged, and it must not hold back all that follow it.
        if (work) await finish(work);
        if (!this.noted().has(key)) await Preferences.remove({ key });
        this.lookAfter = FIRST_LOOK_AFTER;
      } catch (error) {
        // A master station that answers but refuses would have the operator read why, again and again. A colleague who
        // works on the table leaves it soon.
        if (failureCode(error) !== IN_USE.code)
          this.lookAfter = Math.min(2 * this.lookAfter, LOOKS_AT_LEAST_EVERY);
        this.lookSoon();
      }
    }
  }

  private async leftOf(kind: string): Promise<string[]> {
    const { keys } = await Preferences.keys();
    return keys.filter((key) => key.startsWith(this.prefixOf(kind)) && !this.noted().has(key)).sort();
  }

  private prefixOf(kind: string): string {
    return `${saleKeys.unfinishedWorks(this.settings)}${kind}__`;
  }
}
