import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  OnInit,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { numberKey } from '../../core/keys/key-event';
import { type KeyAnswer, listenToKeys } from '../../core/keys/key-router.service';
import { RendersService } from '../../core/formats/renders.service';
import { whenPresented } from '../../core/overlays/when-shown';
import { Settings } from '../../core/session/settings';
import { FieldKeyboard } from '../keyboard/field-keyboard';
import { SegmentComponent } from '../pickers/segment.component';
import { KeypadComponent } from './keypad.component';
import { numpadFormats } from './numpad-formats';
import {
  isFreeText,
  isNumeric,
  fieldBeside,
  NumpadData,
  NumpadField,
  NumpadOption,
  openField,
  pressKey,
  Shortcut,
  shortcutOf,
  typeCharacter,
  writeText,
} from './numpad.rules';

const EMBEDDED: readonly NumpadOption[] = [{ field: 'input', type: 'numpad' }];

/** Asks for one or several values, one field at a time. Whoever opened it tests them and closes it. */
@Component({
  selector: 'component-numpad-modal',
  imports: [IconComponent, KeypadComponent, SegmentComponent],
  templateUrl: './numpad-modal.component.html',
  styleUrl: './numpad-modal.component.scss',
  host: { '[class.is-simple]': 'simple()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumpadModalComponent implements OnInit {
  readonly options = input<readonly NumpadOption[]>([]);
  readonly option = input<string>();
  readonly data = input<NumpadData>({});
  readonly usePin = input(false);
  readonly useDismiss = input(true);
  readonly formButtonText = input('Guardar');
  readonly useButton = input(false);
  readonly buttonText = input('');
  readonly buttonIcon = input('ellipsis-horizontal-outline');
  readonly buttonColor = input('tertiary');
  readonly buttonDisabled = input(false);
  readonly forceEnableKeyboard = input(false);
  /** Embedded in a page: one field, no footer, and the keyboard's keys belong to the page. */
  readonly simple = input(false);
  /** Embedded: empties the field when it becomes true. */
  readonly reset = input(false);

  readonly formButtonClick = output<{ data: NumpadData }>();
  readonly buttonClick = output<object>();
  readonly inputChange = output<string>();
  readonly dismiss = output<void>();

  private readonly formats = numpadFormats(inject(RendersService), inject(Settings));

  protected readonly fields = signal<readonly NumpadField[]>([]);
  private readonly currentField = signal('');
  protected readonly current = computed(
    () => this.fields().find(({ field }) => field === this.currentField()) ?? this.fields()[0],
  );
  protected readonly tabs = computed(() => this.fields().map(({ field, label }) => ({ field, label })));
  protected readonly display = computed(() => {
    const { display = '', value = '' } = this.current() ?? {};
    return this.usePin() ? '*'.repeat(String(value).length) : display;
  });

  private readonly text = viewChild<ElementRef<HTMLTextAreaElement>>('text');
  protected readonly keyboard = new FieldKeyboard();
  protected readonly useKeyboard = computed(
    () => this.forceEnableKeyboard() || (this.current()?.type === 'textarea' && this.keyboard.isEnabled()),
  );

  constructor() {
    // Whoever is asked for words alone begins to type at once.
    whenPresented(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, () =>
      this.text()?.nativeElement.focus(),
    );
    listenToKeys({
      key: (event) => this.keyOf(event),
      typesCodes: () => this.takesCodes(),
      asksPin: () => this.usePin(),
    });
    effect(() => {
      if (this.reset()) untracked(() => this.press('C'));
    });
  }

  // The fields are built once: a setting that arrives later must not undo what was typed.
  ngOnInit(): void {
    const options = this.simple() ? EMBEDDED : this.options();
    this.fields.set(options.map((option) => openField(option, this.data(), this.formats)));
    this.currentField.set(this.option() ?? '');
  }

  protected press(key: string): void {
    this.change((field) => pressKey(field, key, this.formats));
    if (this.simple()) this.inputChange.emit(String(this.current()?.value ?? ''));
  }

  protected write(text: string): void {
    this.change((field) => writeText(field, text, this.formats));
  }

  protected switchTo(name: unknown): void {
    if (!this.fields().some(({ field }) => field === name)) return;
    this.keyboard.accept();
    this.currentField.set(String(name));
  }

  protected confirm(): void {
    this.keyboard.accept();
    const values = this.fields().map(({ field, value }) => [field, value]);
    this.formButtonClick.emit({ data: Object.assign(this.data(), Object.fromEntries(values)) });
  }

  protected toggleKeyboard(at: Event): void {
    if (this.keyboard.isOpen()) return this.keyboard.accept();
    this.keyboard.toggle({
      at,
      input: String(this.current()?.value ?? ''),
      masked: this.usePin(),
      takesCodes: this.takesCodes(),
      onEnter: (text) => this.write(text),
    });
  }

  /**
   * A card may hold a PIN or a tax number. But a scanned product would stand there as a quantity, a price or a number of
   * people; and where the keypad is part of a page, it is for the page to sell it.
   */
  private takesCodes(): boolean {
    const field = this.current();
    return field !== undefined && isFreeText(field);
  }

  private keyOf(event: KeyboardEvent): KeyAnswer | undefined {
    const field = this.current();
    if (this.simple() || !field) return undefined;
    const key = isNumeric(field.type) ? numberKey(event, this.formats.decimalSign) : event.key;
    if (field.type === 'textarea') return this.writeUnfocused(key);
    const shortcut = shortcutOf(key, this.fields(), isFreeText(field) && !this.usePin());
    if (!shortcut) return undefined;
    // A key that stays down counts once: 5 would become 555.
    return () => !event.repeat && this.follow(shortcut);
  }

  /**
   * The text takes the focus once the dialog has slid in; whoever writes or scans sooner would lose the beginning. Each
   * character is written at once, since the browser does so with those that follow.
   */
  private writeUnfocused(key: string): KeyAnswer | undefined {
    const text = this.text()?.nativeElement;
    if (!text || text === document.activeElement || [...key].length !== 1) return undefined;
    text.value += key;
    this.write(text.value);
    return () => undefined;
  }

  private follow(shortcut: Shortcut): void {
    switch (shortcut.do) {
      case 'type':
        return this.change((field) => typeCharacter(field, shortcut.character, this.formats));
      case 'clear':
        return this.press('C');
      case 'move':
        return this.switchTo(fieldBeside(this.fields(), this.current()!.field, shortcut.step));
      case 'switch':
        return this.switchTo(shortcut.field);
      case 'confirm':
        return this.confirm();
      case 'cancel':
        return this.useDismiss() ? this.dismiss.emit() : undefined;
    }
  }

  private change(change: (field: NumpadField) => NumpadField): void {
    const current = this.current();
    this.fields.update((fields) => fields.map((field) => (field === current ? change(field) : field)));
  }
}
