import { computed, Injectable, signal } from '@angular/core';
import { AuthUser, userRecordFrom, withReply } from './user-record.rules';
import type { SalesmanEntry } from './user-record.types';

const EMPTY_RECORD = userRecordFrom({});

/**
 * What the till knows about its session. It depends on nothing, so that the REST client, the formats,
 * the rights and the session service can all stand on it.
 */
@Injectable({ providedIn: 'root' })
export class UserRecordStore {
  private readonly held = signal<AuthUser | null>(null);
  private readonly sessions = signal(0);

  /** The record that was published last; null until the first one arrives. */
  readonly published = this.held.asReadonly();
  /** The same, with every key at its default before the first one arrives. */
  readonly record = computed(() => this.held() ?? EMPTY_RECORD);
  /**
   * Counts the sessions of this run: sign-in, another company, training mode, sign-out. Remember it before a
   * request, and drop the reply when it has changed meanwhile.
   */
  readonly generation = this.sessions.asReadonly();

  readonly token = signal('');
  readonly useToken = signal(false);

  /** Who works at the terminal right now; null while nobody has identified himself. */
  readonly activeSalesman = signal<SalesmanEntry | null>(null);

  /** Another user, company or terminal takes over; without a reply nobody is signed in. */
  beginSession(reply: unknown = {}): void {
    this.sessions.update((count) => count + 1);
    this.activeSalesman.set(null);
    this.replace(reply);
  }

  /** The whole record afresh, within the same session. */
  replace(reply: unknown): void {
    this.held.set(userRecordFrom(reply));
  }

  /** One section of the record, or values that the till itself has changed. */
  merge(reply: Partial<AuthUser> | Record<string, unknown>): void {
    this.held.set(withReply(this.record(), reply));
  }
}
