/*
 * Turns the given items into keys, keeps track of the chosen one and scrolls it to the middle of
 * the strip. The choice lives in a local signal that follows the `value` input, and that a click
 * or an arrow key may overwrite. Both ways go through `choose`, which emits only on a real change.
 * Keys and buttons are matched by position, so their order must agree.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { whenSized } from '../../core/overlays/when-shown';
import { PlatformService } from '../../core/platform/platform.service';
import { isSameId } from '../../core/utils/values.rules';
import { keyBeside, SegmentItem, SegmentKey, segmentKeys, SegmentValue } from './segment.rules';

/** A row of equal keys of which one is chosen. */
@Component({
  selector: 'component-segment',
  imports: [IconComponent, MarkupDirective],
  templateUrl: './segment.component.html',
  styleUrl: './segment.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SegmentComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly platform = inject(PlatformService);

  readonly items = input<readonly (SegmentItem | string | number)[]>([]);
  readonly value = input<SegmentValue | undefined>(null);
  readonly segmentId = input('id');
  readonly label = input('');
  readonly disabled = input(false);
  readonly scrollable = input(false);
  readonly skipAnimation = input(false);
  readonly small = input(false);
  readonly large = input(false);
  readonly light = input(false);
  readonly secondary = input(false);
  readonly changed = output<SegmentValue>();

  protected readonly isSmall = computed(
    () => this.small() || (!this.platform.isWeb && !this.platform.forceDesktopView),
  );
  protected readonly keys = computed(() => segmentKeys(this.items()));
  /**
   * A writable copy of `value`: a click shows at once without waiting for the parent, and the next
   * change of the input replaces it.
   */
  protected readonly chosen = linkedSignal(() => this.value());
  /** The one key that the Tab key stops at; the arrows lead to the others. */
  protected readonly tabStop = computed(() =>
    Math.max(
      0,
      this.keys().findIndex((key) => this.isChosen(key)),
    ),
  );

  constructor() {
    whenSized(this.host, () => this.showChosen('instant'));
    // Also when the value changes from outside, as when an arrow key switches the numpad's field.
    afterRenderEffect(() => {
      // Read only to make the choice a dependency of this effect.
      this.chosen();
      // Untracked, so that new items or a changed `skipAnimation` don't scroll the strip by
      // themselves.
      untracked(() => this.showChosen(this.skipAnimation() ? 'instant' : 'smooth'));
    });
  }

  protected isChosen(key: SegmentKey): boolean {
    return isSameId(key.value, this.chosen());
  }

  protected color(key: SegmentKey): string {
    // The first non-empty one wins: the corner colour, the key's own colour, then the component's
    // flags, where `secondary` goes before `light`.
    return key.corner || key.color || (this.secondary() ? 'secondary' : this.light() ? 'light' : 'tertiary');
  }

  protected choose(key: SegmentKey): void {
    if (this.isChosen(key)) return;
    this.chosen.set(key.value);
    this.changed.emit(key.value);
  }

  /** Scrolls only the strip: `scrollIntoView` would move the page around it too. */
  private showChosen(behavior: ScrollBehavior): void {
    const strip = this.strip().nativeElement;
    // With no key chosen the index is -1, which finds no button, and the next line returns.
    const key = this.buttons()[this.keys().findIndex((key) => this.isChosen(key))];
    if (!key || strip.scrollWidth <= strip.clientWidth) return;
    const { left, width } = key.getBoundingClientRect();
    // Distance from the strip's centre to the key's centre. A key at 300 that is 80 wide, in a
    // strip at 20 that is 200 wide, gives 300 + 40 - 20 - 100 = 220 to the right; a negative
    // result scrolls left.
    const offset = left + width / 2 - strip.getBoundingClientRect().left - strip.clientWidth / 2;
    strip.scrollBy({ left: offset, behavior });
  }

  protected move(event: KeyboardEvent, from: number): void {
    const next = keyBeside(this.keys(), from, event.key);
    // Other keys, Tab among them, keep their usual effect, because the event is stopped only after
    // this.
    if (next === null) return;
    event.preventDefault();
    event.stopPropagation();
    this.buttons()[next]?.focus();
    this.choose(this.keys()[next]!);
  }

  private buttons(): HTMLButtonElement[] {
    // Takes all buttons in the host in document order, so an extra button in the template would
    // shift the indexes used above.
    return Array.from(this.host.querySelectorAll('button'));
  }
}
