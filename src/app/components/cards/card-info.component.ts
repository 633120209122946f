/*
 * Gathers what a card is told through its inputs and derives two values from them for the
 * template: the picture's path and the rows to show. The class keeps no state of its own, and its
 * two outputs carry DOM events up to the host. Both derived values are computed signals, so they
 * are worked out again only after an input they read has changed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { ImagesService } from '../../core/images/images.service';

export interface CardItem {
  /** "divider": a line; "button": not shown; anything else a name and its value. */
  type?: string;
  text?: string;
  value?: string | number | null;
  color?: string;
}

/** Tells what a list or menu is about: titles, a badge, and where wanted a key, a picture and values. */
@Component({
  selector: 'component-card-info',
  imports: [IconComponent, MarkupDirective],
  templateUrl: './card-info.component.html',
  styleUrl: './card-info.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardInfoComponent {
  readonly background = input('');
  readonly alignCenter = input(false);
  readonly useBorder = input(false);
  readonly header = input('');
  readonly headerColor = input('');
  readonly subHeader = input('');
  readonly subHeaderColor = input('primary');
  readonly icon = input('');
  readonly title = input('');
  readonly titleColor = input('');
  readonly subTitle = input('');
  readonly subTitleColor = input('');
  readonly badgeTitle = input('');
  readonly badgeColor = input('primary');

  readonly useAction = input(false);
  readonly actionTitle = input('');
  readonly actionIcon = input('');
  readonly actionColor = input('primary');
  readonly actionSize = input('default');
  readonly actionFill = input('solid');
  readonly actionExpand = input('');

  readonly useImage = input(false);
  readonly imagePath = input('');
  readonly items = input<readonly CardItem[]>([]);

  readonly actionClick = output<Event>();
  readonly imageClick = output<Event>();

  private readonly images = inject(ImagesService);
  /**
   * Null unless `useImage` is set, even when a path is given; the images service is not asked in
   * that case.
   */
  protected readonly image = computed(() =>
    this.useImage() ? this.images.getImagePath(this.imagePath()) : null,
  );
  /**
   * Items without a type pass, and the order stays: [{ type: 'button' }, { text: 'A' }] leaves
   * only the second. The host's own array is not altered.
   */
  protected readonly shownItems = computed(() => this.items().filter((item) => item.type !== 'button'));
}
