import {
  ApplicationRef,
  ComponentRef,
  createComponent,
  EnvironmentInjector,
  inject,
  Injectable,
  inputBinding,
  InputSignalWithTransform,
  isSignal,
  outputBinding,
  OutputRef,
  Signal,
  signal,
  Type,
} from '@angular/core';
import { modalController, popoverController } from '@ionic/core/components';
import { later } from '../later';
import { dropRestOfDoubleTap } from './double-tap';

type InputsOf<C> = {
  [
    K in keyof C as C[K] extends InputSignalWithTransform<any, any> ? K : never
  ]?: C[K] extends InputSignalWithTransform<any, infer T> ? T | Signal<T> : never;
};
type OutputsOf<C> = {
  [K in keyof C as C[K] extends OutputRef<unknown> ? K : never]?: C[K] extends OutputRef<infer T>
    ? (value: T) => void
    : never;
};

export interface DialogOptions<C> {
  /** What a screen reader calls the dialog. */
  label: string;
  inputs?: InputsOf<C>;
  on?: OutputsOf<C>;
  /** Size and look: the `modal-…` classes of theme/dialogs.scss, separated by blanks. */
  cssClass?: string;
  /** Opens a popover at the touched element instead of a dialog. */
  at?: Event;
  /** A tap beside the dialog and Escape close it (default true). */
  backdropDismiss?: boolean;
  /** Asked before such a touch closes the dialog, when leaving it would lose something. */
  mayLeave?: () => boolean | Promise<boolean>;
  animated?: boolean;
  /** false: the screen behind stays in use while the popover is there (the on-screen keyboard). */
  backdrop?: boolean;
  /** Only its own `close()` ends it, not the service's (refused sessions, PIN locks, the open sale). */
  protected?: boolean;
}

export interface DialogHandle {
  readonly busy: Signal<boolean>;
  /** Settles when the dialog has gone, however it went, with the data it was closed with. */
  readonly closed: Promise<unknown>;
  close(data?: unknown): Promise<void>;
  /** Nothing in the dialog can be touched, nor the dialog left, until the work has ended. */
  whileBusy<T>(work: () => Promise<T>): Promise<T>;
}

interface OpenDialog extends DialogHandle {
  readonly shows: (type: Type<unknown>) => boolean;
  readonly isMenu: boolean;
  readonly isProtected: boolean;
}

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
  private readonly app = inject(ApplicationRef);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly openDialogs = signal<readonly OpenDialog[]>([]);

  /**
   * Gives the handle at once: a quick finger presses a button while the dialog still slides in. A dialog that is
   * still being fetched (`import(…).then(…)`) may be given too.
   */
  open<C>(type: Type<C> | Promise<Type<C>>, options: DialogOptions<C>): DialogHandle {
    const {
      label,
      inputs = {},
      on = {},
      cssClass = '',
      at,
      backdropDismiss = true,
      backdrop = true,
      animated,
    } = options;
    dropRestOfDoubleTap();
    const busy = signal(false);
    const opener = document.activeElement as HTMLElement | null;
    let content: ComponentRef<C> | undefined;
    const draw = (fetched: Type<C>) => {
      content = createComponent(fetched, {
        environmentInjector: this.environmentInjector,
        bindings: [
          ...Object.entries(inputs).map(([name, value]) =>
            inputBinding(name, isSignal(value) ? value : () => value),
          ),
          ...Object.entries(on).map(([name, listener]) =>
            outputBinding(name, listener as (value: unknown) => void),
          ),
        ],
      });
      this.app.attachView(content.hostView);
      content.changeDetectorRef.detectChanges();
      return content.location.nativeElement as HTMLElement;
    };
    const drawn = type instanceof Promise ? type.then(draw) : draw(type);

    const shared = {
      cssClass: cssClass.split(' ').filter(Boolean),
      htmlAttributes: { 'aria-label': label },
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
      await overlay.present();
      return overlay;
    });
    const closed = shown
      .then(async (overlay) => (await overlay.onDidDismiss()).data as unknown)
      .finally(() => {
        this.openDialogs.update((all) => all.filter((one) => one !== dialog));
        content?.destroy();
        // The component library hands the focus back itself, unless an alert came up while the dialog did.
        if (document.activeElement === document.body) opener?.focus({ preventScroll: true });
      });

    const dialog: OpenDialog = {
      shows: (asked) => content?.componentType === asked,
      isMenu: !!at,
      isProtected: options.protected ?? false,
      busy: busy.asReadonly(),
      closed,
      close: async (data) => {
        dropRestOfDoubleTap();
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
    return dialog;
  }

  isOpen(type: Type<unknown>): boolean {
    return this.openDialogs().some((dialog) => dialog.shows(type));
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
}
