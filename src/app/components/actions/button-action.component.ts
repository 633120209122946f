/*
 * Turns a flat set of inputs into one key. Computed signals derive the classes and width of the
 * host, the classes of the key itself and the number of text lines, and follow the inputs whenever
 * these change. Outer matters such as margins, width and stretching go to the host; colour, shape
 * and padding go to the key.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { Settings } from '../../core/session/settings';
import { iconName } from './icon-names.rules';

/** One large key, where a single action stands on its own. */
@Component({
  selector: 'component-button-action',
  imports: [IconComponent, MarkupDirective],
  templateUrl: './button-action.component.html',
  styleUrl: './button-action.component.scss',
  host: { '[class]': 'hostClasses()', '[style.width.px]': 'width()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ButtonActionComponent {
  readonly id = input<string | number>();
  readonly text = input<string | null>();
  readonly textColor = input('');
  readonly textHuge = input(false);
  /**
   * 0 leaves the number to the terminal's setting.
   */
  readonly lines = input(0);
  readonly bold = input(false);
  readonly icon = input<string>();
  readonly iconColor = input('');
  readonly iconHuge = input(false);
  readonly iconMassive = input(false);
  readonly iconOnly = input(false);
  readonly iconTop = input(false);
  readonly caption = input<string | null>();
  readonly carets = input(false);
  readonly arrows = input(false);

  /**
   * Becomes part of a class name, "color-tertiary" for the default, so a new colour needs a
   * matching style.
   */
  readonly color = input('tertiary');
  readonly fill = input<'solid' | 'outline' | 'clear'>('solid');
  readonly expand = input<'block' | 'full'>('block');
  readonly border = input('');
  readonly active = input(false);

  readonly main = input(false);
  readonly secondary = input(false);
  readonly huge = input(false);
  readonly action = input(false);
  /**
   * Wins over `lines`, `action` and `iconTop`: the text gets one line and the key is laid out as a
   * corner, not as a column.
   */
  readonly bottom = input(false);
  readonly auto = input(false);
  readonly fullHeight = input(false);
  readonly flex15 = input(false);
  readonly w100 = input(false);
  readonly w90 = input(false);
  readonly w80 = input(false);
  readonly w70 = input(false);
  readonly w60 = input(false);

  /**
   * Sets all four sides; a single side left at false does not take its margin away again.
   * `padding` works alike.
   */
  readonly margin = input(false);
  readonly marginTop = input(false);
  readonly marginBottom = input(false);
  readonly marginLeft = input(false);
  readonly marginRight = input(false);
  readonly padding = input(false);
  readonly paddingTop = input(false);
  readonly paddingBottom = input(false);
  readonly paddingLeft = input(false);
  readonly paddingRight = input(false);

  readonly disabled = input(false);
  /** The key's work is under way: a spinner stands in its icon's place and the key is dead. */
  readonly busy = input(false);
  /**
   * Only adds the class `is-invisible` to the key, whereas `hidden` puts its class on the host.
   */
  readonly noOpacity = input(false);
  readonly hidden = input(false);

  readonly actionClick = output<string | number | undefined>();

  private readonly settings = inject(Settings);
  /**
   * A `bottom` key has one line even when `lines` is 3.
   */
  protected readonly numLines = computed(() =>
    this.bottom() ? 1 : this.lines() || this.settings.terminalPosButtonsNumLines,
  );
  protected readonly iconName = iconName;

  /**
   * Integer-like keys of an object are enumerated in ascending order, however they are written, so
   * `findLast` meets the widest set flag first: `w60` together with `w90` gives "90", which the
   * host applies in pixels. With no flag set the result is undefined and no inline width is given.
   */
  protected readonly width = computed(() => {
    const widths = { 100: this.w100(), 90: this.w90(), 80: this.w80(), 70: this.w70(), 60: this.w60() };
    return Object.entries(widths).findLast(([, isSet]) => isSet)?.[0];
  });

  protected readonly hostClasses = computed(() => ({
    hidden: this.hidden(),
    'flex-15': this.flex15(),
    'full-height': this.auto() || this.fullHeight(),
    'margin-top': this.margin() || this.marginTop(),
    'margin-bottom': this.margin() || this.marginBottom(),
    'margin-left': this.margin() || this.marginLeft(),
    'margin-right': this.margin() || this.marginRight(),
  }));

  /**
   * The column layout excludes the corner one, so the two classes never meet. `expand` matters
   * only as "full"; "block" adds nothing.
   */
  protected readonly keyClasses = computed(() => ({
    [`color-${this.color()}`]: true,
    [`is-${this.fill()}`]: true,
    'is-chosen': this.active(),
    'is-corner': this.bottom(),
    'is-column': !this.bottom() && (this.action() || this.iconTop()),
    'is-main': this.main(),
    secondary: this.secondary(),
    huge: this.huge(),
    action: this.action(),
    full: this.expand() === 'full',
    bold: this.bold(),
    'text-huge': this.textHuge(),
    'icon-huge': this.iconHuge(),
    'icon-massive': this.iconMassive(),
    'icon-only': this.iconOnly(),
    'padding-top': this.padding() || this.paddingTop(),
    'padding-bottom': this.padding() || this.paddingBottom(),
    'padding-left': this.padding() || this.paddingLeft(),
    'padding-right': this.padding() || this.paddingRight(),
    'is-invisible': this.noOpacity(),
  }));
}
