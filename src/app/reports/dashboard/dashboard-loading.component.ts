/*
 * Draws empty panels with grey bars in place of figures, and hides them from screen readers since
 * they say nothing. The two inputs set how many panels there are and how many lines each one has.
 */
import { ChangeDetectionStrategy, Component, computed, input, numberAttribute } from '@angular/core';

/** Holds the place of figures that have not come yet. */
@Component({
  selector: 'component-dashboard-loading',
  template: `
    @for (block of blocks(); track $index) {
      <div class="tk-paper">
        <div class="head"></div>
        @for (item of items(); track $index) {
          <div class="item"><i></i><i></i><i></i></div>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--tk-gap);
    }
    .tk-paper {
      overflow: hidden;
    }
    .head {
      height: 36px;
      background: var(--tk-light);
    }
    .item {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      gap: 24px;
      padding: 24px 16px;
    }
    i {
      height: 14px;
      border-radius: 7px;
      background: var(--tk-light);
    }
  `,
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardLoadingComponent {
  /**
   * The transform lets a template write the number as a plain attribute: the text '2' becomes 2.
   * Text that is no number becomes NaN, which gives an empty list and draws nothing.
   */
  readonly rows = input(1, { transform: numberAttribute });
  readonly subRows = input(3, { transform: numberAttribute });
  /**
   * Only the length matters, as the entries are undefined and the loop tracks by index.
   */
  protected readonly blocks = computed(() => Array.from({ length: this.rows() }));
  protected readonly items = computed(() => Array.from({ length: this.subRows() }));
}
