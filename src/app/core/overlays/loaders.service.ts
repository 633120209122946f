import { inject, Injectable, Injector, signal } from '@angular/core';
import { Cancelled, isCancelled } from '../cancelled';
import { ErrorNetworkType } from '../enums';
import { stripHtmlTags } from '../formats/markup.rules';
import { UserRecordStore } from '../session/user-record.store';
import { capitalized } from '../utils/texts.rules';
import { AlertColor, type AlertKey, AlertQueue } from './alert-queue';
import { BusyHandle, BusyIndicator } from './busy-indicator';
import { DialogRoom } from './dialog-room';
import { Dialogs } from './dialogs.service';
import { LAZY_SCREENS } from './lazy-screens';
import { busyText, errorAlertText } from './overlay-texts.rules';
import { showRefusal } from './refusal';

interface Toast {
  header: string;
  message: string;
  color: string;
}

export interface ConfirmOptions {
  /** Colour of the confirm key. */
  color?: AlertColor;
  /** Only the confirm key closes the question. */
  hideCancel?: boolean;
  confirmText?: string;
  cancelText?: string;
  /** Where "no" does something too, stepping back is no answer: only the keys close the question. */
  mustChoose?: boolean;
  /** Takes the question away when it no longer matters; the answer is "no". */
  until?: AbortSignal;
}

interface WaitOptions {
  /** Nobody can go on before the work is over: for what changes something. */
  noDismiss?: boolean;
  /**
   * The end of the work counts although nobody waits for it any more: a page fills itself, paper comes, a sign-in goes
   * through. It must open nothing, since somebody else may stand there by then.
   */
  goesOn?: boolean;
}

/** Hears which action has failed, as in "Erro ao …", and why. */
export type TellFailure = (action: string, error: unknown) => void;

/** After a touch that has shown nothing for so long, people touch again. */
const SLOW = 1000;

const UNDERSTOOD = 'Ok, Compreendi!';
/** Failures that somebody else has already shown. */
const SHOWN_ELSEWHERE: unknown[] = ['EMPTY', 'ERROR-NETWOR', 'ACCESS-DENIED'];

/** Everything that lies over a screen without being a dialog of its own: busy indicator, alerts, questions, toasts. */
@Injectable({ providedIn: 'root' })
export class LoadersService {
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(LAZY_SCREENS);
  private readonly injector = inject(Injector);
  private readonly record = inject(UserRecordStore);

  readonly indicator = new BusyIndicator();
  readonly alerts = new AlertQueue();
  readonly toast = signal<Toast | null>(null);
  private toastTimer?: ReturnType<typeof setTimeout>;
  private readonly errorScreen = signal<string | null>(null);

  /** The connection-error screen is open or opening. */
  get isErrorVisible(): boolean {
    return this.errorScreen() !== null;
  }

  /** That screen says that the session is refused or over: there is no way on but a new one. */
  get isSessionDenied(): boolean {
    return this.errorScreen() === ErrorNetworkType.denied;
  }

  /**
   * Shows the busy indicator until its `hide()` is called, in a `finally`: it stands while anybody holds it.
   * `raw`: the text is ready to be shown ("A Guardar...<br>Por Favor Aguarde."), not just the name of what is loading.
   */
  presentLoadingMessage(text = '', raw = false, noDismiss = false): BusyHandle {
    return this.indicator.show({ ...busyText(text, raw), canDismiss: !noDismiss });
  }

  /** Does work that is quick as a rule, and shows the busy indicator only when it takes long. */
  showWhenSlow<T>(text: string, work: () => Promise<T>): Promise<T> {
    return whenSlow(work, () => {
      const wait = this.presentLoadingMessage(text, true, true);
      return () => wait.hide();
    });
  }

  /** Says what takes long beside the work of the operator, who goes on meanwhile. */
  tellWhenSlow<T>(header: string, message: string, work: () => Promise<T>): Promise<T> {
    const toast = { header, message, color: 'secondary' };
    return whenSlow(work, () => {
      this.showToast(toast);
      return () => this.toast.update((shown) => (shown === toast ? null : shown));
    });
  }

  /**
   * For what the operator can do without: his next touch gives the work up, which rejects with `Cancelled` in that moment.
   * Nothing is shown or blocked meanwhile, unless it stands in one of the waits here.
   */
  untilTouched<T>(work: () => Promise<T>): Promise<T> {
    const touch = this.indicator.nextTouch().then((): never => {
      throw new Cancelled();
    });
    return Promise.race([work(), touch]);
  }

  /**
   * Shows the busy indicator, with a text that is ready to be read, while the work runs. Rejects with `Cancelled` when
   * the operator has gone on without waiting, or has left the till to a colleague: neither an answer nor a failure may
   * come up over what is done there since.
   */
  async showWhile<T>(
    text: string,
    work: (wait: BusyHandle) => Promise<T>,
    { noDismiss = false, goesOn = false }: WaitOptions = {},
  ): Promise<T> {
    const wait = this.presentLoadingMessage(text, true, noDismiss);
    const isWanted = () => goesOn || !wait.isGivenUp;
    try {
      const done = await work(wait);
      if (isWanted()) return done;
    } catch (error) {
      if (isWanted()) throw error;
    } finally {
      wait.hide();
    }
    throw new Cancelled();
  }

  /** Shows a failure, unless one is already being shown. A step back of the operator is no failure. */
  handleLoadingMessageError(
    action: string,
    error: unknown,
    options: { rawTitle?: boolean; onDismiss?: () => void } = {},
  ): void {
    if (isCancelled(error)) return;
    if (SHOWN_ELSEWHERE.includes(error)) {
      void this.closeAllOverlays();
      return;
    }
    if (error instanceof Error) console.warn(error);
    if (this.alerts.hasError()) return;
    const keys = [{ text: UNDERSTOOD, color: 'primary' as const, answer: true }];
    void this.alerts
      .ask({ ...errorAlertText(action, error, options.rawTitle), isError: true, keys, canDismiss: true })
      .then(() => options.onDismiss?.());
  }

  /** Has the operator read why something failed; for the caller it was cancelled. */
  fail(...failure: Parameters<LoadersService['handleLoadingMessageError']>): never {
    this.handleLoadingMessageError(...failure);
    throw new Cancelled();
  }

  /**
   * The same, to go into `.catch(…)`. `tell`: somebody else wants to hear what stopped the work, in place of the
   * operator.
   */
  explain(action: string, tell?: TellFailure): (error: unknown) => never {
    return (error) => {
      if (!tell) return this.fail(action, error);
      if (!isCancelled(error)) tell(action, error);
      throw new Cancelled();
    };
  }

  /**
   * For work that nobody waits for: call it as the work begins. What it gives tells why the work has failed, wherever the
   * operator is by then, but neither above the lock nor to a colleague who has taken over.
   */
  tellLater(): TellFailure {
    const session = this.record.session();
    const isStillHere = this.record.rememberOperator();
    return (action, error) => {
      const tell = () => {
        // Between two sales, nobody may have said who he is.
        const isColleague = this.record.activeSalesman() !== null && !isStillHere();
        if (!session.aborted && !isColleague) this.handleLoadingMessageError(action, error);
      };
      if (this.dialogs.isLocked()) void this.dialogs.unlocked().then(tell);
      else tell();
    };
  }

  /** Resolves `true` when confirmed, `false` however else it closes, and at once at a locked till. */
  async confirmActionAlert(
    title = 'Confirma?',
    message = 'Ao confirmar, as alterações irão ser aplicadas e não poderão ser recuperadas.',
    {
      color = 'primary',
      hideCancel = false,
      confirmText = 'Confirmar',
      cancelText = 'Não',
      mustChoose = false,
      until,
    }: ConfirmOptions = {},
  ): Promise<boolean> {
    const canDismiss = !hideCancel && !mustChoose;
    if (canDismiss && this.dialogs.isLocked()) return false;
    const cancel = { text: cancelText, color: 'tertiary' as const, answer: false };
    const confirm = { text: confirmText, color, answer: true };
    const answer = await this.alerts.ask({
      title: capitalized(stripHtmlTags(title)),
      text: capitalized(message),
      keys: hideCancel ? [confirm] : [cancel, confirm],
      canDismiss,
      ...(until && { until }),
    });
    return answer === true;
  }

  /** Refuses something and offers the ways out of it; rejects with `Cancelled` when the operator takes none of them. */
  async offerWaysOut(
    title: string,
    text: string,
    ways: readonly AlertKey[],
    backText = 'Voltar',
  ): Promise<string> {
    const back = { text: backText, color: 'tertiary' as const, answer: false };
    const answer =
      !this.dialogs.isLocked() &&
      (await this.alerts.ask({ title, text, keys: [back, ...ways], canDismiss: true }));
    if (typeof answer !== 'string') throw new Cancelled();
    return answer;
  }

  /** What the operator must have read before he goes on; nothing else keeps it from being shown. */
  async showAlert(
    title: string,
    message: string,
    { color = 'danger', confirmText = UNDERSTOOD }: Pick<ConfirmOptions, 'color' | 'confirmText'> = {},
  ): Promise<void> {
    await this.confirmActionAlert(title, message, { color, confirmText, hideCancel: true });
  }

  /** Says why something can't be done, and then rejects with `Cancelled`, as if the operator had stepped back. */
  async refuse(...alert: Parameters<LoadersService['showAlert']>): Promise<never> {
    await this.showAlert(...alert);
    throw new Cancelled();
  }

  /**
   * Opens the screen that stops all work until the operator starts anew; `type` is its kind or a text to show.
   * Resolves when it closes, at once when one is already there.
   */
  async showErrorNetworkModal(type: ErrorNetworkType | string, unauthorized = false): Promise<void> {
    if (this.isErrorVisible) return;
    this.errorScreen.set(type);
    try {
      await this.closeAllOverlays();
      if (!this.screens.errorNetwork) return;
      const inputs = { error: type, isUnauthorizedError: unauthorized };
      await showRefusal(this.injector.get(DialogRoom), this.screens.errorNetwork, inputs);
    } finally {
      this.errorScreen.set(null);
    }
  }

  /** Closes the topmost menu and the topmost dialog. Protected dialogs fall only to `force`. */
  async closeAllOverlays(force = false): Promise<void> {
    await this.dialogs.closeTop(force);
  }

  /** Closes the topmost dialog. A flow that opened one closes it through its handle instead. */
  async modalDismiss(data: unknown = { cancel: true, role: 'cancel' }): Promise<void> {
    await this.dialogs.dismissTop(data);
  }

  showInfoMessage(header: string, message = ''): void {
    this.showToast({ header, message, color: 'secondary' }, 2000);
  }

  showSuccessMessage(header: string, message = '', color = 'success'): void {
    this.showToast({ header, message, color }, 2000);
  }

  showErrorMessage(header: string, message = ''): void {
    this.showToast({ header, message, color: 'danger' }, 3000);
  }

  private showToast(toast: Toast, duration?: number): void {
    clearTimeout(this.toastTimer);
    this.toast.set(toast);
    if (duration) this.toastTimer = setTimeout(() => this.toast.set(null), duration);
  }
}

/** `show` is called when the work takes long, and gives what takes away again what it has shown. */
async function whenSlow<T>(work: () => Promise<T>, show: () => () => void): Promise<T> {
  let hide: (() => void) | undefined;
  const timer = setTimeout(() => (hide = show()), SLOW);
  try {
    return await work();
  } finally {
    clearTimeout(timer);
    hide?.();
  }
}
