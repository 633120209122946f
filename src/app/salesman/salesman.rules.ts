/*
 * Pure helpers behind choosing a salesman and showing the resting clock: wording, lookup, PIN
 * comparison, picker options and date text. They keep no state, so the caller passes in the
 * records, the typed digits and the time.
 */
import type { DateTime } from 'luxon';
import { escapeHtml } from '../core/formats/markup.rules';
import type { SalesmanEntry } from '../core/records/salesman.model';
import { capitalized } from '../core/utils/texts.rules';
import { findByField } from '../core/utils/values.rules';
import type { SelectOption } from '../components/pickers/select-option';

export function salesmanWords(isRestaurant: boolean): { one: string; many: string } {
  return isRestaurant ? { one: 'Empregado', many: 'Empregados' } : { one: 'Vendedor', many: 'Vendedores' };
}

export function noSalesmen({ one, many }: { one: string; many: string }): { title: string; text: string } {
  return {
    title: `Nenhum ${one} disponível!`,
    text: `Não existem ${many} disponíveis para esta Localização. Por favor contacte a sua Administração e tente novamente.`,
  };
}

/**
 * A falsy id gives null without a search, which lets the screensaver use 0 for nobody chosen.
 */
export function findSalesman(salesmen: readonly SalesmanEntry[], id: unknown): SalesmanEntry | null {
  return id ? findByField(salesmen, 'value', id) : null;
}

/**
 * Compares text, so '0123' does not match '123'. An empty entry is refused even against an empty
 * PIN.
 */
export function isRightPin(typed: string, pin: string): boolean {
  return typed !== '' && typed === pin;
}

export function salesmanOptions(salesmen: readonly SalesmanEntry[]): SelectOption<number>[] {
  // Code and name are joined before escaping: 'A1' and 'Ana' give 'A1: Ana', while an empty code
  // drops out together with its colon. The lock icon marks those who have a PIN.
  return salesmen.map(({ value, code, text, pin }) => ({
    value,
    text: escapeHtml([code, text].filter(Boolean).join(': ')),
    icon: 'person-circle-outline',
    iconLarge: true,
    icon2: pin ? 'lock-closed-outline' : null,
    size: 4,
  }));
}

/** "Sexta-feira, 24/07" and "12:47", in the zone of the time given. */
export function clockText(now: DateTime): { date: string; time: string } {
  // Changes the language only; the zone stays that of the time passed in, so the caller has to
  // convert it first.
  const local = now.setLocale('pt-PT');
  const date = local.toLocaleString({ weekday: 'long', day: '2-digit', month: 'short' });
  return { date: capitalized(date), time: local.toFormat('HH:mm') };
}
