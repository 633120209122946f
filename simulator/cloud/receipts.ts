/*
 * Turns a stored document into ticket lines, and a title with such lines into commands for a
 * printer or HTML for the screen. Both outputs take the same `TicketLine` list, so a ticket says
 * the same on paper and on screen. Amounts become text in `documentLines`; the two renderers only
 * place them.
 */
import { find, type Company, type Row } from './company.ts';
import { moneyText, numberText } from './money.ts';

/** One line of a ticket: a text, or a label with its amount at the right edge. */
export type TicketLine = string | [label: string, amount: string];

/**
 * Works in a single pass, so the ampersands that it writes itself are not escaped again.
 */
const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * Characters across the paper. The label `TOTAL` takes 5, so its amount is padded to 43; once
 * label and amount fill the width together, no space is left between them.
 */
const WIDTH = 48;

/** For a receipt printer, through the device agent. */
export const printCommands = (
  title: string,
  lines: readonly TicketLine[],
): { command: string; args: string }[] => [
  { command: 'alignCenter', args: '' },
  { command: 'println', args: title },
  { command: 'alignLeft', args: '' },
  ...lines.map((line) => ({
    command: 'println',
    args: typeof line === 'string' ? line : line[0] + line[1].padStart(WIDTH - line[0].length),
  })),
  { command: 'cut', args: '' },
];

/** For the screen. */
export const printable = (title: string, lines: readonly TicketLine[]): string[] => [
  `<h2>${escaped(title)}</h2>`,
  '<table style="width:100%">',
  ...lines.map((line) =>
    typeof line === 'string'
      ? `<tr><td colspan="2">${escaped(line)}</td></tr>`
      : `<tr><td>${escaped(line[0])}</td><td style="text-align:right">${escaped(line[1])}</td></tr>`,
  ),
  '</table>',
];

export function documentLines(company: Company, document: Row): TicketLine[] {
  const { identity } = company;
  const header = [
    identity.company_name,
    `${identity.street1}, ${identity.zip_code} ${identity.zip_locale}`,
    `NIF: ${identity.fiscal_number}`,
    `${document.date} ${document.time.slice(0, 5)}`,
  ];
  // Even an empty description takes this way, since only `undefined` is excluded; such a ticket
  // has no customer, product lines, taxes or payments.
  if (document.description !== undefined)
    return [...header, document.description, ['Valor', moneyText(company, document.total)]];
  // A line of 2 pieces at 0.90 with 10 % discount shows 2 * 0.9 * 0.9 = 1.62. Where `is_valued` is
  // false the lines keep an empty amount, yet total and taxes still follow.
  return [
    ...header,
    `Cliente: ${document.party_name} (${document.party_fiscal_number})`,
    ...(document.details as Row[]).map((line): TicketLine => [
      `${numberText(company, line.base_qty, Number.isInteger(line.base_qty) ? 0 : 3)} x ${line.short_description}`,
      document.is_valued
        ? moneyText(company, line.base_qty * line.line_unit_value * (1 - line.line_discount1 / 100))
        : '',
    ]),
    ['TOTAL', moneyText(company, document.total)],
    ...(document.taxes as { rate: number; net: number; tax: number }[]).map((tax): TicketLine => [
      `IVA ${tax.rate}% de ${moneyText(company, tax.net)}`,
      moneyText(company, tax.tax),
    ]),
    ...(document.payments as Row[]).map((payment): TicketLine => [
      payment.description,
      moneyText(company, payment.amount),
    ]),
    ...(document.reason ? [`ANULADO: ${document.reason}`] : []),
  ];
}

export const documentTitle = (document: Row): string => `${document.name} ${document.key}`;

export const salesmanName = (company: Company, id: unknown): string =>
  find(company, 'salesmen', id)?.salesman_name ?? '';
