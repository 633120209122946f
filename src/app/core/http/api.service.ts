/*
 * Joins paths, keys and query values into full addresses and sends nothing itself. The endpoint
 * methods start from the private `address`, which puts the base address and version in front, and
 * then pass through `addQuery`.
 */
import { Injectable } from '@angular/core';
import { environment } from '../environment';
import { addQuery, QueryValues } from './query.rules';

/** Builds the addresses of the cloud service. */
@Injectable({ providedIn: 'root' })
export class ApiService {
  getEndpoint(path: string, params?: QueryValues, search?: string, limit?: number, offset?: number): string {
    // An empty search, a limit of 0 and an offset of 0 all become null, so `addQuery` can't tell
    // them from values that were not given.
    const paging = { search: search || null, limit: limit || null, offset: offset || null };
    return this.addEndpointQuery(this.addEndpointQuery(this.address(path), params), paging);
  }

  getEndpointWithPk(path: string, pk: string | number, action?: string, params?: QueryValues): string {
    return this.addEndpointQuery(this.address(path, pk, action), params);
  }

  getEndpointWithSessionArgs(path: string, search?: string, limit?: number, offset?: number): string {
    return this.getEndpoint(path, undefined, search, limit, offset);
  }

  getEndpointWithPkAndSessionArgs(
    path: string,
    pk: string | number,
    action?: string,
    search?: string,
    limit?: number,
    offset?: number,
  ): string {
    return this.getEndpoint([path, pk, action].filter(Boolean).join('/'), undefined, search, limit, offset);
  }

  addEndpointQuery(url: string, params?: QueryValues): string {
    return addQuery(url, params);
  }

  private address(...parts: (string | number | undefined)[]): string {
    // Empty and undefined parts are left out, so a missing action leaves no trailing slash. The
    // test is explicit because a key of 0 has to stay: `address('x', 0, '')` ends in `v2/x/0`.
    return [environment.BASE_URL, 'v2', ...parts.filter((part) => part !== undefined && part !== '')].join(
      '/',
    );
  }
}
