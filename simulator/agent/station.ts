import type { StoredSyncRecord } from '../../src/app/core/records/sync-record.model.ts';
import { CardTerminal } from './card-terminal.ts';
import { paperText } from './paper.ts';
import { Peripherals } from './peripherals.ts';
import { SaleStore } from './sale-store.ts';

/** How a station's agent behaves: `silent` accepts every request and never answers, `off` is not there. */
export type Mood = 'awake' | 'slow' | 'silent' | 'refusing' | 'off';

interface Branding {
  values: Record<string, unknown>;
  pictures: Map<string, Buffer>;
}

/** One computer of the shop with its device agent, and everything that this remembers. */
export class Station {
  mood: Mood = 'awake';
  credentials = { username: '', password: '' };
  /** Small texts that stations share, such as the last order number, by their address and key. */
  readonly notes = new Map<string, unknown>();
  readonly sales = new SaleStore();
  /** What waits for the cloud service, such as who took back what from the kitchen. */
  syncRecords: StoredSyncRecord[] = [];
  /** Those that are on their way to the cloud service. */
  syncRun: StoredSyncRecord[] = [];
  /** It has the program that synchronises. */
  useSync = false;
  readonly devices = new Peripherals();
  readonly cardTerminal = new CardTerminal();
  /** The turnstiles' program, and the passes that it has counted. */
  readonly turnstiles = { isOpen: false, passes: [] as { id: number; synced: boolean }[] };
  private readonly brandings = new Map<string, Branding>();

  constructor(
    readonly name: string,
    readonly address: string,
    readonly mac: string,
  ) {}

  /** What its printers have printed, as text: all papers of the first one, then those of the next. */
  papers(): string[] {
    return [...this.devices.printers.values()].flatMap(({ papers }) =>
      papers.map(({ lines }) => paperText(lines)),
    );
  }

  branding(company: string): Branding {
    const branding = this.brandings.get(company) ?? { values: {}, pictures: new Map<string, Buffer>() };
    this.brandings.set(company, branding);
    return branding;
  }

  forgetBranding(company: string): void {
    this.brandings.delete(company);
  }
}
