import { inject, Injectable } from '@angular/core';
import { Preferences } from '../../core/platform/preferences';
import { Settings } from '../../core/session/settings';
import { saleKeys } from './sale-keys';

export interface LastSale {
  /** The document's id, or "$" and the key of one that was made offline. */
  document: string;
  /** As it was shown: "12,50 €". */
  total: string;
}

/** The document that this terminal made last. */
@Injectable({ providedIn: 'root' })
export class LastSaleService {
  private readonly settings = inject(Settings);

  /** Null when there is none to show. */
  async getPosLastSale(): Promise<LastSale | null> {
    const { value } = await Preferences.get({ key: saleKeys.lastSale(this.settings) });
    const [document = '', total = ''] = (value ?? '').split('|');
    return document.startsWith('$') || Number(document) > 0 ? { document, total } : null;
  }

  async setPosLastSale({ document, total }: LastSale): Promise<void> {
    await Preferences.set({ key: saleKeys.lastSale(this.settings), value: `${document}|${total}` });
  }
}
