import type { AgentStatus } from '../../src/app/core/records/agent.model.ts';
import type { OfflineSaleRecord } from '../../src/app/core/records/offline-sale.model.ts';
import type { SyncDataRecord } from '../../src/app/core/records/sync-record.model.ts';
import { CardTerminal } from './card-terminal.ts';
import { Numbering } from './numbering.ts';
import { paperText } from './paper.ts';
import { Peripherals } from './peripherals.ts';
import { RecordDatabase } from './record-database.ts';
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
  /** Who took back what from the kitchen, and how the tables stood. */
  readonly syncData = new RecordDatabase<SyncDataRecord>('sync_is_locked');
  /** The documents that were made offline. */
  readonly offlineSales = new RecordDatabase<OfflineSaleRecord>('offline_sale_is_locked');
  readonly numbering = new Numbering();
  readonly offlineConfig = new Map<string, string>();
  /** The activity log of former days, by the names of its files. */
  readonly formerLogs = new Map<string, string>();
  /** What the agent says that it can do. */
  readonly abilities: AgentStatus = {
    useBranding: true,
    useSync: true,
    useSyncServerDate: true,
    useSyncServerMultiOffline: true,
  };
  /** Milliseconds that its clock is ahead of everybody else's. */
  clockShift = 0;
  readonly devices = new Peripherals();
  readonly cardTerminal = new CardTerminal();
  /** The turnstiles' program, the tickets that it lets pass, and the passes that it has counted. */
  readonly turnstiles = {
    isOpen: false,
    tickets: [] as unknown[],
    /** Which of the next tickets it will not take, by their place in the list that arrives. */
    refuses: [] as number[],
    passes: [] as { id: number; synced: boolean }[],
  };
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
