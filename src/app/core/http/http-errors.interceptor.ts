import {
  HttpErrorResponse,
  HttpEvent,
  HttpHandlerFn,
  HttpInterceptorFn,
  HttpRequest,
} from '@angular/common/http';
import { inject } from '@angular/core';
import { from, lastValueFrom, timeout, TimeoutError } from 'rxjs';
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
  const reply = answered(request, next, isOfSession).catch(explain);
  return from(isOfSession ? whileIn(session, reply) : reply);
};

function answered(
  request: HttpRequest<unknown>,
  next: HttpHandlerFn,
  isCloud: boolean,
): Promise<HttpEvent<unknown>> {
  const limit = mannerOf(request).within ?? (isCloud ? CLOUD_ANSWERS_WITHIN[request.method] : 0);
  if (!limit) return lastValueFrom(next(request));
  // Each sign of progress starts the time anew: a large reply on a slow line is no silence.
  return lastValueFrom(next(request.clone({ reportProgress: true })).pipe(timeout({ each: limit })));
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

    const isLoud = () => !quiet && !session.aborted;
    // A refused password is no refused session.
    if (neighbour === 'cloud' && (status === 401 || status === 403)) {
      if (isLoud()) void loaders.showErrorNetworkModal(ErrorNetworkType.denied, status === 401);
      throw new Cancelled();
    }
    const isOnline = status !== 0 || (await network.isConnectedSince(sentAt));
    // A turn later, so that the caller has shown by then what he has to say.
    if (status === 0) setTimeout(() => isLoud() && reportNoAnswer(isOnline, network, loaders));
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
