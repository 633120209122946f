import { Pipe, type PipeTransform } from '@angular/core';
import { safeMarkup } from './markup.rules';

/** For `[innerHTML]`: lets only line breaks, bold and classed spans through. */
@Pipe({ name: 'markup' })
export class MarkupPipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return safeMarkup(text);
  }
}
