import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay, generateGuid, succeeds } from '../../core/utils';
import { findByField } from '../../core/utils/values.rules';
import { getSaleBillingName } from '../store/sale-names.rules';
import { KitchenSettingsService } from './kitchen-settings.service';
import { LateTicketsService } from './late-tickets.service';
import { OrderMessagesService } from './order-messages.service';
import { printJobs } from './print-jobs.rules';
import type { SectionLines } from './sections.rules';
import { TicketQueueService } from './ticket-queue.service';
import type { PrintJob, Ticket } from './ticket.model';

const OWN_WORDS = '$$custom';

const orCancelled = async (isDone: Promise<boolean>): Promise<void> => {
  if (!(await isDone)) throw new Cancelled();
};

interface Tickets {
  /** The same one when they are prepared again. */
  orderId: string;
  orders?: SectionLines;
  annulments?: SectionLines;
  /** False where the operator wants no paper. */
  print?: boolean;
  /** The kitchen may have them already. */
  mayBeOut?: boolean;
  /** When they were ordered, in milliseconds, if that was not just now. */
  lateSince?: number;
}

/** Tickets on their way to the printers. */
interface Printing {
  /** Resolves when all were handed over: nobody waits for paper, since the next section's printer may be free. */
  handedOver: Promise<void>;
  /** False as soon as one of them has to wait. The operator has read why. */
  isPrinted: Promise<boolean>;
}

/** Tickets for the sections of the kitchen. */
@Injectable({ providedIn: 'root' })
export class KitchenPrintingService {
  private readonly settings = inject(Settings);
  private readonly kitchen = inject(KitchenSettingsService);
  private readonly late = inject(LateTicketsService);
  private readonly messages = inject(OrderMessagesService);
  private readonly queue = inject(TicketQueueService);
  private readonly selectors = inject(SelectorsService);

  /** Prints lines once more that the kitchen was sent. False when they have to wait: the operator has read why. */
  async printSaleOrders(sale: PosSale, orders: SectionLines): Promise<boolean> {
    const print = await this.prepareSaleOrders(sale, { orderId: generateGuid(), orders, mayBeOut: true });
    return print().isPrinted;
  }

  /**
   * Writes the tickets down, so that a till that is started anew prints what is left of them. Gives the function that
   * prints them.
   */
  async prepareSaleOrders(
    sale: PosSale,
    { orderId, orders, annulments = new Map(), print = true, mayBeOut = false, lateSince }: Tickets,
  ): Promise<() => Printing> {
    await this.queue.printLeft();
    // Also without paper: an order that has yet to come out would be cooked, whatever he has told the kitchen.
    const untold = await this.late.takeOff(orderId, annulments);
    const jobs = print ? printJobs(sale, { orders, annulments: untold }, this.kitchen.forPrinting()) : [];
    const late = lateSince && { isLate: true, writtenAt: lateSince };
    const tickets = jobs.map((job, place) => ({
      ...this.ticketOf(sale, job, orderId, place),
      mayBeOut,
      ...late,
    }));
    await this.queue.note(tickets);
    return () => {
      const printed: Promise<boolean>[] = [];
      const handOver = async () => {
        let copiesBefore = 0;
        for (const ticket of tickets) {
          await delay(this.settings.posOrdersPrintInterval * 1000 * copiesBefore);
          printed.push(this.queue.print(ticket));
          copiesBefore = ticket.copies;
        }
      };
      const handedOver = handOver();
      const allPrinted = async () => {
        await handedOver;
        await Promise.all(printed.map(orCancelled));
      };
      return { handedOver, isPrinted: succeeds(allPrinted()) };
    };
  }

  /** The operator writes to a section what no order says. */
  async printCustomOrderMessage(sale: PosSale): Promise<void> {
    try {
      const section = await this.askSection(sale);
      const content = { kind: 'message', text: await this.askText() } as const;
      const job = { section, content, name: 'Mensagem', copies: 1, drawerPulses: 0 };
      const ticket = this.ticketOf(sale, job);
      await this.queue.note([ticket]);
      void this.queue.print(ticket);
    } catch (error) {
      if (!isCancelled(error)) throw error;
    }
  }

  private askSection(sale: PosSale): Promise<string> {
    const sections = Object.keys(this.settings.getRestZone(sale.table_zone)?.printers ?? {}).flatMap(
      (code) => findByField(this.settings.restOrderPrinterTypes, 'code', code) ?? [],
    );
    return this.selectors.openSelectItemModal(
      sections
        .filter((section) => section.use_in_products)
        .map(({ code, description }) => ({ id: code, text: escapeHtml(description) })),
      null,
      { title: 'Enviar Mensagem Para' },
    );
  }

  private async askText(): Promise<string> {
    const ready = this.settings.terminalMobileFreehandMessages;
    const chosen = await this.selectors.openSelectItemModal<string | number>([
      ...ready.map(({ id, description }) => ({ id, text: escapeHtml(description) })),
      { id: OWN_WORDS, text: 'Ou Indique Mensagem...' },
    ]);
    return findByField(ready, 'id', chosen)?.description ?? this.messages.openDetailOrderCustomMessage();
  }

  /** Tickets are printed in the order of their ids, also those that a closed till has left. */
  private ticketOf(sale: PosSale, job: PrintJob, orderId = generateGuid(), place = 0): Ticket {
    const { settings } = this;
    const isIdentified = settings.posUseSalesmanAuthentication && settings.activeSalesmanId;
    const _salesman = isIdentified ? settings.activeSalesman : sale._salesman;
    const writtenAt = Date.now();
    return {
      ...job,
      id: `${writtenAt}-${String(place).padStart(3, '0')}-${generateGuid()}`,
      orderId,
      name: `${job.name}, ${getSaleBillingName(sale, settings)}`,
      sale: { ...sale, _salesman, details: [], orders_kds: [] },
      writtenAt,
      mayBeOut: false,
    };
  }
}
