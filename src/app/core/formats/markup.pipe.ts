import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { safeMarkup } from './markup.rules';

/** For `[innerHTML]`: lets only line breaks, bold and classed spans through. */
@Pipe({ name: 'markup' })
export class MarkupPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(text: string | null | undefined): SafeHtml {
    // Angular would parse each text a second time, the greater part of the time that a list takes to scroll.
    return this.sanitizer.bypassSecurityTrustHtml(safeMarkup(text));
  }
}
