/*
 * Lays out the actions of a list as tiles on a grid of twelfths. Hidden actions are dropped first;
 * of the others, a `divider` becomes an icon that can't be pressed and the rest become buttons,
 * whose click emits the action's id for the parent to act on. `size` and `offset` reach the
 * stylesheet as custom properties, where a missing or zero size counts as the full 12.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import type { ListDialogAction } from './list-item';

/** What can be done with a list as a whole: tiles above its rows, some with a sign between them. */
@Component({
  selector: 'component-list-tiles',
  imports: [IconComponent],
  template: `
    @for (action of shown(); track $index) {
      @if (action.type === 'divider') {
        <span [style.--size]="action.size || 12" [style.--offset]="action.offset || 0">
          <tk-icon class="ink-{{ action.color || 'primary' }}" [name]="action.name!" aria-hidden="true" />
        </span>
      } @else {
        <button
          type="button"
          class="tk-key is-menu is-column"
          [attr.data-id]="action.id"
          [style.--size]="action.size || 12"
          [style.--offset]="action.offset || 0"
          (click)="actionClick.emit(action.id)"
        >
          @if (action.icon) {
            <tk-icon class="ink-{{ action.color }}" [name]="action.icon" aria-hidden="true" />
          }
          <span class="ink-{{ action.titleColor || action.color }}">{{ action.title }}</span>
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--tk-gap);
      margin-bottom: var(--tk-gap);
    }
    :host > * {
      /* Twelfths of the row, the joints between them taken out. */
      flex: 0 0 calc((100% + var(--tk-gap)) * var(--size) / 12 - var(--tk-gap));
      margin-left: calc((100% + var(--tk-gap)) * var(--offset) / 12);
    }
    :host(.stays) {
      margin-bottom: 0;
    }
    /* The rows need the room. */
    @media (height < 500px) {
      :host(.stays) > .tk-key {
        flex-direction: row;
        min-height: 48px;
      }
    }
    span:has(> tk-icon) {
      display: grid;
      place-items: center;
      font-size: 48px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListTilesComponent {
  readonly actions = input.required<readonly ListDialogAction[]>();
  readonly actionClick = output<ListDialogAction['id']>();

  /**
   * Filtered before the loop, so a hidden action leaves no hole in the row. Three tiles of size 4
   * fill it exactly: each takes (100% + gap) / 3 - gap, and two gaps stand between them.
   */
  protected readonly shown = computed(() => this.actions().filter(({ hidden }) => !hidden));
}
