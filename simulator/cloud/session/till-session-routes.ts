/*
 * Serves the till's session calls: opening values, views of one session or of a day, closing,
 * printing, history and cash movements. A handler first finds its session, or the sessions of a
 * day and location, and then passes them to the figures, the summaries or closeSession. Totals are
 * not kept on the session but derived from the documents table, so deleting a movement changes the
 * next view. Changes are made directly on the company's own session, terminal and table objects.
 */
import type { Call, Routes } from '../call.ts';
import type { ConsultRow } from '../../../src/app/core/records/consult-row.model.ts';
import type { ListPage } from '../../../src/app/core/records/list-page.model.ts';
import type { PrintOutput } from '../../../src/app/core/records/print-reply.model.ts';
import type {
  TillDay,
  TillMovement,
  TillReason,
  TillSession as SessionView,
} from '../../../src/app/core/records/till.model.ts';
import type { TillSession } from '../company.ts';
import { datesOf } from '../date-ranges.ts';
import { isMovement, moveCash, occasionOf } from '../documents/documents.ts';
import { rowOf } from '../forms.ts';
import { listPage } from '../lists.ts';
import { commandsFor, pagesFor } from '../documents/tickets.ts';
import { notFound, refuse } from '../refusal.ts';
import type { StoredDocument } from '../tables.ts';
import { dayFigures, figuresOf, sessionFigures } from './till-figures.ts';
import { closeSession, today } from './till-sessions.ts';
import { placeOf, restaurantSummary, sessionsOn, tillSummary } from './till-summary.ts';

/**
 * A missing value counts as 0. Text such as 'abc' becomes NaN and is refused, as are infinite and
 * negative amounts.
 */
function amountOf(value: unknown): number {
  const amount = Number(value ?? 0);
  if (!Number.isFinite(amount) || amount < 0) throw refuse('O valor indicado não é válido.');
  return amount;
}

/**
 * The id in the path is text, so it is converted before the strict comparison. One that is no
 * number becomes NaN, equals no id and ends in notFound.
 */
function sessionOf({ company, params }: Call): TillSession {
  const session = company.sessions.find((candidate) => candidate.id === Number(params.id));
  if (!session) throw notFound();
  return session;
}

/**
 * Two query flags choose independently: is_rest_resume takes the table summary in place of the
 * cash one, and is_html gives pages in place of printer commands. Only the exact text 'true'
 * switches them on.
 */
function printed({ company, query }: Call, title: string, sessions: readonly TillSession[]): PrintOutput {
  const isRestaurant = query.get('is_rest_resume') === 'true';
  const lines = (isRestaurant ? restaurantSummary : tillSummary)(company, sessions);
  return query.get('is_html') === 'true'
    ? { printable: pagesFor(title, lines) }
    : { print_commands: commandsFor(title, lines) };
}

/** All tills of a location on a day, or between two. The location -1 stands for the whole company. */
function daySessions({ world, company, params, query }: Call): { date: string; sessions: TillSession[] } {
  const date = query.get('sessions_date') || today(world, company);
  // The bounds serve the filter alone; the reply repeats the date text as it was asked for.
  const [from, to] = datesOf(date, today(world, company));
  // An empty location is falsy, which makes sessionsOn skip its location test.
  const location = params.location === '-1' ? '' : params.location;
  return { date, sessions: sessionsOn(company, from, to, location) };
}

function history({ world, company, query }: Call): ListPage<ConsultRow> {
  const rows = company.sessions.map((session): ConsultRow => {
    const place = placeOf(company, session);
    const user = world.users.find((candidate) => candidate.id === session.userId);
    // Numbers the session within its till and day by counting the ids up to its own: sessions 4, 7
    // and 9 of one till and day become 1, 2 and 3. This relies on later sessions having higher
    // ids.
    const ofTheDay = company.sessions.filter(
      (other) => other.tillId === session.tillId && other.date === session.date && other.id <= session.id,
    ).length;
    // The first word is the first name and whatever follows is the last name. If the user is not
    // found, both are empty.
    const [first_name = '', ...last] = (user?.fullName ?? '').split(' ');
    return {
      id: session.id,
      session_pk: session.id,
      session_id: ofTheDay,
      session_date: session.date,
      document_date: session.date,
      document_date_tz: session.date,
      document_time: session.openedAt.slice(11, 19),
      document_time_tz: session.openedAt.slice(11, 19),
      terminal_description: place.terminal,
      till_description: place.till,
      first_name,
      last_name: last.join(' '),
      is_session_open: session.isOpen,
    };
  });
  return listPage(rows, query, {
    searched: ['terminal_description', 'till_description', 'first_name', 'last_name', 'session_date'],
  });
}

const REASONS = {
  in: ['Reforço de Caixa', 'Troco do Banco'],
  out: ['Depósito Bancário', 'Pagamento a Fornecedor', 'Despesas Diversas'],
};
/**
 * An id is the text's position counted from 1, so a reason inserted in the middle shifts the ids
 * after it.
 */
const reasons = (texts: string[]) => (): { till_reasons: TillReason[] } => ({
  till_reasons: texts.map((description, index) => ({ id: index + 1, description })),
});

/**
 * Takes the direction first and returns the handler, so both routes share one body. The
 * description and the amount are checked before moveCash runs, so a refused call moves no cash.
 */
const addMovement =
  (isOut: boolean) =>
  (call: Call): TillMovement => {
    if (!call.body.description) throw refuse('Indique o motivo do movimento.');
    return movementRecord(
      moveCash(
        occasionOf(call),
        isOut,
        String(call.body.description),
        amountOf(call.body.total_document_amount),
      ),
    );
  };
const movementRecord = ({ id, description, name, nature }: StoredDocument): TillMovement => ({
  id,
  description,
  document_name: name,
  document_nature: nature,
});

export const tillSessionRoutes: Routes = {
  'POST set-working-capital': (call) => {
    // Needs an open session for this seat; the assertion is not checked at run time.
    const session = call.world.openSession(call)!;
    // A refused amount throws before the assignment, so the session keeps its old value and still
    // asks for one.
    session.workingCapital = amountOf(call.body.working_capital);
    session.asksOpenValue = false;
  },
  'POST terminal/:id/set_default_working_capital': ({ company, params, body }) => {
    const terminal = company.terminals.find((candidate) => candidate.id === Number(params.id));
    if (!terminal) throw notFound();
    // Affects the next session opened at this terminal, not one already open: enterSession copies
    // the value and then resets it to 0.
    terminal.defaultWorkingCapital = amountOf(body.working_capital);
  },
  'GET session/:id': (call): SessionView => {
    const session = sessionOf(call);
    const { till, terminal, location } = placeOf(call.company, session);
    return {
      ...(session.isOpen && { is_session_open: true }),
      session_description: `${till}, Data: ${session.date}`,
      session_date: session.date,
      session_terminal: terminal,
      session_till: till,
      session_location: location,
      ...sessionFigures(call.company, figuresOf(call.company, [session])),
    };
  },
  'POST session/:id/close': (call) => {
    const session = sessionOf(call);
    // Without this refusal a second close would overwrite the first closing time.
    if (!session.isOpen) throw refuse('Esta caixa já está fechada.');
    closeSession(call.world, session);
    return call.query.get('auto_print') === 'true' ? printed(call, 'Fecho de Caixa', [session]) : undefined;
  },
  'POST session/:id/print': (call) => printed(call, 'Resumo de Caixa', [sessionOf(call)]),
  'GET sessions': history,
  'GET sessions/:location': (call): TillDay => {
    const { date, sessions } = daySessions(call);
    return {
      ...(sessions.some((session) => session.isOpen) && { is_open_day: true }),
      sessions_date: date,
      ...dayFigures(call.company, figuresOf(call.company, sessions)),
    };
  },
  'POST sessions/:location/close': (call) => {
    const { sessions } = daySessions(call);
    // Only the open sessions are closed, yet the printed summary covers all of the day, those
    // closed earlier included. A day without sessions is refused just like one already closed.
    const open = sessions.filter((session) => session.isOpen);
    if (!open.length) throw refuse('Este dia já está fechado.');
    open.forEach((session) => closeSession(call.world, session));
    return call.query.get('auto_print') === 'true' ? printed(call, 'Fecho de Dia', sessions) : undefined;
  },
  'POST sessions/:location/print': (call) =>
    printed(
      call,
      call.query.get('is_rest_resume') === 'true' ? 'Resumo de Tickets' : 'Resumo de Dia',
      daySessions(call).sessions,
    ),
  'GET add_till_inbound': reasons(REASONS.in),
  'GET add_till_outbound': reasons(REASONS.out),
  'POST add_till_inbound': addMovement(false),
  'POST add_till_outbound': addMovement(true),
  'POST :id/delete_till_bound': ({ company, params }) => {
    const movement = rowOf(company, 'documents', params.id);
    // Movements share their table with other documents, so the kind is checked before anything is
    // removed.
    if (!isMovement(movement)) throw refuse('Este documento não é um movimento de caixa.');
    // Compares by identity, which relies on rowOf returning the stored row itself. The table gets
    // a new array, so a reference to the old one still holds the movement.
    company.tables.documents = company.tables.documents.filter((document) => document !== movement);
  },
};
