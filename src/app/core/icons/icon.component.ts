import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  ViewEncapsulation,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { drawingOf } from './icons.rules';

/** An icon of the list. It draws the till's own pictures straight away: a screen has dozens of them. */
@Component({
  selector: 'tk-icon',
  template: '',
  styleUrl: './icon.component.scss',
  host: { '[innerHTML]': 'drawing()' },
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconComponent {
  readonly name = input.required<string>();

  private readonly sanitizer = inject(DomSanitizer);
  // Only a drawing of ours ever stands here, whatever the name says.
  protected readonly drawing = computed(() => this.sanitizer.bypassSecurityTrustHtml(drawingOf(this.name())));
}
