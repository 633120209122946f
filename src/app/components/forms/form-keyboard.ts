import { afterNextRender, computed, DestroyRef, inject, Injector, signal, type Signal } from '@angular/core';
import { type KeyboardHandle, KeyboardService } from '../keyboard/keyboard.service';
import { fieldText } from './editors/typed-text.rules';
import { isNumber, isSecret } from './field-values.rules';
import type { FormFieldComponent } from './form-field.component';

const KEYBOARD_HEIGHT = 389;
const LEAST_HEIGHT = 120;

/** The on-screen keyboard of a form, which serves one field at a time. */
export class FormKeyboard {
  private readonly injector = inject(Injector);
  private readonly keyboards = inject(KeyboardService);
  private handle: KeyboardHandle | null = null;

  readonly isEnabled = computed(() => this.keyboards.isKeyboardEnabled());
  readonly served = signal<FormFieldComponent | null>(null);
  /** What the keyboard leaves of the screen, so that the fields can be scrolled above it. */
  readonly heightAbove = computed(() => {
    if (!this.served()) return null;
    const top = Math.max(this.content()?.getBoundingClientRect().top ?? 0, 0);
    return Math.max(window.innerHeight - KEYBOARD_HEIGHT - top, LEAST_HEIGHT);
  });
  /** A dialog as high as its fields would shrink too, and slide under the keyboard: the form keeps its height. */
  readonly formHeight = computed(() => this.served() && this.content()?.parentElement?.offsetHeight);

  constructor(private readonly content: Signal<HTMLElement | undefined>) {
    inject(DestroyRef).onDestroy(() => void this.handle?.close());
  }

  toggle(row: FormFieldComponent, at: Event): void {
    const isServed = this.served() === row;
    row.focus();
    this.accept();
    if (isServed) return;
    this.served.set(row);
    // Only after the form has shrunk, since the keyboard opens beside the touched key, which has moved by then.
    afterNextRender(() => this.open(row, at), { injector: this.injector });
  }

  /** Puts the keyboard away; what was typed on it goes into the field. */
  accept(): void {
    const handle = this.handle;
    this.forget();
    handle?.accept();
  }

  private open(row: FormFieldComponent, at: Event): void {
    const field = row.field();
    const numeric = field.type === 'number';
    row.scrollIntoView();
    const handle = this.keyboards.open({
      at,
      // Numbers are replaced, texts are continued.
      input: isNumber(field) ? '' : fieldText(row.value(), field, row.numbers(), true),
      numeric,
      masked: isSecret(field),
      takesCodes: !field.format,
      onEnter: (text) => {
        row.enter(text);
        row.settle();
      },
    });
    this.handle = handle;
    void handle.closed.then(() => this.handle === handle && this.forget());
  }

  private forget(): void {
    this.handle = null;
    this.served.set(null);
  }
}
