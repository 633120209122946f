/*
 * Checks on a real input that a press on a field that already has the focus does not spoil the
 * selection at its next focus.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NumberFieldDirective } from './number-field.directive';

@Component({
  selector: 'a-price',
  imports: [NumberFieldDirective],
  template: '<input numberField value="0,90" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class PriceComponent {}

it('chooses the number whole when the focus comes back to it, also after the mouse has placed the cursor', () => {
  const page = TestBed.createComponent(PriceComponent).nativeElement as HTMLElement;
  document.body.append(page);
  const field = page.querySelector('input')!;
  const press = () => field.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse' }));
  press();
  field.focus();
  // The field has the focus by now, so this press must not count as the mouse bringing it; else
  // the next focus would leave 0,90 unselected.
  press();
  field.setSelectionRange(1, 1);
  field.blur();
  field.focus();
  const chosen = [field.selectionStart, field.selectionEnd];
  page.remove();
  expect(chosen).toEqual([0, 4]);
});
