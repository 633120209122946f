import { computed, Injectable, linkedSignal, signal, type WritableSignal } from '@angular/core';
import { AuthUser, isSameSession, userRecordFrom, wholeRecord, withReply } from './user-record.rules';
import type { SalesmanEntry } from '../records/salesman.model';
import { findByField } from '../utils/values.rules';

const EMPTY_RECORD = userRecordFrom({});

type Salesmen = AuthUser['salesmen'];

/**
 * What the till knows about its session. It depends on nothing, so that the REST client, the formats,
 * the rights and the session service can all stand on it.
 */
@Injectable({ providedIn: 'root' })
export class UserRecordStore {
  private readonly held = signal<AuthUser | null>(null);
  private readonly running = signal(new AbortController());
  private tellFirstRecord!: () => void;

  /** Resolves when the first record has arrived. */
  readonly firstRecord = new Promise<void>((resolve) => (this.tellFirstRecord = resolve));
  /** The record that was published last, with every key at its default before the first one arrives. */
  readonly record = computed(() => this.held() ?? EMPTY_RECORD);
  /**
   * The session of the moment. It is aborted, and the next one stands here, as soon as another user, company,
   * location, terminal or till takes over, or nobody. Requests to the cloud service look after that themselves.
   */
  readonly session = computed(() => this.running().signal);

  readonly token = signal('');
  readonly useToken = signal(false);

  /** Who works at the terminal right now; null while nobody has identified himself. */
  readonly activeSalesman = linkedSignal<{ session: AbortSignal; salesmen: Salesmen }, SalesmanEntry | null>({
    source: () => ({ session: this.session(), salesmen: this.record().salesmen }),
    computation: ({ session, salesmen }, last) => {
      if (last?.source.session !== session) return null;
      return last.source.salesmen === salesmen ? last.value : stillIdentified(last.value, salesmen);
    },
  });

  /** Who is at the till now? What this gives says later whether it is still him. */
  rememberOperator(): () => boolean {
    const session = this.session();
    const salesman = this.activeSalesman()?.value;
    return () => !session.aborted && this.activeSalesman()?.value === salesman;
  }

  /** A value that belongs to one session: the next one finds it as it was at the start. */
  perSession<T>(start: T): WritableSignal<T> {
    return linkedSignal<AbortSignal, T>({ source: this.session, computation: () => start });
  }

  /** Ends the session, although its record stays until there is another: whoever still waits for a reply is released. */
  leaveSession(): void {
    const former = this.running();
    this.running.set(new AbortController());
    former.abort();
  }

  /** Another user, company or terminal takes over; without a reply nobody is signed in. */
  beginSession(reply: unknown = {}): void {
    this.hold(userRecordFrom(reply), true);
  }

  /** The whole record afresh: what the reply leaves out is no more. */
  replace(reply: unknown): void {
    this.hold(wholeRecord(this.record(), reply));
  }

  /** One section of the record, or values that the till itself has changed. */
  merge(reply: Partial<AuthUser> | Record<string, unknown>): void {
    this.hold(withReply(this.record(), reply));
  }

  private hold(record: AuthUser, isNext = !isSameSession(this.record(), record)): void {
    if (isNext) this.leaveSession();
    this.held.set(record);
    this.tellFirstRecord();
  }
}

/** Nobody, once he was dismissed, or since he has a PIN that he has not typed here. */
function stillIdentified(salesman: SalesmanEntry | null, salesmen: Salesmen): SalesmanEntry | null {
  const known = salesman && findByField(salesmen, 'value', salesman.value);
  return known && (known.pin ?? '') === (salesman.pin ?? '') ? known : null;
}
