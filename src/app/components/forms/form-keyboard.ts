import { afterNextRender, computed, DestroyRef, inject, Injector, signal, type Signal } from '@angular/core';
import type { DialogHandle } from '../../core/overlays/dialogs.service';
import { KeyboardService } from '../keyboard/keyboard.service';
import { fieldText } from './editors/typed-text.rules';
import { isSecret } from './field-values.rules';
import type { FormFieldComponent } from './form-field.component';

const KEYBOARD_HEIGHT = 389;
const LEAST_HEIGHT = 120;

/** The on-screen keyboard of a form, which serves one field at a time. */
export class FormKeyboard {
  private readonly injector = inject(Injector);
  private readonly keyboards = inject(KeyboardService);
  private handle: DialogHandle | null = null;

  readonly isEnabled = computed(() => this.keyboards.isKeyboardEnabled());
  readonly served = signal<FormFieldComponent | null>(null);
  /** What the keyboard leaves of the screen, so that the fields can be scrolled above it. */
  readonly heightAbove = computed(() => {
    if (!this.served()) return null;
    const top = Math.max(this.content()?.getBoundingClientRect().top ?? 0, 0);
    return Math.max(window.innerHeight - KEYBOARD_HEIGHT - top, LEAST_HEIGHT);
  });

  constructor(private readonly content: Signal<HTMLElement | undefined>) {
    inject(DestroyRef).onDestroy(() => this.close());
  }

  toggle(row: FormFieldComponent, at: Event): void {
    const isServed = this.served() === row;
    row.focus();
    this.close();
    if (isServed) return;
    this.served.set(row);
    // The fields move up first: the keyboard opens beside the key as it then stands.
    afterNextRender(() => this.open(row, at), { injector: this.injector });
  }

  close(): void {
    void this.handle?.close();
  }

  private open(row: FormFieldComponent, at: Event): void {
    const field = row.field();
    row.scrollIntoView();
    const handle = this.keyboards.open({
      at,
      input: fieldText(row.value(), field, row.numbers(), true),
      numeric: field.type === 'number',
      masked: isSecret(field),
      onEnter: (text) => row.enter(text),
    });
    this.handle = handle;
    void handle.closed.then(() => {
      row.settle();
      if (this.handle !== handle) return;
      this.handle = null;
      this.served.set(null);
    });
  }
}
