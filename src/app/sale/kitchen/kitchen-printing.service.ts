import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { DatesService } from '../../core/formats/dates.service';
import { escapeHtml } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay, generateGuid, succeeds } from '../../core/utils';
import { findByField } from '../../core/utils/values.rules';
import { InTurn } from '../../core/utils/in-turn';
import { DevicesService } from '../../devices/devices.service';
import { SalePrintsService } from '../printing/sale-prints.service';
import { MasterConnectionService } from '../store/master-connection.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';
import { OrderMessagesService } from './order-messages.service';
import { printJobs, type PrintSettings } from './print-jobs.rules';
import type { SectionLines } from './sections.rules';
import { asRepeatedTicket, getPrintSaleOrdersStr } from './ticket.rules';

const BETWEEN_PULSES = 500;
const OWN_WORDS = '$$custom';

interface Ticket {
  id: string;
  zone: number | undefined;
  section: string;
  text: string;
}

/** Tickets for the sections of the kitchen. A printer that doesn't print tells the operator so itself. */
@Injectable({ providedIn: 'root' })
export class KitchenPrintingService {
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly messages = inject(OrderMessagesService);
  private readonly prints = inject(SalePrintsService);
  private readonly selectors = inject(SelectorsService);
  private readonly inTurn = new InTurn();
  private readonly tickets = inject(UnfinishedWorksService).of<Ticket>('ticket', (ticket) => {
    const { columns } = this.prints.paperOf({ printer: 'zone', zone: ticket.zone, section: ticket.section });
    return this.settle({ ...ticket, text: asRepeatedTicket(ticket.text, columns) });
  });
  private isTelling = false;

  /** Also prints lines again, without telling the kitchen anything new. Ends when all is on its way. */
  async printSaleOrders(sale: PosSale, orders?: SectionLines, annulments?: SectionLines): Promise<void> {
    const print = await this.prepareSaleOrders(sale, orders, annulments);
    await print();
  }

  /**
   * Writes the tickets down, so that a till that is started anew prints what is left of them. Gives the function that
   * prints them.
   */
  async prepareSaleOrders(
    sale: PosSale,
    orders?: SectionLines,
    annulments?: SectionLines,
  ): Promise<() => Promise<void>> {
    const jobs = printJobs(sale, { orders, annulments }, this.settingsFor(sale)).flatMap((job) =>
      Array.from({ length: job.copies }, () => job),
    );
    const tickets = jobs.map(({ section, text }, place) => ticketOf(sale, section, text, place));
    await Promise.all(tickets.map((ticket) => this.tickets.note(ticket)));
    return async () => {
      for (const [place, ticket] of tickets.entries()) {
        if (place) await delay(this.settings.posOrdersPrintInterval * 1000);
        void this.print(ticket);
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
      void this.print(ticketOf(sale, section, getPrintSaleOrdersStr(sale, { kind: 'message', text }, facts)));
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

  /** Nobody waits for paper: the next section's printer may be free. */
  private async print(ticket: Ticket): Promise<void> {
    try {
      await this.settle(ticket);
      return await this.tickets.forget(ticket);
    } catch {
      await this.tickets.keep(ticket);
    }
    if (this.isTelling) return;
    this.isTelling = true;
    await this.loaders.showAlert(
      'Pedidos por Imprimir!',
      'O Posto Principal não responde. Os pedidos estão gravados e serão impressos assim que ele voltar. Por favor não os repita.',
    );
    this.isTelling = false;
  }

  /**
   * Rejects when the ticket waits for the master station; the operator has read what else keeps a printer from printing.
   * Those of one section come out in their order, so that a dish is never taken back before it was ordered.
   */
  private async settle({ zone, section, text }: Ticket): Promise<void> {
    const printer = { printer: 'zone', zone, section, noCashDrawer: true } as const;
    const isPrinted = await this.inTurn.run(section, () =>
      succeeds(this.prints.onSendPrintSale('receipt_printer', text, printer)),
    );
    if (!isPrinted && !(await this.master.isThere())) throw new Cancelled();
  }
}

/** Tickets that have to wait are printed in the order of their ids. */
const ticketOf = (sale: PosSale, section: string, text: string, place = 0): Ticket => ({
  id: `${Date.now()}-${String(place).padStart(3, '0')}-${generateGuid()}`,
  zone: sale.table_zone,
  section,
  text,
});
