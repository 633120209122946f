/*
 * Signs users in and moves them between companies and tills. A sign-in picks the usual seat, while
 * the other routes take the till asked for or the demo's first; all end in `entered`, which opens
 * the session, issues a token and answers with the user's record. The till used last is kept on
 * the user, by company, and steers the next sign-in.
 */
import type { CompanyEntry } from '../../../src/app/core/records/company.model.ts';
import type { AuthUser } from '../../../src/app/core/session/user-record.rules.ts';
import type { Call, Routes } from '../call.ts';
import { refuse } from '../refusal.ts';
import { enterSession } from './till-sessions.ts';
import { userRecord } from './user-record.ts';
import type { Seat, World } from '../world.ts';

/** Takes the seat, opens or resumes its till session, and gives the token. */
export function enter(world: World, seat: Seat): string {
  // Remembered by company code, so each company keeps its own last till for `usualSeat`.
  seat.user.lastTill[seat.company.code] = seat.till.id;
  enterSession(world, seat);
  return world.issueToken(seat);
}

/**
 * The token is an argument, so `enter` has run and the session is open before the record is put
 * together.
 */
const entered = (world: World, seat: Seat): Partial<AuthUser> => userRecord(world, seat, enter(world, seat));

/** Nobody enters a terminal that is bound to one device from another. */
const isOpenTo = ({ terminal: { settings } }: Seat, device: string): boolean =>
  ['', device].includes(settings.terminal_mac_address);

/** The terminal bound to the device comes first, then the till used last. */
function usualSeat(world: World, user: Seat['user'], device: string): Seat {
  // Gathers the seats of all the user's companies, without those bound to another device, and
  // refuses if none is left.
  const companies = user.companies.map((code) => world.company(code)!);
  const seats = companies
    .flatMap((company) => company.tills.map((till) => world.seatAt(user, company, till)))
    .filter((seat) => isOpenTo(seat, device));
  if (!seats.length) throw refuse('Todos os terminais estão associados a outros postos de trabalho.');
  // An empty device has to be ruled out, as unbound terminals have an empty address too and would
  // all look bound to it.
  const isBound = (seat: Seat): boolean =>
    device !== '' && seat.terminal.settings.terminal_mac_address === device;
  // Falls back to the first open seat for somebody who has not used any of these tills before.
  return (
    seats.find(isBound) ??
    seats.find((seat) => user.lastTill[seat.company.code] === seat.till.id) ??
    seats[0]!
  );
}

export function signIn(world: World, body: Record<string, unknown>): Partial<AuthUser> {
  // Capitals and spaces around the address do not matter, whereas the password is compared exactly
  // as typed.
  const email = String(body.username ?? '')
    .trim()
    .toLowerCase();
  const password = String(body.password ?? '');
  if (!email || !password) throw refuse('Indique o e-mail e a palavra-passe.');
  const user = world.users.find((candidate) => candidate.email === email);
  // An unknown address gives undefined here, which differs from any password, so both mistakes get
  // the same answer.
  if (user?.password !== password) throw refuse('E-mail ou palavra-passe incorrectos.');
  return entered(world, usualSeat(world, user, String(body.terminal_mac_address ?? '')));
}

const companies = ({ world, user }: Call): CompanyEntry[] =>
  user.companies.map((code) => {
    const company = world.company(code)!;
    return {
      code,
      company_name: company.identity.company_name,
      last_till_id: user.lastTill[code] ?? 0,
      tills: company.tills.map((till) => {
        const { terminal, location } = world.seatAt(user, company, till);
        return {
          id: till.id,
          code: till.code,
          terminal: terminal.name,
          description: till.description,
          location: location.name,
        };
      }),
    };
  });

function selectCompany({ world, user, token, body }: Call): Partial<AuthUser> {
  const code = String(body.company_code ?? '');
  if (!code || !body.till_code) throw refuse('Escolha a empresa e o terminal.');
  // The company is looked up only if it is one of the user's; a foreign code is refused like an
  // unknown one.
  const company = user.companies.includes(code) ? world.company(code) : undefined;
  const till = company?.tills.find((candidate) => candidate.code === body.till_code);
  if (!company || !till) throw refuse('Não tem acesso a esta empresa ou terminal.');
  const seat = world.seatAt(user, company, till);
  if (!isOpenTo(seat, String(body.terminal_mac_address ?? '')))
    throw refuse(`O terminal "${seat.terminal.name}" está associado a outro posto de trabalho.`);
  // The old token goes only after all checks, so whoever is refused stays signed in where he was.
  world.revoke(token);
  return entered(world, seat);
}

/**
 * Needs a demo company with at least one till, and gives up the old token for one at that till.
 */
function changeToDemo({ world, user, token }: Call): Partial<AuthUser> {
  const company = world.companies.find((candidate) => candidate.isDemo)!;
  world.revoke(token);
  return entered(world, world.seatAt(user, company, company.tills[0]!));
}

/** These serve a till without an open session too. */
export const sessionRoutes: Routes = {
  'GET companies': companies,
  'POST select-company': selectCompany,
  'POST change_to_demo': changeToDemo,
  'GET info': (call) => userRecord(call.world, call, call.token, call.query.get('only') ?? ''),
  'POST logout': ({ world, token }) => world.revoke(token),
};
