import { computed, inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePageState } from '../opening/sale-page-state';
import { type ActionFacts, saleBars } from './sale-bars.rules';

/** The keys around the open sale, as the layouts draw them. */
@Injectable()
export class SaleBarsService {
  private readonly settings = inject(Settings);
  private readonly platform = inject(PlatformService);
  private readonly page = inject(SalePageState);
  private readonly state = inject(OpenSale);

  readonly facts = computed<ActionFacts>(() => {
    const { settings, page, platform, state } = this;
    return {
      settings,
      layout: page.layout,
      sale: state.shown(),
      billingName: page.billingName(),
      lastSaleAmount: page.lastSale()?.total ?? '',
      isPhone: !platform.isWeb && !platform.isTablet,
      usesOrders: state.offersOrdering(),
      hasPendingOrders: state.hasPendingPosOrders(),
      takesPayments: state.takesPayments(),
      asksPayment: page.askPaymentOnClose(),
      canAutoFinalize: page.canAutoFinalize(),
    };
  });
  /** Most changes of a sale leave its keys as they are: they are not drawn again then. */
  readonly bars = computed(() => saleBars(this.facts()), {
    equal: (before, now) => JSON.stringify(before) === JSON.stringify(now),
  });
}
