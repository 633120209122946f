import { HttpErrorResponse, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { from } from 'rxjs';
import { DEVICE_SHELL, type ShellHttp, type ShellReply } from '../platform/device-shell';
import { neighbourOf } from './neighbour-of';

/** On every device the page itself asks for these: the last order number, and the turnstiles' program without its log. */
const FROM_PAGE = /\/(set_|remove_)?pos_last_order_number\/|\/tickets\/(?!logs\?)/;

/** On phones and tablets the shell carries requests to the device agents. Stands last: nothing goes further from here. */
export const shellTransportInterceptor: HttpInterceptorFn = (request, next) => {
  const shell = inject(DEVICE_SHELL);
  const isCarried = neighbourOf(request.url) === 'agent' && !FROM_PAGE.test(request.url);
  // The shell knows texts only, not files.
  if (!shell || !isCarried || request.responseType !== 'json') return next(request);
  const { method, urlWithParams: url, body } = request;
  return from(carried(shell.http, { method, url, ...(body !== null && { body }) }));
};

async function carried(
  http: ShellHttp,
  request: Parameters<ShellHttp['send']>[0],
): Promise<HttpResponse<unknown>> {
  try {
    const { status = 200, data } = await http.send(request);
    return new HttpResponse({ status, body: parsed(data) });
  } catch (reason) {
    const { status = 0, error } = (reason ?? {}) as ShellReply;
    throw new HttpErrorResponse({ status, error });
  }
}

/** A reply that is no JSON is one all the same: what was asked for has been done. */
function parsed(data = ''): unknown {
  try {
    return JSON.parse(data);
  } catch {
    return null;
  }
}
