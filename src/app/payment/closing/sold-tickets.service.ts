/*
 * Registers the tickets of a document with the turnstiles and, once that has succeeded, sends
 * their print commands to a printer. `hand` runs the two steps in order; `register` covers the
 * first, with one retry that the operator may decline, and its boolean decides whether any
 * printing starts.
 */
import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay, succeeds } from '../../core/utils';
import { TicketsService } from '../../devices/turnstiles/tickets.service';
import { billPrinter } from '../../sale/printing/print-options.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';

const FAILED = 'Falhou Registo de Tickets!';

/** Tickets that a document has sold: the turnstiles learn of them first, then the customer gets his paper. */
@Injectable({ providedIn: 'root' })
export class SoldTicketsService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly prints = inject(SalePrintsService);
  private readonly tickets = inject(TicketsService);

  /** Never rejects: the document stands. `isFound`: it is older than this attempt, and has to be asked for the paper. */
  async hand(
    sale: PosSale,
    reply: NewDocument,
    { options: { print_mode }, isFound = false }: { options: PrintOptions; isFound?: boolean },
  ): Promise<void> {
    // False after a declined retry or a second failure: no paper goes out for tickets that were
    // not registered.
    if (!(await this.register(reply.tickets))) return;
    // A found document without tickets falls through to the print commands in its reply.
    if (isFound && reply.tickets?.length) return this.prints.sendPrintAccessory(reply.id);
    const { print_ticket_commands: paper } = reply;
    if (!paper?.length) return;
    const printer = this.settings.terminalUseStubPrinter ? ({ printer: 'stub' } as const) : billPrinter(sale);
    // Whoever prints has told the operator what went wrong.
    const options = { ...printer, noCashDrawer: true };
    // A failed print ends here, since the document and the registration are already done and must
    // not look undone to the caller.
    await this.prints.onSendPrintSale(print_mode, paper, options).catch(() => undefined);
  }

  /**
   * Two attempts at most. The second failure is only explained, with no further choice, and gives
   * false like a declined retry.
   */
  private async register(tickets: readonly unknown[] | undefined): Promise<boolean> {
    if (await this.add(tickets)) return true;
    const isWanted = await this.loaders.confirmActionAlert(FAILED, 'Deseja tentar novamente?', {
      color: 'danger',
      confirmText: 'Tentar Novamente',
    });
    if (!isWanted) return false;
    await delay(1000);
    if (await this.add(tickets)) return true;
    await this.loaders.showAlert(
      FAILED,
      'Deve tentar re-imprimir os tickets e tentar registá-los novamente.',
      { confirmText: 'Ok, Compreendi.' },
    );
    return false;
  }

  private add(tickets: readonly unknown[] | undefined): Promise<boolean> {
    // Success becomes a boolean, so `register` can branch on it without catching anything.
    return succeeds(this.tickets.addTickets(tickets));
  }
}
