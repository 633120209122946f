/*
 * Draws the icon called `name` into its own host element, and again whenever the name changes.
 */
import {
  ChangeDetectionStrategy,
  Component,
  effect,
  ElementRef,
  inject,
  input,
  ViewEncapsulation,
} from '@angular/core';
import { drawingOf } from './drawings';

/** An icon of the list. */
@Component({
  selector: 'tk-icon',
  template: '',
  styleUrl: './icon.component.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconComponent {
  readonly name = input.required<string>();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // `drawingOf` returns a fresh copy, so icons of the same name don't take nodes from each
    // other; an unknown name empties the host.
    effect(() => host.replaceChildren(drawingOf(this.name())));
  }
}
