import { find, type Company } from '../company.ts';
import { INVOICES, isIssued, Nature } from '../documents/documents.ts';
import { round } from '../money.ts';
import type { StoredDocument, StoredLine } from '../tables.ts';
import { salesmanName } from '../documents/receipts.ts';

/** One sold line with everything that reports group and filter by. Credit notes count against the sales. */
export interface SalesFact {
  document: StoredDocument;
  line: StoredLine;
  /** Business day. */
  day: string;
  month: string;
  customer: string;
  taxNumber: string;
  product: string;
  family: string;
  subFamily: string;
  salesman: string;
  terminal: string;
  location: string;
  zone: string;
  /** What was paid of it with each method. */
  paid: [payment: string, total: number][];
  /** Only known once `perPayment` has told the parts apart. */
  payment: string;
  type: string;
  rate: string;
  quantity: number;
  net: number;
  tax: number;
  total: number;
  cost: number;
}

/** What goods cost: the demo shops buy at 40 % of their net price. */
export const COST = 0.4;

/** Splits an amount over lines by their weight, to the cent, so that the parts add up to it again. */
export function apportion(amount: number, weights: readonly number[]): number[] {
  const all = weights.reduce((sum, weight) => sum + weight, 0);
  let reached = 0;
  let given = 0;
  return weights.map((weight) => {
    reached += weight;
    const until = all ? round((amount * reached) / all) : 0;
    const part = round(until - given);
    given = until;
    return part;
  });
}

/** Each line's share in each payment: both the lines and the payments come out to the cent. */
function paidShares(lines: readonly number[], payments: readonly number[]): number[][] {
  const all = payments.reduce((sum, payment) => sum + payment, 0);
  let reached = 0;
  let before = payments.map(() => 0);
  return lines.map((line) => {
    reached = round(reached + line);
    const until = apportion(reached, all ? payments : payments.map(() => 1));
    const shares = until.map((value, index) => round(value - before[index]!));
    before = until;
    return shares;
  });
}

function factsOf(company: Company, document: StoredDocument): SalesFact[] {
  const lines = document.details;
  const sign = document.nature === Nature.credit_note ? -1 : 1;
  const gross = lines.map((line) => line.base_qty * line.line_unit_value * (1 - line.line_discount1 / 100));
  const totals = apportion(document.total, gross);
  const nets = apportion(
    document.net,
    lines.map((line, index) => gross[index]! / (document.is_tax_included ? 1 + line.tax_rate / 100 : 1)),
  );
  const payments = document.payments.length
    ? document.payments
    : [{ description: 'A Crédito', amount: document.total }];
  const shares = paidShares(
    totals,
    payments.map(({ amount }) => amount),
  );
  const till = company.tills.find(({ id }) => id === document.till);
  return lines.map((line, index) => {
    const product = find(company, 'products', line.product);
    const net = sign * nets[index]!;
    return {
      document,
      line,
      day: document.day,
      month: document.day.slice(0, 7),
      customer: document.party_name,
      taxNumber: document.party_fiscal_number,
      product: `${line.code}: ${line.short_description}`,
      family: find(company, 'families', product?.family)?.description ?? '',
      subFamily: find(company, 'sub_families', product?.sub_family)?.description ?? '',
      salesman: salesmanName(company, line.salesman ?? document.salesman) || 'Sem Vendedor',
      terminal: company.terminals.find(({ id }) => id === till?.terminalId)?.name ?? '',
      location: company.locations.find(({ id }) => id === document.location)?.name ?? '',
      zone: find(company, 'zones', document.table?.table_zone_id)?.description ?? 'Balcão',
      payment: '',
      paid: payments.map(({ description }, at) => [description, sign * shares[index]![at]!]),
      type: document.name,
      rate: `IVA ${line.tax_rate}%`,
      quantity: sign * line.base_qty,
      net,
      tax: round(sign * totals[index]! - net),
      total: sign * totals[index]!,
      cost: round(net * COST),
    };
  });
}

export type Belongs = (document: StoredDocument, company: Company) => boolean;

/** Credit notes count against what was sold. */
export const isSale = ({ nature }: StoredDocument): boolean =>
  INVOICES.includes(nature) || nature === Nature.credit_note;
export const soldFor = ({ nature, total }: StoredDocument): number =>
  nature === Nature.credit_note ? -total : total;

export const salesFacts = (company: Company, belongs: Belongs = isSale): SalesFact[] =>
  company.tables.documents
    .filter((document) => isIssued(document) && belongs(document, company))
    .flatMap((document) => factsOf(company, document));

/** A dish that was paid half in cash, half by card, stands under both. */
export const perPayment = (facts: readonly SalesFact[]): SalesFact[] =>
  facts.flatMap((fact) => fact.paid.map(([payment, total]) => ({ ...fact, payment, total })));

export const sumOf = <Fact>(facts: readonly Fact[], value: (fact: Fact) => number): number =>
  round(
    facts.reduce((sum, fact) => sum + value(fact), 0),
    3,
  );

/** Groups in the order of their names. */
export function groupBy<Fact>(facts: readonly Fact[], name: (fact: Fact) => string): [string, Fact[]][] {
  const groups = new Map<string, Fact[]>();
  for (const fact of facts) groups.set(name(fact), [...(groups.get(name(fact)) ?? []), fact]);
  return [...groups].sort(([a], [b]) => a.localeCompare(b, 'pt', { numeric: true }));
}
