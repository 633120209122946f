/*
 * Ties the device keys of the user record to setting names and defaults, and derives from them
 * what this terminal can use. The settings table makes getters of the rows and rules. The rules
 * keep no state: they take the facts and work out their answer again at each call. They build on
 * one another, from whether a device is there, through its parsed settings text, to single flags
 * in that text. Parsing does not ask whether the device is in use, so a caller that cares must
 * check both.
 */
import { parseDeviceSettings } from '../device-settings.rules';
import { type Facts, setting } from './setting';

/** The printers, displays, drawers and scales of this terminal. */
export const rows = {
  // Receipt printers
  terminalUseReceiptPrinter: setting('terminal__use_receipt_printer', false),
  terminalReceiptPrinterIsLocalDevice: setting('terminal__receipt_printer_is_local_device', false),
  terminalUseStubPrinter: setting('terminal__use_stub_printer', false),
  terminalUseAlicePrinter: setting('terminal__use_alice_printer', false),
  terminalReceiptPrinterId: setting('terminal__receipt_printer_id', 0),
  terminalStubPrinterId: setting('terminal__stub_printer_id', 0),
  terminalAlicePrinterId: setting('terminal__alice_printer_id', 0),
  terminalReceiptPrinter: setting('terminal__receipt_printer', ''),
  terminalReceiptPrinterAddress: setting('terminal__receipt_printer_address', ''),
  terminalReceiptPrinterSettings: setting('terminal__receipt_printer_settings', ''),
  terminalStubPrinter: setting('terminal__stub_printer', ''),
  terminalStubPrinterAddress: setting('terminal__stub_printer_address', ''),
  terminalStubPrinterSettings: setting('terminal__stub_printer_settings', ''),
  terminalAlicePrinter: setting('terminal__alice_printer', ''),
  terminalAlicePrinterAddress: setting('terminal__alice_printer_address', ''),

  // Customer display
  terminalUseCustomerDisplay: setting('terminal__use_customer_display', false),
  terminalCustomerDisplayId: setting('terminal__customer_display_id', 0),
  terminalCustomerDisplay: setting('terminal__customer_display', ''),
  terminalCustomerDisplayAddress: setting('terminal__customer_display_address', ''),
  terminalCustomerDisplaySettings: setting('terminal__customer_display_settings', ''),

  // Cash drawer and weight scale
  terminalUseCashDrawer: setting('terminal__use_cash_drawer', false),
  terminalUseWeightScale: setting('terminal__use_weight_scale', false),
  terminalCashDrawerId: setting('terminal__cash_drawer_id', 0),
  terminalWeightScaleId: setting('terminal__weight_scale_id', 0),
  terminalCashDrawer: setting('terminal__cash_drawer', ''),
  terminalCashDrawerAddress: setting('terminal__cash_drawer_address', ''),
  terminalCashDrawerSettings: setting('terminal__cash_drawer_settings', ''),
  terminalWeightScale: setting('terminal__weight_scale', ''),
  terminalWeightScaleAddress: setting('terminal__weight_scale_address', ''),
  terminalWeightScaleSettings: setting('terminal__weight_scale_settings', ''),

  // Card terminal
  terminalUseTpaPaymentSystem: setting('terminal__use_tpa_payment_system', false),
  terminalTpaPaymentSystemId: setting('terminal__tpa_payment_system_id', 0),
  terminalTpaPaymentSystem: setting('terminal__tpa_payment_system', ''),
  terminalTpaPaymentSystemAddress: setting('terminal__tpa_payment_system_address', ''),

  // Mobile printers
  terminalMobilePrinterCopyByCopy: setting('terminal__mobile_printer_copy_by_copy', false),
  terminalPosTerminalMobilePrinterUseBle: setting('terminal__mobile_printer_use_ble', false),
  terminalPosTerminalMobileLabelPrinterUseBle: setting('terminal__mobile_label_printer_use_ble', false),
  terminalMobilePrinterTimeoutBetweenActions: setting('terminal__mobile_printer_timeout_between_actions', 0),
  terminalPosTerminalMobilePrinterName: setting('terminal__mobile_printer_name', ''),
  terminalPosTerminalMobilePrinterAddress: setting('terminal__mobile_printer_address', ''),
  terminalPosTerminalMobilePrinterModel: setting('terminal__mobile_printer_model', ''),
  terminalPosTerminalMobilePrinterFont: setting('terminal__mobile_printer_font', ''),
  terminalPosTerminalMobilePrinterColumns: setting('terminal__mobile_printer_columns', ''),
  terminalPosTerminalMobilePrinterBleService: setting('terminal__mobile_printer_ble_service', ''),
  terminalPosTerminalMobilePrinterBleFeature: setting('terminal__mobile_printer_ble_feature', ''),
  terminalPosTerminalMobileLabelPrinterAddress: setting('terminal__mobile_label_printer_address', ''),
  terminalPosTerminalMobileLabelPrinterBleService: setting('terminal__mobile_label_printer_ble_service', ''),
  terminalPosTerminalMobileLabelPrinterBleFeature: setting('terminal__mobile_label_printer_ble_feature', ''),
  terminalMobilePrinterTimeoutToDisconnect: setting('terminal__mobile_printer_timeout_to_disconnect', 4000),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  terminal__stub_printer_is_local_device: false,
  terminal__alice_printer_settings: '',
  terminal__customer_display_is_digital: false,
  terminal__customer_display_line1: '',
  terminal__customer_display_line2: '',
  terminal__customer_display_digital: '',
  terminal__tpa_payment_system_settings: '',
  terminal__mobile_printer_confirm_next_copy: false,
  terminal__mobile_label_printer_label_num: 0,
  terminal__mobile_label_printer_label_density: 0,
  terminal__mobile_label_printer_name: '',
};

/**
 * The switch alone is not enough: 0 is the default id and means that no printer is chosen.
 * Switched on with id 0 gives false, with id 5 true. The rules for the stub printer, customer
 * display, scale, drawer and card terminal work the same way.
 */
export const terminalHasReceiptPrinter = ({ record }: Facts) =>
  record.terminal__use_receipt_printer && record.terminal__receipt_printer_id !== 0;
export const terminalHasStubPrinter = ({ record }: Facts) =>
  record.terminal__use_stub_printer && record.terminal__stub_printer_id !== 0;
export const terminalHasCustomerDisplay = ({ record }: Facts) =>
  record.terminal__use_customer_display && record.terminal__customer_display_id !== 0;
export const terminalHasWeightScale = ({ record }: Facts) =>
  record.terminal__use_weight_scale && record.terminal__weight_scale_id !== 0;
/**
 * This is about a drawer chosen as a device of its own. One that hangs on the receipt printer has
 * its own rule further down, and a cash machine is known by its address instead of its id.
 */
export const terminalHasCashDrawer = ({ record }: Facts) =>
  record.terminal__use_cash_drawer && record.terminal__cash_drawer_id !== 0;
/** The company takes cash by machine, and one stands at this terminal. */
export const terminalHasCashMachine = ({ record }: Facts) =>
  record.config_system__use_alice_payment_system &&
  record.terminal__use_cash_drawer &&
  record.terminal__cash_drawer_address !== '';
export const terminalHasTpaPaymentSystem = ({ record }: Facts) =>
  record.terminal__use_tpa_payment_system && record.terminal__tpa_payment_system_id !== 0;
/**
 * There is no switch here: the printer counts once both name and address are filled in. That
 * decides useWebPrint in a location with several stations, where a device with its own mobile
 * printer does not hand its documents over, unless it runs in a browser.
 */
export const terminalPosTerminalHasMobilePrinter = ({ record }: Facts) =>
  record.terminal__mobile_printer_name !== '' && record.terminal__mobile_printer_address !== '';

/** Documents are printed by the browser, or by a station of the location, not by the device's own printer. */
export const useWebPrint = (facts: Facts) =>
  facts.device.isWeb ||
  (facts.record.location__pos_use_multi_station && !terminalPosTerminalHasMobilePrinter(facts));

/**
 * The text is parsed anew at each read. The flag rules below take fields straight from the result,
 * so parseDeviceSettings has to give an object whatever the text holds.
 */
export const terminalReceiptPrinterSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__receipt_printer_settings);
export const terminalStubPrinterSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__stub_printer_settings);
/**
 * The raw text stands among the unnamed keys, so this parsed form is the way to reach it by a
 * setting name.
 */
export const terminalAlicePrinterSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__alice_printer_settings);
export const terminalCustomerDisplaySettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__customer_display_settings);
export const terminalWeightScaleSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__weight_scale_settings);
/**
 * These are the settings of the separate drawer. The flags for a drawer on the receipt printer
 * come from the printer's text.
 */
export const terminalCashDrawerSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__cash_drawer_settings);

/**
 * Only a missing or null flag becomes false; another value is passed on as it is.
 */
export const terminalReceiptPrinterPrintEscPos = (facts: Facts) =>
  terminalReceiptPrinterSettingsJson(facts).print_escpos ?? false;
export const terminalStubPrinterPrintEscPos = (facts: Facts) =>
  terminalStubPrinterSettingsJson(facts).print_escpos ?? false;

/** The cash drawer hangs on the receipt printer. */
export const terminalReceiptPrinterUseCashDrawer = (facts: Facts) =>
  terminalHasReceiptPrinter(facts) && (terminalReceiptPrinterSettingsJson(facts).use_cash_drawer ?? false);
/**
 * The flag for the end counts only together with the drawer itself: if open_cash_drawer_at_end is
 * true but use_cash_drawer is missing, the answer is false.
 */
export const terminalReceiptPrinterUseCashDrawerAtEnd = (facts: Facts) =>
  terminalReceiptPrinterUseCashDrawer(facts) &&
  (terminalReceiptPrinterSettingsJson(facts).open_cash_drawer_at_end ?? false);

/**
 * Unlike terminalHasCustomerDisplay, this does not look at the id, so a digital display that is
 * switched on counts even with id 0.
 */
export const terminalCustomerDisplayIsDigital = ({ record }: Facts) =>
  record.terminal__use_customer_display && record.terminal__customer_display_is_digital;
/**
 * Settings left over from a display that is switched off or no longer digital stay in the record
 * but are not given out.
 */
export const terminalCustomerDisplayDigital = (facts: Facts) =>
  terminalCustomerDisplayIsDigital(facts) ? facts.record.terminal__customer_display_digital : '';
/**
 * Parses the filtered text, not the record's own, so leftover settings do not come back in by this
 * way.
 */
export const terminalCustomerDisplayDigitalJson = (facts: Facts) =>
  parseDeviceSettings(terminalCustomerDisplayDigital(facts));
