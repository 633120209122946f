import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { inManner, type Manner } from '../../core/http/manner';
import { addQuery, type QueryValues } from '../../core/http/query.rules';

/** An agent stands on the shop's own network: it answers soon or, switched off or asleep, not at all. */
const ANSWERS_WITHIN = 10_000;

/**
 * How a device agent is asked: its GET addresses end in "/?", those of a POST go out as they are written. Callers
 * say themselves what a silent agent means; its bodies, which may hold passwords and keys, are never logged.
 */
@Injectable({ providedIn: 'root' })
export class AgentRequests {
  private readonly http = inject(HttpClient);

  getRequest<T = unknown>(url: string, query?: QueryValues, manner?: Manner): Promise<T> {
    return firstValueFrom(this.http.get<T>(addQuery(url, query), inAgentManner(manner)));
  }

  postRequest<T = unknown>(url: string, body: unknown = {}, manner?: Manner): Promise<T> {
    return firstValueFrom(this.http.post<T>(url, body, inAgentManner(manner)));
  }
}

const inAgentManner = (manner?: Manner) => inManner({ quiet: true, within: ANSWERS_WITHIN, ...manner });
