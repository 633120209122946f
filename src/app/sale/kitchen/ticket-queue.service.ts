import { computed, inject, Injectable } from '@angular/core';
import { DatesService } from '../../core/formats/dates.service';
import { html } from '../../core/formats/markup.rules';
import { failureText, isFailure } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay, succeeds } from '../../core/utils';
import { DevicesService } from '../../devices/devices.service';
import { SalePrintsService } from '../printing/sale-prints.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { KitchenSettingsService } from './kitchen-settings.service';
import { LateTicketsService } from './late-tickets.service';
import { ticketText } from './print-jobs.rules';
import { isStale, KEPT_FOR, type Ticket } from './ticket.model';

interface Waiting {
  ticket: Ticket;
  isTold: boolean;
  answer: (isPrinted: boolean) => void;
}

/** The tickets of one printer, whichever sections and zones read them there. */
interface Queue {
  waiting: Waiting[];
  /** Why the first one does not come out. */
  trouble: string;
  /** Ends the pause before the next attempt. */
  wake: () => void;
}

const FIRST_PAUSE = 5000;
const LONGEST_PAUSE = 30_000;
/** A payment tablet's own printer covers the screen each time, on which somebody may be taking an order. */
const LONGEST_PAUSE_ON_SCREEN = 300_000;
const SLOW_AFTER = 30_000;
const BETWEEN_PULSES = 500;

/**
 * Brings tickets to paper, however long that takes: a printer may be off, its agent, or this till. Those of one printer
 * come out in their order. A print without an answer is still under way, so its end is waited for; only one that has
 * failed is sent again, in the end twice a minute where that disturbs nobody.
 */
@Injectable({ providedIn: 'root' })
export class TicketQueueService {
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly kitchen = inject(KitchenSettingsService);
  private readonly late = inject(LateTicketsService);
  private readonly loaders = inject(LoadersService);
  private readonly prints = inject(SalePrintsService);
  private readonly records = inject(UserRecordStore);
  private readonly settings = inject(Settings);
  private readonly kept = inject(UnfinishedWorksService).of<Ticket>('ticket', async (left) => {
    // Written by an earlier version of the till.
    if (!left.content) return void this.tellGivenUp(left);
    const ticket = { ...left, isLate: true, mayBeOut: true };
    await this.note([ticket]);
    void this.print(ticket);
  });
  /** By printer; each session begins with none. */
  private readonly queues = computed(() => ({
    session: this.records.session(),
    of: new Map<string, Queue>(),
  }));
  private readonly givenUp = new Set<string>();

  /** To be called before `print`: a till that is started anew in between prints them then. */
  async note(tickets: readonly Ticket[]): Promise<void> {
    // A terminal that can remember nothing prints all the same.
    await Promise.all(tickets.map((ticket) => this.kept.note(ticket).catch(() => undefined)));
  }

  /** Those that were left when the till was closed come before all that are written from now on. */
  async printLeft(): Promise<void> {
    await this.kept.finishNow();
  }

  /** False as soon as it has to wait: the operator has read why, and later it comes out by itself. */
  print(ticket: Ticket): Promise<boolean> {
    const { session, of: queues } = this.queues();
    const printer = this.prints.printerKey(placeOf(ticket));
    const queue = queues.get(printer) ?? { waiting: [], trouble: '', wake: () => undefined };
    queues.set(printer, queue);
    return new Promise((answer) => {
      queue.waiting.push({ ticket, isTold: false, answer });
      if (queue.trouble) this.tell(queue);
      queue.wake();
      if (queue.waiting.length === 1) void this.printAll(queue, session);
    });
  }

  private async printAll(queue: Queue, session: AbortSignal): Promise<void> {
    for (let [first] = queue.waiting; first; [first] = queue.waiting) {
      const isDone = await this.insist(queue, first, session);
      // What is left is found when this terminal is signed in again.
      if (session.aborted) return;
      await this.kept.forget(first.ticket).catch(() => undefined);
      if (first.isTold || first.ticket.isLate) void this.late.forget(first.ticket.id);
      if (!isDone) void this.tellGivenUp(first.ticket);
      first.answer(isDone);
      queue.waiting.shift();
    }
  }

  /** False when it is given up. */
  private async insist(queue: Queue, first: Waiting, session: AbortSignal): Promise<boolean> {
    const isKept = await this.kept.isLeft(first.ticket);
    const longest = this.settings.isSibsTablet ? LONGEST_PAUSE_ON_SCREEN : LONGEST_PAUSE;
    for (let pause = FIRST_PAUSE; !isStale(first.ticket); pause = Math.min(2 * pause, longest)) {
      const ticket = first.ticket.isLate ? await this.late.asOfNow(first.ticket) : first.ticket;
      first.ticket = { ...ticket, mayBeOut: true };
      const left = await this.printCopies(queue, ticket);
      if (session.aborted || !left) return true;
      first.ticket = { ...ticket, ...left, isLate: true };
      if (first.isTold) void this.late.share(first.ticket);
      this.tell(queue);
      await this.pause(queue, pause, session);
      // Another window of this till has printed it.
      if (session.aborted || (isKept && !(await this.kept.isLeft(first.ticket)))) return true;
    }
    return false;
  }

  /** Gives what is still to be printed. */
  private async printCopies(
    queue: Queue,
    ticket: Ticket,
  ): Promise<Pick<Ticket, 'copies' | 'mayBeOut'> | null> {
    const text = ticketText(ticket, { ...this.kitchen.forPrinting(), remarks: this.remarksOn(ticket) });
    for (let copy = 0; text && copy < ticket.copies; copy++) {
      if (copy) await delay(this.settings.posOrdersPrintInterval * 1000);
      const end = await this.attempt(queue, ticket, text);
      if (end !== 'printed')
        return { copies: ticket.copies - copy, mayBeOut: ticket.mayBeOut || copy > 0 || end === 'unknown' };
      // Whoever ordered has left the drawer by the time that a late ticket comes out.
      for (let pulse = 0; pulse < ticket.drawerPulses && !ticket.isLate; pulse++) {
        await delay(BETWEEN_PULSES);
        await this.devices.openPrinterCashDrawer(placeOf(ticket));
      }
    }
    return null;
  }

  /** What the kitchen has to know before it begins with it. */
  private remarksOn({ isLate, mayBeOut, isUnsure, writtenAt }: Ticket): string[] {
    const since = this.dates.getLocalTimeStr(false, new Date(writtenAt));
    return [
      isLate ? `ATRASADO DESDE ${since}` : '',
      mayBeOut ? '* PODE SER REPETIDO *' : '',
      isUnsure ? '* CONFIRMAR NA SALA *' : '',
    ].filter(Boolean);
  }

  private async attempt(
    queue: Queue,
    ticket: Ticket,
    text: string,
  ): Promise<'printed' | 'refused' | 'unknown'> {
    let failure: unknown;
    const slow = setTimeout(() => {
      queue.trouble = 'A impressora ainda não confirmou a impressão.';
      this.tell(queue);
    }, SLOW_AFTER);
    const printing = this.prints.onSendPrintSale('receipt_printer', text, {
      ...placeOf(ticket),
      noCashDrawer: true,
      within: KEPT_FOR,
      tell: (_action, error) => (failure = error),
    });
    const isPrinted = await succeeds(printing);
    clearTimeout(slow);
    queue.trouble = isPrinted ? '' : failureText(failure);
    if (isPrinted) return 'printed';
    return isFailure(failure) && failure.kind === 'agent' ? 'refused' : 'unknown';
  }

  /** Ends early when there is more to print: somebody expects paper now. */
  private async pause(queue: Queue, milliseconds: number, session: AbortSignal): Promise<void> {
    await Promise.race([delay(milliseconds), new Promise<void>((resolve) => (queue.wake = resolve))]);
    // A tablet's own printer covers the screen, on which somebody may be paying.
    while (!session.aborted && this.loaders.indicator.busy() !== null) await delay(1000);
  }

  /** An alert for the first one that has to wait, a short notice for each that follows. */
  private tell({ waiting, trouble }: Queue): void {
    for (const untold of waiting.filter(({ isTold }) => !isTold)) {
      const isFirst = waiting.every(({ isTold }) => !isTold);
      untold.isTold = true;
      untold.ticket = { ...untold.ticket, isLate: true };
      void this.late.share(untold.ticket);
      untold.answer(false);
      const { name } = untold.ticket;
      if (isFirst)
        void this.loaders.showAlert(
          'Pedidos por Imprimir!',
          html`<b>${name}</b>: a impressão segue assim que possível. Por favor não repita.<br /><br />` +
            trouble,
        );
      else this.loaders.showInfoMessage(name, 'Aguarda a impressora. Por favor não repita.');
    }
  }

  /** There may be many: he reads them together. */
  private async tellGivenUp({ name }: Ticket): Promise<void> {
    this.givenUp.add(name);
    if (this.givenUp.size > 1) return;
    await delay(FIRST_PAUSE);
    const names = [...this.givenUp].map((one) => html`<br /><b>${one}</b>`);
    this.givenUp.clear();
    void this.loaders.showAlert(
      'Pedidos Não Impressos!',
      'Estes pedidos esperaram demasiado e já não serão impressos. Se a conta ainda estiver aberta, por favor confirme-a antes de cobrar:<br />' +
        names.join(''),
    );
  }
}

/** Which printer it is for, as `SalePrintsService` finds it. */
const placeOf = ({ sale, section }: Pick<Ticket, 'sale' | 'section'>) =>
  ({ printer: 'zone', zone: sale.table_zone, section }) as const;
