import { Injectable } from '@angular/core';
import { environment } from '../environment';
import { TerminalSettings } from './terminal-settings';
import type { CloudConstants, TicketsEntry } from './user-record.types';

/**
 * Every setting, right and list of the session, each under one name. `AuthService` extends it; what stands
 * below `AuthService` (formats, rights, the REST client) injects this class itself.
 */
@Injectable({ providedIn: 'root' })
export class Settings extends TerminalSettings {
  readonly versionNum = environment.VERSION;
  readonly versionDate = environment.VERSION_DATE;
  readonly ptCode = 'PT';
  readonly restOrderPrinterTypeAccounts = 'accounts';
  readonly restSalePartialNumber = '(Parcial)';

  get activeSalesmanId(): number {
    return this.store.activeSalesmanId();
  }
  get activeSalesmanCode(): string {
    return this.store.activeSalesmanCode();
  }
  get activeSalesman(): string {
    return this.store.activeSalesman();
  }
  get activeSalesmanIsStaff(): boolean {
    return this.store.activeSalesmanIsStaff();
  }

  get maxValuePricesPos(): number {
    return this.store.record().config_system__max_value_prices_pos || 9999;
  }
  get maxValueQuantityPos(): number {
    return this.store.record().config_system__max_value_quantity_pos || 9999;
  }
  /** The date alone, "YYYY-MM-DD". */
  get laundrySuggestDeliveryDate(): string {
    return this.store.record().config_system__laundry_suggest_delivery_date.split('T')[0] ?? '';
  }

  private get constants(): CloudConstants {
    return this.store.record().constants;
  }
  get internalConsumptionId() {
    return this.constants.config_document__internal_consumption_id || null;
  }
  get reservationId() {
    return this.constants.config_document__reservation_id || null;
  }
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
}
