import { inject, Injectable } from '@angular/core';
import { SaleAction } from '../../core/enums';
import { KeyRouter } from '../../core/keys/key-router.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { dropCancelled } from '../../core/cancelled';
import { PaymentService } from '../../payment/payment.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleService } from '../../sale/sale.service';
import { hasSaveMark } from '../../sale/store/save-marks.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';

/** Has the guests of a table pay one after another, until nothing is left or somebody stops. */
@Injectable()
export class PartPayments {
  private readonly keys = inject(KeyRouter);
  private readonly loaders = inject(LoadersService);
  private readonly parts = inject(SaleRestService);
  private readonly payment = inject(PaymentService);
  private readonly prompts = inject(SalePromptsService);
  private readonly saleService = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);

  /** Begins with this part, and goes on with the next. */
  async payFrom(first: PosSale | null): Promise<void> {
    for (let part = first; part;) {
      const outcome = await this.payment.openPayment(part);
      if (outcome.is !== 'finalized') return this.offerToForgetParts(part);
      const scanned = await outcome.seen;
      // The next guest pays from the same bill: there is no sale yet for what he brings.
      if (scanned.length) this.keys.refuse(...scanned);
      // The guest may have paid another part than the one that was opened for him.
      part = await this.partAfter(outcome.sale);
    }
  }

  /** True when the operator had to be asked about parts that were left: he touches the table again. */
  async hasToSettleParts(sale: PosSale): Promise<boolean> {
    const parts = await this.storage.getPartialPosSalesByNumber(sale.number);
    if (!parts.length) return false;
    // It may have been paid when its answer was lost: then its document is found, and the next guest goes on.
    const sent = await this.sentSales.firstOf(parts);
    if (sent) {
      await this.payFrom(sent);
      return true;
    }
    await this.askToForgetParts(
      sale,
      'Para iniciar novos pagamentos parciais, todos os pagamentos parciais existentes terão que ser removidos.',
    );
    return true;
  }

  private async partAfter(paid: PosSale): Promise<PosSale | null> {
    const { table, parts } = await this.parts.tableAndParts(paid);
    // Where what was paid still stands there, the operator has read so: the next guest would pay for it, too.
    if (!table || !hasSaveMark(table, paid.guid)) return null;
    const seated = await this.countRemaining(table);
    if (parts[0]) return parts[0];
    const wasSingle = paid.partial_number === this.settings.restSalePartialNumber;
    return wasSingle ? this.parts.nextPart(seated) : null;
  }

  private async countRemaining(table: PosSale): Promise<PosSale> {
    if (!this.settings.getRestZone(table.table_zone)?.ask_customer_count) return table;
    const seats = Math.max((table.table_number_of_seats ?? 1) - 1, 1);
    const left = await this.prompts
      .askNumberOfSeatsModal(seats, 'Nº de Pessoas Restantes?')
      .catch(dropCancelled);
    if (!left) return table;
    return this.saleService.changePosSale(
      table,
      (newest) => ({ ...newest, table_number_of_seats: left }),
      SaleAction.set_table_number_of_seats,
    );
  }

  private async offerToForgetParts(part: PosSale): Promise<void> {
    const { table, parts } = await this.parts.tableAndParts(part);
    if (!table || !parts.length) return;
    await this.askToForgetParts(
      table,
      'Para fechar conta ou iniciar novos pagamentos, todos os pagamentos parciais existentes terão que ser removidos.',
    );
  }

  private async askToForgetParts(table: PosSale, text: string): Promise<void> {
    const isWanted = await this.loaders.confirmActionAlert('Atenção! Pagamentos Parciais Em Curso!', text, {
      color: 'danger',
      confirmText: 'Apagar Pagamentos Parciais',
    });
    if (!isWanted) return;
    await this.loaders
      .showWhile(
        'A Remover Pagamentos Parciais...<br>Por Favor Aguarde.',
        () => this.parts.removeParts(table),
        { noDismiss: true },
      )
      .catch(this.loaders.explain('Remover Pagamentos Parciais'));
  }
}
