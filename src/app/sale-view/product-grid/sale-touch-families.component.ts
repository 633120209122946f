import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { SegmentComponent } from '../../components/pickers/segment.component';
import { escapeHtml } from '../../core/formats/markup.rules';
import { Settings } from '../../core/session/settings';
import { widestWord } from '../../core/utils/texts.rules';
import type { SubFamilyTab } from '../../sale/library/families.rules';
import { barPage, offsetOf } from './families-bar.rules';
import { TurnKeyComponent } from './turn-key.component';

/** The row of families, or the one of sub-families below it: pages of keys, or one strip in the tabs layout. */
@Component({
  selector: 'component-sale-touch-families',
  imports: [SegmentComponent, TurnKeyComponent],
  templateUrl: './sale-touch-families.component.html',
  styleUrl: './sale-touch-families.component.scss',
  host: { '[class.is-sub]': 'isSub()', '[class.is-strip]': 'isStrip' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTouchFamiliesComponent {
  readonly entries = input.required<readonly SubFamilyTab[]>();
  readonly open = input<number>();
  readonly perPage = input.required<number>();
  /** Sub-families, which stand below the row of families. */
  readonly isSub = input(false);
  readonly familyClick = output<number>();

  protected readonly isStrip = inject(Settings).terminalPosUseLayoutTabs;
  protected readonly strip = computed(() =>
    this.entries().map(({ value, text, background }) => ({
      value,
      label: escapeHtml(text),
      corner: this.isSub() ? null : background,
    })),
  );

  private readonly offset = linkedSignal<unknown, number>({
    source: () => [this.open(), this.entries(), this.perPage()],
    computation: (_, last) => offsetOf(this.open(), this.entries(), this.perPage(), last?.value ?? 0),
  });
  protected readonly page = computed(() => barPage(this.entries(), this.offset(), this.perPage()));

  protected readonly widestWord = computed(() =>
    Math.max(1, ...this.page().shown.map(({ text }) => widestWord(text))),
  );

  /** The first key of the new page opens at once, so that the products follow what the bar shows. */
  protected turn(pages: 1 | -1): void {
    this.offset.update((offset) => Math.max(0, offset + pages * this.perPage()));
    const first = this.page().shown[0]?.value;
    if (first !== undefined && first !== this.open()) this.familyClick.emit(first);
  }
}
