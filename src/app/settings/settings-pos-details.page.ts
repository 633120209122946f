/*
 * Shows one tab of the settings and passes touches on its rows and keys to the actions service.
 * Opening the page and each announced change of records start a build, which hands its result to
 * `tab`; `view` turns that into the options of the list. The actions return no result to the page:
 * it learns of a save only because a new build has begun. `saved` then marks the row until its
 * animation ends.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { ListItemsModalComponent } from '../components/lists/list-items-modal.component';
import type { ListOptions } from '../components/lists/list-options';
import type {
  ListDialogAction,
  ListItem,
  ListItemEvent,
  ListItemId,
} from '../components/lists/rows/list-item';
import { Stay } from '../components/section/stay';
import { dropCancelled } from '../core/cancelled';
import { dropRestOfDoubleTap } from '../core/overlays/double-tap';
import { RecordChanges } from '../core/session/record-changes.service';
import { SettingsActionsService } from './actions/settings-actions.service';
import type { SettingsTab } from './tabs/settings-tab.rules';
import { SettingsTabsService, type TabId } from './tabs/settings-tabs.service';

/** One tab of the settings. A touch on a row opens its editor; what was saved anywhere shows at once. */
@Component({
  selector: 'app-settings-pos-details',
  imports: [ListItemsModalComponent],
  template: `
    @if (view(); as options) {
      <component-list-items-modal
        [options]="options"
        (actionClick)="act($event)"
        (itemClick)="open($event)"
        (itemDelete)="remove($event)"
        (animationend)="saved.set(null)"
      />
    }
  `,
  providers: [Stay],
  host: { class: 'ion-page' },
  styles: `
    :host {
      padding: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsPosDetailsPage {
  private readonly actions = inject(SettingsActionsService);
  private readonly stay = inject(Stay);
  private readonly tabs = inject(SettingsTabsService);

  /**
   * Read once from the snapshot, so the tab stays the same for as long as this page lives.
   */
  private readonly id = inject(ActivatedRoute).snapshot.params['tab'] as TabId;
  private readonly tab = signal<SettingsTab | null>(null);
  /** The row whose setting was changed just now, while that is pointed out. */
  protected readonly saved = signal<ListItemId>(null);
  /**
   * Null until the first answer, and the template then draws no list. Without a marked row the
   * tab's own array is passed on uncopied.
   */
  protected readonly view = computed<ListOptions | null>(() => {
    const tab = this.tab();
    return (
      tab && {
        title: tab.title,
        card: tab.card,
        actions: tab.actions,
        items: this.saved() ? tab.rows.map((row) => this.marked(row)) : tab.rows,
        extraButton: { helpTexts: tab.help },
        home: true,
        useMenu: true,
        isRoute: true,
        usePageHeader: true,
        hideSearch: true,
        useDetail: true,
      }
    );
  });
  /** Counts the builds, one for each change. The newest alone is shown: two quick saves must not mix theirs. */
  private newest = 0;

  /**
   * `takeUntilDestroyed` without an argument needs the injection context, so the subscription
   * belongs in the constructor. It ends with the page.
   */
  constructor() {
    inject(RecordChanges)
      .of('settings', 'salesmen', 'tickets')
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.build());
    void this.build();
  }

  protected act(id: ListDialogAction['id']): Promise<void> {
    return this.run(() => this.actions.start(String(id), this.id));
  }

  /**
   * A save starts a build and so raises `newest` while the work is running. If it was 3 before and
   * is 4 afterwards, the row is marked; if it is still 3, nothing was saved.
   */
  protected open({ item, _item: row }: ListItemEvent): Promise<void> {
    const before = this.newest;
    return this.run(async () => {
      if ('record' in row) await this.actions.openRecord(row['record'], this.id);
      else await this.actions.start(String(item), this.id);
      // Some rows only show something.
      if (this.newest > before) this.saved.set(item);
    });
  }

  /**
   * Rows with a record are deleted through it, the others by their id. No row is marked
   * afterwards.
   */
  protected remove({ item, _item: row }: ListItemEvent): Promise<void> {
    return this.run(() =>
      'record' in row
        ? this.actions.removeRecord(row['record'], this.id)
        : this.actions.removeRow(String(item)),
    );
  }

  /**
   * Copies the row instead of changing it, so the mark is gone as soon as `saved` is null again.
   */
  private marked(row: ListItem): ListItem {
    return row.id === this.saved() ? { ...row, isSaved: true } : row;
  }

  /**
   * Every touch passes through here, so a cancelled action ends in `dropCancelled` for all three
   * handlers.
   */
  private async run(work: () => Promise<void>): Promise<void> {
    // Before anything lies above the keys, the second half of a double tap would begin the same once more.
    dropRestOfDoubleTap();
    await work().catch(dropCancelled);
  }

  /**
   * Takes its number before any waiting. `isFirst` is also fixed at the start, so it stays true
   * for all answers of a build begun on an empty page.
   */
  private async build(): Promise<void> {
    const own = ++this.newest;
    const isFirst = !this.tab();
    await this.tabs
      .build(this.id, (tab, isWhole) => {
        // A build may answer more than once. With three begun, only number 3 may still set the
        // tab, and not once the stay is over. A partial tab is accepted only on the first showing;
        // later it would replace complete rows with fewer.
        if (own === this.newest && !this.stay.isOver && (isWhole || isFirst)) this.tab.set(tab);
      })
      .catch(dropCancelled);
  }
}
