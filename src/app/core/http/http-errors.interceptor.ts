import { HttpErrorResponse, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injector, runInInjectionContext } from '@angular/core';
import { catchError, from, Observable, switchMap, throwError, timeout, TimeoutError } from 'rxjs';
import { Cancelled } from '../cancelled';
import { ErrorNetworkType } from '../enums';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { UserRecordStore } from '../session/user-record.store';
import { agentFailure, cashMachineFailure, cloudFailure, Failure } from './failure.rules';
import { mannerOf } from './manner';
import { neighbourOf } from './neighbour-of';
import { addressForLog, Neighbour } from './neighbours.rules';

/**
 * A card terminal's purchase lasts as long as the customer takes: only the cloud service has usual time limits.
 * Changes get longer, because one that worked and is not known to has to be cleared up by somebody.
 */
const USUAL_LIMITS: Record<string, number> = { GET: 15_000, POST: 60_000 };

/**
 * Turns what went wrong into a `Failure` that callers can show. Where the session is refused, its own screen takes over
 * and the caller, who has nothing to say, gets `Cancelled`.
 */
export const httpErrorsInterceptor: HttpInterceptorFn = (request, next) => {
  const neighbour = neighbourOf(request.url);
  if (neighbour === 'probe' || neighbour === 'other') return next(request);

  const injector = inject(Injector);
  const { generation } = inject(UserRecordStore);
  const session = generation();
  const limit =
    mannerOf(request).within ??
    (neighbour === 'agent' || neighbour === 'cash-machine' ? 0 : USUAL_LIMITS[request.method]);
  // Each sign of progress starts the time anew: a large reply on a slow line is no silence.
  const answered = limit
    ? next(request.clone({ reportProgress: true })).pipe(timeout({ each: limit }))
    : next(request);
  return answered.pipe(
    catchError((error: HttpErrorResponse | TimeoutError) =>
      from(bodyOf(error)).pipe(
        switchMap((body) => {
          const status = error instanceof TimeoutError ? 0 : error.status;
          // That a former session is refused says nothing about the one that has begun since.
          return neighbour === 'cloud' && isDenied(status) && session !== generation()
            ? fail(new Cancelled())
            : runInInjectionContext(injector, () => convert(neighbour, request, status, body));
        }),
      ),
    ),
  );
};

function convert(
  neighbour: Neighbour,
  request: HttpRequest<unknown>,
  status: number,
  body: unknown,
): Observable<never> {
  const { quiet } = mannerOf(request);
  console.warn(`${request.method} ${addressForLog(request.url)}: ${status}`);
  if (neighbour === 'cash-machine') return fail(cashMachineFailure(body));

  const loaders = inject(LoadersService);
  if (!quiet) loaders.hideLoadingMessage();
  if (neighbour === 'agent') return fail(agentFailure(body));

  // A refused password is no refused session.
  if (neighbour === 'cloud' && isDenied(status)) {
    if (!quiet) void loaders.showErrorNetworkModal(ErrorNetworkType.denied, status === 401);
    return fail(new Cancelled());
  }
  const network = inject(NetworkService);
  const failure = cloudFailure(status, body, !network.isKnownOffline);
  if (status === 0 && !quiet) reportNoAnswer(network, loaders);
  return fail(failure);
}

/** Says that there is no answer, unless the caller has said so by then: one fault, one alert. */
function reportNoAnswer(network: NetworkService, loaders: LoadersService): void {
  const isSaid = () => loaders.alerts.hasError() || loaders.isErrorVisible;
  if (network.isKnownOffline) {
    void network.checkNetworkStatus(true).then((isBack) => {
      if (!isBack && !isSaid()) void network.showNetworkStatusNotConnected();
    });
    return;
  }
  setTimeout(() => {
    if (isSaid()) return;
    loaders.handleLoadingMessageError(
      'Erro de Ligação ao Tessaro!',
      'Caso o erro persista, por favor contacte-nos através dos canais disponíveis.',
      { rawTitle: true },
    );
  });
}

function isDenied(status: number): boolean {
  return status === 401 || status === 403;
}

function fail(failure: Failure | Cancelled): Observable<never> {
  return throwError(() => failure);
}

/** Where a file was asked for, the refusal comes as a file too. */
async function bodyOf(failed: HttpErrorResponse | TimeoutError): Promise<unknown> {
  if (failed instanceof TimeoutError) return null;
  const text = failed.error instanceof Blob ? await failed.error.text() : failed.error;
  if (typeof text !== 'string') return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
