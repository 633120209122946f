import { effect, inject, Injectable, Injector, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { isCancelled } from '../core/cancelled';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { HandlersService } from '../core/events/handlers.service';
import { DialogHandle, Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import { NavService } from '../core/navigation/nav.service';
import { FreshRecordService } from '../core/session/fresh-record.service';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import type { SalesmanEntry } from '../core/records/salesman.model';
import { NumpadService } from '../components/numpad/numpad.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { fetchScreensaver } from './fetch-lock';
import { findSalesman, isRightPin, noSalesmen, salesmanOptions, salesmanWords } from './salesman.rules';

const PIN_FIELD = 'confirmation_pin';
const CHANGES_PIN = '.';
/** The sale screen goes back to the tables first. */
const LOCKS_AFTER_SALE = 1000;

/** Who works at the terminal right now, and how he shows that it is him. */
@Injectable({ providedIn: 'root' })
export class ActiveSalesmanService {
  private readonly store = inject(UserRecordStore);
  private readonly record = inject(FreshRecordService);
  private readonly settings = inject(Settings);
  private readonly platform = inject(PlatformService);
  private readonly handlers = inject(HandlersService);
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly selectors = inject(SelectorsService);
  private readonly numpad = inject(NumpadService);
  private readonly apiRoutes = inject(ApiRoutesService);

  private readonly injector = inject(Injector);
  private readonly nav = inject(NavService);
  private readonly router = inject(Router);

  private readonly isAsking = signal(false);
  private readonly lock = signal<DialogHandle | null>(null);
  private idleTimer?: ReturnType<typeof setTimeout>;
  /** By the clock, which goes on while the computer sleeps. */
  private endsAt = Infinity;
  private lockTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    this.letGoOfDismissed();
  }

  get activeSalesmanId(): number {
    return this.settings.activeSalesmanId;
  }
  get activeSalesmanCode(): string {
    return this.settings.activeSalesmanCode;
  }
  /** The active salesman's name. */
  get activeSalesman(): string {
    return this.settings.activeSalesman;
  }
  get activeSalesmanIsStaff(): boolean {
    return this.settings.activeSalesmanIsStaff;
  }

  /** An id that is not in the list of salesmen leaves nobody active. */
  setActiveSalesman(id: number | string | null): void {
    this.store.activeSalesman.set(findSalesman(this.settings.salesmen, id));
    this.handlers.activeSalesmanSubject.next(this.activeSalesmanId || null);
  }

  async clearActiveSalesman(openScreensaver = false): Promise<void> {
    this.setActiveSalesman(null);
    if (openScreensaver) void this.openScreenSaverPos(true);
  }

  isScreenSaverPosOpen(): boolean {
    return this.lock() !== null;
  }

  isSelectActiveSalesmanOpen(): boolean {
    return this.isAsking();
  }

  /**
   * Ends when the screensaver covers the screen. Phones and tablets in the tabs layout have none: there only the salesman
   * is asked for, and this ends when he has said who he is.
   */
  async openScreenSaverPos(askSalesman: boolean): Promise<void> {
    const { terminalPosUseLayoutKds, terminalPosUseLayoutTabs, posUseSalesmanAuthentication } = this.settings;
    if (terminalPosUseLayoutKds || this.lock() || this.isAsking()) return;
    if (posUseSalesmanAuthentication) this.leaveQuestions();
    if (terminalPosUseLayoutTabs) return askSalesman ? this.selectActiveSalesmanModal() : undefined;

    const lock = this.dialogs.open(fetchScreensaver(), {
      label: 'Protecção de Ecrã',
      inputs: { openSalesman: askSalesman },
      on: { dismiss: () => void lock.close() },
      cssClass: 'modal-fullscreen screensaver-pos',
      animated: false,
      backdropDismiss: false,
      protected: true,
      isLock: posUseSalesmanAuthentication,
    });
    this.lock.set(lock);
    void lock.closed.finally(() => this.lock.set(null));
    await lock.shown;
  }

  /** The question that can't be left: who are you, and what is your PIN? */
  async selectActiveSalesmanModal(): Promise<void> {
    const { posUseSalesmanAuthentication, terminalPosUseLayoutKds } = this.settings;
    if (!posUseSalesmanAuthentication || terminalPosUseLayoutKds || this.isSelectActiveSalesmanOpen()) return;
    this.isAsking.set(true);
    try {
      let salesman = await this.identify();
      while (salesman === 'wrong-pin') {
        await this.showWrongPin();
        salesman = await this.identify();
      }
      if (!salesman) return;
      this.setActiveSalesman(salesman.value);
      await this.lock()?.close();
    } catch (error) {
      if (!isCancelled(error)) throw error;
    } finally {
      this.isAsking.set(false);
    }
  }

  /** Who types "." instead of the PIN changes it first. */
  async confirmSalesmanPin(salesman: SalesmanEntry): Promise<boolean> {
    // Whoever has touched a colleague's name by mistake sees it here.
    const typed = await this.askPin([salesman.salesman_name, 'Insira PIN:'].filter(Boolean).join(' -> '));
    // The newest one may have come while he typed.
    const { pin = '' } = findSalesman(this.settings.salesmen, salesman.value) ?? salesman;
    return typed === CHANGES_PIN ? this.changeSalesmanPin(salesman, pin) : isRightPin(typed, pin);
  }

  async changeSalesmanPin(salesman: SalesmanEntry, currentPin: string): Promise<boolean> {
    try {
      if (!isRightPin(await this.askPin(`${salesman.text} -> PIN Actual:`), currentPin)) return false;
      const pin = await this.askPin(`${salesman.text} -> PIN Novo:`);
      // "." alone asks for another change, so as a PIN it would open nothing.
      if (
        !pin ||
        pin === CHANGES_PIN ||
        (await this.askPin(`${salesman.text} -> Confirme PIN Novo:`)) !== pin
      )
        return false;

      await this.loaders.showWhile(
        'A Actualizar PIN...<br>Por Favor Aguarde.',
        () => this.apiRoutes.updateSalesmanPosPin(salesman.value, pin),
        { noDismiss: true },
      );
      const salesmen = this.settings.salesmen.map((entry) =>
        entry.value === salesman.value ? { ...entry, pin } : entry,
      );
      this.store.merge({ salesmen });
      return true;
    } catch (error) {
      // Where the session is refused, nothing was wrong with the PIN.
      if (isCancelled(error)) throw error;
      this.loaders.handleLoadingMessageError('Actualizar PIN', error);
      return false;
    }
  }

  /** Ends when the operator has closed the error, and any other that a failed change of the PIN has shown before. */
  showWrongPin(): Promise<void> {
    this.record.doubtPins();
    this.loaders.handleLoadingMessageError(
      'PIN Inválido!',
      'O Pin que inseriu não está correcto. Por favor tente novamente.',
      { rawTitle: true },
    );
    return new Promise((resolve) => {
      const watch = effect(
        () => {
          if (this.loaders.alerts.hasError()) return;
          watch.destroy();
          resolve();
        },
        { injector: this.injector },
      );
    });
  }

  /** Only in a browser: a waiter keeps his telephone in his pocket. */
  canStartTimeoutSalesman(): boolean {
    const { terminalPosUseLayoutKds, posUseSalesmanAuthentication, posUnbindSalesmanAfterTimeout } =
      this.settings;
    return (
      this.platform.isWeb &&
      !terminalPosUseLayoutKds &&
      posUseSalesmanAuthentication &&
      posUnbindSalesmanAfterTimeout > 0
    );
  }

  /** Somebody works at the terminal: from now on it waits anew before it lets go of the salesman and locks itself. */
  startTimeoutSalesman(): void {
    if (!this.canStartTimeoutSalesman()) return;
    // A computer that sleeps stops the timer. Whoever wakes it need not be who has left it.
    const isOverdue = Date.now() > this.endsAt;
    this.waitAnew();
    if (isOverdue) this.letGo(0);
  }

  private waitAnew(): void {
    const patience = 1000 * this.settings.posUnbindSalesmanAfterTimeout;
    this.endsAt = Date.now() + patience;
    clearTimeout(this.idleTimer);
    this.idleTimer = setTimeout(() => this.letGo(), patience);
  }

  clearTimeoutSalesman(): void {
    this.endsAt = Infinity;
    clearTimeout(this.idleTimer);
    clearTimeout(this.lockTimer);
  }

  private letGo(locksAfter = LOCKS_AFTER_SALE): void {
    if (this.lock() || this.isSelectActiveSalesmanOpen() || this.nav.isCustomerBusy()) return;
    // What he waits for may open a dialog, which would then lie above the lock.
    if (this.loaders.indicator.busy()) return this.waitAnew();
    this.leaveQuestions();
    const isSelling = /pos\/(sale|orders)/.test(this.router.url);
    void this.clearActiveSalesman(!isSelling);
    // Whoever comes next starts on a screen of his own, not in the middle of somebody else's work.
    if (!isSelling) return this.nav.gotoHome();
    this.handlers.gotoTablesSubject.next(true);
    const lock = () => void this.openScreenSaverPos(true);
    // What this very touch lands on is not for whoever comes.
    if (!locksAfter) return lock();
    this.lockTimer = setTimeout(lock, locksAfter);
  }

  /** The user record says who still works here, and with which PIN: he is let go as if he had left by himself. */
  private letGoOfDismissed(): void {
    let identifiedIn: AbortSignal | null = null;
    this.handlers.activeSalesmanSubject
      .pipe(takeUntilDestroyed())
      .subscribe((id) => (identifiedIn = id ? this.store.session() : null));
    effect(() => {
      if (this.store.activeSalesman() || identifiedIn !== this.store.session()) return;
      // His customer still pays, or he waits for something: the lock comes right after it.
      if (!this.nav.isCustomerBusy() && !this.loaders.indicator.busy()) untracked(() => this.letGo(0));
    });
  }

  /** Nobody may answer for who has gone, in a dialog no more than in an alert, nor see what he has waited for. */
  private leaveQuestions(): void {
    this.loaders.indicator.giveUp();
    this.loaders.alerts.leaveQuestions();
    void this.dialogs.closeEverything();
  }

  private async identify(): Promise<SalesmanEntry | 'wrong-pin' | null> {
    const { salesmen } = this.settings;
    const words = salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant);
    if (!salesmen.length) {
      const { title, text } = noSalesmen(words);
      this.loaders.handleLoadingMessageError(title, text, { rawTitle: true });
      return null;
    }
    const id = await this.dialogs.aboveLock(() =>
      this.selectors.openSelectOptionModal(salesmanOptions(salesmen), null, {
        title: `Seleccione ${words.one}`,
        cssClass: 'select-salesman',
        backdropDismiss: false,
        required: true,
        force: true,
      }),
    );
    // The question may have stood all night.
    const salesman = findSalesman(this.settings.salesmen, id);
    if (id && !salesman) return this.identify();
    if (!salesman?.pin) return salesman;
    return (await this.confirmSalesmanPin(salesman)) ? salesman : 'wrong-pin';
  }

  private async askPin(text: string): Promise<string> {
    const data = await this.dialogs.aboveLock(() =>
      this.numpad.open({
        options: [{ field: PIN_FIELD, type: 'text', text }],
        formButtonText: 'Confirmar',
        usePin: true,
        useDismiss: false,
      }),
    );
    return String(data[PIN_FIELD] ?? '');
  }
}
