import {
  HttpErrorResponse,
  HttpEvent,
  HttpHandlerFn,
  HttpInterceptorFn,
  HttpRequest,
} from '@angular/common/http';
import { inject } from '@angular/core';
import {
  connect,
  filter,
  from,
  lastValueFrom,
  map,
  type Observable,
  startWith,
  switchMap,
  takeUntil,
  timeout,
  TimeoutError,
  timer,
} from 'rxjs';
import { Cancelled } from '../cancelled';
import { ErrorNetworkType } from '../enums';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { UserRecordStore } from '../session/user-record.store';
import { agentFailure, cashMachineFailure, cloudFailure } from './failure.rules';
import { mannerOf } from './manner';
import { neighbourOf } from './neighbour-of';
import { addressForLog, type Neighbour } from './neighbours.rules';

/**
 * Milliseconds of silence after which the cloud service counts as not answering. Changes get longer, because somebody
 * has to clear up one that worked and isn't known to. The others have no limit of their own: a card terminal's purchase
 * lasts as long as the customer takes.
 */
const CLOUD_ANSWERS_WITHIN: Record<string, number> = { GET: 30_000, POST: 60_000 };

/** Milliseconds without a sign of the reply, after which the till asks whether the other side is there at all. */
const MAY_THINK_FOR = 2000;

/**
 * Turns what went wrong into a `Failure` that callers can show. Where there is nothing left to show, they get
 * `Cancelled`: the session was refused, which has a screen of its own, or it has ended meanwhile.
 */
export const httpErrorsInterceptor: HttpInterceptorFn = (request, next) => {
  const neighbour = neighbourOf(request.url);
  if (neighbour === 'probe' || neighbour === 'other') return next(request);

  const session = inject(UserRecordStore).session();
  const isOfSession = neighbour === 'cloud' || neighbour === 'sign-in';
  const explain = explainer(request, neighbour, session);
  const reply = lastValueFrom(patiently(request, next, isOfSession)).catch(explain);
  return from(isOfSession ? whileIn(session, reply) : reply);
};

function patiently(
  request: HttpRequest<unknown>,
  next: HttpHandlerFn,
  isCloud: boolean,
): Observable<HttpEvent<unknown>> {
  const { within, isThere = isCloud ? isCloudThere(request) : undefined } = mannerOf(request);
  const limit = within ?? (isCloud ? CLOUD_ANSWERS_WITHIN[request.method] : 0);
  if (!limit) return next(request);
  // Each sign of progress starts the time anew: a large reply on a slow connection is no silence.
  const reply = next(request.clone({ reportProgress: true })).pipe(timeout({ each: limit }));
  return isThere ? unlessAway(reply, isThere) : reply;
}

/** Fails after a silence in which the other side turns out to be away. Each sign of progress begins it anew. */
function unlessAway<T>(reply: Observable<T>, isThere: () => Promise<boolean>): Observable<T> {
  return reply.pipe(
    connect((signs) => {
      const isAway = signs.pipe(
        startWith(null),
        switchMap(() => timer(MAY_THINK_FOR).pipe(switchMap(isThere))),
        filter((answers) => !answers),
        map(() => {
          throw new TimeoutError();
        }),
      );
      return signs.pipe(takeUntil(isAway));
    }),
  );
}

/** Only for reads: a change that is given up may work all the same. */
function isCloudThere({ method }: HttpRequest<unknown>): (() => Promise<boolean>) | undefined {
  const network = inject(NetworkService);
  const isThere = () => network.isConnectedSince(performance.now() - MAY_THINK_FOR);
  return method === 'GET' ? isThere : undefined;
}

/** The one place that asks whether a reply still belongs to the session. The request itself goes on: it may be a change. */
function whileIn<T>(session: AbortSignal, reply: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const leave = () => reject(new Cancelled());
    session.addEventListener('abort', leave);
    reply.then(resolve, reject).finally(() => session.removeEventListener('abort', leave));
  });
}

function explainer(request: HttpRequest<unknown>, neighbour: Neighbour, session: AbortSignal) {
  const { quiet } = mannerOf(request);
  const loaders = inject(LoadersService);
  const network = inject(NetworkService);
  const sentAt = performance.now();

  return async (error: HttpErrorResponse | TimeoutError): Promise<never> => {
    const status = error instanceof TimeoutError ? 0 : error.status;
    const body = error instanceof TimeoutError ? null : await bodyOf(error);
    console.warn(`${request.method} ${addressForLog(request.url)}: ${status}`);
    if (neighbour === 'cash-machine') throw cashMachineFailure(status, body);
    if (neighbour === 'agent') throw agentFailure(status, body);

    const isLoud = () => quiet !== true && !session.aborted;
    // A refused password is no refused session.
    if (neighbour === 'cloud' && (status === 401 || status === 403)) {
      if (isLoud()) void loaders.showErrorNetworkModal(ErrorNetworkType.denied, status === 401);
      throw new Cancelled();
    }
    const isOnline = status !== 0 || (await network.isConnectedSince(sentAt));
    // A turn later, so that the caller has shown by then what he has to say.
    if (status === 0 && !quiet) setTimeout(() => isLoud() && reportNoAnswer(isOnline, network, loaders));
    throw cloudFailure(status, body, isOnline);
  };
}

/** Says that there is no answer, unless somebody has said so: one fault, one alert. */
function reportNoAnswer(isOnline: boolean, network: NetworkService, loaders: LoadersService): void {
  if (loaders.alerts.hasError() || loaders.isErrorVisible) return;
  if (!isOnline) return void network.showNetworkStatusNotConnected();
  loaders.handleLoadingMessageError(
    'Erro de Ligação ao Tessaro!',
    'Caso o erro persista, por favor contacte-nos através dos canais disponíveis.',
    { rawTitle: true },
  );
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
