import { inject, Injectable } from '@angular/core';
import type { DocumentNature } from '../enums';
import { PlatformService } from '../platform/platform.service';
import type { Customer } from '../records/customer.model';
import type { OfflineLayout, OfflineSeries } from '../records/offline.model';
import type { LibraryProduct } from '../records/product.model';
import type { RestTable, RestZone, ZonePrinter } from '../records/restaurant.model';
import { Texts } from '../translations/texts.service';
import { equalsNormalized } from '../utils/texts.rules';
import { findByField, isSameId } from '../utils/values.rules';
import type { Facts } from './settings/setting';
import { SettingsTable, type SettingsValues } from './settings-table.rules';
import type { AuthUser } from './user-record.rules';
import { UserRecordStore } from './user-record.store';

/**
 * Every setting and list of the session, each under one name.
 *
 * The settings stand in `settings/`, one file for each subject: first a table of the keys that the cloud service sends,
 * then what follows from them. Here are only those that the till changes itself, and the look-ups.
 */
@Injectable({ providedIn: 'root' })
export class Settings extends SettingsTable {
  private readonly store = inject(UserRecordStore);

  constructor() {
    super(factsOfThisTill());
  }

  /** The settings as they would be with these keys in the user record. */
  after(change: Partial<AuthUser>): SettingsValues {
    return new SettingsTable({ ...this.facts, record: { ...this.store.record(), ...change } });
  }

  get appSessionWorkingCapital(): number {
    return this.store.record().app_session__working_capital;
  }
  /** Once it is known, the till's opening value is not asked again. */
  set appSessionWorkingCapital(value: number) {
    this.store.merge({ app_session__working_capital: value, app_ask_session_till_open_value: false });
  }

  get terminalMobileProductsLibrary(): LibraryProduct[] {
    return this.store.record().terminal__mobile_products_library;
  }
  set terminalMobileProductsLibrary(products: LibraryProduct[]) {
    this.store.merge({ terminal__mobile_products_library: products });
  }

  /** The card terminal's period was asked for once; forgotten with the next full load. */
  get terminalTpaPaymentSystemAskedStart(): boolean {
    return this.store.record().terminal__tpa_payment_system_asked_start;
  }
  set terminalTpaPaymentSystemAskedStart(asked: boolean) {
    this.store.merge({ terminal__tpa_payment_system_asked_start: asked });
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
  /** By its number, or by what somebody typed or scanned: that may be its name, too. */
  getRestTable(wanted: string | number): RestTable | null {
    const number = String(wanted)
      .trim()
      .replace(/^0+(?=\d)/, '');
    return this.findTable(
      (table) =>
        isSameId(table.table_number, number) ||
        (typeof wanted === 'string' && equalsNormalized(table.description, wanted)),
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
  /** Without a country the answer is yes, since most customers have none; with `strict` it is no. */
  isPortugal(country: { code?: string } | string | null | undefined, strict = false): boolean {
    const code = typeof country === 'object' ? country?.code : country;
    return code ? code === this.ptCode : !strict;
  }
}

function factsOfThisTill(): Facts {
  const store = inject(UserRecordStore);
  return {
    device: inject(PlatformService),
    get record() {
      return store.record();
    },
    get salesman() {
      return store.activeSalesman();
    },
    now: () => new Date(),
    text: inject(Texts).get,
  };
}
