import type { TillSession } from '../core/records/till.model';
import {
  escPosPrintCenter,
  escPosPrintEmptyLine,
  escPosPrintEnd,
  escPosPrintInit,
  escPosPrintLeftRight,
  escPosPrintLine,
} from '../devices/printing/esc-pos.rules';

interface CountTicketFacts {
  /** Characters that fit on the paper. */
  columns: number;
  companyName: string;
  /** Date and time of printing. */
  issuedAt: string;
  makerSite: string;
  /** Reads an amount in the company's writing, and writes one without the currency's symbol. */
  read: (text: string) => number;
  write: (amount: number) => string;
}

/** What was counted in the drawer, beside what should lie in it. */
export function countTicket(session: TillSession, declared: number, facts: CountTicketFacts): string {
  const { columns, read, write } = facts;
  const big = { columns, size: 'double' } as const;
  const amount = (label: string, value: number) =>
    escPosPrintLeftRight(`     ${label}:`, write(value), { columns, bold: true });
  return [
    escPosPrintInit(),
    escPosPrintCenter('Apuramento de Caixa', big),
    escPosPrintCenter(`Data: ${session.session_date}`, big),
    escPosPrintEmptyLine(columns),
    escPosPrintCenter(`${session.session_terminal}: ${session.session_till}`, big),
    escPosPrintLine(columns, '='),
    amount('Total Declarado', declared),
    escPosPrintEmptyLine(columns),
    amount('Fundo de Maneio', read(session.current_working_capital)),
    amount('Total Vendas', read(session.current_till_amount)),
    escPosPrintLine(columns, '-'),
    amount('Diferença de Caixa', read(session.current_till_amount_with_working_capital) - declared),
    escPosPrintEmptyLine(columns),
    escPosPrintCenter(`Licenciado a ${facts.companyName}`, { columns }),
    escPosPrintCenter(`Emitido em: ${facts.issuedAt}`, { columns }),
    escPosPrintLine(columns, '='),
    escPosPrintCenter('Powered by Tessaro', { columns }),
    facts.makerSite ? escPosPrintCenter(facts.makerSite, { columns }) : '',
    escPosPrintEnd(),
  ].join('');
}
