/*
 * Answers questions about the company, its location, the till session and the active salesman from
 * the user record, with defaults where the record leaves a value out. Nothing of the record is
 * copied: getters read the store again, so they follow a record that FreshRecordService has
 * renewed. Several build on one another: the lite version overrides the billing system, which
 * decides what holds for tables, and the active salesman counts only where signing in is wanted.
 * The setter of the working capital is the one place that writes to the store.
 */
import { computed } from '@angular/core';
import { PosBillingSystem } from '../enums';
import { environment } from '../environment';
import { TerminalSettings } from './terminal-settings';
import { isKnownZone, isTillSessionExpired, wallClock } from './till-session.rules';
import type {
  CloudConstants,
  OfflineInfo,
  OfflineSeries,
  PermissionMap,
  TicketsEntry,
} from './user-record.types';

const BILLING_SYSTEMS: Record<PosBillingSystem, string> = {
  [PosBillingSystem.sales]: 'Vendas',
  [PosBillingSystem.tables]: 'Mesas',
  [PosBillingSystem.cards]: 'Cartões',
};

/** What the company, its location, the till's session and the salesmen say. */
export class CompanySettings extends TerminalSettings {
  readonly versionNum = environment.VERSION;
  readonly versionDate = environment.VERSION_DATE;
  readonly ptCode = 'PT';
  readonly restOrderPrinterTypeAccounts = 'accounts';
  readonly restSalePartialNumber = '(Parcial)';
  readonly canUseFullOffline = true;

  // Access and till session

  get hasAccessPos(): boolean {
    return this.store.record().has_access_pos && this.store.record().has_access_pos_touch;
  }
  /** The company's time zone; the device's own ("local") where the company has none that is known. */
  get companyZone(): string {
    return this.zone();
  }
  // Browsers take a third of a millisecond to tell, and lists ask for each of their dates.
  private readonly zone = computed(() =>
    isKnownZone(this.companyTimeZone) ? this.companyTimeZone : 'local',
  );
  /** What the clocks at the company show: "2024-05-10 06:00:00". */
  get companyNow(): string {
    return wallClock(this.companyTimeZone, new Date());
  }
  /**
   * Compared anew at each read, since the clock moves without any signal changing: a computed
   * would keep its first answer until the record changes. ExpiredSessionService.requireSession()
   * asks this together with the session's id before anything is booked.
   */
  get appSessionIsExpired(): boolean {
    return isTillSessionExpired({
      date: this.appSessionSessionDate,
      changeTime: this.workdayChangeTime,
      now: this.companyNow,
    });
  }
  /**
   * The configuration and the record must both want it. The setter below clears the record's flag,
   * which ends the asking although the configuration stays as it is.
   */
  get appAskSessionTillOpenValue(): boolean {
    return this.configAppAskSessionTillOpenValue && this.store.record().app_ask_session_till_open_value;
  }
  get appSessionWorkingCapital(): number {
    return this.store.record().app_session__working_capital;
  }
  /** Once it is known, the till's opening value is not asked again. */
  set appSessionWorkingCapital(value: number) {
    this.store.merge({ app_session__working_capital: value, app_ask_session_till_open_value: false });
  }

  // Billing system

  get terminalPosUseLiteVersion(): boolean {
    return this.posUseLiteVersion || this.store.record().terminal__pos_use_lite_version;
  }
  /**
   * The lite version wins over the record. With tables in the record and the lite version on, this
   * is sales, isPosBillingSystemTables is false, and so are dayPrintRestStats and
   * posSaveTablesStatus.
   */
  get posBillingSystem(): PosBillingSystem {
    return this.terminalPosUseLiteVersion
      ? PosBillingSystem.sales
      : this.store.record().config_system__pos_billing_system;
  }
  get isPosBillingSystemSales(): boolean {
    return this.posBillingSystem === PosBillingSystem.sales;
  }
  get isPosBillingSystemTables(): boolean {
    return this.posBillingSystem === PosBillingSystem.tables;
  }
  get isPosBillingSystemCards(): boolean {
    return this.posBillingSystem === PosBillingSystem.cards;
  }
  get posBillingSystemDescription(): string {
    // The record comes from outside, so a value the enum doesn't know can turn up at run time in
    // spite of the type.
    return BILLING_SYSTEMS[this.posBillingSystem] ?? 'Desconhecido';
  }
  /** Kitchen orders. */
  get posUseOrders(): boolean {
    return this.store.record().config_system__pos_use_orders && !this.terminalPosUseLiteVersion;
  }
  get dayPrintRestStats(): boolean {
    return this.isPosBillingSystemTables && this.store.record().config_system__day_print_rest_stats;
  }
  get posSaveTablesStatus(): boolean {
    return this.isPosBillingSystemTables && (this.posSaveSalesmanActions || this.locationPosUseMultiStation);
  }

  // Salesmen

  /** Tables always want it, also where the lite version sells without them. */
  get posUseSalesmanAuthentication(): boolean {
    // Looks at the configured system, not at posBillingSystem, which would say sales in the lite
    // version and drop the need to sign in.
    const record = this.store.record();
    return (
      record.config_system__pos_use_salesman_authentication ||
      record.config_system__pos_billing_system === PosBillingSystem.tables
    );
  }
  get activeSalesmanId(): number {
    return Number(this.store.activeSalesman()?.value ?? 0);
  }
  get activeSalesmanCode(): string {
    return this.store.activeSalesman()?.code ?? '';
  }
  /** His name. */
  get activeSalesman(): string {
    return this.store.activeSalesman()?.text ?? '';
  }
  get activeSalesmanIsStaff(): boolean {
    return this.store.activeSalesman()?.is_staff ?? false;
  }
  /**
   * A salesman in the store counts only where authentication is wanted; otherwise isStaff and
   * permissionsActiveSalesman leave him out. An id of 0 stands for nobody.
   */
  private get isSalesmanSignedIn(): boolean {
    return this.posUseSalesmanAuthentication && this.activeSalesmanId !== 0;
  }
  get isStaff(): boolean {
    return this.store.record().is_staff || (this.isSalesmanSignedIn && this.activeSalesmanIsStaff);
  }
  get permissionsActiveSalesman(): PermissionMap | null {
    // False from the first half and undefined for a salesman without an entry both end as null, so
    // null doesn't tell the two apart.
    return (this.isSalesmanSignedIn && this.permissionsPerSalesman[this.activeSalesmanId]) || null;
  }

  // Limits and laundry

  get maxValuePricesPos(): number {
    // With ||, a limit of 0 counts as none set and becomes 9999, as it does for the quantity
    // below.
    return this.store.record().config_system__max_value_prices_pos || 9999;
  }
  get maxValueQuantityPos(): number {
    return this.store.record().config_system__max_value_quantity_pos || 9999;
  }
  /** The date alone, "YYYY-MM-DD". */
  get laundrySuggestDeliveryDate(): string {
    // Cuts at the T: "2025-03-14T10:00:00" becomes "2025-03-14". A text without a time passes
    // unchanged.
    return this.store.record().config_system__laundry_suggest_delivery_date.split('T')[0] ?? '';
  }

  // Constants of the cloud service

  private get constants(): CloudConstants {
    return this.store.record().constants;
  }
  get internalConsumptionId() {
    return this.constants.config_document__internal_consumption_id || null;
  }
  get reservationId() {
    return this.constants.config_document__reservation_id || null;
  }
  /**
   * A missing list becomes a new empty array at each read: fine to loop over, but not to be
   * compared by identity.
   */
  get serviceStatusChoices() {
    return this.constants.service_status_choices || [];
  }
  get rangeDatesChoices() {
    return this.constants.range_dates_choices || [];
  }
  get rangeDatesHelpers() {
    return this.constants.range_dates_helper || {};
  }
  get subStatusChoices() {
    return this.constants.sub_status_choices || [];
  }
  get alicePaymentMethodFintechCode() {
    return this.constants.ALICE_PAYMENT_METHOD_FINTECH_CODE || 'alice';
  }
  get sibsPaymentMethodFintechCode() {
    return this.constants.TPA_SIBS_PAYMENT_METHOD_FINTECH_CODE || 'tpa_sibs';
  }
  get tpaPaymentMethodFintechCode() {
    return this.constants.TPA_INGENICO_PAYMENT_METHOD_FINTECH_CODE || 'tpa_ingenico';
  }

  // Several stations, and selling offline

  get locationPosMasterStationIpWithPort(): string {
    // One slash at the end of the configured host is dropped before the port is added, so "caixa/"
    // and "caixa" give the same result.
    return `http://${this.locationPosMasterStationIp.replace(/\/$/, '')}:4100/`;
  }
  get locationPosMasterStationLocalhostWithPort(): string {
    return 'http://127.0.0.1:4100/';
  }
  get locationPosMultiStationOffline(): boolean {
    return this.canUseOffline && this.store.record().location__pos_use_multi_station_offline;
  }
  get offlineInfo(): OfflineInfo {
    return this.store.record().offline_info;
  }
  /** Signs the documents that are made offline. */
  get privateKey(): string {
    return this.offlineInfo.private_key || '';
  }
  get dateKey(): string {
    return this.offlineInfo.date_key || '';
  }
  get serieOffline(): OfflineSeries[] {
    return this.offlineInfo.serie_info || [];
  }
  get taxRegionId() {
    return this.offlineInfo.tax_region_id;
  }
  get taxRegionCode() {
    return this.offlineInfo.tax_region_code;
  }
  get canUseOffline(): boolean {
    return Boolean(this.offlineInfo.can_use_offline);
  }
  get statusReasons() {
    return this.offlineInfo.status_reasons || [];
  }
  get serieOfflineId() {
    return this.offlineInfo.offline_serie?.id;
  }
  get serieOfflinePath() {
    return this.offlineInfo.offline_serie?.db_path;
  }
  get serieOfflineCreated() {
    return this.offlineInfo.offline_serie?.db_created;
  }
  get syncKey(): string {
    return `${this.companyCode}-${this.locationId}`;
  }
  /**
   * Company MARE, location 2 and offline series 5 give "MARE-2-5"; without a series it is
   * "MARE-2-0". Another series thus means another key.
   */
  get syncSalesKey(): string {
    return `${this.syncKey}-${this.serieOfflineId || 0}`;
  }

  // Access control

  get ticketsUsers(): TicketsEntry[] {
    return this.store.record().tickets_info.users || [];
  }
  get ticketsCards(): TicketsEntry[] {
    return this.store.record().tickets_info.cards || [];
  }
  get ticketsDoors(): TicketsEntry[] {
    return this.store.record().tickets_info.doors || [];
  }
  get ticketsConfigs(): TicketsEntry[] {
    return this.store.record().tickets_info.configs || [];
  }
  /** What the tickets application is opened with. */
  get ticketsData(): Record<string, unknown> {
    // An empty object, not null, where tickets aren't in use, so callers can spread it or read
    // from it without a check.
    if (!this.useTickets) return {};
    return {
      company_code: this.companyCode,
      tickets_number_format: this.ticketsNumberFormat,
      tickets_users: this.ticketsUsers,
      tickets_cards: this.ticketsCards,
      tickets_doors: this.ticketsDoors,
      tickets_configs: this.ticketsConfigs,
      tickets_printers: this.ticketsPrinters,
      time_to_pass: 6,
      time_to_next_pass: 60,
    };
  }
}
