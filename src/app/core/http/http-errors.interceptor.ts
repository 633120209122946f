import { HttpErrorResponse, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injector, runInInjectionContext } from '@angular/core';
import { catchError, from, NEVER, Observable, switchMap, throwError } from 'rxjs';
import { ErrorNetworkType } from '../enums';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { UserRecordStore } from '../session/user-record.store';
import { agentFailure, cashMachineFailure, cloudFailure, Failure } from './failure.rules';
import { neighbourOf } from './neighbour-of';
import { addressForLog, Neighbour } from './neighbours.rules';

/** Turns what went wrong into a `Failure` that callers can show. A refused session ends here: its caller never hears of it. */
export const httpErrorsInterceptor: HttpInterceptorFn = (request, next) => {
  const neighbour = neighbourOf(request.url);
  if (neighbour === 'probe' || neighbour === 'other') return next(request);

  const injector = inject(Injector);
  const { generation } = inject(UserRecordStore);
  const session = generation();
  return next(request).pipe(
    catchError((error: HttpErrorResponse) =>
      from(bodyOf(error)).pipe(
        switchMap((body) =>
          // That a former session is refused says nothing about the one that has begun since.
          neighbour === 'cloud' && isDenied(error.status) && session !== generation()
            ? NEVER
            : runInInjectionContext(injector, () => convert(neighbour, request, error.status, body)),
        ),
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
  console.warn(`${request.method} ${addressForLog(request.url)}: ${status}`);
  if (neighbour === 'cash-machine') return fail(cashMachineFailure(body));

  const loaders = inject(LoadersService);
  loaders.hideLoadingMessage();
  if (neighbour === 'agent') return fail(agentFailure(body));

  // A refused password is no refused session.
  if (neighbour === 'cloud' && isDenied(status)) {
    void loaders.showErrorNetworkModal(ErrorNetworkType.denied, status === 401);
    return NEVER;
  }
  const network = inject(NetworkService);
  const failure = cloudFailure(status, body, !network.isKnownOffline);
  if (status === 0) reportNoAnswer(network, loaders);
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

function fail(failure: Failure): Observable<never> {
  return throwError(() => failure);
}

/** Where a file was asked for, the refusal comes as a file too. */
async function bodyOf({ error }: HttpErrorResponse): Promise<unknown> {
  const text = error instanceof Blob ? await error.text() : error;
  if (typeof text !== 'string') return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
