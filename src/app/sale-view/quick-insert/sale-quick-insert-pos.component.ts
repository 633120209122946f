import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import type { Observable } from 'rxjs';
import { NumberFieldDirective } from '../../components/forms/number-field.directive';
import { FieldKeyboard } from '../../components/keyboard/field-keyboard';
import { RendersService } from '../../core/formats/renders.service';
import { type KeyAnswer, listenToKeys } from '../../core/keys/key-router.service';
import { whenPresented } from '../../core/overlays/when-shown';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { LibraryService } from '../../sale/library/library.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { type BarState, keyMeaning, type KeyMeaning, quantityBefore } from './quick-insert.rules';

/** What stands in the bar when it reports. */
export interface QuickInsertQuery {
  use_barcode: boolean;
  search: string;
  search_qty: string;
}

const SEARCHES_AFTER = 350;

/**
 * The line for keyboard and scanner: it narrows the products to a text, or takes the code of one, with a quantity where
 * the host wants it. It only reports; the host searches or sells.
 */
@Component({
  selector: 'component-sale-quick-insert-pos',
  imports: [IconComponent, NumberFieldDirective],
  templateUrl: './sale-quick-insert-pos.component.html',
  styleUrl: './sale-quick-insert-pos.component.scss',
  host: { '[class.is-checkout]': 'isCheckout' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleQuickInsertPosComponent {
  private readonly library = inject(LibraryService);
  private readonly prompts = inject(SalePromptsService);
  private readonly renders = inject(RendersService);

  /** In a dialog only what is typed into its field counts. */
  readonly isModal = input(false);
  readonly canToggleSearchBar = input(true);
  readonly canUseBarcodeReader = input(true);
  readonly searchPlaceholder = input('');
  readonly barcodePlaceholder = input('');
  readonly search = input('');
  /** Codes that come from elsewhere on the page, such as its keypad: each is confirmed at once. */
  readonly inputSearch = input<Observable<string>>();
  readonly useSearchQty = input(false);
  /** What the quantity is typed for: another sale begins without one. */
  readonly sale = input<string>();
  readonly enterText = input('Enter');
  readonly enterColor = input('tertiary');

  readonly changeSearch = output<QuickInsertQuery>();
  readonly clearSearch = output<QuickInsertQuery>();
  readonly toggleSearch = output<QuickInsertQuery>();
  readonly enterSearch = output<QuickInsertQuery>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly quantityField = viewChild<ElementRef<HTMLInputElement>>('quantityField');

  protected readonly isCheckout = inject(Settings).terminalPosLayoutModeIsCheckout;
  protected readonly isWeb = inject(PlatformService).isWeb;
  protected readonly keyboard = new FieldKeyboard();

  protected readonly useBarcode = linkedSignal(() => this.canUseBarcodeReader());
  protected readonly text = linkedSignal(() => this.search());
  protected readonly quantity = linkedSignal({ source: this.sale, computation: () => '' });
  protected readonly hasQuantity = computed(() => this.useSearchQty() && this.useBarcode());
  protected readonly placeholder = computed(() =>
    this.useBarcode()
      ? this.barcodePlaceholder() || 'Código de Produto'
      : this.searchPlaceholder() || 'Pesquise artigos por código, descrição...',
  );
  private reporting?: ReturnType<typeof setTimeout>;

  constructor() {
    // Elsewhere it would bring up the device's own keyboard.
    whenPresented(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, () => {
      if (this.isModal() && this.isWeb) this.focusCode();
    });
    listenToKeys({ key: (event) => this.answerTo(event), scan: (code) => this.scan(code) });
    effect((onCleanup) => {
      const feed = this.inputSearch()?.subscribe((code) => this.take(code));
      onCleanup(() => feed?.unsubscribe());
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.reporting));
  }

  protected type(text: string): void {
    this.text.set(text);
    clearTimeout(this.reporting);
    this.reporting = setTimeout(
      () => this.changeSearch.emit(this.query()),
      this.useBarcode() ? 0 : SEARCHES_AFTER,
    );
  }

  protected clear(): void {
    this.empty();
    this.clearSearch.emit(this.query());
  }

  protected toggle(): void {
    if (!this.canUseBarcodeReader()) return;
    this.useBarcode.update((isOn) => !isOn);
    this.empty();
    this.toggleSearch.emit(this.query());
  }

  protected enter(): void {
    if (!this.text()) return this.clear();
    clearTimeout(this.reporting);
    this.enterSearch.emit(this.query());
    if (this.useBarcode()) this.clear();
  }

  protected async askQuantity(): Promise<void> {
    // The dialog gives the focus back to where it was, and there the code belongs.
    this.focusCode();
    const typed = parseInt(this.quantity(), 10) > 0 ? this.renders.getFloat(this.quantity()) : 1;
    const quantity = await this.prompts.askQuantityModal(typed);
    this.quantity.set(this.renders.renderFormat(quantity));
  }

  protected toggleKeyboard(at: Event): void {
    this.keyboard.toggle({ at, input: this.text(), onEnter: (text) => this.take(text) });
  }

  /** A scanned code is a product to sell, also while the bar searches for a text or holds half a code. */
  scan(code: string): void {
    if (!this.canUseBarcodeReader()) return this.take(code);
    const isCode = (text: string) => this.library.getProductLibraryBySearch(text) !== null;
    const before = quantityBefore(this.state(), isCode);
    if (before) this.write('', before);
    // "CAFE*3" lacks nothing but its Enter: the quantity is not the scanned product's.
    if (this.text() && this.quantity()) this.enter();
    const search_qty = this.text() ? '' : this.quantity();
    if (search_qty) this.empty();
    this.enterSearch.emit({ use_barcode: true, search: code, search_qty });
    if (this.focus() !== 'quantity') return;
    this.focusCode();
    // A code that still waits there for its quantity is not the beginning of what is typed next.
    this.field().nativeElement.select();
  }

  /** A whole text from a scanner, the on-screen keyboard or the page. */
  private take(text: string): void {
    this.write(text);
    this.enter();
  }

  private empty(): void {
    clearTimeout(this.reporting);
    this.write('', '');
  }

  /** Into the fields at once: the next key may come before they are drawn, and the browser adds it to what stands there. */
  private write(text: string, quantity = this.quantity()): void {
    this.text.set(text);
    this.quantity.set(quantity);
    this.field().nativeElement.value = text;
    const quantityField = this.quantityField()?.nativeElement;
    if (quantityField) quantityField.value = quantity;
  }

  private query(): QuickInsertQuery {
    return { use_barcode: this.useBarcode(), search: this.text(), search_qty: this.quantity() };
  }

  private answerTo({ key }: KeyboardEvent): KeyAnswer | undefined {
    const meaning = this.isModal() ? null : this.meaningOf(key);
    if (!meaning) return undefined;
    if (meaning === 'type' && this.focus()) return 'browser';
    const acts: Record<KeyMeaning, () => void> = {
      enter: () => {
        this.enter();
        // From the quantity back to where the next code belongs.
        this.focusCode();
      },
      toggle: () => this.toggle(),
      'to-quantity': () => this.quantityField()?.nativeElement.focus(),
      'to-code': () => this.focusCode(),
      clear: () => {
        this.clear();
        this.focusCode();
      },
      // Typed while something else had the focus: it begins a new text, and the next keys follow it there.
      type: () => {
        if (this.focus() === 'quantity') return this.write(this.text(), this.quantity() + key);
        const isFirst = !this.focus();
        this.focusCode();
        // A quantity that was chosen before any code waits for this one.
        const quantity = isFirst && this.text() ? '' : this.quantity();
        const text = isFirst ? key : this.text() + key;
        this.write(text, quantity);
        this.type(text);
      },
    };
    // When a quick hand types "CAFE*3", nothing stands here yet as the star comes: it is understood in its turn.
    return () => acts[this.meaningOf(key) ?? meaning]();
  }

  private meaningOf(key: string): KeyMeaning | null {
    return keyMeaning(key, this.state());
  }

  private state(): BarState {
    return {
      focus: this.focus(),
      useBarcode: this.useBarcode(),
      text: this.text(),
      quantity: this.quantity(),
      hasQuantity: this.hasQuantity(),
      isCheckout: this.isCheckout,
    };
  }

  private focus(): 'code' | 'quantity' | null {
    const focused = document.activeElement;
    if (focused === this.field().nativeElement) return 'code';
    return focused && focused === this.quantityField()?.nativeElement ? 'quantity' : null;
  }

  private focusCode(): void {
    this.field().nativeElement.focus({ preventScroll: true });
  }
}
