import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../icons/icon.component';
import { MarkupDirective } from '../formats/markup.directive';
import { type KeyAnswer, listenToKeys } from '../keys/key-router.service';
import type { AlertAnswer, AlertOptions } from './alert-queue';
import { LoadersService } from './loaders.service';

const TOAST_ICONS: Record<string, string> = {
  success: 'checkmark-circle-outline',
  warning: 'warning-outline',
  danger: 'alert-circle-outline',
};

/** A second tap on the same spot within this time (ms) and distance (px) belongs to the first. */
const DOUBLE_TAP = { within: 300, apart: 24 };

/** Whoever touches beside an alert sooner than this was already on the way when it came up, and hasn't read it. */
const READ_AFTER = 500;

/** Draws what `LoadersService` holds, over every page and dialog. */
@Component({
  selector: 'app-overlays',
  imports: [IconComponent, MarkupDirective],
  template: `
    <div class="tk-busy-cover" [class.is-blocking]="loaders.indicator.busy()" [class.is-shown]="busy()">
      <button type="button" tabindex="-1" aria-hidden="true" (click)="goOnWithoutWaiting($event)"></button>
      <div role="status">
        @if (busy(); as busy) {
          <div class="tk-busy" animate.leave="is-leaving">
            <span class="tk-spinner is-large"></span>
            <strong [markup]="busy.title"></strong>
            <span [markup]="busy.subtitle"></span>
            @if (busy.canDismiss) {
              <small>Clique no ecrã para fechar janela...</small>
            }
          </div>
        }
      </div>
    </div>

    <dialog
      #dialog
      class="tk-alert"
      role="alertdialog"
      tabindex="-1"
      aria-labelledby="alert-title"
      aria-describedby="alert-text"
      (cancel)="dismiss($event)"
    >
      @if (alert(); as alert) {
        <div class="tk-alert-text tk-paper">
          <h2 id="alert-title">
            @if (alert.isError) {
              <tk-icon name="alert-circle-outline" class="ink-danger" aria-hidden="true" />
            }
            <span>{{ alert.title }}</span>
          </h2>
          <p id="alert-text" [markup]="alert.text"></p>
        </div>
        <div class="tk-alert-keys">
          @for (key of alert.keys; track key) {
            <button type="button" class="tk-key color-{{ key.color }}" (click)="answer(key.answer)">
              {{ key.text }}
            </button>
          }
        </div>
      }
    </dialog>

    <div role="status">
      @if (loaders.toast(); as toast) {
        <div class="tk-toast is-{{ toast.color }}" animate.leave="is-leaving">
          <tk-icon [name]="toastIcon()" aria-hidden="true" />
          <strong [markup]="toast.header"></strong>
          <span [markup]="toast.message"></span>
        </div>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverlaysComponent {
  protected readonly loaders = inject(LoadersService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  private alertShownAt = Infinity;
  private lastKey: HTMLElement | null = null;
  private lastTap: MouseEvent | null = null;

  /** Keeps its last text while the alert fades out. */
  protected readonly alert = linkedSignal<AlertOptions | null, AlertOptions | null>({
    source: this.loaders.alerts.current,
    computation: (alert, last) => alert ?? last?.value ?? null,
  });
  /** A question comes first: nobody can answer it behind the busy indicator. */
  protected readonly busy = computed(() =>
    this.loaders.alerts.current() ? null : this.loaders.indicator.shown(),
  );
  protected readonly toastIcon = computed(
    () => TOAST_ICONS[this.loaders.toast()?.color ?? ''] ?? 'information-circle-outline',
  );

  constructor() {
    listenToKeys({ isAlert: true, key: (event) => this.keyOf(event) });

    const options = { capture: true };
    // Whoever answers what the work itself has asked still waits for it, and so does who has tapped twice to begin it.
    const goOn = (event: Event) =>
      this.loaders.alerts.current() || this.isSecondTap(event) || this.loaders.indicator.goOn();
    const tap = (event: MouseEvent) => this.tap(event);
    document.addEventListener('pointerdown', goOn, options);
    document.addEventListener('keydown', goOn, options);
    document.addEventListener('click', tap, options);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('pointerdown', goOn, options);
      document.removeEventListener('keydown', goOn, options);
      document.removeEventListener('click', tap, options);
    });

    effect(() => {
      const dialog = this.dialog().nativeElement;
      if (!this.loaders.alerts.current()) return dialog.close();
      if (!dialog.open) dialog.showModal();
      this.alertShownAt = Infinity;
      requestAnimationFrame(() => (this.alertShownAt = performance.now()));
      // On no key of its own, least of all on that of the alert before it.
      dialog.focus();
    });
  }

  /** The screen below is there at once, not with the next frame: what is typed next belongs to it. */
  protected answer(answer: AlertAnswer): void {
    this.loaders.alerts.answer(answer);
    if (!this.loaders.alerts.current()) this.dialog().nativeElement.close();
  }

  protected dismiss(event: Event): void {
    event.preventDefault();
    this.leave();
  }

  /** Whoever presses the key that has started the work once more wants that work, not to leave it. */
  protected goOnWithoutWaiting(event: MouseEvent): void {
    if (!this.lastKey || !isWithin(this.lastKey, event)) this.loaders.indicator.dismiss();
  }

  private isSecondTap(event: Event): boolean {
    const { lastTap } = this;
    if (!lastTap || !(event instanceof MouseEvent)) return false;
    const apart = Math.hypot(event.clientX - lastTap.clientX, event.clientY - lastTap.clientY);
    return event.timeStamp - lastTap.timeStamp < DOUBLE_TAP.within && apart < DOUBLE_TAP.apart;
  }

  private tap(event: MouseEvent): void {
    this.lastTap = event;
    const target = event.target as Element;
    const isOwn = this.host.contains(target);
    if (!this.loaders.alerts.current()) {
      // The second half of a double tap comes before the cover over the screen is drawn.
      if (!isOwn && this.loaders.indicator.busy()) return swallow(event);
      if (!isOwn) this.lastKey = target.closest('button');
      return;
    }
    const dialog = this.dialog().nativeElement;
    if (target === dialog && !isWithin(dialog, event)) {
      if (event.timeStamp - this.alertShownAt > READ_AFTER) this.leave();
      return;
    }
    // Another finger on another key would ask a second question before the first one is drawn.
    if (!isOwn) swallow(event);
  }

  private leave(): void {
    if (this.loaders.alerts.current()?.canDismiss) this.answer(false);
  }

  /** Enter confirms, wherever the focus is; a dialog that is still sliding in takes it from an alert above it. */
  private keyOf({ key, target }: KeyboardEvent): KeyAnswer | undefined {
    if (key === 'Enter') return () => this.answer(true);
    if (key === 'Escape') return () => this.leave();
    const dialog = this.dialog().nativeElement;
    return dialog.contains(target as Node) ? undefined : () => dialog.focus();
  }
}

function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

function isWithin(element: Element, { clientX: x, clientY: y }: MouseEvent): boolean {
  const { left, right, top, bottom } = element.getBoundingClientRect();
  return x >= left && x <= right && y >= top && y <= bottom;
}
