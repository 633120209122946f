import { Directive, ElementRef, inject, input, type OnChanges } from '@angular/core';
import { safeMarkup } from './markup.rules';

/** `[markup]` fills an element with a text that may hold line breaks, bold and classed spans; other tags show as typed. */
@Directive({ selector: '[markup]' })
export class MarkupDirective implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly markup = input.required<string | null | undefined>();

  ngOnChanges(): void {
    const text = this.markup() ?? '';
    // Most texts are plain. Parsing each of them took a good part of the time in which a list is drawn.
    if (/[<&]/.test(text)) this.element.innerHTML = safeMarkup(text);
    else this.element.textContent = text;
  }
}
