/*
 * Two small parts of a till screen that keep no state of their own and pass what happens on to
 * others. The button pushes `true` into a subject of the shared handlers service, so whoever
 * subscribes there reacts. The text field hands its content to the parent through an output when
 * Enter is pressed.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { Subject } from 'rxjs';
import { HandlersService } from '../../core/events/handlers.service';

@Component({
  selector: 'component-session-header-pos',
  template: `<button
    type="button"
    class="tk-key is-clear"
    (click)="handlers.posSidebarSaleSubject.next(true)"
  >
    Início
  </button>`,
  styles: `
    :host {
      min-height: 55px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SessionHeaderPosComponent {
  readonly handlers = inject(HandlersService);
  readonly forceTime = input(false);
  readonly showHome = input(false);
  readonly showTables = input(false);
  readonly showMore = input(false);
  readonly moreClick = output<void>();
  readonly more2Click = output<void>();
}

@Component({
  selector: 'component-sale-quick-insert-pos',
  template: `<input class="tk-field" placeholder="Código de Produto" (keydown.enter)="enter($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleQuickInsertPosComponent {
  readonly canToggleSearchBar = input(true);
  readonly useSearchQty = input(false);
  readonly inputSearch = input<Subject<string>>();
  readonly enterSearch = output<{ use_barcode: boolean; search: string; search_qty: string }>();
  enter(event: Event) {
    const field = event.target as HTMLInputElement;
    // The text is read and emitted before the field is emptied on the next line; the other way
    // round the parent would get an empty search.
    this.enterSearch.emit({ use_barcode: true, search: field.value, search_qty: '' });
    field.value = '';
  }
}
