import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../cancelled';
import { UserInfoSection } from '../enums';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { inTime, succeeds } from '../utils';
import { AuthService } from './auth.service';
import { Settings } from './settings';

/**
 * A cloud service at work takes up to four seconds, and a document in a day that is closed can't be mended. A line that
 * takes longer must not hold up who pays.
 */
const ANSWERS_WITHIN = 5000;
/** One look is enough to know that the line is poor. Where it is good, the answer is there by then. */
const ANSWERS_AGAIN_WITHIN = 1000;

/** The day has ended, and with it the till session: nobody can be charged before there is a new one. */
@Injectable({ providedIn: 'root' })
export class ExpiredSessionService {
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly settings = inject(Settings);

  private isTold = false;
  /** What was asked last has been answered in time. */
  private isAnswered = true;

  /**
   * Another station may have closed this till a moment ago, or the whole day: takes over what the cloud service says of
   * its session. Never rejects, and nobody waits long: without an answer, the clock decides.
   */
  async askWhetherClosed(): Promise<void> {
    if (this.network.networkStatus() && !this.network.isNetworkConnected) return;
    const within = this.isAnswered ? ANSWERS_WITHIN : ANSWERS_AGAIN_WITHIN;
    this.isAnswered = false;
    const askedAt = performance.now();
    const heard = this.auth.refresh(UserInfoSection.app_session).then(
      () => void (this.isAnswered = performance.now() - askedAt < ANSWERS_WITHIN),
      () => undefined,
    );
    await inTime(heard, within, undefined);
  }

  /** Before anything is booked in the till. Rejects with `Cancelled` where it has no session; the operator knows. */
  async requireSession(): Promise<void> {
    const { appSessionId, appSessionIsExpired } = this.settings;
    if ((!appSessionId || appSessionIsExpired) && !(await this.explain())) throw new Cancelled();
  }

  /** For who only moves about: while there is no connection, tables are served on, and once is enough. */
  async remind(): Promise<void> {
    if (!this.isTold || this.network.isNetworkConnected) await this.explain();
  }

  /**
   * Leads to a new session, or names a clock that has gone wrong: the cloud service knows which day it is. Without a connection
   * nobody could begin a session, nor get back in here: he stays where he is. True where another computer has begun one
   * for this till: the operator goes on, with the prices and taxes of that day.
   */
  async explain(): Promise<boolean> {
    if (await this.network.checkNetworkStatus(true)) {
      if (!(await this.auth.loadUser(true, UserInfoSection.app_session))) return false;
      const wait = 'A Carregar Dados...<br>Por Favor Aguarde.';
      await this.loaders.showWhenSlow(wait, () => succeeds(this.auth.refresh()));
      return true;
    }
    this.isTold = true;
    await this.loaders.showAlert(
      'A Sessão de Caixa Terminou!',
      `Era válida até às ${this.settings.workdayChangeTime.slice(0, 5)}, e só com ligação à Internet pode iniciar uma nova.<br><br>As vendas em curso mantêm-se, e pode finalizá-las assim que a ligação voltar. Por favor não saia da aplicação até lá.`,
    );
    return false;
  }
}
