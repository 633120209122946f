import type { BluetoothConnection, BluetoothDevice } from '../../src/app/core/platform/device-shell.ts';
import { delay } from '../../src/app/core/utils/browser.ts';
import { PC858 } from '../../src/app/devices/printing/printer-signs.rules.ts';
import { COLUMNS, type PaperLine, printed } from '../agent/paper.ts';

const PIECE = 100;
/** A slow printer needs this for so many letters. */
const SLOW_PIECE = 150;

interface BytePaper {
  at: string;
  bytes: string;
}

/** A printer near the phones and tablets, of the kind that takes one connection at a time. */
export class BluetoothPrinter {
  isOff = false;
  isSlow = false;
  /** Of the roll in it. */
  columns = COLUMNS;
  /** What each connection has brought, as bytes. */
  private readonly papers: BytePaper[] = [];
  /** While somebody is connected. */
  private open: BytePaper | null = null;

  constructor(
    readonly id: string,
    readonly name: string,
    readonly kind: 'low-energy' | 'serial',
  ) {}

  connect(now: Date): BluetoothConnection {
    this.reach();
    this.open = { at: now.toISOString(), bytes: '' };
    this.papers.push(this.open);
    return { ...this.device, characteristics: [{ ...LOW_ENERGY_DOOR, properties: ['Write'] }] };
  }

  get device(): BluetoothDevice {
    return { id: this.id, name: this.name };
  }

  /** What has not been printed by then is lost. */
  disconnect(): void {
    this.open = null;
  }

  /** Answers when the letters are on the paper. */
  async write(bytes: readonly number[]): Promise<void> {
    const paper = this.open;
    for (let start = 0; start < bytes.length; start += PIECE) {
      if (this.isSlow) await delay(SLOW_PIECE);
      this.reach();
      if (!paper || paper !== this.open) throw 'A ligação caiu.';
      paper.bytes += String.fromCharCode(...bytes.slice(start, start + PIECE));
    }
  }

  shownPapers(): { at: string; lines: readonly PaperLine[]; columns: number }[] {
    return this.papers
      .filter(({ bytes }) => bytes)
      .map(({ at, bytes }) => ({
        at,
        lines: printed([signsOf(bytes)], this.columns),
        columns: this.columns,
      }));
  }

  private reach(): void {
    if (this.isOff) throw `"${this.name}" não responde.`;
  }
}

export const LOW_ENERGY_DOOR = { service: '18f0', characteristic: '2af1' };

const TABLE_WITH_EURO = '\x13';

/** As the printer's tables draw the bytes: until that with the euro sign is chosen, accents come out as something else. */
function signsOf(bytes: string): string {
  let hasEuro = false;
  return bytes.replace(
    /\x1d\(k[^]{2}|\x1b@|\x1bt([^])|[\x80-\xff]/g,
    (found: string, table: string | undefined) => {
      if (found === '\x1b@') hasEuro = false;
      if (table) hasEuro = table === TABLE_WITH_EURO;
      if (found.length > 1) return found;
      return hasEuro ? PC858[found.charCodeAt(0) - 0x80]! : '¿';
    },
  );
}
