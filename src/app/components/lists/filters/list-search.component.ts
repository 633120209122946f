/*
 * Takes search text from four sources, namely the field, the keys of the page, a scanner and the
 * on-screen keyboard, and reports it through `typed`. The text itself belongs to the host: the
 * field shows what comes back in `text`. `enter` is a separate event for Enter and for scans.
 */
import { ChangeDetectionStrategy, Component, ElementRef, input, output, viewChild } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { type KeyAnswer, listenToKeys } from '../../../core/keys/key-router.service';
import { FieldKeyboard } from '../../keyboard/field-keyboard';

/** The search field of a list, with the on-screen keyboard where the terminal offers it. */
@Component({
  selector: 'component-list-search',
  imports: [IconComponent],
  template: `
    <label class="tk-field">
      <tk-icon name="search-outline" aria-hidden="true" />
      <input
        #field
        type="text"
        inputmode="search"
        enterkeyhint="search"
        autocomplete="off"
        [attr.aria-label]="placeholder()"
        [placeholder]="placeholder()"
        [value]="text()"
        (input)="typed.emit(field.value)"
      />
      @if (text()) {
        <button type="button" class="tk-key is-icon is-clear" aria-label="Limpar" (click)="clear()">
          <tk-icon name="close-outline" aria-hidden="true" />
        </button>
      }
    </label>
    @if (keyboard.isEnabled()) {
      <button
        type="button"
        class="tk-key is-icon"
        aria-label="Teclado"
        [class.is-chosen]="keyboard.isOpen()"
        [attr.aria-expanded]="keyboard.isOpen()"
        (click)="toggleKeyboard($event)"
      >
        <tk-icon name="keypad-outline" aria-hidden="true" />
      </button>
    }
  `,
  styleUrl: './list-search.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListSearchComponent {
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  readonly placeholder = input('');
  readonly text = input('');
  readonly typed = output<string>();
  readonly enter = output();

  /**
   * Made in a field initializer because its own fields call `inject`, which needs an injection
   * context.
   */
  protected readonly keyboard = new FieldKeyboard();

  constructor() {
    listenToKeys({ key: (event) => this.keyOf(event), scan: (code) => this.search(code) });
  }

  focus(): void {
    this.field().nativeElement.focus({ preventScroll: true });
  }

  /**
   * What was typed on the keyboard but not entered is dropped; with no keyboard open this does
   * nothing.
   */
  closeKeyboard(): void {
    this.keyboard.close();
  }

  /** Nobody touches the field before typing or scanning: what has the focus is the row or key touched last. */
  private keyOf({ key }: KeyboardEvent): KeyAnswer | undefined {
    if (key === 'Enter') return () => this.enter.emit();
    // Names such as 'Tab' or 'Backspace' are longer than one character and are left alone.
    // Spreading counts a character outside the basic plane as one, where `length` would give 2.
    if ([...key].length !== 1) return undefined;
    this.focus();
    // A dialog that is still coming up takes no focus.
    const hasFocus = document.activeElement === this.field().nativeElement;
    // In the focused field the input event reports the text, so emitting here as well would count
    // the key twice. Without the focus the text is put together by hand: 'an' and the key 'a' give
    // 'ana'.
    return hasFocus ? 'browser' : () => this.typed.emit(this.text() + key);
  }

  private search(text: string): void {
    // A code replaces the text instead of being added to it, and goes out before `enter`, so that
    // the host has it when it is told to search.
    this.typed.emit(text);
    this.enter.emit();
  }

  protected clear(): void {
    this.typed.emit('');
    // The button just pressed vanishes once the text is empty, and the focus would go with it.
    this.focus();
  }

  protected toggleKeyboard(event: Event): void {
    this.keyboard.toggle({
      at: event,
      input: this.text(),
      // Runs when the keyboard is entered, not at each key, and doesn't emit `enter`.
      onEnter: (text) => this.typed.emit(text),
    });
  }
}
