import { Blob } from 'node:buffer';
import {
  HttpErrorResponse,
  HttpHeaders,
  type HttpInterceptorFn,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import {
  type ApplicationRef,
  type Provider,
  provideZonelessChangeDetection,
  type ProviderToken,
  ɵresolveComponentResources as resolveComponentResources,
} from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { Preferences } from '../../src/app/core/platform/preferences.ts';
import { from } from 'rxjs';
import { authHeadersInterceptor } from '../../src/app/core/http/auth-headers.interceptor.ts';
import { httpErrorsInterceptor } from '../../src/app/core/http/http-errors.interceptor.ts';
import type { AlertAnswer } from '../../src/app/core/overlays/alert-queue.ts';
import { LoadersService } from '../../src/app/core/overlays/loaders.service.ts';
import { AuthService } from '../../src/app/core/session/auth.service.ts';
import { TokensService } from '../../src/app/core/session/tokens.service.ts';
import { Settings } from '../../src/app/core/session/settings.ts';
import { delay } from '../../src/app/core/utils/browser.ts';
import { OWN_COMPUTER } from '../agent/agents.ts';
import { type Simulator, startSimulator } from '../simulator.ts';
import { askWithinProcess } from './ask-within-process.ts';
import { HurriedClock } from './clock.ts';
import { PowerSupply } from './power-supply.ts';
import './self-waiting.ts';

// That of the simulated browser can't be read: it knows no arrayBuffer().
Object.assign(globalThis, { Blob });

const AGENT_PORT = '4100';

interface Seat {
  company?: string;
  /** The till's code in the demo company. */
  till?: string;
  /** The computer that it stands on; the first is the master station. */
  station?: 'first' | 'second';
  providers?: Provider[];
}

/**
 * Tills for the tests of one file, with the simulator that they ask: `open` takes a seat there. Both start afresh for
 * each test.
 */
export function tillsBesideSimulator() {
  let simulator: Simulator;
  const tills: Till[] = [];
  const clock = new HurriedClock();
  beforeAll(async () => {
    simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
  });
  afterAll(() => simulator.close());
  beforeEach(async () => {
    clock.start();
    simulator.control.reset();
    await Preferences.clear();
  });
  afterEach(async () => {
    tills.splice(0).forEach((till) => till.close());
    // Whatever a closed till still writes down by itself has to be there before the next test clears its memory.
    await delay(10_000);
    clock.stop();
    expect(simulator.control.linesTooWide(), 'printed beyond the paper').toEqual([]);
  });
  return {
    get control() {
      return simulator.control;
    },
    async open(seat: Seat): Promise<Till> {
      const till = await Till.open(simulator, seat);
      tills.push(till);
      return till;
    },
    /** Opens a till whose power was cut again: on the same seat, with what it remembered in that moment. */
    async restart(till: Till): Promise<Till> {
      const isIts = (key: string) => key.includes(`__terminal_id_${till.terminalId}__`);
      till.close();
      await delay(1);
      // What it wrote afterwards never reached its memory.
      for (const key of Object.keys(localStorage).filter(isIts)) localStorage.removeItem(key);
      const remembered = Object.entries(till.power.memory!).filter(([key]) => isIts(key));
      Object.assign(localStorage, Object.fromEntries(remembered));
      return this.open(till.seat);
    },
    /** Two tills of the restaurant, which share its tables; the reception stands on the master station. */
    reception(providers?: Provider[]) {
      return this.open({ company: 'FAROIS', till: 'R1', providers });
    },
    terrace(providers?: Provider[]) {
      return this.open({ company: 'FAROIS', till: 'R2', station: 'second', providers });
    },
    /** A till that works by itself, at the counter of the café. */
    counter(providers?: Provider[]) {
      return this.open({ company: 'MARE', till: 'CX1', providers });
    },
  };
}

/**
 * A signed-in till without its screens: the real services, which ask the simulated cloud service and device agents
 * over HTTP. What the operator would read stands in `alert()`.
 */
export class Till {
  private constructor(
    private readonly app: ApplicationRef,
    readonly seat: Seat,
    readonly power: PowerSupply,
    readonly terminalId = app.injector.get(Settings).terminalId,
  ) {}

  static open(simulator: Simulator, seat: Seat): Promise<Till> {
    const power = new PowerSupply();
    return power.run(() => Till.start(simulator, seat, power));
  }

  private static async start(simulator: Simulator, seat: Seat, power: PowerSupply): Promise<Till> {
    const { company, till, station = 'first', providers = [] } = seat;
    // Nothing is drawn: the templates that dialogs keep in files of their own stay empty.
    await resolveComponentResources(() => Promise.resolve(''));
    const app = await createApplication({
      providers: [
        provideZonelessChangeDetection(),
        provideHttpClient(
          withInterceptors([authHeadersInterceptor, httpErrorsInterceptor, asks(simulator, station, power)]),
        ),
        provideRouter([]),
        provideIonicAngular({ animated: false }),
        ...providers,
      ],
    });
    const tokens = app.injector.get(TokensService);
    await tokens.setToken(simulator.control.signIn({ company, till }));
    await tokens.setUseToken(true);
    if (!(await app.injector.get(AuthService).loadUser(true))) throw new Error('The till may not sell');
    return new Till(app, seat, power);
  }

  get<T>(service: ProviderToken<T>): T {
    return this.app.injector.get(service);
  }

  /** Title of the alert that the operator reads now. */
  get alert(): string | undefined {
    return this.get(LoadersService).alerts.current()?.title;
  }

  /** Presses the alert's key. */
  answer(answer: AlertAnswer = true): void {
    this.get(LoadersService).alerts.answer(answer);
  }

  /** Goes on as whoever sells nothing twice in an evening: a document that looks like that of a sale is its own. */
  goOn(): void {
    const keys = this.get(LoadersService).alerts.current()?.keys ?? [];
    this.answer(keys.some(({ text }) => text === 'É o Desta Venda') ? 'issued' : true);
  }

  close(): void {
    this.power.cut();
    if (!this.app.destroyed) this.app.destroy();
  }
}

/** Leads every request to where the simulator listens, as from the page of that station. */
function asks(
  { url, secondUrl, ownAgent, agents, serverAt, control }: Simulator,
  station: 'first' | 'second',
  power: PowerSupply,
): HttpInterceptorFn {
  const origin = station === 'first' ? url : secondUrl;
  const hosts: Record<string, string> = { localhost: url, [OWN_COMPUTER]: ownAgent, ...agents };
  return ({ urlWithParams, method, headers, body, responseType }) => {
    const asked = new URL(urlWithParams, 'http://localhost');
    const { hostname, port, pathname, search } = asked;
    // The cash machine stands under its real address, the agents under the port that all agents have.
    const host = hostname === OWN_COMPUTER && port !== AGENT_PORT ? asked.origin : hosts[hostname]!;
    const onItsWay = async () => {
      if (station === 'second' && control.pace) await delay(control.pace.of('wireless'));
    };
    const send = async () => {
      await onItsWay();
      const sent = Object.fromEntries(
        headers.keys().map((name) => [name.toLowerCase(), headers.get(name) ?? '']),
      );
      const { status, body: answer } = await askWithinProcess(
        serverAt(host)!,
        new URL(pathname + search, host),
        {
          method,
          headers: { 'content-type': 'application/json', ...sent, origin },
          ...(body !== null && { body: JSON.stringify(body) }),
        },
      ).catch(() => {
        throw new HttpErrorResponse({ status: 0 });
      });
      await onItsWay();
      if (responseType === 'blob' && status < 400) return new HttpResponse({ body: new Blob([answer]) });
      // The network's probe asks for text: an object would count as a failure, and the till as cut off.
      if (responseType === 'text' && status < 400) return new HttpResponse({ body: answer.toString() });
      const reply: unknown = answer.length ? JSON.parse(answer.toString()) : null;
      if (status >= 400) throw new HttpErrorResponse({ status, error: reply });
      return new HttpResponse({ status, body: reply, headers: new HttpHeaders() });
    };
    return from(power.feed(`${method} ${pathname.replace(/company_code.*/, '')}`, send));
  };
}
