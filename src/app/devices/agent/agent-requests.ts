import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { addQuery, type QueryValues } from '../../core/http/query.rules';

/** How a device agent is asked: its GET addresses end in "/?", those of a POST go out as they are written. */
@Injectable({ providedIn: 'root' })
export class AgentRequests {
  private readonly http = inject(HttpClient);

  getRequest<T = unknown>(url: string, query?: QueryValues): Promise<T> {
    return firstValueFrom(this.http.get<T>(addQuery(url, query)));
  }

  postRequest<T = unknown>(url: string, body: unknown = {}): Promise<T> {
    return firstValueFrom(this.http.post<T>(url, body));
  }
}
