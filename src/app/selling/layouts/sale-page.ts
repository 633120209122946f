/*
 * Gives the layouts their common ground: a list of providers, so that each page has its own
 * services, and a base class that sets them going. A layout puts salePage with its name into its
 * providers and extends SalePage; the name is then found under SALE_LAYOUT. SaleScreen is no
 * second object but another way to the same SaleChangesService. While a payment is awaited the
 * host takes no pointer events, so touches on the page do nothing.
 */
import { computed, Directive, ElementRef, inject, type Provider } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { HandlersService } from '../../core/events/handlers.service';
import { Settings } from '../../core/session/settings';
import { SaleScreen } from '../../sale-view/open-sale/sale-screen';
import { saleView } from '../../sale-view/sale-view';
import { CheckoutService } from '../actions/checkout.service';
import { SaleClosingService } from '../opening/sale-closing.service';
import { SaleChangesService } from '../opening/sale-changes.service';
import { SaleLeavingService } from '../opening/sale-leaving.service';
import { SaleOpeningService } from '../opening/sale-opening.service';
import { SaleBarsService } from '../actions/sale-bars.service';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SALE_LAYOUT, type SaleLayout, SalePageState } from '../opening/sale-page-state';
import { SalePickerService } from '../opening/sale-picker.service';
import { SaleToOpen } from '../opening/sale-to-open';
import { SyncAllService } from '../actions/sync-all.service';

/** One open sale and all that is done with it: made and ended with its page. */
export const salePage = (layout: SaleLayout): Provider[] => [
  { provide: SALE_LAYOUT, useValue: layout },
  saleView,
  SalePageState,
  SaleToOpen,
  SaleOpeningService,
  SaleLeavingService,
  SaleChangesService,
  { provide: SaleScreen, useExisting: SaleChangesService },
  SalePickerService,
  SaleClosingService,
  SyncAllService,
  CheckoutService,
  SaleBarsService,
  SalePageActionsService,
];

/** What the templates of the four layouts stand on; the work is done by the services. */
@Directive({
  host: {
    '[class.tk-waiting]': 'page.awaitsPayment()',
    '[style.pointer-events]': "page.awaitsPayment() ? 'none' : null",
  },
})
export abstract class SalePage {
  protected readonly actions = inject(SalePageActionsService);
  protected readonly bars = inject(SaleBarsService).bars;
  protected readonly opening = inject(SaleOpeningService);
  protected readonly page = inject(SalePageState);
  protected readonly state = inject(OpenSale);
  private readonly settings = inject(Settings);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly isPanelLeft = computed(() => this.settings.terminalPosMenuLayout === 'left');

  constructor() {
    // Leads to the same 'go-back' as the tables key of the header. Without an argument
    // takeUntilDestroyed needs an injection context, so it has to be called in the constructor;
    // without it a page that is gone would still answer.
    inject(HandlersService)
      .posSidebarSaleSubject.pipe(takeUntilDestroyed())
      .subscribe(() => void this.actions.onSaleActionClick('go-back'));
    // A constructor can not wait for this, so the templates must bear a sale that is still null.
    void this.opening.start();
  }

  /** In a window as small as a phone the sale lies further down; a second touch leads back. */
  protected showSale(): void {
    // Any offset but 0 counts as being at the sale: from 40px it goes back to the top. The browser
    // limits scrollHeight to the lowest offset there is.
    this.host.scrollTo({ top: this.host.scrollTop ? 0 : this.host.scrollHeight });
  }
}
