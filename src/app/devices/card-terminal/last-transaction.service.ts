import { inject, Injectable } from '@angular/core';
import { PreferencesService } from '../../core/platform/preferences.service';
import { Settings } from '../../core/session/settings';
import { type Transaction, transactionKey } from './last-transaction.rules';

/** The card terminal's newest transaction of which this till knows what it was. It is never taken for another payment. */
@Injectable({ providedIn: 'root' })
export class LastTransactionService {
  private readonly preferences = inject(PreferencesService);
  private readonly settings = inject(Settings);

  /** Its `transactionKey`; empty while none is known. */
  read(): Promise<string> {
    return this.preferences.get(this.key);
  }

  /** For a payment, call it once the sale is stored with it. */
  async remember(transaction: Transaction): Promise<void> {
    await this.preferences.set(this.key, transactionKey(transaction));
  }

  /** The terminal may have made another one by now, and nobody knows which. */
  forget(): Promise<void> {
    return this.remember({});
  }

  private get key(): string {
    const { companyCode, terminalId } = this.settings;
    return `company_code__${companyCode}__terminal_id_${terminalId}__pos_last_tpa_transaction`;
  }
}
