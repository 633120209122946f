import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { flashActiveButton } from '../../core/utils';
import type { ActionButton } from './action-button';
import { gridRows, isDrawn, placeOf } from './action-grid.rules';
import { iconName } from './icon-names.rules';

/** A set of keys described as data. A screen that changes a record hands over a new list. */
@Component({
  selector: 'component-list-actions, component-list-actions-editable',
  imports: [IconComponent, MarkupDirective],
  templateUrl: './list-actions.component.html',
  styleUrl: './list-actions.component.scss',
  host: { '[class.fills]': 'auto()', '[class.menu]': 'menu()', '[class.uppercase]': 'uppercase()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListActionsComponent<Id extends string | number = string | number> {
  readonly actions = input<readonly ActionButton<Id>[]>([]);
  /** Fixed rows and columns instead of one row that wraps. */
  readonly useGrid = input(false);
  readonly rows = input(1);
  readonly cols = input(1);
  readonly minRows = input(0);
  /** How many lines a text may take, 1 to 3; 0: one beside a corner icon, else as the terminal is set. */
  readonly lines = input(0);
  /** How long a touched key stays marked; 0: until another one is touched. */
  readonly timeout = input<number>();
  /** Keys without a size share a row. */
  readonly horizontal = input(false);
  /** The keys share the height of what the grid stands in, instead of having one of their own. */
  readonly auto = input(false);
  readonly menu = input(false);
  readonly main = input(false);
  readonly bold = input(false);
  readonly font = input('');
  readonly bottom = input(false);
  readonly uppercase = input(false);
  /** Product tiles: name, price and the corner in the family's colour. */
  readonly useTiles = input(false);

  readonly actionClick = output<Id>();

  private readonly isWeb = inject(PlatformService).isWeb;
  private readonly settings = inject(Settings);

  private readonly marked = linkedSignal<unknown, Id | null>({
    source: this.actions,
    computation: () => null,
  });

  protected readonly drawnRows = computed(() => {
    const rows = this.useGrid()
      ? gridRows(this.actions(), { rows: this.rows(), cols: this.cols(), minRows: this.minRows() })
      : [this.actions()];
    return rows.map((row) =>
      row
        .filter((action) => !action.hidden)
        .map((action) => ({
          action,
          isKey: isDrawn(action),
          place: placeOf(action.size, this.horizontal(), this.isWeb),
          keepsWords: !this.useGrid() && !(Number(action.size) > 0),
          lines: this.lines() || (this.isBottom(action) ? 1 : this.settings.terminalPosButtonsNumLines),
          shape: this.shapeOf(action),
          classes: this.classesOf(action),
        })),
    );
  });

  protected readonly iconName = iconName;
  protected readonly isNumber = (text?: string) => /^\d+$/.test(text ?? '');

  protected isChosen(action: ActionButton): boolean {
    const marked = this.marked();
    return marked === null ? Boolean(action.active) : marked === action.id;
  }

  protected press({ id }: ActionButton<Id>, event: Event): void {
    this.actionClick.emit(id!);
    if (this.timeout() === 0) this.marked.set(id!);
    else flashActiveButton(event, '.rows', this.timeout());
  }

  /** Among tiles, only what has an icon looks like a key: the arrows that turn to the next tiles. */
  private shapeOf({ badge, icon }: ActionButton): 'tile' | 'cell' | 'key' {
    if (this.useTiles() && !icon) return 'tile';
    return badge ? 'cell' : 'key';
  }

  private isBottom(action: ActionButton): boolean {
    return Boolean(this.bottom() || action.bottom || action.image);
  }

  private sizeClass(action: ActionButton): string {
    if (this.isBottom(action) || action.secondary)
      return this.settings.terminalPosLayoutModeIsCheckout ? 'is-secondary is-checkout' : 'is-secondary';
    if (action.huge) return action.font === 'large' ? 'is-main is-huge' : 'is-huge';
    if (this.menu()) return 'is-menu';
    if (!action.main && !this.main()) return '';
    return (action.font ?? this.font()) === 'large' ? 'is-main' : 'is-tall';
  }

  private classesOf(action: ActionButton): string {
    const shape = this.shapeOf(action);
    if (shape !== 'key')
      return `tk-${shape} color-${action.color} ${action.noOpacity ? 'is-invisible' : ''} ${action.faded ? 'is-disabled' : ''}`;
    const isStacked = !this.horizontal() && (this.menu() || this.auto() || action.huge);
    return [
      'tk-key',
      `color-${action.corner || action.wash || action.color || 'tertiary'}`,
      action.corner ? 'has-corner' : action.wash ? 'has-wash' : '',
      this.isBottom(action) ? 'is-corner' : isStacked ? 'is-column' : '',
      this.sizeClass(action),
      action.fill && action.fill !== 'solid' ? `is-${action.fill}` : '',
      this.bold() || action.bold ? 'is-bold' : '',
      (action.font ?? this.font()) === 'small' ? 'is-small' : '',
      action.faded ? 'is-disabled' : '',
      action.noOpacity ? 'is-invisible' : '',
    ].join(' ');
  }
}
