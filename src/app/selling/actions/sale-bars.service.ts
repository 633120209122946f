import { computed, inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { SalePageState } from '../../sale-view/open-sale/sale-page-state';
import { type ActionFacts, saleBars } from './sale-bars.rules';

/** The keys around the open sale, as the layouts draw them. */
@Injectable()
export class SaleBarsService {
  private readonly auth = inject(AuthService);
  private readonly platform = inject(PlatformService);
  private readonly state = inject(SalePageState);

  readonly facts = computed<ActionFacts>(() => {
    const { auth, platform, state } = this;
    return {
      layout: state.layout,
      sale: state.sale(),
      billingName: state.billingName(),
      lastSaleAmount: state.lastSale()?.total ?? '',
      finalCustomerId: auth.finalCustomerId,
      finalFiscalNumber: auth.finalFiscalNumber,
      isPhone: !platform.isWeb && !platform.isTablet,
      isLiteVersion: auth.terminalPosUseLiteVersion,
      isBillingTables: auth.isPosBillingSystemTables,
      allowsTableConsults: auth.posAllowEmitTableConsultation,
      usesOrders: state.posUseOrders(),
      hasPendingOrders: state.hasPendingPosOrders(),
      usesLayoutOrders: auth.terminalPosUseLayoutOrders,
      takesPayments: state.takesPayments(),
      asksPayment: state.askPaymentOnClose(),
      canAutoFinalize: state.canAutoFinalize(),
      asksQuickMethod: auth.terminalPosAllowQuickFinalizeAskConfirmation,
    };
  });
  /** Most changes of a sale leave its keys as they are: they are not drawn again then. */
  readonly bars = computed(() => saleBars(this.facts()), {
    equal: (before, now) => JSON.stringify(before) === JSON.stringify(now),
  });
}
