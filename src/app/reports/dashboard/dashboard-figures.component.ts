/*
 * Draws each section of figures as a panel with a header and one row per metric, and emits the
 * shortcuts of the key that was pressed. The template reads everything from drawn, which adds
 * bars, sizes and permitted shortcuts to the sections whenever they change. The sizes go to the
 * stylesheet as custom properties, while offered decides whether a row becomes a button or stays
 * plain.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { MenusService } from '../../components/menus/menus.service';
import { IconComponent } from '../../core/icons/icon.component';
import { DashboardHeaderComponent } from './dashboard-header.component';
import { DashboardItemComponent } from './dashboard-item.component';
import { barsOf, type FiguresSection } from './figures.rules';
import type { Shortcuts } from './shortcuts.rules';

/** Sections of figures, one piece of paper each. What the operator may not ask for has no key. */
@Component({
  selector: 'component-dashboard-figures',
  imports: [DashboardHeaderComponent, DashboardItemComponent, IconComponent],
  template: `
    @for (section of drawn(); track $index) {
      <section
        class="tk-paper"
        [style.flex-grow]="section.metrics.length"
        [style.--figures]="section.columns"
        [style.--rows]="section.rows.length"
        [style.--chars]="section.chars"
      >
        <component-dashboard-header
          buttonIcon="print-outline"
          [title]="section.title"
          [subTitle]="section.subTitle ?? ''"
          [useButton]="!!section.shortcuts"
          (buttonClick)="choose.emit(section.shortcuts!)"
        />
        @for (row of section.rows; track $index) {
          @if (row.shortcuts; as shortcuts) {
            <button type="button" class="row" (click)="choose.emit(shortcuts)">
              <component-dashboard-item [metric]="row.metric" [bars]="row.bars" />
              <tk-icon class="text-muted" name="chevron-forward-outline" aria-hidden="true" />
            </button>
          } @else {
            <div class="row"><component-dashboard-item [metric]="row.metric" [bars]="row.bars" /></div>
          }
        }
      </section>
    }
  `,
  styleUrl: './dashboard-figures.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardFiguresComponent {
  readonly sections = input.required<readonly FiguresSection[]>();
  /**
   * Header and rows share this output. It carries the whole set of shortcuts, and choosing one of
   * them is left to the parent.
   */
  readonly choose = output<Shortcuts>();

  private readonly context = inject(MenusService).context;
  protected readonly drawn = computed(() =>
    this.sections().map((section) => {
      // The bars are worked out for the section as a whole, so that its rows can be measured
      // against each other. They come back in the order of the metrics, which the lookup by index
      // below relies on.
      const bars = barsOf(section.metrics);
      // The spread comes first so that the filtered shortcuts replace the given ones. The first
      // metric sets the number of columns for all rows, and a section without metrics falls back
      // to 1 for columns and chars. Texts of 7 and 10 characters give chars 10.
      return {
        ...section,
        shortcuts: this.offered(section.shortcuts),
        columns: section.metrics[0]?.figures.length ?? 1,
        /** Of its longest amount: all are written as large as that one allows. */
        chars: Math.max(
          1,
          ...section.metrics.flatMap(({ figures }) => figures.map(({ text }) => text.length)),
        ),
        rows: section.metrics.map((metric, index) => ({
          metric,
          bars: bars[index]!,
          shortcuts: this.offered(metric.shortcuts),
        })),
      };
    }),
  );

  private offered(shortcuts?: Shortcuts): Shortcuts | undefined {
    // Undefined both when there are no shortcuts and when their own condition fails for this
    // context, so the template has a single case to test.
    return shortcuts?.when(this.context) ? shortcuts : undefined;
  }
}
