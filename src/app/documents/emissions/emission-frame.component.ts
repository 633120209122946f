/*
 * Draws the screen around an emission from a ready view and passes touches on through outputs; it
 * loads and emits nothing itself. A null view leaves just the page header. Pending documents come
 * first: while there are some, they fill the list, and the tabs and the emit key are gone. Without
 * them, `tab` decides between the rows to choose from and the related documents.
 */
import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { CardInfoComponent } from '../../components/cards/card-info.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import type { ListItemId } from '../../components/lists/rows/list-item';
import { ListItemsComponent } from '../../components/lists/list-items.component';
import { SegmentComponent } from '../../components/pickers/segment.component';
import type { EmissionTab, EmissionView } from './emission.rules';

/** The common frame of the screens on which a document is made from another. */
@Component({
  selector: 'component-emission-frame',
  imports: [CardInfoComponent, IconComponent, ListItemsComponent, PageHeaderComponent, SegmentComponent],
  template: `
    <component-page-header
      [options]="{ title: title(), button: { icon: 'refresh-outline' }, useDismiss: true }"
      (buttonClick)="refresh.emit()"
      (dismiss)="dismiss.emit()"
    />
    @if (view(); as shown) {
      <component-card-info
        [icon]="shown.info.icon"
        [title]="shown.info.text"
        [titleColor]="shown.info.color"
      />
      @if (!shown.pending.length) {
        <component-segment
          label="Documentos"
          [items]="shown.tabs"
          [value]="tab()"
          (changed)="tab.set($event === 'related' ? 'related' : 'emit')"
        />
      }
      <component-list-items
        class="tk-body tk-paper tk-scroll"
        lines="full"
        [useDetail]="false"
        [useEmpty]="true"
        [items]="shown.pending.length ? shown.pending : tab() === 'emit' ? shown.rows : shown.related"
        (itemClick)="!shown.pending.length && tab() === 'emit' && rowClick.emit($event)"
        (itemAction)="rowClick.emit($event)"
        (itemDelete)="pendingDelete.emit($event)"
      />
      <footer class="tk-footer is-tall">
        <button type="button" class="tk-key" (click)="dismiss.emit()">
          <tk-icon name="close-outline" aria-hidden="true" />
          Fechar
        </button>
        @if (!shown.pending.length && tab() === 'emit') {
          <button
            type="button"
            class="tk-key color-primary"
            [disabled]="!shown.canEmit"
            (click)="emitClick.emit()"
          >
            <tk-icon name="arrow-redo-outline" aria-hidden="true" />
            {{ emitText() }}
          </button>
        }
      </footer>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--tk-gap);
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmissionFrameComponent {
  readonly title = input.required<string>();
  readonly emitText = input.required<string>();
  /**
   * With one pending document and five rows, the list shows just the pending one, whatever `tab`
   * says.
   */
  readonly view = input.required<EmissionView | null>();
  /**
   * Two-way, so the parent can switch it as well as the operator. Any segment value but 'related'
   * counts as 'emit'.
   */
  readonly tab = model<EmissionTab>('emit');

  readonly refresh = output();
  /**
   * A plain click on a row gets here only from the emit tab with nothing pending; `itemAction`
   * passes without that check.
   */
  readonly rowClick = output<ListItemId>();
  readonly pendingDelete = output<ListItemId>();
  /**
   * The key is disabled while the view's `canEmit` is false. Dropping a second touch during an
   * emission is left to the listener.
   */
  readonly emitClick = output();
  readonly dismiss = output();
}
