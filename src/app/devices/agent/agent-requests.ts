import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { inManner, type Manner } from '../../core/http/manner';

/** An agent stands on the shop's own network: it answers soon or, switched off or asleep, not at all. */
const ANSWERS_WITHIN = 10_000;

/**
 * Callers say themselves what a silent agent means to the operator, so every request is quiet. Bodies may hold
 * passwords and keys: nothing here logs them.
 */
@Injectable({ providedIn: 'root' })
export class AgentRequests {
  private readonly http = inject(HttpClient);

  get<T>(url: string, manner?: Manner): Promise<T> {
    return firstValueFrom(this.http.get<T>(url, asked(manner)));
  }

  post<T>(url: string, body: unknown, manner?: Manner): Promise<T> {
    return firstValueFrom(this.http.post<T>(url, body, asked(manner)));
  }
}

const asked = (manner?: Manner) => inManner({ quiet: true, within: ANSWERS_WITHIN, ...manner });
