/*
 * Declares the menu of receipt reports as plain data, mixing headers, reports that are identified
 * by their type, and till summaries that print through an action of their own. Conditions and some
 * titles are functions of the menu context, so one constant list serves both shops and
 * restaurants. An entry without an action leaves only its id to go by, and that id is the report
 * type as a string.
 */
import { inject } from '@angular/core';
import type { MenuContext } from '../../components/menus/menu.rules';
import type { SectionItem } from '../../components/section/section.rules';
import { ReportTicketType as Type } from '../../core/enums';
import { Settings } from '../../core/session/settings';
import { salesmanWords } from '../../salesman/salesman.rules';
import { TillsPosService } from '../../till/tills-pos.service';

/**
 * Serves both as a `when` condition and as the switch for the wording of titles, so a heading and
 * the entries under it appear by the same test.
 */
const isRestaurant = ({ settings }: MenuContext) => settings.terminalPosLayoutModeIsRestaurant;
/**
 * Stricter than the plain restaurant test: the setting for the daily statistics must be on as
 * well. With it off, a restaurant still sees the heading and the eight reports below, but not the
 * two ticket summaries.
 */
const printsStatistics = (context: MenuContext) =>
  isRestaurant(context) && context.settings.dayPrintRestStats;

/** "Vendas por Empregado" in a restaurant. */
const perSalesman = (title: string) => (context: MenuContext) =>
  `${title} por ${salesmanWords(isRestaurant(context)).one}`;

/**
 * The enum value becomes a string because ids of menu entries are strings; the start page of the
 * section is given in the same form. `when` is left out entirely if there is no condition, so such
 * an entry carries no undefined key.
 */
const report = (type: Type, title: SectionItem['title'], when?: SectionItem['when']): SectionItem => ({
  id: String(type),
  title,
  ...(when && { when }),
});

/** What the tills hold of one day or of several: there is only the date to ask for. */
const tillSummary = (
  type: Type,
  title: string,
  { isRange = false, isRestResume = false }: { isRange?: boolean; isRestResume?: boolean },
): SectionItem => ({
  ...report(type, title, isRestResume ? printsStatistics : undefined),
  // Having an `act` sets these entries apart from the other reports: they ask for a date and print
  // at once, without the filters for salesman, product or customer.
  act: async () => {
    // Both injections have to stay ahead of the first await. Angular's injection context lasts
    // only for the synchronous part of the function, and `inject` throws after it.
    const tills = inject(TillsPosService);
    const { locationId } = inject(Settings);
    // The date is asked for before printing starts, as the argument is awaited first; if that
    // question rejects, nothing is printed. `isRange` shapes the question, while `isRestResume`
    // goes to the printing.
    await tills.printLocation(locationId, await tills.askViewLocationDate(isRange), isRestResume);
  },
});

/** Every report that comes on the receipt printer, in the order of the menu. Only those of the tills ask for a right, when touched. */
export const TICKET_MENU: readonly SectionItem[] = [
  { title: 'Relatórios de Caixas:' },
  tillSummary(Type.consult_daily, 'Consulta Diária', {}),
  tillSummary(Type.consult_daily_range, 'Consulta entre Datas', { isRange: true }),
  { title: 'Relatórios de Vendas:' },
  report(Type.sales_per_salesman, perSalesman('Vendas')),
  report(Type.sales_annulled, 'Documentos Anulados'),
  report(Type.sales_per_item, 'Vendas por Artigo'),
  report(Type.sales_list, 'Listagem de Vendas'),
  report(Type.sales_per_payment_method, 'Vendas por Método Pagamento'),
  report(Type.extras_list, 'Listagem de Extras'),
  report(Type.salesmen_items_list, perSalesman('Listagem de Artigos')),
  report(Type.sales_per_families, 'Vendas por Família/Sub-Família'),
  report(Type.items_per_terminal, 'Vendas de Artigos por Terminal'),
  report(Type.sales_per_nif, 'Vendas por NIF'),
  report(Type.emitted_credit_notes, 'Notas de Crédito/Devoluções Emitidas'),
  report(Type.emitted_receipts, 'Recibos Emitidos'),
  report(Type.sales_discounts, 'Mapa de Descontos nas Vendas'),
  { title: 'Relatórios de Restauração:', when: isRestaurant },
  tillSummary(Type.consult_daily_rest, 'Resumo de Tickets Diário', { isRestResume: true }),
  tillSummary(Type.consult_daily_rest_range, 'Resumo de Tickets Entre Datas', {
    isRange: true,
    isRestResume: true,
  }),
  report(Type.table_consults, 'Consultas de Mesa/Sub-Totais', isRestaurant),
  report(Type.payment_methods_per_zone, 'Métodos de Pagamento por Zona', isRestaurant),
  report(Type.sales_per_table_list, 'Listagem de Documentos por Mesa', isRestaurant),
  report(Type.sales_per_item_zone, 'Vendas por Artigo/Zona', isRestaurant),
  report(Type.salesman_cancelled_items, 'Artigos Cancelados por Empregado', isRestaurant),
  report(Type.salesman_table_transfer, 'Transferência de Artigos', isRestaurant),
  report(Type.take_away_affluence, 'Listagem de Pedidos Take Away', isRestaurant),
  report(Type.salesman_open_cash_drawer, 'Aberturas de Gaveta', isRestaurant),
  { title: 'Relatórios Outras Tabelas:' },
  report(Type.items_list, 'Listagem de Artigos'),
  report(Type.customers_balances, 'Resumo CC de Clientes'),
];
