/*
 * Decides what somebody may choose and see of internal consumptions, and lays out the totals as
 * tiles. The rights combine in two steps: `own` and `others` limit the people, `recent` and
 * `history` the periods. The functions are pure and return options for the pickers; texts that
 * come from records are escaped here, as the tiles carry markup.
 */
import type { SelectOption } from '../../components/pickers/select-option';
import { DateRange } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { InternalConsumptions, SalesmanEntry } from '../../core/records/salesman.model';
import { isSameId } from '../../core/utils/values.rules';

/** Stands for all salesmen. */
export const EVERYBODY = -1;

/**
 * The first pair says whose consumptions may be seen, the second how far back. A right from one
 * pair is worth nothing without one from the other.
 */
export interface ConsumptionRights {
  own: boolean;
  others: boolean;
  recent: boolean;
  history: boolean;
}

/** Whose consumptions somebody may look at. */
export function salesmanChoices(
  salesmen: readonly SalesmanEntry[],
  activeId: number,
  { own, others }: ConsumptionRights,
): SelectOption<number>[] {
  const choices = salesmen
    .filter(({ value }) => (isSameId(value, activeId) ? own : others))
    .map(({ value, text }) => ({ value, text: escapeHtml(text), icon: 'person-outline' }));
  // The entry for everybody hangs on `others` alone, so it is offered even to somebody who may not
  // see his own.
  return others ? [...choices, { value: EVERYBODY, text: 'Todos', icon: 'people-outline' }] : choices;
}

export function periodChoices(isOwn: boolean, rights: ConsumptionRights): { id: DateRange; text: string }[] {
  // Checked again for the chosen person, so that without the matching right no period is offered,
  // whatever the other two rights say.
  if (!(isOwn ? rights.own : rights.others)) return [];
  const recent = [
    { id: DateRange.today, text: 'Hoje' },
    { id: DateRange.yesterday, text: 'Ontem' },
  ];
  const history = [
    { id: DateRange.current_week, text: 'Esta Semana' },
    { id: DateRange.last_week, text: 'Semana Passada' },
    { id: DateRange.current_month, text: 'Este Mês' },
    { id: DateRange.last_month, text: 'Mês Passado' },
  ];
  return [...(rights.recent ? recent : []), ...(rights.history ? history : [])];
}

/**
 * The value by which the caller recognises the tile that leads on to the single lines; the other
 * tiles only show totals.
 */
export const DETAILS = 'details';

/** What each of them has consumed, and the way to the single lines. */
export function summaryTiles(
  { salesmen, total_amount }: InternalConsumptions,
  isEverybody: boolean,
  currency: (amount: number) => string,
): SelectOption<string>[] {
  // Amounts of zero or less show as '--' and are not formatted as currency.
  const tile = (value: string, name: string, amount: number): SelectOption<string> => ({
    value,
    text: `${escapeHtml(name)}<br><span class="t-title">${amount > 0 ? currency(amount) : '--'}</span>`,
    icon: 'person-outline',
    iconColor: 'success',
    size: 4,
  });
  // `toSorted` leaves the array of the response untouched. The index after sorting goes into the
  // value, so two salesmen of the same name still get different ones.
  const tiles = salesmen
    .toSorted((a, b) => a.salesman_name.localeCompare(b.salesman_name))
    .map(({ salesman_name, total_amount: amount }, index) =>
      tile(`salesman-${index}`, salesman_name, amount),
    );
  // Takes the full width of 12 under its own header for everybody, and 4 like the other tiles for
  // a single salesman.
  const details = {
    value: DETAILS,
    text: 'Ver Lista Detalhada',
    icon: 'list-outline',
    iconColor: 'warning',
    size: isEverybody ? 12 : 4,
  };
  // For a single salesman the overall total would only repeat his own tile, so it is left out
  // along with the headers.
  if (!isEverybody) return [...tiles, details];
  return [
    { type: 'header', text: 'Totais por Vendedor' },
    ...tiles,
    { ...tile('total', 'Totais', total_amount), icon: 'people-outline' },
    { type: 'header', text: 'Ver Detalhes' },
    details,
  ];
}
