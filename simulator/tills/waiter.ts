import { inject, Injector, type Provider } from '@angular/core';
import { SelectorsService } from '../../src/app/components/pickers/selectors.service.ts';
import { type DialogHandle, Dialogs } from '../../src/app/core/overlays/dialogs.service.ts';
import type { PosSale, SaleDetail } from '../../src/app/core/records/sale.model.ts';
import { Closing } from '../../src/app/payment/closing/closing.ts';
import { FinalizeService } from '../../src/app/payment/closing/finalize.service.ts';
import type { PaymentOutcome } from '../../src/app/payment/payment-outcome.model.ts';
import { SaleSettingsService } from '../../src/app/sale/sale-settings.service.ts';
import { type LineMove, LINE_MOVER } from '../../src/app/sale/tables/line-mover.ts';
import { newSalePartial } from '../../src/app/sale/tables/partial-sales.rules.ts';
import { aPayment } from '../../src/testing/a-sale.ts';

/** What a waiter answers where the till without screens has nobody to ask. */
export interface Habits {
  /** How the guests of a table share their bill. */
  divides(): 'part' | 'people';
  /** The lines that go to another table, or into a part of the bill. */
  takes(move: LineMove): readonly SaleDetail[];
  /** Leaves the payment screen without closing the bill. */
  leaves?(): boolean;
}

interface PaymentScreen {
  label: string;
  inputs: { sale: PosSale };
  on: { outcome(how: PaymentOutcome): void };
}

/** To be handed to a till. Whatever is to be paid is paid in cash. */
export const waiter = (habits: Habits): Provider[] => [
  { provide: SelectorsService, useValue: { openSelectOptionModal: async () => habits.divides() } },
  moves(habits.takes),
  { provide: Dialogs, useFactory: () => dialogsOf(habits) },
];

/** Which lines go, wherever the till asks for them. */
export const moves = (takes: Habits['takes']): Provider => ({
  provide: LINE_MOVER,
  useFactory: () => {
    const settings = inject(SaleSettingsService);
    return async (move: LineMove) => {
      const part = { guid: crypto.randomUUID(), partialNumber: '(Parcial)' };
      const partial = newSalePartial(move.sale, part, settings.current());
      return { original: move.sale, partial: { ...partial, details: takes(move) } };
    };
  },
});

function dialogsOf({ leaves }: Habits) {
  const injector = inject(Injector);
  const pay = async (sale: PosSale): Promise<PaymentOutcome> => {
    const paid = { ...sale, payments: [aPayment({ amount_received_currency: sale.total_amount })] };
    const closed =
      !leaves?.() &&
      (await injector.get(FinalizeService).finalizeSale(new Closing(), paid, { print: false, options: {} }));
    return closed ? { is: 'finalized', ...closed } : { is: 'cancelled' };
  };
  return {
    isLocked: () => false,
    unlocked: async () => undefined,
    closeTop: async () => undefined,
    closeEverything: async () => undefined,
    open: (_type: unknown, { label, inputs, on }: PaymentScreen): Partial<DialogHandle> => {
      let close = (_data?: unknown) => {};
      const closed = new Promise((resolve) => (close = resolve));
      // Not before whoever opens it has its handle.
      if (label === 'Fecho de Conta') void Promise.resolve(inputs.sale).then(pay).then(on.outcome);
      return { closed, close: async (data) => close(data) };
    },
  };
}
