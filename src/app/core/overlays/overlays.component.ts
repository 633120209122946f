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
import { IonIcon } from '@ionic/angular/ion-icon';
import { MarkupPipe } from '../formats/markup.pipe';
import type { AlertOptions } from './alert-queue';
import { LoadersService } from './loaders.service';

const TOAST_ICONS: Record<string, string> = {
  success: 'checkmark-circle-outline',
  warning: 'warning-outline',
  danger: 'alert-circle-outline',
};

/** Draws what `LoadersService` holds, over every page and dialog. */
@Component({
  selector: 'app-overlays',
  imports: [IonIcon, MarkupPipe],
  template: `
    <div class="tk-busy-cover" [class.is-blocking]="loaders.indicator.busy()" [class.is-shown]="busy()">
      <button type="button" tabindex="-1" aria-hidden="true" (click)="loaders.indicator.dismiss()"></button>
      <div role="status">
        @if (busy(); as busy) {
          <div class="tk-busy" animate.leave="is-leaving">
            <span class="tk-spinner is-large"></span>
            <strong [innerHTML]="busy.title | markup"></strong>
            <span [innerHTML]="busy.subtitle | markup"></span>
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
      (click)="dismissBeside($event)"
      (keydown)="$event.stopPropagation()"
      (keyup)="$event.stopPropagation()"
    >
      @if (alert(); as alert) {
        <div class="tk-alert-text tk-paper">
          <h2 id="alert-title">
            @if (alert.isError) {
              <ion-icon name="alert-circle-outline" class="ink-danger" aria-hidden="true" />
            }
            <span>{{ alert.title }}</span>
          </h2>
          <p id="alert-text" [innerHTML]="alert.text | markup"></p>
        </div>
        <div class="tk-alert-keys">
          @for (key of alert.keys; track $index) {
            <button
              type="button"
              class="tk-key color-{{ key.color }}"
              (click)="loaders.alerts.answer(key.answer)"
            >
              {{ key.text }}
            </button>
          }
        </div>
      }
    </dialog>

    <div role="status">
      @if (loaders.toast(); as toast) {
        <div class="tk-toast is-{{ toast.color }}" animate.leave="is-leaving">
          <ion-icon [name]="toastIcon()" aria-hidden="true" />
          <strong [innerHTML]="toast.header | markup"></strong>
          <span [innerHTML]="toast.message | markup"></span>
        </div>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverlaysComponent {
  protected readonly loaders = inject(LoadersService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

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
    const goOn = () => this.loaders.indicator.goOn();
    document.addEventListener('pointerdown', goOn, true);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('pointerdown', goOn, true));
    const guardKeys = (event: KeyboardEvent) => {
      goOn();
      this.keepInAlert(event);
      this.keepFromPressing(event);
    };
    document.addEventListener('keydown', guardKeys, true);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('keydown', guardKeys, true));

    effect(() => {
      const dialog = this.dialog().nativeElement;
      if (!this.loaders.alerts.current()) dialog.close();
      else if (!dialog.open) dialog.showModal();
    });
  }

  protected dismiss(event: Event): void {
    event.preventDefault();
    if (this.loaders.alerts.current()?.canDismiss) this.loaders.alerts.answer(false);
  }

  protected dismissBeside(event: MouseEvent): void {
    const dialog = this.dialog().nativeElement;
    const { left, right, top, bottom } = dialog.getBoundingClientRect();
    const { clientX: x, clientY: y } = event;
    if (event.target === dialog && (x < left || x > right || y < top || y > bottom)) this.dismiss(event);
  }

  /** A dialog that is still sliding in takes the focus from an alert above it; the keys are the alert's all the same. */
  private keepInAlert(event: KeyboardEvent): void {
    const dialog = this.dialog().nativeElement;
    if (!this.loaders.alerts.current() || dialog.contains(event.target as Node)) return;
    event.stopImmediatePropagation();
    dialog.focus();
  }

  /** The cover stops fingers only; typing and scanning go on while work is under way, pressing keys does not. */
  private keepFromPressing(event: KeyboardEvent): void {
    const isPress = event.key === 'Enter' || event.key === ' ';
    const target = event.target as Element | null;
    if (!isPress || !this.loaders.indicator.busy() || this.loaders.alerts.current()) return;
    if (target?.closest?.('button, a, [role="button"], ion-button, ion-item')) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  }
}
