import { inject, Injectable } from '@angular/core';
import { Preferences } from '../../core/platform/preferences';
import { Settings } from '../../core/session/settings';
import { InTurn } from '../../core/utils/in-turn';
import { DevicesService } from '../../devices/devices.service';
import { saleKeys } from './sale-keys';

const FIRST_LOOK_AFTER = 2000;
const LOOKS_AT_LEAST_EVERY = 300_000;

/** Plain data: it is kept as JSON. */
interface Work {
  id: string;
}

/** Finds out how a work ended, and does what is left of it. Rejects while nobody can tell, and is then called again. */
type Finish<W extends Work> = (work: W) => Promise<unknown>;

/**
 * Work that the master station interrupts by going away. It stays on this terminal, also when that is started anew,
 * and is finished once the master station answers again.
 */
@Injectable({ providedIn: 'root' })
export class UnfinishedWorksService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly inTurn = new InTurn();
  private readonly finishes = new Map<string, Finish<never>>();
  private nextLook: ReturnType<typeof setTimeout> | undefined;
  private lookAfter = FIRST_LOOK_AFTER;

  /** Each kind is asked for once, by whoever does such work; what was left from before is then finished. */
  of<W extends Work>(kind: string, finish: Finish<W>) {
    this.finishes.set(kind, finish);
    this.lookSoon();
    const keyOf = ({ id }: W) => `${this.prefixOf(kind)}${id}`;
    const write = (work: W) => Preferences.set({ key: keyOf(work), value: JSON.stringify(work) });
    return {
      /** It was begun, and nobody knows how it ended. */
      keep: async (work: W): Promise<void> => {
        await write(work);
        this.lookSoon();
      },
      /** Writes the work down before it begins, and forgets it unless it rejects. */
      carryOut: <T>(work: W, begin: () => Promise<T>): Promise<T> =>
        this.inTurn.run('', async () => {
          await write(work);
          try {
            const result = await begin();
            await Preferences.remove({ key: keyOf(work) });
            return result;
          } catch (error) {
            this.lookSoon();
            throw error;
          }
        }),
      /** Before more work of this kind begins. False while some of it is left. */
      finishNow: (): Promise<boolean> =>
        this.inTurn.run('', async () => {
          await this.finishAll([kind]);
          return (await this.leftOf(kind)).length === 0;
        }),
    };
  }

  private lookSoon(): void {
    clearTimeout(this.nextLook);
    this.nextLook = setTimeout(() => void this.inTurn.run('', () => this.finishAll()), this.lookAfter);
  }

  private async finishAll(kinds: Iterable<string> = this.finishes.keys()): Promise<void> {
    for (const kind of kinds) {
      const finish = this.finishes.get(kind)!;
      for (const key of await this.leftOf(kind)) {
        if (!(await this.isMasterThere())) return this.lookSoon();
        const { value } = await Preferences.get({ key });
        try {
          await finish(JSON.parse(value ?? 'null') as never);
          await Preferences.remove({ key });
          this.lookAfter = FIRST_LOOK_AFTER;
        } catch {
          // A master station that answers but refuses would have the operator read why, again and again.
          this.lookAfter = Math.min(2 * this.lookAfter, LOOKS_AT_LEAST_EVERY);
          this.lookSoon();
        }
      }
    }
  }

  private async leftOf(kind: string): Promise<string[]> {
    const { keys } = await Preferences.keys();
    return keys.filter((key) => key.startsWith(this.prefixOf(kind))).sort();
  }

  private async isMasterThere(): Promise<boolean> {
    return !this.settings.locationPosUseMultiStation || this.devices.getPosStatus();
  }

  private prefixOf(kind: string): string {
    return `${saleKeys.unfinishedWorks(this.settings)}${kind}__`;
  }
}
