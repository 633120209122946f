import type { MenuEntry } from '../components/menus/menu.rules';
import { isSameId } from '../core/utils/values.rules';

/** What the user record says of the till that is open here. */
interface OpenTill {
  readonly appSessionId: number;
  readonly appSessionSessionDate: string;
  readonly locationId: number;
  readonly todayStr: string;
}

export const isOwnSession = (till: OpenTill, sessionId: number | string): boolean =>
  isSameId(till.appSessionId, sessionId);

/**
 * Closing this day closes the till here too. Past midnight the session still belongs to the day before, which need not
 * be the `todayStr` of a record that was loaded since.
 */
export const isOwnDay = (till: OpenTill, locationId: number | string, date: string): boolean =>
  isSameId(till.locationId, locationId) && [till.todayStr, till.appSessionSessionDate].includes(date);

/** In the smallest coins: a scanned code, typed into an amount by the scanner, is no money. */
const MOST = 1e9;

export const isTooMuchMoney = (amount: number, decimals: number): boolean =>
  Math.abs(amount) * 10 ** decimals >= MOST;

/**
 * The amount that somebody typed, or null when it is none: for money, "1.2.3" must not count as 1.2, nor an emptied
 * field as 0. `read` knows the company's separators.
 */
export function typedAmount(typed: unknown, read: (text: string) => number): number | null {
  if (typeof typed === 'number') return Number.isFinite(typed) ? typed : null;
  const text = String(typed ?? '').trim();
  return /^[+-]?(\d+([.,]\d*)?|[.,]\d+)$/.test(text) ? read(text) : null;
}

/** What is wrong with the days, written as "2025-03-14", that somebody wants to see; empty when nothing is. */
export function dateProblem(first: unknown, last: unknown): string {
  if (!first) return 'Deve indicar uma data para início da consulta.';
  if (!last) return 'Deve indicar uma data para fim da consulta.';
  return String(last) < String(first) ? 'A data de fim não pode ser anterior à data de início.' : '';
}

export type CloseTillChoice = 'close-till' | 'close-and-print-till';
export type TillChoice = 'view-till' | CloseTillChoice;
export type CloseDayChoice = 'close-location' | 'close-and-print-location';

const closeTill: MenuEntry<CloseTillChoice> = {
  value: 'close-till',
  text: 'Fechar Caixa',
  icon: 'lock-closed-outline',
  color: 'danger',
};
const closeAndPrintTill: MenuEntry<CloseTillChoice> = {
  value: 'close-and-print-till',
  text: 'Fechar e Imprimir Caixa',
  icon: 'print-outline',
  color: 'danger',
  when: ({ rights }) => rights.hasPermissionViewSessionTotals(),
};

export const closeTillMenu: readonly MenuEntry<CloseTillChoice>[] = [closeTill, closeAndPrintTill];

export const tillMenu: readonly MenuEntry<TillChoice>[] = [
  {
    value: 'view-till',
    text: 'Ver Totais de Caixa',
    icon: 'file-tray-outline',
    when: ({ rights }) => rights.hasPermissionViewSessionTotals(),
  },
  { ...closeTill, when: ({ rights }) => rights.hasPermissionCloseSession() },
  {
    ...closeAndPrintTill,
    when: ({ rights }) => rights.hasPermissionCloseSession() && rights.hasPermissionViewSessionTotals(),
  },
];

export const closeDayMenu: readonly MenuEntry<CloseDayChoice>[] = [
  {
    value: 'close-location',
    text: 'Fechar Dia',
    icon: 'lock-closed-outline',
    color: 'danger',
    when: ({ rights }) => rights.hasPermissionCloseDay(),
  },
  {
    value: 'close-and-print-location',
    text: 'Fechar e Imprimir Dia',
    icon: 'print-outline',
    color: 'danger',
    when: ({ rights }) => rights.hasPermissionCloseDay() && rights.hasPermissionViewDayTotals(),
  },
];
