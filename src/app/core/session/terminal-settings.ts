/*
 * Derives the terminal's settings that need a fallback, a text for display, a check of several
 * keys or parsing. The values come from the user record in `store`, directly or through getters
 * inherited from `SettingsTable`; the setters write back with `store.merge`. The constant tables
 * turn stored codes into translation keys or finished texts. Settings of devices pass through one
 * `computed` each, so the getters for the whole object and those for single flags share one parsed
 * result.
 */
import { computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LayoutSkinColor, PosLayoutMode } from '../enums';
import { deployment } from '../environment';
import { SettingsTable } from './settings-table';
import { parseDeviceSettings } from './device-settings.rules';
import type { DeviceSettings, LibraryProduct } from './user-record.types';

/**
 * Codes that are missing here end as "PT" in `terminalPosLangText`: "fr" gives COMMON.LANGUAGE.FR,
 * while "pt" and "" both give COMMON.LANGUAGE.PT.
 */
const LANGUAGES: Record<string, string> = { en: 'EN', fr: 'FR', es: 'ES' };
/**
 * A `Record` over the whole enum: a new layout mode does not compile until it has a key here.
 */
const LAYOUT_MODES: Record<PosLayoutMode, string> = {
  [PosLayoutMode.touch]: 'COMMON.LAYOUT_MODE.TOUCH',
  [PosLayoutMode.restaurant]: 'COMMON.LAYOUT_MODE.REST',
  [PosLayoutMode.checkout]: 'COMMON.LAYOUT_MODE.CHECKOUT',
};
/**
 * Partial on purpose of its type: a colour without an entry compiles and is shown as "Automático".
 */
const SKINS: Partial<Record<LayoutSkinColor, string>> = {
  [LayoutSkinColor.LIGHT]: 'Light',
  [LayoutSkinColor.DARK]: 'Dark',
  [LayoutSkinColor.PRIMARY]: 'Primary',
};
/**
 * This table and the two below hold finished texts, which are shown as they stand and never pass
 * through `translated`.
 */
const SALE_PRICES: Record<string, string> = { always: 'Mostrar Sempre', never: 'Nunca Mostrar' };
const ORDERS_PRINTED: Record<string, string> = { all: 'Todas as Secções', none: 'Nenhuma Secção' };
const AFTER_ORDER: Record<string, string> = {
  '': 'Comportamento por Defeito',
  salesmen: 'Ir para Ecrã de Empregados',
  tables: 'Ir para Ecrã de Mesas',
  sale: 'Permanecer na Mesa Actual',
};

/** What this terminal is set to, where it takes more than reading one key. */
export class TerminalSettings extends SettingsTable {
  /**
   * `inject` runs while the object is being built, so the class has to be created within an
   * injection context of Angular.
   */
  private readonly translate = inject(TranslateService);

  get terminalPosUseLayoutKdsItemsPerList(): number {
    // `||` rather than `??`, so that a stored 0 also becomes 8; a list with no places could show
    // nothing.
    return this.store.record().terminal__pos_use_layout_kds_items_per_list || 8;
  }
  /** Empty when neither the terminal nor the installation has one: nothing may then be unlocked with it. */
  get terminalPosLayoutAccountsPin(): string {
    // The PIN is a text: "0000" is not empty and wins over the fallback, which steps in for ""
    // only.
    return this.store.record().terminal__pos_layout_accounts_pin || (deployment.supportPin ?? '');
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

  /** A key of `SibsEat`. */
  get terminalSibsPaymentsEAT(): string {
    return this.store.record().terminal__sibs_payments_eat || 'SIBS';
  }
  get terminalSibsPaymentsApiToken(): string {
    return this.store.record().terminal__sibs_payments_api_token || 'API_TOKEN';
  }
  get terminalSibsPaymentsApiTokenID(): string {
    return this.store.record().terminal__sibs_payments_api_token_id || 'API_TOKEN_ID';
  }

  /**
   * A mode that is not set counts as touch. Only this getter needs the fallback: the two below
   * compare exactly and are then false, so an unset mode never looks like two layouts at once.
   */
  get terminalPosLayoutModeIsTouch(): boolean {
    return (this.terminalPosLayoutMode || PosLayoutMode.touch) === PosLayoutMode.touch;
  }
  get terminalPosLayoutModeIsRestaurant(): boolean {
    return this.terminalPosLayoutMode === PosLayoutMode.restaurant;
  }
  get terminalPosLayoutModeIsCheckout(): boolean {
    return this.terminalPosLayoutMode === PosLayoutMode.checkout;
  }

  get terminalPosLangText(): string {
    return this.translated(`COMMON.LANGUAGE.${LANGUAGES[this.terminalPosLang] ?? 'PT'}`);
  }
  get terminalPosLayoutModeDescription(): string {
    // The same fallback as in `terminalPosLayoutModeIsTouch`, so text and layout agree. An unset
    // mode reads as touch; one that is set but not in the table reads as unknown.
    return this.translated(
      LAYOUT_MODES[this.terminalPosLayoutMode || PosLayoutMode.touch] ?? 'COMMON.UNKNOWN',
    );
  }
  get terminalPosLayoutSkinColorLabel(): string {
    return SKINS[this.terminalPosLayoutSkinColor] ?? 'Automático';
  }
  get terminalPosShowSalePricesText(): string {
    return SALE_PRICES[this.terminalPosShowSalePrices] ?? 'Automático';
  }
  get terminalPosLayoutOrdersPrintOptionText(): string {
    // Whatever is neither "all" nor "none" counts as a custom choice, "" included.
    return ORDERS_PRINTED[this.terminalPosLayoutOrdersPrintOption] ?? 'Personalizada';
  }
  get terminalPosOrdersAfterActionText(): string {
    // Here "" has its own entry, the default behaviour, so "???" appears only for a code that the
    // table lacks.
    return AFTER_ORDER[this.terminalPosOrdersAfterAction] ?? '???';
  }

  /**
   * This and the next five getters ask for two things: the device is switched on and one has been
   * chosen. An id of 0 means none, so a flag left on without a device gives false.
   */
  get terminalHasReceiptPrinter(): boolean {
    return this.terminalUseReceiptPrinter && this.terminalReceiptPrinterId !== 0;
  }
  get terminalHasStubPrinter(): boolean {
    return this.terminalUseStubPrinter && this.terminalStubPrinterId !== 0;
  }
  get terminalHasCustomerDisplay(): boolean {
    return this.terminalUseCustomerDisplay && this.terminalCustomerDisplayId !== 0;
  }
  get terminalHasWeightScale(): boolean {
    return this.terminalUseWeightScale && this.terminalWeightScaleId !== 0;
  }
  get terminalHasCashDrawer(): boolean {
    return this.terminalUseCashDrawer && this.terminalCashDrawerId !== 0;
  }
  get terminalHasTpaPaymentSystem(): boolean {
    return this.terminalUseTpaPaymentSystem && this.terminalTpaPaymentSystemId !== 0;
  }
  /**
   * There is no flag and no id here: the printer counts only when both its name and its address
   * are filled in.
   */
  get terminalPosTerminalHasMobilePrinter(): boolean {
    return (
      this.terminalPosTerminalMobilePrinterName !== '' && this.terminalPosTerminalMobilePrinterAddress !== ''
    );
  }

  /**
   * Each `computed` parses on its first read and keeps the object until a signal it read changes.
   * All readers get that same object, so nobody may alter it in place.
   */
  private readonly receiptPrinter = computed(() => parseDeviceSettings(this.terminalReceiptPrinterSettings));
  private readonly stubPrinter = computed(() => parseDeviceSettings(this.terminalStubPrinterSettings));
  private readonly customerDisplay = computed(() =>
    parseDeviceSettings(this.terminalCustomerDisplaySettings),
  );
  /**
   * Reads through `terminalCustomerDisplayDigital`, which is "" unless the display is in use and
   * digital. The parsed result therefore follows those flags, even when settings are still stored.
   */
  private readonly digitalDisplay = computed(() => parseDeviceSettings(this.terminalCustomerDisplayDigital));
  private readonly weightScale = computed(() => parseDeviceSettings(this.terminalWeightScaleSettings));
  private readonly cashDrawer = computed(() => parseDeviceSettings(this.terminalCashDrawerSettings));

  get terminalReceiptPrinterSettingsJson(): DeviceSettings {
    return this.receiptPrinter();
  }
  get terminalStubPrinterSettingsJson(): DeviceSettings {
    return this.stubPrinter();
  }
  get terminalCustomerDisplaySettingsJson(): DeviceSettings {
    return this.customerDisplay();
  }
  get terminalWeightScaleSettingsJson(): DeviceSettings {
    return this.weightScale();
  }
  get terminalCashDrawerSettingsJson(): DeviceSettings {
    return this.cashDrawer();
  }

  /**
   * The flag may be absent from the parsed settings; absent counts as false.
   */
  get terminalReceiptPrinterPrintEscPos(): boolean {
    return this.receiptPrinter().print_escpos ?? false;
  }
  get terminalStubPrinterPrintEscPos(): boolean {
    return this.stubPrinter().print_escpos ?? false;
  }
  /** The cash drawer hangs on the receipt printer. */
  get terminalReceiptPrinterUseCashDrawer(): boolean {
    return this.terminalHasReceiptPrinter && (this.receiptPrinter().use_cash_drawer ?? false);
  }
  /**
   * Builds on the getter above, so it is true only with a receipt printer, `use_cash_drawer` and
   * `open_cash_drawer_at_end` together; the last one alone has no effect.
   */
  get terminalReceiptPrinterUseCashDrawerAtEnd(): boolean {
    return (
      this.terminalReceiptPrinterUseCashDrawer && (this.receiptPrinter().open_cash_drawer_at_end ?? false)
    );
  }

  /**
   * The stored flag counts only while a customer display is in use at all.
   */
  get terminalCustomerDisplayIsDigital(): boolean {
    return this.terminalUseCustomerDisplay && this.store.record().terminal__customer_display_is_digital;
  }
  get terminalCustomerDisplayDigital(): string {
    return this.terminalCustomerDisplayIsDigital
      ? this.store.record().terminal__customer_display_digital
      : '';
  }
  get terminalCustomerDisplayDigitalJson(): DeviceSettings {
    return this.digitalDisplay();
  }

  /**
   * `instant` does not wait for translations: as long as none is loaded for the key, it returns
   * the key itself.
   */
  protected translated(key: string): string {
    return this.translate.instant(key);
  }
}
