/*
 * Shows the table named in the route and runs the work behind its keys and rows. Touches go
 * through `run`, which afterwards resets the list and lets the table load again. Changes told by
 * `RecordChanges` meet there with the end of the work: `change` holds what has been heard since
 * the last touch, so that a change is shown once, even if the news comes after the work was given
 * up.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Subject } from 'rxjs';
import { ListItemsModalComponent } from '../components/lists/list-items-modal.component';
import type { ListOptions } from '../components/lists/list-options';
import type { ListDialogAction, ListReset } from '../components/lists/rows/list-item';
import { Stay } from '../components/section/stay';
import { isCancelled } from '../core/cancelled';
import { dropRestOfDoubleTap } from '../core/overlays/double-tap';
import { RecordChanges } from '../core/session/record-changes.service';
import { OTHER_TABLES } from './other-tables';

/** One of the other tables. */
@Component({
  selector: 'app-other-tables-pos-details',
  imports: [ListItemsModalComponent],
  template: `
    @if (view(); as options) {
      <component-list-items-modal
        [options]="options"
        (itemClick)="run(() => table.open($event))"
        (itemAction)="run(() => table.openItems!($event))"
        (actionClick)="begin($event)"
      />
    }
  `,
  providers: [Stay, OTHER_TABLES.map(({ table }) => table)],
  host: { class: 'ion-page' },
  styles: `
    :host {
      padding: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OtherTablesPosDetailsPage {
  private readonly stay = inject(Stay);
  /**
   * Must stay above `table`, which is looked up by it. An id that is not in `OTHER_TABLES` has no
   * table, and the page cannot be made.
   */
  private readonly tab = inject(ActivatedRoute).snapshot.params['tab'] as string;
  /**
   * Comes from this component's own providers, so each page has a table of its own, with the
   * page's `Stay`, even where the class is also provided in root.
   */
  protected readonly table = inject(OTHER_TABLES.find(({ id }) => id === this.tab)!.table);

  private readonly onReset = new Subject<ListReset>();
  /**
   * The table's options are spread last and win over the page's.
   */
  protected readonly view = computed<ListOptions<object> | null>(() => {
    const view = this.table.view();
    return (
      view && {
        isRoute: true,
        home: true,
        useMenu: true,
        actionsStay: true,
        onReset: this.onReset,
        ...view,
      }
    );
  });
  /**
   * What the operator's last work has changed. Where an answer was lost, it is left as if nothing had happened, and a
   * change may be heard of only later.
   */
  private change: 'none' | 'heard' | 'may-come' = 'none';

  constructor() {
    void this.table.load?.();
    inject(RecordChanges)
      .of(this.table.records)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        // Must be read before `change` is overwritten. Only news after a cancelled work reloads
        // from here; during a work it is merely noted, as `run` reloads at its end.
        const isLate = this.change === 'may-come';
        this.change = 'heard';
        if (isLate) void this.showAnew();
      });
  }

  protected begin(id: ListDialogAction['id']): Promise<void> {
    return this.run(this.table.newOnes[id!]!);
  }

  /**
   * Work that succeeds always leads to a reload. Cancelled work does so only if a change was heard
   * meanwhile; otherwise the page stays as it is and waits for late news. Other errors are passed
   * on without a reload.
   */
  protected async run(work: () => Promise<unknown>): Promise<void> {
    // Before a dialog lies above the row, the second half of a double tap would begin the same once more.
    dropRestOfDoubleTap();
    // Forgets what the work before has left, or old news would count for this one.
    this.change = 'none';
    try {
      await work();
    } catch (error) {
      if (!isCancelled(error)) throw error;
      if (this.change === 'none') {
        this.change = 'may-come';
        return;
      }
    }
    await this.showAnew();
  }

  private async showAnew(): Promise<void> {
    if (this.stay.isOver) return;
    // The reset makes a list with an endpoint start over; a table that keeps its rows in memory
    // needs `load` as well.
    this.onReset.next({ reset: true });
    await this.table.load?.();
  }
}
