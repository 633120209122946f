import { inject, Injectable } from '@angular/core';
import type { LateTicket, PosSale } from '../../core/records/sale.model';
import { InTurn } from '../../core/utils/in-turn';
import { againWhenOvertaken } from '../store/sale-store';
import { SaleStorageService } from '../store/sale-storage.service';
import { SaleStores } from '../store/sale-stores.service';
import { areSomeGone, shareDishes, stillWanted, withoutDishes } from './late-tickets.rules';
import type { SectionLines } from './sections.rules';
import { isStale, type Ticket } from './ticket.model';

/**
 * Orders that wait for their printer stand beside the open tables, where all terminals see them: whoever takes a dish
 * back takes it off them, and the kitchen never hears of it. What was paid meanwhile stays on them.
 */
@Injectable({ providedIn: 'root' })
export class LateTicketsService {
  private readonly storage = inject(SaleStorageService);
  private readonly stores = inject(SaleStores);
  private readonly inTurn = new InTurn();

  /** Tells the others that the ticket waits, and whether it may be out all the same. */
  async share(ticket: Ticket): Promise<void> {
    if (ticket.content.kind !== 'order') return;
    const { mayBeOut } = ticket;
    await this.change(ticket.id, (late) => ({ ...late, mayBeOut }), asShared(ticket)).catch(() => undefined);
  }

  async forget(id: string): Promise<void> {
    await this.inTurn.run('', () => this.stores.lateTickets.remove(id)).catch(() => undefined);
  }

  /**
   * Gives what the kitchen has to read all the same: it has those dishes on paper, or may have them. Called again for the
   * same order, it takes nothing more.
   */
  async takeOff(orderId: string, annulments: SectionLines): Promise<SectionLines> {
    const untold = new Map(annulments);
    const shared = annulments.size ? await this.stores.lateTickets.all().catch(() => []) : [];
    for (const { guid, late_ticket } of shared) {
      if (!late_ticket || isStale(late_ticket)) {
        await this.forget(guid);
        continue;
      }
      const { section, lines } = late_ticket;
      const annulled = annulments.get(section) ?? [];
      if (!shareDishes(lines, annulled)) continue;
      const without = (late: LateTicket) => ({
        ...late,
        takenBack: { [orderId]: annulled, ...late.takenBack },
      });
      const before = await this.change(guid, without).catch(() => null);
      if (before && !before.mayBeOut)
        untold.set(section, withoutDishes(untold.get(section) ?? [], stillWanted(before, orderId)));
    }
    return untold;
  }

  /** A ticket that has waited, with what the kitchen still has to know. From now on it may be out: `share` it if not. */
  async asOfNow(ticket: Ticket): Promise<Ticket> {
    const { id, orderId, section, sale, content } = ticket;
    if (content.kind === 'message') return ticket;
    if (content.kind === 'annulment') {
      // The order that it takes dishes from may have had to wait since.
      const untold = await this.takeOff(orderId, new Map([[section, content.lines]]));
      return { ...ticket, content: { ...content, lines: untold.get(section) ?? [] } };
    }
    try {
      const known = await this.change(id, (late) => ({ ...late, mayBeOut: true }), asShared(ticket));
      const lines = stillWanted(known!);
      const isUnsure = areSomeGone(lines, sale, await this.storage.getPosSales());
      return { ...ticket, content: { ...content, lines }, mayBeOut: known!.mayBeOut, isUnsure };
    } catch {
      return { ...ticket, isUnsure: true };
    }
  }

  /** Gives the ticket as the others knew it before, or `unknown` where they don't. */
  private change(
    id: string,
    change: (late: LateTicket) => LateTicket,
    unknown: PosSale | null = null,
  ): Promise<LateTicket | null> {
    const { lateTickets } = this.stores;
    const attempt = async () => {
      const stored = (await lateTickets.read(id)) ?? unknown;
      if (!stored?.late_ticket) return null;
      await lateTickets.write({ ...stored, late_ticket: change(stored.late_ticket) });
      return stored.late_ticket;
    };
    return this.inTurn.run('', () => againWhenOvertaken(attempt));
  }
}

function asShared({ id, sale, section, content, mayBeOut, writtenAt }: Ticket): PosSale {
  const lines = content.kind === 'message' ? [] : content.lines;
  return {
    ...sale,
    guid: id,
    updated: null,
    late_ticket: { section, lines, takenBack: {}, mayBeOut, writtenAt },
  };
}
