/*
 * Draws one metric as its name followed by its figures. The lengths of the bars come from outside,
 * because they depend on the other rows too, while the current figure and the trend are worked out
 * here from the metric alone. Bars and figures are matched by index, so both lists need the same
 * order and length; a bar of 0.25 is drawn 25 per cent wide.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { currentFigure, type Metric, trend } from './figures.rules';

/** One row of figures: each with its label and a bar that shows its size beside the others. */
@Component({
  selector: 'component-dashboard-item',
  template: `
    @let row = metric();
    <div class="name t-body t-strong ink-{{ row.color }}">
      <span class="tk-lines-3">{{ row.title }}</span>
      @if (row.isOpen !== undefined) {
        <span class="t-small {{ row.isOpen ? 'ink-success' : 'ink-danger' }}">
          {{ row.isOpen ? '[ ON ]' : '[ OFF ]' }}
        </span>
      }
    </div>
    @for (figure of row.figures; track $index) {
      <div class="figure">
        <div class="amount ink-{{ figure.color }}">
          {{ figure.text }}
          @if ($first && mark(); as mark) {
            <span
              class="mark {{ mark === 'up' ? 'is-up ink-success' : 'ink-danger' }}"
              role="img"
              [attr.aria-label]="mark === 'up' ? 'A subir' : 'A descer'"
            ></span>
          }
        </div>
        <div class="label t-tiny text-muted">{{ figure.label }}</div>
        @if (bars()[$index] !== null) {
          <div
            class="bar color-{{ figure.color }}"
            [class.is-current]="$index === current()"
            [style.width.%]="bars()[$index]! * 100"
          ></div>
        }
      </div>
    }
  `,
  styleUrl: './dashboard-item.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardItemComponent {
  /**
   * Its isOpen has three cases: undefined shows no sign, true shows ON and false shows OFF.
   */
  readonly metric = input.required<Metric>();
  /** The length of each figure's bar, from 0 to 1; null where there is none. */
  readonly bars = input<readonly (number | null)[]>([]);
  /**
   * An index into the figures, compared with the position in the loop to mark one bar as current.
   */
  protected readonly current = computed(() => currentFigure(this.metric()));
  /**
   * Drawn beside the first figure only. An empty result shows no mark, 'up' shows a rising one and
   * anything else a falling one.
   */
  protected readonly mark = computed(() => trend(this.metric()));
}
