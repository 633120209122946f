/*
 * Shows a bar and a text for work that runs elsewhere. The inputs give the first state and events
 * from `onReset` replace it; share, percentage, text and the finished look all derive from that
 * one state. Nothing here closes the dialog, not even when the work is done.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IconComponent } from '../../core/icons/icon.component';
import type { Observable } from 'rxjs';
import { MarkupDirective } from '../../core/formats/markup.directive';

export interface SyncProgress {
  /** From 0 to 1, as a number or as its text. */
  progress?: number | string | null;
  /** Markup: `<br>` and `<b>`. */
  message?: string | null;
}

/** How far the synchronisation has come. The synchronisation engine opens it, moves it on and closes it. */
@Component({
  selector: 'app-sync-loader-modal',
  imports: [IconComponent, MarkupDirective],
  template: `
    <tk-icon [name]="isDone() ? 'checkmark-circle-outline' : 'cloud-upload-outline'" aria-hidden="true" />
    <p class="t-heading" role="status" [markup]="text()"></p>
    <div
      class="bar"
      role="progressbar"
      aria-label="Sincronização"
      aria-valuemin="0"
      aria-valuemax="100"
      [attr.aria-valuenow]="percent()"
    >
      <div [style.width.%]="percent()"></div>
    </div>
  `,
  styleUrl: './sync-loader-modal.page.scss',
  host: { class: 'sync-loader tk-on-readout', '[class.is-done]': 'isDone()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SyncLoaderModalPage implements OnInit {
  readonly progress = input<SyncProgress['progress']>(0);
  readonly message = input<SyncProgress['message']>('');
  /** Each event replaces progress and message. */
  readonly onReset = input<Observable<SyncProgress>>();

  private readonly destroyRef = inject(DestroyRef);
  /**
   * Linked rather than computed, because events write to it too. A later change of either input
   * overwrites what the last event has set.
   */
  private readonly state = linkedSignal<SyncProgress>(() => ({
    progress: this.progress(),
    message: this.message(),
  }));
  /**
   * "0.42" gives 0.42; null, a missing value and text that is no number give 0.
   */
  private readonly share = computed(() => Number(this.state().progress) || 0);
  protected readonly isDone = computed(() => this.share() >= 1);
  /**
   * Held between 0 and 100 for the bar: 1.2 gives 100 and -0.1 gives 0. Rounding makes 0.996 read
   * as 100, while `isDone` still waits for a full 1.
   */
  protected readonly percent = computed(() => Math.round(Math.min(1, Math.max(0, this.share())) * 100));
  protected readonly text = computed(() => this.state().message ?? '');

  /**
   * Inputs are not yet set in the constructor, so the subscription starts here, and therefore
   * `takeUntilDestroyed` needs the `DestroyRef` handed to it. An event is taken whole: one without
   * a message empties the text.
   */
  ngOnInit(): void {
    this.onReset()
      ?.pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((event) => this.state.set(event));
  }
}
