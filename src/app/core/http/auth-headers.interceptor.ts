/*
 * Gives each outgoing request the credentials and parameters that its receiver expects, chosen by
 * the neighbour its address belongs to. Requests are immutable, so each decoration hands on a
 * clone. The decorations call `inject`, which works only while the interceptor itself runs: they
 * must stay synchronous and can't be moved behind an `await` or into a later callback.
 */
import { HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject } from '@angular/core';
import { Settings } from '../session/settings';
import { TokensService } from '../session/tokens.service';
import { neighbourOf } from './neighbour-of';
import { isAgentExport, isUserRecord, Neighbour } from './neighbours.rules';

type Decoration = (request: HttpRequest<unknown>) => HttpRequest<unknown>;

/** What each neighbour gets with every request; the others get nothing of ours. */
const DECORATIONS: Partial<Record<Neighbour, Decoration>> = {
  cloud: forCloud,
  agent: forAgent,
  'cash-machine': forCashMachine,
};

export const authHeadersInterceptor: HttpInterceptorFn = (request, next) => {
  // A neighbour without an entry in the table yields undefined, and its request goes on unchanged.
  const decorate = DECORATIONS[neighbourOf(request.url)];
  return next(decorate ? decorate(request) : request);
};

function forCloud(request: HttpRequest<unknown>): HttpRequest<unknown> {
  const settings = inject(Settings);
  const tokens = inject(TokensService);
  const setParams: Record<string, string> = { is_web: String(settings.useWebPrint) };
  // The record says who still works here: whoever was dismissed could never read that in his own name.
  if (settings.posUseSalesmanAuthentication && settings.activeSalesmanId && !isUserRecord(request.url)) {
    setParams['ACTIVE_SALESMAN'] = String(settings.activeSalesmanId);
  }
  // With tokens the header is sent even when there is none yet, with `--` in its place. Otherwise
  // `withCredentials` lets the browser send its cookies to another origin, too.
  return tokens.use_token
    ? request.clone({ setParams, setHeaders: { Authorization: `Token ${tokens.token || '--'}` } })
    : request.clone({ setParams, withCredentials: true });
}

function forAgent(request: HttpRequest<unknown>): HttpRequest<unknown> {
  // Only exports are binary. Other calls to the agent keep their own response type, as a blob
  // would reach the caller in place of parsed JSON.
  if (!isAgentExport(request.url)) return request;
  const binary = 'application/octet-stream';
  return request.clone({ responseType: 'blob', setHeaders: { 'Content-Type': binary, Accept: binary } });
}

function forCashMachine(request: HttpRequest<unknown>): HttpRequest<unknown> {
  // The defaults stand in for undefined fields only; an empty string is sent as it is.
  const { api_auth_username = '--', api_auth_password = '--' } =
    inject(Settings).terminalCashDrawerSettingsJson;
  // `btoa` throws on characters above U+00FF, so the text is turned into UTF-8 bytes first, one
  // character for each byte: "ã" becomes the two bytes C3 A3.
  const credentials = new TextEncoder().encode(`${api_auth_username}:${api_auth_password}`);
  return request.clone({
    setHeaders: {
      Authorization: `Basic ${btoa(String.fromCharCode(...credentials))}`,
      'Content-Type': 'application/json',
    },
  });
}
