import { computed, inject, Injectable } from '@angular/core';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ConsultDocsType } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { AudioService } from '../../core/utils/audio.service';
import { ConsultDocsService } from '../../documents/consult-docs.service';
import { SaleCustomersService } from '../../payment/customers/sale-customers.service';
import { SaleEmissionsService } from '../../documents/emissions/sale-emissions.service';
import { PaymentService } from '../../payment/payment.service';
import { SaleTableConsultsService } from '../../restaurant/table-consults/sale-table-consults.service';
import { SaleTransportService } from '../../sale/delivery/sale-transport.service';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { KitchenPrintingService } from '../../sale/kitchen/kitchen-printing.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { AddProductService } from '../../sale-view/adding/add-product.service';
import { LineChangesService } from '../../sale-view/line-changes/line-changes.service';
import { type Beforehand, BEFOREHAND, COUNTS_EVERY_PRESS } from './before-actions.rules';
import { CheckoutService } from './checkout.service';
import type { SaleActionId } from './sale-action-ids';
import { type ActionFacts, saleBars } from './sale-bars.rules';
import { partyMenu, saleMenu } from './sale-menus.rules';
import { SaleClosingService } from '../opening/sale-closing.service';
import { SaleOpeningService } from '../opening/sale-opening.service';
import { SalePageState } from '../../sale-view/open-sale/sale-page-state';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';
import { SalePickerService } from '../opening/sale-picker.service';
import { SyncAllService } from './sync-all.service';

/** The keys of the sale page, and what each of them does. */
@Injectable()
export class SalePageActionsService {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly audio = inject(AudioService);
  private readonly auth = inject(AuthService);
  private readonly checkout = inject(CheckoutService);
  private readonly closing = inject(SaleClosingService);
  private readonly customers = inject(SaleCustomersService);
  private readonly documents = inject(ConsultDocsService);
  private readonly lines = inject(LineChangesService);
  private readonly emissions = inject(SaleEmissionsService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly navService = inject(NavService);
  private readonly opening = inject(SaleOpeningService);
  private readonly orders = inject(SaleOrdersService);
  private readonly payment = inject(PaymentService);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  private readonly picker = inject(SalePickerService);
  private readonly printing = inject(KitchenPrintingService);
  private readonly products = inject(AddProductService);
  private readonly prompts = inject(SalePromptsService);
  private readonly saleActions = inject(SaleActionsService);
  private readonly selectors = inject(SelectorsService);
  private readonly state = inject(SalePageState);
  private readonly tableConsults = inject(SaleTableConsultsService);
  private readonly syncing = inject(SyncAllService);
  private readonly transport = inject(SaleTransportService);

  private readonly facts = computed<ActionFacts>(() => {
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

  private readonly running = new Set<SaleActionId>();

  /** Runs an action once, however often its key is pressed while it runs. An id that nobody knows does nothing. */
  async onSaleActionClick(pressed: string | number): Promise<void> {
    const id = pressed as SaleActionId;
    const action = this.actions[id];
    if (!action) return;
    if (COUNTS_EVERY_PRESS.has(id)) return void (await action());
    if (this.running.has(id)) return;
    this.running.add(id);
    try {
      await this.prepare(BEFOREHAND[id]);
      await action();
    } finally {
      this.running.delete(id);
    }
  }

  private async prepare({ awaitsProducts, pendingOrders }: Beforehand = {}): Promise<void> {
    if (awaitsProducts) await this.products.settled();
    const sale = await this.state.settled();
    if (!sale || !this.state.posUseOrders()) return;
    if (pendingOrders === 'sent' && !sale.is_take_away)
      this.state.update(await this.orders.processSaleOrders(sale));
    if (pendingOrders === 'settled-by-operator') await this.orders.handleHasPendingSaleOrders(sale);
  }

  private readonly actions: Record<SaleActionId, () => unknown> = {
    tables: () => this.selectBilling(),
    'select-billing': () => this.selectBilling(),
    'select-billing-1': () => this.openLite(1),
    'select-billing-2': () => this.openLite(2),

    'open-sale-actions': () => this.openSaleActions(),
    'open-party-actions': () => this.openPartyActions(),
    'open-other-actions': () => this.navService.gotoActions(),
    'select-active-salesman': () => this.selectActiveSalesman(),

    'change-document': () => this.change((sale) => this.saleActions.selectDocumentNatureModal(sale)),
    'change-customer': () => this.change((sale) => this.customers.selectCustomerModal(sale)),
    'add-customer': () => this.change((sale) => this.customers.addCustomerModal(sale)),
    'edit-customer': () => this.change((sale) => this.customers.editCustomerModal(sale)),
    'delete-customer': () => this.change((sale) => this.customers.clearCustomer(sale)),
    'change-fiscal-number': () => this.change((sale) => this.customers.setFiscalNumberModal(sale)),
    'change-fiscal-number-checkout': () => this.changeTypedFiscalNumber(),
    'delete-fiscal-number': () => this.change((sale) => this.customers.confirmDeleteFiscalNumber(sale)),
    'change-salesman': () => this.change((sale) => this.saleActions.selectSalesmanModal(sale)),
    'change-global-discount1': () => this.changeGlobalDiscount(),
    'change-price-line': () => this.change((sale) => this.saleActions.selectPriceLineModal(sale)),
    'change-header-text': () => this.change((sale) => this.saleActions.setHeaderTextModal(sale)),
    'change-transport-data': () => this.change((sale) => this.transport.openTransportModal(sale)),
    'open-take-away-actions': () => this.change((sale) => this.saleActions.setTakeAwayModal(sale)),
    'cancel-sale': () => this.cancelSale(),

    'order-details': () => this.orderDetails(),
    'cancel-order-details': () => this.change((sale) => this.orders.cancelSaleOrders(sale)),

    'detail-decrement-qty': () => this.lines.stepDetail(null, -1, true),
    'detail-increment-qty': () => this.lines.stepDetail(null, 1, true),
    'detail-edit-qty': () => this.lines.openEditDetail(null, 'base_qty', true),
    'new-detail-edit-qty': () => this.askNextQuantity(),

    'search-code': () => this.checkout.searchCode(),
    'search-touch': () => this.checkout.searchTouch(),

    'finalize-sale': () =>
      this.closing.close(
        (sale) => this.payment.finalizeSale(sale),
        () => this.openPartyActions(),
      ),
    'finalize-sale-with-cash': () =>
      this.closing.close(
        (sale) => this.payment.finalizeQuickly(sale),
        () => this.openPartyActions(),
      ),

    'open-last-sale': () => this.openLastSale(),
    'emit-credit-note': () => this.emissions.emitCreditNote(),
    'emit-table-consult': () => this.emitTableConsult(),
    'sync-all': () => this.syncing.syncAll(),

    'open-cash-drawer': () => this.peripherals.openCashDrawer(),
    'current-till': () => this.navService.gotoTill(),
    'consult-sales': () => this.documents.consultDocs(ConsultDocsType.sales),
  };

  /** An action that stores the sale itself: the page shows what stands in the store afterwards. */
  private async change(action: (sale: PosSale) => Promise<unknown>): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    await action(sale);
    await this.opening.reload();
  }

  /** The bill is made of the sale as it stands after the touch before. */
  private async emitTableConsult(): Promise<void> {
    const sale = await this.state.settled();
    if (sale) await this.opening.show(this.tableConsults.confirmEmitTableConsult(sale));
  }

  /** The keys that lead here are on several screens: the right is tested where they meet. */
  private async changeGlobalDiscount(): Promise<void> {
    if (!this.state.canChangeGlobalDiscount()) return this.audio.tripleErrorBeep();
    await this.change((sale) => this.saleActions.setGlobalDiscountModal(sale));
  }

  /** The digits on the checkout's keypad are gone whatever comes of them. */
  private changeTypedFiscalNumber(): Promise<void> {
    const typed = this.checkout.takeTyped();
    return this.change((sale) => this.customers.setFiscalNumberModal(sale, typed));
  }

  private async cancelSale(): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    await this.saleActions.confirmCancelTable(sale);
    this.state.clearSale();
    await this.opening.gotoTables();
  }

  private selectBilling(): Promise<void> {
    if (this.state.useTables()) return this.opening.gotoTables();
    return this.picker.selectTable().catch(this.loaders.explain('Carregar Vendas'));
  }

  private async openLastSale(): Promise<void> {
    await this.opening.resetLastSale();
    const last = this.state.lastSale();
    if (last) return this.documents.openConsultDocModal(ConsultDocsType.sales, last.document);
    this.loaders.handleLoadingMessageError(
      'Carregar Última Venda',
      'Não foi possível encontrar a última venda efectuada. Confirme se foi criada e finalizada neste terminal.',
    );
  }

  private openLite(number: 1 | 2): Promise<void> {
    this.state.forceTableNumber.set(number);
    return this.opening.retryNewSale();
  }

  private async selectActiveSalesman(): Promise<void> {
    await this.activeSalesman.clearActiveSalesman();
    await this.opening.gotoTables();
  }

  private async askNextQuantity(): Promise<void> {
    const quantity = await this.prompts.askQuantityModal(this.state.detailQty());
    this.state.detailQty.set(quantity || 1);
  }

  private async openSaleActions(): Promise<void> {
    await this.loaders.closeAllOverlays();
    const options = saleMenu({
      ...this.facts(),
      canChangeGlobalDiscount: this.state.canChangeGlobalDiscount(),
    });
    if (options.length) await this.onSaleActionClick(await this.selectors.openSelectOptionModal(options));
  }

  private async openPartyActions(): Promise<void> {
    await this.loaders.closeAllOverlays();
    const options = partyMenu({
      ...this.facts(),
      canAddCustomer: this.permissions.hasPermissionNewCustomer(),
      canEditCustomer: this.permissions.hasPermissionChangeCustomer(),
    });
    if (options.length) await this.onSaleActionClick(await this.selectors.openSelectOptionModal(options));
  }

  private async orderDetails(): Promise<void> {
    const sale = await this.state.settled();
    if (!sale) return;
    // Another terminal has the table now: the alert that says so leads back to the tables.
    if (!(await this.locks.handleCanReleasePosSale(sale).catch(() => true))) return;
    if (!this.orders.hasPendingSaleOrders(sale)) return this.printing.printCustomOrderMessage(sale);
    const hasAnnuls = this.orders.hasPendingSaleAnnuls(sale);
    await this.change((held) => this.orders.processSaleOrders(held));
    this.state.select(null);
    const after = hasAnnuls ? '' : this.auth.terminalPosOrdersAfterAction;
    if (after === 'salesmen' && this.auth.posUseSalesmanAuthentication)
      await this.activeSalesman.clearActiveSalesman();
    if (after === 'salesmen' || after === 'tables') await this.opening.gotoTables();
  }
}
