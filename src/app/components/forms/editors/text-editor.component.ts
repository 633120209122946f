import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { isNumber } from '../field-values.rules';
import { NumberFieldDirective } from '../number-field.directive';
import { FieldContext } from './field-context';
import { fieldText, typedValue } from './typed-text.rules';

const inputModes: Record<string, string> = { number: 'decimal', tel: 'tel', email: 'email' };

/** One line of text: plain, a number, an e-mail address, a password. */
@Component({
  selector: 'component-text-editor',
  imports: [IconComponent, NumberFieldDirective],
  template: `
    <input
      #line
      [numberField]="isNumber()"
      class="tk-field"
      autocomplete="off"
      autocapitalize="off"
      spellcheck="false"
      [id]="context.editorId"
      [type]="isHidden() || !isAllTyped() ? 'password' : 'text'"
      [attr.inputmode]="inputMode()"
      [class.is-amount]="field().format"
      [attr.data-no-codes]="field().format ? '' : null"
      [class.is-active]="context.isServed()"
      [class.is-wrong]="context.isWrong()"
      [class.has-eye]="field().toggle"
      [disabled]="!!field().disabled"
      [placeholder]="field().placeholder ?? ''"
      [attr.aria-required]="field().required || null"
      [attr.aria-invalid]="context.isWrong() || null"
      [attr.aria-describedby]="context.notesId"
      [value]="text()"
      (focus)="enter(line)"
      (beforeinput)="replace(line, $event)"
      (input)="type(line.value)"
      (blur)="leave()"
    />
    @if (field().toggle && isAllTyped()) {
      <button
        type="button"
        class="eye"
        [attr.aria-label]="isHidden() ? 'Mostrar' : 'Esconder'"
        [attr.aria-controls]="context.editorId"
        (click)="isHidden.set(!isHidden())"
      >
        <tk-icon [name]="isHidden() ? 'eye-outline' : 'eye-off-outline'" aria-hidden="true" />
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    input {
      padding-right: calc(14px + var(--field-end, 0px));
    }
    .has-eye {
      padding-right: calc(56px + var(--field-end, 0px));
    }
    .eye {
      position: absolute;
      inset: 0 var(--field-end, 0) 0 auto;
      display: grid;
      place-content: center;
      width: 48px;
      border: 0;
      background: none;
      color: var(--tk-muted);
      font-size: 24px;
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextEditorComponent {
  protected readonly context = inject(FieldContext);
  protected readonly field = this.context.field;
  protected readonly isHidden = signal(this.field().type === 'password');
  protected readonly isFocused = signal(false);
  protected readonly isNumber = computed(() => isNumber(this.field()));
  protected readonly inputMode = computed(() =>
    this.field().format ? 'decimal' : (inputModes[this.field().type ?? ''] ?? 'text'),
  );
  /** While the operator types "1,50", the field shows just that and not "1,5", until something else changes its value. */
  private readonly typed = signal<{ text: string; value: unknown } | null>(null);
  protected readonly text = computed(() => {
    const typed = this.typed();
    const value = this.context.value();
    if (typed && typed.value === value) return typed.text;
    return fieldText(value, this.field(), this.context.numbers(), this.isFocused());
  });

  /** A saved password is for signing in, not for whoever comes by: the eye shows only what was typed from the start. */
  protected readonly isAllTyped = linkedSignal<unknown, boolean>({
    source: this.context.value,
    computation: (value, before) =>
      this.field().type !== 'password' || !value || (!!before?.value && !this.context.isAsGiven()),
  });

  /** What comes takes the place of all that stands there or, when it is taken back, gives its place to that again. */
  protected replace(input: HTMLInputElement, { inputType }: InputEvent): void {
    const isUndo = inputType.startsWith('history');
    const isAll = input.selectionStart === 0 && input.selectionEnd === input.value.length;
    if (this.field().type === 'password' && (isUndo || isAll)) this.isAllTyped.set(!isUndo);
  }

  /**
   * A number is shown without its thousands separators while it is edited. That changes the text, and the browser
   * drops the selection that the Tab key has made; without it, the first digit would not replace the old amount.
   */
  protected enter(input: HTMLInputElement): void {
    // A dialog that opens has taken the focus again meanwhile: selecting the text would take it back.
    if (document.activeElement !== input) return;
    const isSelected = input.selectionStart === 0 && input.selectionEnd === input.value.length;
    this.isFocused.set(true);
    input.value = this.text();
    if (isSelected) input.select();
  }

  protected type(text: string): void {
    const value = typedValue(text, this.field(), this.context.numbers());
    this.typed.set({ text, value });
    this.context.edit(value);
  }

  protected leave(): void {
    this.isFocused.set(false);
    this.typed.set(null);
    this.context.settle();
  }
}
