import { inject, Injectable } from '@angular/core';
import { type DocumentNature, LayoutSkinColor } from '../enums';
import { PlatformService } from '../platform/platform.service';
import { equalsNormalized } from '../utils/texts.rules';
import { findByField, isSameId } from '../utils/values.rules';
import { CompanySettings } from './company-settings';
import { cardMethod, cashMethod, offeredPaymentMethods } from './payment-methods.rules';
import type {
  Customer,
  OfflineLayout,
  OfflineSeries,
  PaymentMethod,
  RestTable,
  RestZone,
  ZonePrinter,
} from './user-record.types';

/**
 * Every setting, right and list of the session, each under one name. `AuthService` extends it; what stands
 * below `AuthService` (formats, rights, the REST client) injects this class itself.
 *
 * A setting that is one key of the user record is a line in `settings-company.keys.ts` or `settings-terminal.keys.ts`.
 * One that follows from several is a getter of `CompanySettings` or `TerminalSettings`; here stands what the device
 * has a say in, and what looks something up in the record's lists.
 */
@Injectable({ providedIn: 'root' })
export class Settings extends CompanySettings {
  private readonly platform = inject(PlatformService);

  // Screen layout

  get terminalPosMenuLayout(): string {
    return this.platform.isMobile || this.platform.isTablet
      ? 'right'
      : this.store.record().terminal__pos_menu_layout;
  }
  get terminalPosHideSubFamiliesAllBtn(): boolean {
    return (
      this.store.record().terminal__pos_hide_sub_families_all_btn || this.terminalPosMenuLayout === 'bottom'
    );
  }
  get terminalPosButtonsNumLines(): number {
    const lines = this.store.record().terminal__pos_buttons_num_lines;
    return lines <= 0 && this.terminalPosLayoutProductsUseScroll ? 3 : lines;
  }
  /** The tabs layout of phones and tablets. */
  get terminalPosUseLayoutTabs(): boolean {
    if (this.platform.isWeb || this.terminalPosForceDesktopView) return false;
    return (
      this.terminalPosForceMobileView ||
      !this.platform.isTablet ||
      (this.terminalPosLayoutModeIsRestaurant && this.terminalPosUseLayoutOrders)
    );
  }
  /** The waiter ordering screen where several stations share the tables. */
  get terminalPosUseLayoutOrdersOffline(): boolean {
    return !this.platform.isWeb && this.terminalPosUseLayoutOrders && this.locationPosUseMultiStation;
  }
  get posUseSearchBar(): boolean {
    return (
      this.platform.isWeb &&
      (!this.terminalPosLayoutModeIsRestaurant || this.terminalPosUseSearchBarRestaurant) &&
      !this.posHideSearchBar &&
      !this.terminalPosUseLayoutOrders &&
      !this.terminalPosUseLayoutTabs
    );
  }
  /** The number of the sale that a new sale screen opens; 0 for none. */
  get terminalPosDefaultSale(): number {
    const number = this.store.record().terminal__pos_default_sale;
    return this.isPosBillingSystemSales && number <= 0 ? 1 : number;
  }
  /** The colour of touch buttons that have none of their own. */
  get terminalPosDefaultColor(): string {
    const skin = this.terminalPosLayoutSkinColor;
    const body = globalThis.document?.body?.classList;
    if (skin === LayoutSkinColor.LIGHT || body?.contains('light-mode')) return 'medium';
    if (skin === LayoutSkinColor.DARK || body?.contains('dark-mode')) return 'tertiary';
    return 'primary';
  }
  get terminalMobileProductsLoadLibraryImages(): boolean {
    return (this.platform.isWeb || !this.terminalPosUseLayoutOrders) && !this.terminalPosUseLayoutKds;
  }
  get terminalMobileProductsLoadPerFamilies(): boolean {
    return !this.terminalPosUseLayoutKds;
  }
  readonly terminalMobileProductTopSalesLabel = 'Mais Vendidos';

  // Payment methods

  get isSibsTablet(): boolean {
    return !this.platform.isWeb && this.useSibsPaymentSystem && this.terminalUseSibsPayments;
  }
  get posPaymentMethodSibsId(): number | null {
    return cardMethod(this.paymentMethods, this.sibsPaymentMethodFintechCode)?.id ?? null;
  }
  get posPaymentMethodTpaId(): number | null {
    return cardMethod(this.paymentMethods, this.tpaPaymentMethodFintechCode)?.id ?? null;
  }
  get posPaymentMethods(): PaymentMethod[] {
    return offeredPaymentMethods({
      methods: this.paymentMethods,
      chosenIds: this.posPaymentMethodsIds,
      fintechCodes: {
        alice: this.alicePaymentMethodFintechCode,
        sibs: this.sibsPaymentMethodFintechCode,
        tpa: this.tpaPaymentMethodFintechCode,
      },
      useSibs: this.useSibsPaymentSystem,
      isSibsTablet: this.isSibsTablet,
      hasCardTerminal: this.terminalHasTpaPaymentSystem,
      sibsAllowsCash: this.terminalSibsPaymentsAllowCash,
      sibsAllowsOthers: this.terminalSibsPaymentsAllowOthers,
    });
  }
  get posPaymentMethodCashId(): number | null {
    return cashMethod(this.posPaymentMethods, this.alicePaymentMethodFintechCode)?.id ?? null;
  }
  /** The method that a sale is finalised with when nobody chooses one. */
  get posAutoPaymentMethodId(): number | null {
    if (this.isSibsTablet) return this.terminalSibsPaymentsAutoPayment ? this.posPaymentMethodSibsId : null;
    return this.store.record().config_system__pos_auto_payment_method_id || null;
  }
  get terminalPosAllowQuickFinalize(): boolean {
    return this.store.record().terminal__pos_allow_quick_finalize && Boolean(this.posPaymentMethodCashId);
  }

  // Zones and tables

  get restDefaultZone(): RestZone | undefined {
    return this.restZones.find((zone) => zone.is_default_zone);
  }
  get restDefaultZoneId(): number | null {
    return this.restDefaultZone?.id || null;
  }
  get restDefaultTable(): RestTable | null {
    const number = this.terminalPosDefaultSale;
    return number > 0 ? this.findTable((table) => isSameId(table.table_number, number)) : null;
  }
  getRestZone(zoneId: number | string | null | undefined): RestZone | undefined {
    return (zoneId && findByField(this.restZones, 'id', zoneId)) || undefined;
  }
  getRestPrinter(zoneId: number | string | null | undefined, type?: string): ZonePrinter | null {
    return this.getRestZone(zoneId)?.printers?.[type || this.restOrderPrinterTypeAccounts] ?? null;
  }
  /** By what somebody typed or scanned: the table's number or its name. */
  getRestTable(text: string): RestTable | null {
    const number = text.trim().replace(/^0+(?=\d)/, '');
    return this.findTable(
      (table) => equalsNormalized(table.description, text) || isSameId(table.table_number, number),
    );
  }
  getRestTableById(tableId: number | string): RestTable | null {
    return this.findTable((table) => isSameId(table.id, tableId));
  }
  private findTable(matches: (table: RestTable) => boolean): RestTable | null {
    return this.restZones.flatMap((zone) => zone.tables ?? []).find(matches) ?? null;
  }

  // Offline series, customers, countries

  getSerieOfflineByNature(nature: DocumentNature | null | undefined): OfflineSeries | null {
    return nature ? findByField(this.serieOffline, 'document_nature', nature) : null;
  }
  getSerieOfflineByCode(documentCode: string | null | undefined): OfflineSeries | null {
    return documentCode ? findByField(this.serieOffline, 'document_code', documentCode) : null;
  }
  getLayoutOfflineById(layoutId: number | string): OfflineLayout {
    return this.offlineInfo.layout_info?.[layoutId] ?? {};
  }
  getCustomer(customerId: number | string | null | undefined): Customer | null {
    return customerId ? findByField(this.customers, 'id', customerId) : null;
  }
  getCustomerByFiscalNumber(fiscalNumber: string | null | undefined): Customer | null {
    const wanted = fiscalNumber?.toUpperCase();
    return (
      (wanted && this.customers.find((customer) => customer.fiscal_number?.toUpperCase() === wanted)) || null
    );
  }
  /** No country counts as Portugal, unless asked strictly. */
  isPortugal(country: { code?: string } | string | null | undefined, strict = false): boolean {
    const code = typeof country === 'object' ? country?.code : country;
    return code ? code === this.ptCode : !strict;
  }
}
