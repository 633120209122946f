/*
 * Builds the rows for the lists on the payment screen: the ways to pay, the lines of a part of a
 * table, and the payment terms. The functions only read the sale and the settings and return new
 * rows, so they can run again whenever either changes. A row carries the id of its method or term,
 * by which a touch finds its way back to the record.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import type { PaymentTerm } from '../../core/records/payment.model';
import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { isSameId, multiFieldComparator } from '../../core/utils/values.rules';
import { type DeviceMethods, isDevicePayment } from '../../sale/device-money/device-money.rules';
import { findPayment } from '../payments.rules';

/**
 * Stands among ids that are otherwise those of payment methods, so a touch has to be compared with
 * it before the id is turned into a number.
 */
export const SPLIT_TABLE = 'split-table';

/** Where the company offers none, the way to them: nobody could pay here. */
const NO_METHODS: ListItem = {
  title: 'Sem Métodos de Pagamento',
  subTitle: 'Escolha-os em Definições, Empresa, "Métodos de Pagamento em POS".',
};

type MethodSettings = DeviceMethods & Pick<Settings, 'posPaymentMethods' | 'posUseTips'>;

export function methodItems(sale: PosSale, settings: MethodSettings, canSplitTable: boolean): ListItem[] {
  const { posPaymentMethods: offered, posUseTips } = settings;
  // Undefined without payments; the comparison below then doesn't matter, since no method has a
  // payment.
  const last = sale.payments.at(-1);
  const hasTakenAll =
    sale.total_due_amount <= 0 && sale.payments.some((payment) => isDevicePayment(payment, settings));
  // A device that this till doesn't offer may have taken money for the sale: it has to be seen here.
  const used = settings.paymentMethods.filter(
    ({ id }) => findPayment(sale, id) && !offered.some((method) => isSameId(method.id, id)),
  );
  // A new array, so the sort that follows doesn't reorder the list in the settings.
  const methods = [...offered, ...used];
  const items = methods.sort(multiFieldComparator(['code'])).map((method): ListItem => {
    const payment = findPayment(sale, method.id);
    const isTaken = payment !== null && isDevicePayment(payment, settings);
    // A tip goes with the last payment.
    const isBeforeTip = payment !== null && posUseTips && payment !== last;
    return {
      id: method.id,
      title: escapeHtml(method.description),
      active: payment !== null,
      value: payment ? (payment._amount_received_currency ?? '') : '',
      valueBold: true,
      delete: payment !== null && !isTaken,
      disabled: hasTakenAll || isTaken || isBeforeTip,
    };
  });
  const shown = methods.length ? items : [NO_METHODS];
  return canSplitTable ? [...shown, { id: SPLIT_TABLE, title: '... Ou Dividir Conta' }] : shown;
}

/** What a part of a table holds, for the guest who pays it. */
export function lineItems({ details }: PosSale): ListItem[] {
  return details.map(({ base_qty, short_description, _line_total_value = '' }) => ({
    title: html`${String(base_qty).replace('.', ',')} x ${short_description}`,
    value: escapeHtml(_line_total_value),
    low: true,
  }));
}

export function termItems(sale: PosSale, terms: readonly PaymentTerm[]): ListItem[] {
  // Copied first, because sorting works in place and the terms belong to the caller.
  return [...terms]
    .sort((a, b) => (a.days_to_pay ?? 0) - (b.days_to_pay ?? 0))
    .map(({ id, description, days_to_pay = 0 }) => {
      // The chosen term is also the one that can be removed: both flags follow from this.
      const active = isSameId(sale.payment_term, id);
      return { id, title: escapeHtml(description), value: `${days_to_pay} Dias`, active, delete: active };
    });
}
