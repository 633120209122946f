/*
 * Gives fingers something to press and lists, in order, what was taken. Taps on tiles and keys
 * reach take() with an id, and long presses in the scrolling column reach it through hold(), which
 * puts the id in brackets. `taken` is the single record of both, so a lost or doubled touch can be
 * read off the output.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import type { ActionButton } from '../../components/actions/action-button';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { LongPressDirective } from '../../components/press/long-press.directive';

/**
 * Ids and names count from 1. The no-break space keeps the amount and its € on one line.
 */
const tiles = (count: number, size: number): ActionButton[] =>
  Array.from({ length: count }, (_, index) => ({
    id: index + 1,
    text: `Produto ${index + 1}`,
    value: '1,00\u00a0€',
    color: 'warning',
    size,
  }));

/**
 * Try it with two hands: every touch counts and a scroll takes nothing. At the right, 750 ms are a long press. Above it,
 * a double touch opens the table and takes nothing of what appears in its place; what a coat is asked for, above its key,
 * can be answered at once.
 */
@Component({
  selector: 'app-section-touch',
  imports: [ListActionsComponent, LongPressDirective],
  template: `
    <output aria-label="Tomados">{{ taken().join(' ') }}</output>
    @if (isTableOpen()) {
      <button type="button" class="tk-key is-main" (click)="take('Prato')">Prato</button>
    } @else {
      <button type="button" class="tk-key is-main" (click)="isTableOpen.set(true)">Mesa</button>
    }
    <div class="asking">
      <button type="button" class="tk-key is-main" (click)="isAsking.set(true)">Casaco</button>
      @if (isAsking()) {
        <dialog open>
          <button type="button" class="tk-key" (click)="take('Entregue')">Entregue</button>
        </dialog>
      }
    </div>
    <div class="columns">
      <div class="grid">
        <component-list-actions
          [actions]="page"
          [useGrid]="true"
          [rows]="3"
          [cols]="4"
          [auto]="true"
          [useTiles]="true"
          (actionClick)="take($event)"
        />
      </div>
      <div class="tk-scroll" aria-label="Rolo" (longPress)="hold($event)">
        <component-list-actions [actions]="roll" [useTiles]="true" (actionClick)="take($event)" />
      </div>
    </div>
  `,
  styles: `
    output {
      display: block;
      min-height: 1.5em;
    }
    .asking {
      position: relative;
      display: grid;
      width: 300px;
    }
    dialog {
      inset: 0;
      display: grid;
      width: 100%;
      padding: 0;
    }
    .columns {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 8px;
      height: 420px;
    }
    .tk-scroll {
      height: 420px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TouchSection {
  /**
   * Once opened, the table stays open, because nothing sets this back.
   */
  protected readonly isTableOpen = signal(false);
  protected readonly isAsking = signal(false);
  protected readonly taken = signal<readonly (string | number)[]>([]);
  /**
   * Twelve tiles fill the grid of 3 rows by 4 columns exactly.
   */
  protected readonly page = tiles(12, 3);
  /**
   * The prefix keeps the two lists apart in the output: tile 7 of the grid shows as 7, that of the
   * roll as R7.
   */
  protected readonly roll = tiles(60, 4).map((tile) => ({ ...tile, id: `R${tile.id}` }));

  protected take(id: string | number): void {
    // A new array each time, since a signal does not notice a push into the old one. The same id
    // taken twice is listed twice.
    this.taken.update((all) => [...all, id]);
  }

  protected hold(element: Element): void {
    // The press may land on something inside a tile, so the nearest element with a data-id is
    // looked up, starting with the pressed one itself. Between the tiles there is none, which
    // gives 'nada'.
    const id = element.closest<HTMLElement>('[data-id]')?.dataset['id'] ?? 'nada';
    this.take(`[${id}]`);
  }
}
