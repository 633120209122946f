import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '../environment';
import { ApiService } from '../http/api.service';
import { inManner, type Manner } from '../http/manner';
import type { QueryValues } from '../http/query.rules';
import { isPlainObject } from '../utils/values.rules';

export type Id = number | string;
export type { FormValues as Values } from '../records/server-form.model';
export type { QueryValues };

/** A path whose values cannot break out of their segment. */
export function path(parts: TemplateStringsArray, ...values: Id[]): string {
  return String.raw({ raw: parts }, ...values.map((value) => encodeURIComponent(value)));
}

/**
 * The cloud service may write null where it has nothing to say, and a default such as `{ payments = [] }` catches only what is
 * missing. What lies deeper stays as it came: forms, tickets and what printers are sent.
 */
function withoutNulls<T>(reply: T): T {
  if (!isPlainObject(reply)) return reply;
  // The keys stay: a reply that says "none" is not a broken one.
  return Object.fromEntries(Object.entries(reply).map(([key, value]) => [key, value ?? undefined])) as T;
}

const DECODED_AT_ONCE = 256 * 1024;

/** The two kinds of request that the cloud service knows: reads are GET, every change is a POST. */
@Injectable({ providedIn: 'root' })
export class CloudRequests {
  private readonly http = inject(HttpClient);
  private readonly api = inject(ApiService);

  url(path: string, query?: QueryValues): string {
    return this.api.getEndpoint(path, query);
  }

  /** The session's endpoints take one plain parameter, or none and then no "?" either. */
  plainUrl(path: string, name = '', value: string | null = ''): string {
    return `${environment.BASE_URL}/v2/${path}/${value ? `?${name}=${encodeURIComponent(value)}` : ''}`;
  }

  async get<T = unknown>(path: string, query?: QueryValues, manner?: Manner): Promise<T> {
    return withoutNulls(await this.getFrom<T>(this.url(path, query), manner));
  }

  async post<T = unknown>(path: string, body?: unknown, query?: QueryValues, manner?: Manner): Promise<T> {
    return withoutNulls(await this.postTo<T>(this.url(path, query), body, manner));
  }

  /** With its nulls: in a section of the user record they clear what the till knew. */
  getFrom<T = unknown>(url: string, manner?: Manner): Promise<T> {
    return firstValueFrom(this.http.get<T>(url, inManner(manner)));
  }

  /** A large reply as text, for who says when it is parsed. */
  async getText(url: string, manner?: Manner): Promise<string> {
    const { body } = await firstValueFrom(
      this.http.get(url, { responseType: 'blob', observe: 'response', ...inManner(manner) }),
    );
    const file = body ?? new Blob();
    const decoder = new TextDecoder();
    let text = '';
    // Browsers take a second for 30 MB: in steps, a touch is answered between two of them.
    for (let from = 0; from < file.size; from += DECODED_AT_ONCE) {
      const bytes = await file.slice(from, from + DECODED_AT_ONCE).arrayBuffer();
      text += decoder.decode(bytes, { stream: true });
    }
    return text + decoder.decode();
  }

  postTo<T = unknown>(url: string, body: unknown = {}, manner?: Manner): Promise<T> {
    return firstValueFrom(this.http.post<T>(url, body, inManner(manner)));
  }
}
