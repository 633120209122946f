import { DateTime } from 'luxon';
import type { Call } from '../call.ts';
import { datesOf } from '../date-ranges.ts';
import { today } from '../session/till-sessions.ts';
import { DEBT_AGES, yearAndMonth, type Question } from './report-lines.ts';

/** Forms post lists under names with brackets; menus ask in the query. `all` and 0 stand for no filter. */
export function valuesOf({ query, body }: Call): Record<string, string> {
  const values = { ...Object.fromEntries(query), ...body };
  return Object.fromEntries(
    Object.entries(values).map(([name, value]) => {
      const first = String([value].flat()[0] ?? '');
      return [name.replace(/\[\]$/, ''), first === 'all' || first === '0' ? '' : first];
    }),
  );
}

/** After the last day of any report that has none. */
export const EVER = '9999';

/** `helper`: a relative range, or the name of one of the limits of the debts' age. */
export function dueUntil(helper: string, day: string): string {
  const limit = /^working_balance_value([123])$/.exec(helper)?.[1];
  if (!limit) return helper && datesOf(helper, day)[1];
  return DateTime.fromISO(day)
    .plus({ days: DEBT_AGES[Number(limit) - 1] })
    .toISODate()!;
}

export function questionOf(call: Call, values: Record<string, string>): Question {
  const day = today(call.world, call.company);
  const range = values.document_date_range || values.movement_range || values.date_range || '';
  const [from, to] =
    values.year && !range
      ? yearAndMonth(Number(values.year), Number(values.month) || undefined)
      : datesOf(range, day);
  return {
    company: call.company,
    today: day,
    dueUntil: values.due_date__lte || dueUntil(values.due_date_helper ?? '', day),
    from: values.document_date__gte || values.initial_date || from,
    to: values.document_date__lte || values.end_date || values.movement_date__lte || to || EVER,
    filters: {
      location: values.location,
      warehouse: values.warehouse,
      payment_term: values.payment_term,
      customer: values.party_id || values.customer,
      product: values.product,
      family: values.family,
      sub_family: values.sub_family,
      salesman: values.salesman,
      code_from: values.code__gte,
      code_to: values.code__lte,
    },
    choices: values,
  };
}
