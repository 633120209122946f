import { computed, DestroyRef, inject, signal } from '@angular/core';
import { type KeyboardHandle, type KeyboardRequest, KeyboardService } from './keyboard.service';

/** The on-screen keyboard of one text: the key beside it opens it and puts it away. It leaves with its component. */
export class FieldKeyboard {
  private readonly keyboards = inject(KeyboardService);
  private readonly handle = signal<KeyboardHandle | null>(null);
  readonly isOpen = computed(() => this.handle() !== null);
  readonly isEnabled = computed(() => this.keyboards.isKeyboardEnabled());

  constructor() {
    inject(DestroyRef).onDestroy(() => this.close());
  }

  toggle(request: KeyboardRequest): void {
    if (this.isOpen()) return this.close();
    const handle = this.keyboards.open(request);
    this.handle.set(handle);
    void handle.closed.finally(() => this.handle.set(null));
  }

  /** Puts it away as Enter does: what was typed so far counts. */
  accept(): void {
    this.handle()?.accept();
  }

  close(): void {
    void this.handle()?.close();
  }
}
