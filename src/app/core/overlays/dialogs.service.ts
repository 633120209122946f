import {
  type ComponentRef,
  DestroyRef,
  inject,
  Injectable,
  Injector,
  type Signal,
  signal,
  type Type,
} from '@angular/core';
import { modalController, popoverController } from '@ionic/core/components';
import { later } from '../later';
import { REFUSAL } from './refusal';
import { type DialogBindings, DialogRoom } from './dialog-room';

const OWN = 'data-dialog';

/** A dialog stands by then; one that can't be fetched must not leave the screen dead. */
const OPEN_WITHIN = 1000;
/** Whoever touches the screen so soon after a dialog was closed still means the dialog. */
const CATCHES_TOUCHES = 100;

interface DialogOptions<C> extends DialogBindings<C> {
  /** What a screen reader calls the dialog. */
  label: string;
  /** Size and look: the `modal-…` classes of theme/dialogs.scss, separated by blanks. */
  cssClass?: string;
  /** Opens a popover at the touched element instead of a dialog. */
  at?: Event;
  /** A tap beside the dialog and Escape close it (default true). */
  backdropDismiss?: boolean;
  /** Asked before such a touch closes the dialog, when leaving it would lose something. */
  mayLeave?: () => boolean | Promise<boolean>;
  /**
   * Settles when there is only something left to be read: from then on touches are for the screen below, and the next one
   * closes the dialog.
   */
  onlyTells?: Promise<unknown>;
  animated?: boolean;
  /** false: the screen behind stays in use while the popover is there (the on-screen keyboard). */
  backdrop?: boolean;
  /** Only its own `close()` ends it, not the service's (refused sessions, PIN locks, the open sale). */
  protected?: boolean;
  /** Nothing else opens above it, except through `aboveLock`: nobody in particular would answer it. */
  isLock?: boolean;
}

export interface DialogHandle {
  readonly busy: Signal<boolean>;
  /** Settles when the dialog stands on the screen. */
  readonly shown: Promise<unknown>;
  /** Settles when the dialog has gone, however it went, with the data it was closed with. */
  readonly closed: Promise<unknown>;
  close(data?: unknown): Promise<void>;
  /** Nothing in the dialog can be touched, nor the dialog left, until the work has ended. */
  whileBusy<T>(work: () => Promise<T>): Promise<T>;
}

interface OpenDialog extends DialogHandle {
  readonly shows: (type: Type<unknown>) => boolean;
  readonly holds: (element: Element) => boolean;
  readonly hasBackdrop: boolean;
  readonly isMenu: boolean;
  readonly isProtected: boolean;
  readonly isLock: boolean;
}

/** What a flow gets that asks at a locked till: as if its dialog had been left at once. */
const NOT_OPENED: DialogHandle = {
  busy: signal(false).asReadonly(),
  shown: Promise.resolve(),
  closed: Promise.resolve(),
  close: () => Promise.resolve(),
  whileBusy: (work) => work(),
};

/** What every dialog is drawn with. */
export const fetchFrames = later(async () => {
  const elements = await Promise.all([
    import('@ionic/core/components/ion-modal.js'),
    import('@ionic/core/components/ion-popover.js'),
  ]);
  elements.forEach((element) => element.defineCustomElement());
});

/** The one place that opens dialogs. A flow closes its own dialog through the handle it got. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private readonly life = inject(DestroyRef);
  private readonly openDialogs = signal<readonly OpenDialog[]>([]);
  private openings = 0;
  private mayOpenAboveLock = false;

  constructor() {
    // While a dialog opens, another finger may be on its way to a key that would open a second one. And one that was
    // closed has had its answer: a quick finger on "Fechar Conta" would still make a document of the sale.
    const keepOnTop = (event: Event) => {
      const tapped = event.target as Element;
      const isDead = this.isLeaving(tapped) || (this.openings > 0 && !this.isOnTop(tapped));
      if (!isDead || tapped.closest('app-overlays')) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    document.addEventListener('click', keepOnTop, true);
    this.life.onDestroy(() => document.removeEventListener('click', keepOnTop, true));
  }

  /**
   * Gives the handle at once: a quick finger presses a button while the dialog still slides in. A dialog that is
   * still being fetched (`import(…).then(…)`) may be given too.
   */
  open<C>(type: Type<C> | Promise<Type<C>>, options: DialogOptions<C>): DialogHandle {
    if (this.isLocked() && !this.mayOpenAboveLock) return NOT_OPENED;
    const { label, cssClass = '', at, backdropDismiss = true, backdrop = true, animated } = options;
    const busy = signal(false);
    const opener = document.activeElement as HTMLElement | null;
    let content: ComponentRef<C> | undefined;
    let element: HTMLElement | undefined;
    const draw = (fetched: Type<C>) => {
      content = this.injector.get(DialogRoom).draw(fetched, options);
      return content.location.nativeElement as HTMLElement;
    };
    const drawn = type instanceof Promise ? type.then(draw) : draw(type);
    const leave = () => {
      this.openDialogs.update((all) => all.filter((one) => one !== dialog));
      // While it fades out, the touches are for what comes to light.
      setTimeout(() => element && (element.inert = true), CATCHES_TOUCHES);
    };

    const shared = {
      cssClass: cssClass.split(' ').filter(Boolean),
      htmlAttributes: { 'aria-label': label, [OWN]: '' },
      ...(animated === undefined ? {} : { animated }),
    };
    const shown = Promise.all([drawn, fetchFrames()]).then(async ([component]) => {
      const overlay = at
        ? await popoverController.create({
            ...shared,
            component,
            htmlAttributes: { ...shared.htmlAttributes, role: 'dialog', 'aria-modal': String(backdrop) },
            event: at,
            backdropDismiss,
            showBackdrop: backdrop,
            focusTrap: backdrop,
          })
        : await modalController.create({
            ...shared,
            component,
            backdropDismiss,
            canDismiss: async (_data, role) =>
              role === 'flow' || (!busy() && backdropDismiss && ((await options.mayLeave?.()) ?? true)),
          });
      element = overlay;
      void overlay.onWillDismiss().then(leave);
      await overlay.present();
      // Presenting ends by giving the touches back, also to a dialog that was closed while it still came in.
      if (!this.openDialogs().includes(dialog)) overlay.inert = true;
      return overlay;
    });
    const closed = shown
      .then(async (overlay) => (await overlay.onDidDismiss()).data as unknown)
      .finally(() => {
        leave();
        this.revealPage();
        content?.destroy();
        // The component library hands the focus back itself, unless an alert came up while the dialog did.
        if (document.activeElement === document.body && opener && this.isOnTop(opener))
          opener.focus({ preventScroll: true });
      });

    const dialog: OpenDialog = {
      shows: (asked) => content?.componentType === asked,
      holds: (part) =>
        [element, content?.location.nativeElement as HTMLElement].some((own) => own?.contains(part)),
      hasBackdrop: backdrop,
      isMenu: !!at,
      isProtected: options.protected ?? false,
      isLock: options.isLock ?? false,
      busy: busy.asReadonly(),
      shown,
      closed,
      close: async (data) => {
        leave();
        await (await shown).dismiss(data, 'flow');
        await closed;
      },
      whileBusy: async (work) => {
        const element = content?.location.nativeElement as HTMLElement;
        const focused = element.querySelector<HTMLElement>(':focus');
        busy.set((element.inert = true));
        try {
          return await work();
        } finally {
          busy.set((element.inert = false));
          // What is dead loses the focus: without this, the keyboard would have to start over after a refusal.
          focused?.focus();
        }
      },
    };
    this.openDialogs.update((all) => [...all, dialog]);
    if (backdrop) this.opening(shown);
    void options.onlyTells?.then(() => {
      leave();
      void shown.then((overlay) => {
        overlay.inert = true;
        this.revealPage();
      });
      const close = () => void dialog.close();
      document.addEventListener('pointerdown', close, { capture: true, once: true });
      void closed.finally(() => document.removeEventListener('pointerdown', close, { capture: true }));
    });
    return dialog;
  }

  /** No dialog lies above the element: one on its way in counts, one on its way out doesn't. */
  isOnTop(element: Element): boolean {
    if (element.closest(`.${REFUSAL}`)) return true;
    for (const dialog of this.openDialogs().toReversed()) {
      if (dialog.holds(element)) return true;
      if (dialog.hasBackdrop) return false;
    }
    return !element.closest('ion-modal, ion-popover');
  }

  /** The dialog that was opened last. */
  front(): DialogHandle | undefined {
    return this.openDialogs().at(-1);
  }

  /** The element stands in something that the component library has opened itself, such as the choices of a select. */
  isElsewhere(element: Element | null): boolean {
    return element?.closest(`:is(ion-modal, ion-popover, ion-alert):not([${OWN}])`) != null;
  }

  isOpen(type: Type<unknown>): boolean {
    return this.openDialogs().some((dialog) => dialog.shows(type));
  }

  /** Somebody is asked something. At the lock nobody in particular is. */
  isAnyOpen(): boolean {
    return this.openDialogs().some((dialog) => !dialog.isLock);
  }

  /** Somebody has to say who he is before anything goes on. */
  isLocked(): boolean {
    return this.lock() !== undefined;
  }

  /** For questions that no touch of an operator has led to: they wait until somebody is there to answer them. */
  async unlocked(): Promise<void> {
    await this.lock()?.closed;
  }

  /** What `open` opens at once belongs to the lock, or concerns nobody in particular. */
  aboveLock<T>(open: () => T): T {
    this.mayOpenAboveLock = true;
    try {
      return open();
    } finally {
      this.mayOpenAboveLock = false;
    }
  }

  private lock(): OpenDialog | undefined {
    return this.openDialogs().find((dialog) => dialog.isLock);
  }

  /** Closes the topmost dialog that is not protected. */
  async dismissTop(data?: unknown): Promise<void> {
    await this.openDialogs()
      .findLast((dialog) => !dialog.isProtected)
      ?.close(data);
  }

  /** Closes the topmost menu, and the topmost dialog unless it is protected. */
  async closeTop(force = false): Promise<void> {
    const menu = this.openDialogs().findLast((dialog) => dialog.isMenu);
    const top = this.openDialogs().findLast((dialog) => !dialog.isMenu);
    await Promise.all([menu?.close(), force || !top?.isProtected ? top?.close() : undefined]);
  }

  /** The session is over: nothing of it may stay on the screen. */
  async closeEverything(): Promise<void> {
    await Promise.all(this.openDialogs().map((dialog) => dialog.close()));
  }

  /**
   * The component library hides the page from screen readers while a dialog is there. Of two that close at once, each
   * leaves it to the other to show the page again. In tests, what an earlier till has left open may go only when the page
   * is the next one's.
   */
  private revealPage(): void {
    if (this.life.destroyed || this.openDialogs().some((dialog) => dialog.hasBackdrop)) return;
    document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  }

  private isLeaving(element: Element): boolean {
    const frame = element.closest(`[${OWN}]`);
    return frame !== null && !this.openDialogs().some((dialog) => dialog.holds(frame));
  }

  private opening(shown: Promise<unknown>): void {
    this.openings++;
    const limit = new Promise((resolve) => setTimeout(resolve, OPEN_WITHIN));
    const end = () => void this.openings--;
    Promise.race([shown, limit]).then(end, end);
  }
}
