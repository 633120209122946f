import { booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import { numberKey, typeInto } from '../../core/keys/key-event';
import { distance } from '../press/press';

/** Many press everything twice, and mean one press. */
const DOUBLE_PRESS = 500;
const SAME_SPOT = 24;

/**
 * An input for a number. Its first touch chooses the number whole, as the Tab key does: a 2 typed into 0,90 would make it
 * 20,90. The next touch puts the cursor where it falls.
 */
@Directive({
  selector: 'input[numberField]',
  host: {
    '(pointerdown)': 'press($event)',
    '(focus)': 'enter()',
    '(click)': 'touch($event)',
    '(input)': 'lastTouch = null',
    '(keydown)': 'writeSign($event)',
  },
})
export class NumberFieldDirective {
  readonly numberField = input(true, { transform: booleanAttribute });
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly renders = inject(RendersService);
  private isUntouched = true;
  /** The mouse is what brings the focus here. */
  private isByMouse = false;
  protected lastTouch: MouseEvent | null = null;

  protected press({ pointerType }: PointerEvent): void {
    this.isByMouse = pointerType === 'mouse' && document.activeElement !== this.field;
  }

  protected enter(): void {
    this.isUntouched = true;
    // The mouse may be about to mark some of the digits: what it means is clear at the click.
    if (!this.isByMouse) this.choose();
    this.isByMouse = false;
  }

  protected touch(event: MouseEvent): void {
    if (!this.numberField()) return;
    const last = this.lastTouch;
    const isAgain =
      last !== null && event.timeStamp - last.timeStamp < DOUBLE_PRESS && distance(last, event) < SAME_SPOT;
    // Whoever has drawn the mouse over some digits means just these.
    const isPart = event.detail < 2 && this.field.selectionStart !== this.field.selectionEnd;
    if ((this.isUntouched || isAgain) && !isPart) this.choose();
    this.isUntouched = false;
    this.lastTouch = event;
    // Else the browser puts the cursor there after all.
    event.preventDefault();
  }

  protected choose(): void {
    // A dialog that opens has taken the focus again meanwhile: selecting the text would take it back.
    if (this.numberField() && document.activeElement === this.field) this.field.select();
  }

  protected writeSign(event: KeyboardEvent): void {
    const sign = numberKey(event, this.renders.decimalSign);
    if (!this.numberField() || sign === event.key) return;
    event.preventDefault();
    typeInto(this.field, sign);
  }
}
