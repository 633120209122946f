import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { stripHtmlTags } from '../../core/formats/markup.rules';
import type { ActionButton } from '../actions/action-button';

/** The second key of a record, at its right. */
interface SideButton {
  active?: boolean;
  text?: string;
  color?: string;
  disabled?: boolean;
}

export interface CardAction extends Omit<ActionButton, 'extra' | 'value'> {
  /** "header": a summary line on the readout; anything else a key. */
  type?: string;
  skipSemiColon?: boolean;
  value?: string | number | null;
  /** Fills a summary line with this colour. */
  background?: string;
  padding?: boolean;
  underlined?: boolean;
  extra?: SideButton;
}

/** Totals and choices of a sale: summary lines and wide keys, one below the other. */
@Component({
  selector: 'component-card-actions',
  imports: [IconComponent, MarkupDirective, NgTemplateOutlet],
  templateUrl: './card-actions.component.html',
  styleUrl: './card-actions.component.scss',
  host: { '[class.big]': 'big()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardActionsComponent {
  readonly actions = input<readonly CardAction[]>([]);
  readonly big = input(false);

  readonly actionClick = output<string | number>();
  readonly extraClick = output<string | number>();

  protected readonly records = computed(() =>
    this.actions().map((action) => {
      const isSummary = action.type === 'header';
      const text = action.text ?? '';
      const value = String(action.value ?? '');
      return {
        action,
        isSummary,
        label: isSummary && !action.skipSemiColon ? `${text}:` : text,
        value,
        hasValue: value !== '',
        length: stripHtmlTags(value).length,
        side: !isSummary && action.extra?.active ? action.extra : null,
        width: Number(action.size) || 12,
      };
    }),
  );

  protected touch({ id }: CardAction): void {
    if (id) this.actionClick.emit(id);
  }

  protected touchSide({ id }: CardAction): void {
    if (id) this.extraClick.emit(id);
  }
}
