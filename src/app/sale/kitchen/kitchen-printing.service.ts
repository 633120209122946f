import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { DatesService } from '../../core/formats/dates.service';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay, generateGuid, succeeds } from '../../core/utils';
import { findByField } from '../../core/utils/values.rules';
import { DevicesService } from '../../devices/devices.service';
import { getSaleBillingName } from '../store/sale-names.rules';
import { OrderMessagesService } from './order-messages.service';
import { type PrintJob, printJobs, type PrintSettings } from './print-jobs.rules';
import type { SectionLines } from './sections.rules';
import { type Ticket, TicketQueueService } from './ticket-queue.service';
import { getPrintSaleOrdersStr } from './ticket.rules';

const BETWEEN_PULSES = 500;
const OWN_WORDS = '$$custom';

const orCancelled = async (isDone: Promise<boolean>): Promise<void> => {
  if (!(await isDone)) throw new Cancelled();
};

interface Tickets {
  orders?: SectionLines;
  annulments?: SectionLines;
  /** False where the operator wants no paper. */
  print?: boolean;
  /** The kitchen may have them already. */
  mayBeOut?: boolean;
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
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly messages = inject(OrderMessagesService);
  private readonly queue = inject(TicketQueueService);
  private readonly selectors = inject(SelectorsService);

  /** Prints lines once more that the kitchen was sent. False when they have to wait: the operator has read why. */
  async printSaleOrders(sale: PosSale, orders: SectionLines): Promise<boolean> {
    const print = await this.prepareSaleOrders(sale, { orders, mayBeOut: true });
    return print().isPrinted;
  }

  /**
   * Writes the tickets down, so that a till that is started anew prints what is left of them. Gives the function that
   * prints them.
   */
  async prepareSaleOrders(
    sale: PosSale,
    { orders, annulments, print = true, mayBeOut = false }: Tickets,
  ): Promise<() => Printing> {
    await this.queue.printLeft();
    // An order that has yet to come out would be cooked, whatever the operator has told the kitchen.
    const isNeeded = ([section]: [string, unknown]) =>
      print || this.queue.isBehind({ zone: sale.table_zone, section });
    const lines = {
      orders: print ? orders : undefined,
      annulments: new Map([...(annulments ?? [])].filter(isNeeded)),
    };
    const jobs = printJobs(sale, lines, this.settingsFor(sale)).flatMap((job) =>
      Array.from({ length: job.copies }, () => job),
    );
    const tickets = jobs.map((job, place) => ({ ...this.ticketOf(sale, job, place), mayBeOut }));
    await this.queue.note(tickets);
    return () => {
      const printed: Promise<boolean>[] = [];
      const handOver = async () => {
        for (const [place, ticket] of tickets.entries()) {
          if (place) await delay(this.settings.posOrdersPrintInterval * 1000);
          printed.push(this.queue.print(ticket));
          for (let pulse = 0; pulse < jobs[place]!.drawerPulses; pulse++) {
            await delay(BETWEEN_PULSES);
            await this.devices.openPrinterCashDrawer({
              printer: 'zone',
              zone: ticket.zone,
              section: ticket.section,
            });
          }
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
      const text = await this.askText();
      const facts = {
        ...this.settingsFor(sale),
        printer: this.settings.getRestPrinter(sale.table_zone, section),
      };
      const message = getPrintSaleOrdersStr(sale, { kind: 'message', text }, facts);
      const ticket = this.ticketOf(sale, { section, name: 'Mensagem', text: message });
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

  private settingsFor(sale: PosSale): PrintSettings {
    const { settings } = this;
    const isIdentified = settings.posUseSalesmanAuthentication && settings.activeSalesmanId;
    return {
      getRestPrinter: (zone, section) => settings.getRestPrinter(zone, section),
      terminalPosLayoutOrdersPrintOption: settings.terminalPosLayoutOrdersPrintOption,
      terminalPosLayoutOrdersPrinterTypesCodes: settings.terminalPosLayoutOrdersPrinterTypesCodes,
      posUseOrderNumbers: settings.posUseOrderNumbers,
      salesman: isIdentified ? settings.activeSalesman : (sale._salesman ?? ''),
      now: this.dates.getLocalDateTimeStr(),
    };
  }

  /** Tickets are printed in the order of their ids, also those that a closed till has left. */
  private ticketOf(
    sale: PosSale,
    { section, name, text }: Pick<PrintJob, 'section' | 'name' | 'text'>,
    place = 0,
  ): Ticket {
    const writtenAt = Date.now();
    return {
      id: `${writtenAt}-${String(place).padStart(3, '0')}-${generateGuid()}`,
      zone: sale.table_zone,
      section,
      text,
      name: `${name}, ${getSaleBillingName(sale, this.settings)}`,
      writtenAt,
      mayBeOut: false,
    };
  }
}
