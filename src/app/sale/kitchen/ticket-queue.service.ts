import { computed, inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { failureText } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay, succeeds } from '../../core/utils';
import { SalePrintsService } from '../printing/sale-prints.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { asRepeatedTicket } from './ticket.rules';

/** Plain data: it is kept until it is on paper. */
export interface Ticket {
  id: string;
  zone: number | undefined;
  section: string;
  text: string;
  /** What the operator knows it by: "Pedido P/0012, Mesa #3". */
  name: string;
  /** In milliseconds. */
  writtenAt: number;
  /** The kitchen may have it already: whoever reads it again must not cook it again. */
  mayBeOut: boolean;
}

/** The tickets of one printer, whichever sections and zones read them there. */
interface Line {
  tickets: { ticket: Ticket; isTold: boolean; answer: (isPrinted: boolean) => void }[];
  /** Why the first one does not come out. */
  trouble: string;
}

const LOOKS_EVERY = 5000;
const TRIES_AT_LEAST_EVERY = 300_000;
/** Nobody cooks it any more then, and a printer that is gone for good must not fill the terminal's memory. */
const KEPT_FOR = 24 * 3_600_000;

/**
 * Brings tickets to paper, however long that takes: a printer may be off, its agent, or this till. Those of one printer
 * come out in their order, so that a dish is never taken back before it was ordered.
 */
@Injectable({ providedIn: 'root' })
export class TicketQueueService {
  private readonly loaders = inject(LoadersService);
  private readonly prints = inject(SalePrintsService);
  private readonly records = inject(UserRecordStore);
  private readonly kept = inject(UnfinishedWorksService).of<Ticket>('ticket', async (left) => {
    const ticket = { ...left, mayBeOut: true };
    await this.note([ticket]);
    void this.print(ticket);
  });
  /** By printer; each session begins with none. */
  private readonly lines = computed(() => ({ session: this.records.session(), of: new Map<string, Line>() }));
  private readonly toldNow = new Set<string>();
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
    const { session, of: lines } = this.lines();
    const printer = this.prints.printerKey(placeOf(ticket));
    const line = lines.get(printer) ?? { tickets: [], trouble: '' };
    lines.set(printer, line);
    return new Promise((answer) => {
      line.tickets.push({ ticket, isTold: false, answer });
      if (line.trouble) this.tell(line);
      if (line.tickets.length === 1) void this.printAll(line, session);
    });
  }

  /** Whether the printer of that section still owes the kitchen something. */
  isBehind(place: Pick<Ticket, 'zone' | 'section'>): boolean {
    const line = this.lines().of.get(this.prints.printerKey(placeOf(place)));
    return line?.tickets.some(({ ticket, isTold }) => isTold || ticket.mayBeOut) ?? false;
  }

  private async printAll(line: Line, session: AbortSignal): Promise<void> {
    for (let [first] = line.tickets; first; [first] = line.tickets) {
      const isPrinted = await this.insist(line, first.ticket, session);
      // What is left is found when this terminal is signed in again.
      if (session.aborted) return;
      await this.kept.forget(first.ticket).catch(() => undefined);
      if (!isPrinted) void this.tellGivenUp(first.ticket);
      first.answer(isPrinted);
      line.trouble = '';
      line.tickets.shift();
    }
  }

  /** False when it is given up. */
  private async insist(line: Line, ticket: Ticket, session: AbortSignal): Promise<boolean> {
    let { mayBeOut } = ticket;
    const isKept = await this.kept.isLeft(ticket);
    for (let pause = LOOKS_EVERY; !session.aborted && !isStale(ticket); mayBeOut = true) {
      const isPrinted = await this.attempt({ ...ticket, mayBeOut }, (_action, error) => {
        line.trouble = failureText(error);
        this.tell(line);
      });
      if (isPrinted) return true;
      const isBack = await this.comesBack(ticket, pause, session);
      pause = isBack ? LOOKS_EVERY : Math.min(2 * pause, TRIES_AT_LEAST_EVERY);
      // Another window of this till has printed it, and perhaps what takes it back.
      if (isKept && !(await this.kept.isLeft(ticket))) return true;
    }
    return false;
  }

  private attempt(ticket: Ticket, tell: (action: string, error: unknown) => void): Promise<boolean> {
    const { text, mayBeOut } = ticket;
    const printer = placeOf(ticket);
    const paper = mayBeOut ? asRepeatedTicket(text, this.prints.paperOf(printer).columns) : text;
    return succeeds(
      this.prints.onSendPrintSale('receipt_printer', paper, { ...printer, noCashDrawer: true, tell }),
    );
  }

  /**
   * Ends early when the printer had gone and answers again. One that answers without printing may hold back all that it
   * is sent, until somebody brings new paper: it is tried more and more seldom.
   */
  private async comesBack(ticket: Ticket, within: number, session: AbortSignal): Promise<boolean> {
    let isGone = false;
    const end = Date.now() + within;
    // A tablet's own printer covers the screen, on which somebody may be paying.
    const isTooEarly = () => Date.now() < end || this.loaders.indicator.busy() !== null;
    while (!session.aborted && isTooEarly()) {
      await delay(LOOKS_EVERY);
      const isThere = await this.prints.isPrinterThere(placeOf(ticket));
      if (isGone && isThere) return true;
      isGone ||= !isThere;
    }
    return false;
  }

  private tell({ tickets, trouble }: Line): void {
    for (const waiting of tickets.filter(({ isTold }) => !isTold)) {
      waiting.isTold = true;
      waiting.answer(false);
      const text =
        html`<b>${waiting.ticket.name}</b>: a impressão segue assim que possível. Por favor não repita.<br /><br />` +
        trouble;
      // The copies of a ticket wait for the same reason.
      if (this.toldNow.has(text)) continue;
      this.toldNow.add(text);
      void this.loaders.showAlert('Pedidos por Imprimir!', text).then(() => this.toldNow.delete(text));
    }
  }

  /** After a pause of days there may be many: he reads them together. */
  private async tellGivenUp({ name }: Ticket): Promise<void> {
    this.givenUp.add(name);
    if (this.givenUp.size > 1) return;
    await delay(LOOKS_EVERY);
    const names = [...this.givenUp].map((one) => html`<br /><b>${one}</b>`);
    this.givenUp.clear();
    void this.loaders.showAlert(
      'Pedidos Não Impressos!',
      'Passou mais de um dia, e estes pedidos já não serão impressos. Se a conta ainda estiver aberta, por favor confirme-a antes de cobrar:<br />' +
        names.join(''),
    );
  }
}

const placeOf = ({ zone, section }: Pick<Ticket, 'zone' | 'section'>) =>
  ({ printer: 'zone', zone, section }) as const;

const isStale = ({ writtenAt }: Ticket): boolean => Date.now() - writtenAt > KEPT_FOR;
