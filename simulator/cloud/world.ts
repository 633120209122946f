import { randomUUID } from 'node:crypto';
import { demoCompanies } from '../data/companies.ts';
import { demoTrades } from '../data/trades.ts';
import { demoUsers, type User } from '../data/users.ts';
import type { Task } from './tasks.ts';
import { writeHistory } from './documents/history.ts';
import type { Company, Location, Terminal, Till, TillSession } from './company.ts';

/** What a token stands for: who works where. */
export interface Seat {
  user: User;
  company: Company;
  till: Till;
  terminal: Terminal;
  location: Location;
}

export interface Mail {
  at: string;
  to: string;
  subject: string;
  text: string;
  attachment?: { name: string; content: Buffer };
}

/** Everything the simulated cloud service remembers. A reset makes a new one. */
export class World {
  readonly users: User[] = demoUsers();
  readonly companies: Company[];
  readonly outbox: Mail[] = [];
  readonly tasks = new Map<string, Task>();
  readonly uploads = new Map<string, { type: string; content: Buffer }>();
  /** Changes made to every user record on its way out, to show the till what it does not expect. */
  readonly recordChanges: { set: Record<string, unknown>; remove: string[] } = { set: {}, remove: [] };
  /** Taken from everybody: a right, or one kind of it, such as `customers:add`. */
  readonly withdrawnRights: string[] = [];
  private readonly tokens = new Map<string, Seat>();

  constructor(
    masterStation: string,
    /** Milliseconds that the simulated clock is ahead of the real one. */
    public clockShift = 0,
  ) {
    this.companies = [
      ...demoCompanies(this.now().getFullYear(), masterStation),
      ...demoTrades(this.now().getFullYear()),
    ];
    for (const company of this.companies) if (!company.isDemo) writeHistory(this, company);
  }

  now(): Date {
    return new Date(Date.now() + this.clockShift);
  }

  mail(mail: Omit<Mail, 'at'>): void {
    this.outbox.push({ at: this.now().toISOString(), ...mail });
  }

  /** Puts a file on the till's own origin. Frames bring no credentials, so nobody may guess its address. */
  publish(name: string, content: Buffer, type = 'application/pdf'): string {
    const path = `/media/uploads/${randomUUID()}/${name}`;
    this.uploads.set(path, { type, content });
    return path;
  }

  company(code: string): Company | undefined {
    return this.companies.find((company) => company.code === code);
  }

  seatAt(user: User, company: Company, till: Till): Seat {
    const terminal = company.terminals.find((candidate) => candidate.id === till.terminalId)!;
    const location = company.locations.find((candidate) => candidate.id === terminal.locationId)!;
    return { user, company, till, terminal, location };
  }

  issueToken(seat: Seat): string {
    const token = randomUUID().replaceAll('-', '');
    this.tokens.set(token, seat);
    return token;
  }

  seat(token: string): Seat | undefined {
    return this.tokens.get(token);
  }

  revoke(token: string): void {
    this.tokens.delete(token);
  }

  openSession(seat: Seat): TillSession | undefined {
    return seat.company.sessions.find((session) => session.tillId === seat.till.id && session.isOpen);
  }
}
