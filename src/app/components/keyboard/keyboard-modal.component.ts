import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
// Without what the package adds for old browsers: working that out held up the first touches after each start.
import { SimpleKeyboard } from 'simple-keyboard/build/index.modern';
import { type KeyAnswer, listenToKeys } from '../../core/keys/key-router.service';
import { fullLayout, keyLabels, numericLayout, spokenKeys } from './keyboard-layouts';

/** Outlasts the click that follows a touch, which would else land on what lies under the keyboard. */
const CLOSED_AFTER = 50;

/** The till's own keyboard, for touch screens without one. */
@Component({
  selector: 'component-keyboard-modal',
  template: `
    <div class="tk-field" role="status" aria-label="Texto" [class.is-masked]="masked()">{{ text() }}</div>
    <div #keys class="keys"></div>
  `,
  styleUrl: './keyboard-modal.component.scss',
  // The library draws the keys itself, and the popover stands outside of this element.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeyboardModalComponent {
  readonly input = input('');
  readonly numeric = input(false);
  readonly masked = input(false);
  readonly takesCodes = input(true);

  readonly typed = output<string>();
  readonly enter = output<string>();
  readonly dismiss = output<void>();

  private readonly keys = viewChild.required<ElementRef<HTMLDivElement>>('keys');
  protected readonly text = linkedSignal(() => this.input());
  private keyboard?: SimpleKeyboard;
  private isTouched = false;
  private closing?: ReturnType<typeof setTimeout>;

  constructor() {
    listenToKeys({
      key: (event) => this.keyOf(event),
      typesCodes: () => this.takesCodes(),
      asksPin: () => this.masked(),
    });
    afterNextRender(() => this.draw());
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.closing);
      this.keyboard?.destroy();
    });
  }

  private draw(): void {
    const layout = this.numeric() ? numericLayout : fullLayout;
    const names = [...new Set(Object.values(layout).flat().join(' ').split(' '))].join(' ');
    this.keyboard = new SimpleKeyboard(this.keys().nativeElement, {
      layout,
      display: keyLabels,
      mergeDisplay: true,
      theme: this.numeric() ? 'is-numeric' : 'is-full',
      buttonTheme: [
        { class: 'tk-key', buttons: names },
        { class: 'color-primary', buttons: '{enter}' },
        { class: 'color-dark', buttons: '{esc} {tab}' },
      ],
      buttonAttributes: [
        { attribute: 'type', value: 'button', buttons: names },
        { attribute: 'tabindex', value: '-1', buttons: names },
        ...Object.entries(spokenKeys).map(([buttons, value]) => ({
          attribute: 'aria-label',
          value,
          buttons,
        })),
      ],
      useButtonTag: true,
      preventMouseDownDefault: true,
      disableCaretPositioning: true,
      onChange: (text) => this.change(text),
      onKeyPress: (key) => this.press(key),
      onKeyReleased: (key) => this.release(key),
    });
    this.keyboard.setInput(this.text());
  }

  private change(text: string): void {
    this.isTouched = true;
    this.text.set(text);
    this.typed.emit(text);
  }

  private write(text: string): void {
    this.keyboard?.setInput(text);
    this.change(text);
  }

  private press(key: string): void {
    if (key === '{clear}') this.write('');
    if (key !== '{shift}' && key !== '{lock}') return;
    const isShifted = this.keyboard?.options.layoutName === 'shift';
    this.keyboard?.setOptions({ layoutName: isShifted ? 'default' : 'shift' });
  }

  private release(key: string): void {
    if (key === '{enter}') this.finish(true);
    if (key === '{esc}' || key === '{tab}') this.finish(false);
  }

  /** Enter before any key leaves everything as it was. */
  private finish(isEntered: boolean): void {
    this.closing ??= setTimeout(() => {
      if (isEntered && this.isTouched) this.enter.emit(this.text());
      this.dismiss.emit();
    }, CLOSED_AFTER);
  }

  /** A real keyboard types here too, unless it is busy in a field of the screen behind. */
  private keyOf({ key }: KeyboardEvent): KeyAnswer | undefined {
    if (key === 'Enter') return () => this.finish(true);
    if (key === 'Escape') return () => this.finish(false);
    if (key === 'Backspace') return () => this.write(this.text().slice(0, -1));
    return [...key].length === 1 ? () => this.write(this.text() + key) : undefined;
  }
}
