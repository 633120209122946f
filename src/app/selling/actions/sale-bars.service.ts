import { computed, inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { SalePageState } from '../../sale-view/open-sale/sale-page-state';
import { type ActionFacts, saleBars } from './sale-bars.rules';

/** The keys around the open sale, as the layouts draw them. */
@Injectable()
export class SaleBarsService {
  private readonly settings = inject(Settings);
  private readonly platform = inject(PlatformService);
  private readonly state = inject(SalePageState);

  readonly facts = computed<ActionFacts>(() => {
    const { settings, platform, state } = this;
    return {
      layout: state.layout,
      sale: state.sale(),
      billingName: state.billingName(),
      lastSaleAmount: state.lastSale()?.total ?? '',
      finalCustomerId: settings.finalCustomerId,
      finalFiscalNumber: settings.finalFiscalNumber,
      isPhone: !platform.isWeb && !platform.isTablet,
      terminalPosUseLiteVersion: settings.terminalPosUseLiteVersion,
      isPosBillingSystemTables: settings.isPosBillingSystemTables,
      posAllowEmitTableConsultation: settings.posAllowEmitTableConsultation,
      usesOrders: state.posUseOrders(),
      hasPendingOrders: state.hasPendingPosOrders(),
      terminalPosUseLayoutOrders: settings.terminalPosUseLayoutOrders,
      takesPayments: state.takesPayments(),
      asksPayment: state.askPaymentOnClose(),
      canAutoFinalize: state.canAutoFinalize(),
      terminalPosAllowQuickFinalizeAskConfirmation: settings.terminalPosAllowQuickFinalizeAskConfirmation,
    };
  });
  /** Most changes of a sale leave its keys as they are: they are not drawn again then. */
  readonly bars = computed(() => saleBars(this.facts()), {
    equal: (before, now) => JSON.stringify(before) === JSON.stringify(now),
  });
}
