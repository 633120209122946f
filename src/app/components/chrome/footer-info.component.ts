/*
 * Shows up to three parts under each other, each rendered only when its text or icon name is not
 * empty. With none of them given the host still takes up its padding. Title and subtitle pass
 * through the markup directive instead of plain interpolation.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';

/** A centred instruction or state of a dialog: icon, title, and a line below. */
@Component({
  selector: 'component-footer-info',
  imports: [IconComponent, MarkupDirective],
  template: `
    @if (icon()) {
      <tk-icon class="ink-{{ iconColor() }}" [name]="icon()" aria-hidden="true" />
    }
    @if (title()) {
      <strong class="t-heading ink-{{ titleColor() }}" [markup]="title()"></strong>
    }
    @if (subTitle()) {
      <span class="ink-{{ subTitleColor() }}" [markup]="subTitle()"></span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 8px;
      padding: 16px;
      text-align: center;
    }
    tk-icon {
      font-size: 48px;
    }
    strong {
      text-decoration: underline;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FooterInfoComponent {
  readonly icon = input('');
  /**
   * Completes the class name "ink-…", as the other two colours do, so it takes the name of an ink
   * and not a CSS colour.
   */
  readonly iconColor = input('');
  readonly title = input('');
  readonly titleColor = input('');
  readonly subTitle = input('');
  readonly subTitleColor = input('');
}
