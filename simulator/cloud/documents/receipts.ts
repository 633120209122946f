/*
 * Turns stored documents into the lines of the slips printed for them, reading company and
 * document without changing either. A line is either one text or a pair, such as a label with its
 * amount. Full and gift receipts begin with the same header; access tickets and laundry stubs
 * consist of their own lines alone.
 */
import { find, type Company } from '../company.ts';
import { moneyText, quantityText } from '../money.ts';
import type { StoredDocument } from '../tables.ts';
import { isMovement } from './documents.ts';
import type { TicketLine } from './tickets.ts';

function header({ identity, locations }: Company, document: StoredDocument): TicketLine[] {
  // The first configured line goes above the company name, the others below the fiscal number. A
  // location without such lines, or an unknown one, adds nothing.
  const [title = '', ...lines] =
    locations.find(({ id }) => id === document.location)?.settings.pos_ticket_lines ?? [];
  return [
    ...[title].filter(Boolean),
    identity.company_name,
    `${identity.street1}, ${identity.zip_code} ${identity.zip_locale}`,
    `NIF: ${identity.fiscal_number}`,
    ...lines.filter(Boolean),
    `${document.date} ${document.time.slice(0, 5)}`,
  ];
}

export function documentLines(company: Company, document: StoredDocument): TicketLine[] {
  const text = (value: number): string => moneyText(company, value);
  // Till movements have no customer, lines or taxes, so they end here.
  if (isMovement(document))
    return [...header(company, document), document.description, ['Valor', text(document.total)]];
  const origin = find(company, 'documents', document.origin);
  // Two units at 10 with 10% off the line show 18. Documents without prices keep the pair but
  // leave its amount empty.
  return [
    ...header(company, document),
    `Cliente: ${document.party_name} (${document.party_fiscal_number})`,
    ...(origin ? [`Documento de Origem: ${origin.key}`] : []),
    ...document.details.map((line): TicketLine => [
      `${quantityText(company, line.base_qty)} x ${line.short_description}`,
      document.is_valued ? text(line.base_qty * line.line_unit_value * (1 - line.line_discount1 / 100)) : '',
    ]),
    ['TOTAL', text(document.total)],
    ...document.taxes.map((tax): TicketLine => [`IVA ${tax.rate}% de ${text(tax.net)}`, text(tax.tax)]),
    ...document.payments.map((payment): TicketLine => [payment.description, text(payment.amount)]),
    ...(document.tip ? [['Gorjeta', text(document.tip)] as TicketLine] : []),
    ...(document.reason ? [`ANULADO: ${document.reason}`] : []),
  ];
}

/** No prices, and of the lines only the chosen: `12|1,000;15|2,000`. */
export function giftLines(company: Company, document: StoredDocument, chosen: unknown): TicketLine[] {
  // Maps line id to quantity, both as text, which is why ids are converted for the lookup below.
  // The quantity is printed just as received. Nothing chosen gives one empty key that matches no
  // line, leaving header and closing sentence.
  const quantities = new Map(
    String(chosen ?? '')
      .split(';')
      .map((entry) => entry.split('|') as [string, string]),
  );
  return [
    ...header(company, document),
    ...document.details
      .filter((line) => quantities.has(String(line.id)))
      .map((line) => `${quantities.get(String(line.id))} x ${line.short_description}`),
    'Para trocar, apresente este talão.',
  ];
}

/** For whoever passes the turnstiles. */
export const accessLines = ({ tickets = [] }: StoredDocument): TicketLine[] =>
  tickets.map(({ code }) => `Bilhete de Acesso ${code}`);

/** Goes with the clothes through the laundry. */
export const stubLines = ({ details, hanger_description }: StoredDocument): TicketLine[] =>
  details
    .filter((line) => line.is_laundry)
    .map((line) => [
      `${line.base_qty} x ${line.short_description}`,
      line.hanger_description || hanger_description,
    ]);

export const documentTitle = (document: StoredDocument): string => `${document.name} ${document.key}`;

/**
 * Empty for an unknown salesman.
 */
export const salesmanName = (company: Company, id: unknown): string =>
  find(company, 'salesmen', id)?.salesman_name ?? '';
