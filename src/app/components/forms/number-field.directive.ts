import { booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import { numberKey } from '../../core/keys/key-event';

/**
 * An input for a number. Its first touch chooses the number whole, as the Tab key does: a 2 typed into 0,90 would make it
 * 20,90. The next touch puts the cursor where it falls.
 */
@Directive({
  selector: 'input[numberField]',
  host: {
    '(focus)': 'enter()',
    '(click)': 'touch($event)',
    '(dblclick)': 'choose()',
    '(keydown)': 'writeSign($event)',
  },
})
export class NumberFieldDirective {
  readonly numberField = input(true, { transform: booleanAttribute });
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly renders = inject(RendersService);
  protected isUntouched = true;

  protected enter(): void {
    this.isUntouched = true;
    this.choose();
  }

  protected touch(event: Event): void {
    const { selectionStart, selectionEnd } = this.field;
    // Whoever has drawn the mouse over some digits means just these.
    const isPart = selectionStart !== selectionEnd;
    if (this.isUntouched && !isPart) this.choose();
    this.isUntouched = false;
    // Else the browser puts the cursor there after all.
    if (this.numberField()) event.preventDefault();
  }

  protected choose(): void {
    // A dialog that opens has taken the focus again meanwhile: selecting the text would take it back.
    if (this.numberField() && document.activeElement === this.field) this.field.select();
  }

  protected writeSign(event: KeyboardEvent): void {
    const sign = numberKey(event, this.renders.decimalSign);
    if (!this.numberField() || sign === event.key) return;
    event.preventDefault();
    const { selectionStart, selectionEnd } = this.field;
    this.field.setRangeText(sign, selectionStart ?? 0, selectionEnd ?? 0, 'end');
    this.field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}
