import { parseDeviceSettings } from '../device-settings.rules';
import { type Facts, setting } from './setting';

/** The printers, displays, drawers and scales of this terminal. */
export const rows = {
  // Receipt printers
  terminal__use_receipt_printer: setting(false, 'terminalUseReceiptPrinter'),
  terminal__receipt_printer_is_local_device: setting(false, 'terminalReceiptPrinterIsLocalDevice'),
  terminal__use_stub_printer: setting(false, 'terminalUseStubPrinter'),
  terminal__stub_printer_is_local_device: setting(false),
  terminal__use_alice_printer: setting(false, 'terminalUseAlicePrinter'),
  terminal__receipt_printer_id: setting(0, 'terminalReceiptPrinterId'),
  terminal__stub_printer_id: setting(0, 'terminalStubPrinterId'),
  terminal__alice_printer_id: setting(0, 'terminalAlicePrinterId'),
  terminal__receipt_printer: setting('', 'terminalReceiptPrinter'),
  terminal__receipt_printer_address: setting('', 'terminalReceiptPrinterAddress'),
  terminal__receipt_printer_settings: setting('', 'terminalReceiptPrinterSettings'),
  terminal__stub_printer: setting('', 'terminalStubPrinter'),
  terminal__stub_printer_address: setting('', 'terminalStubPrinterAddress'),
  terminal__stub_printer_settings: setting('', 'terminalStubPrinterSettings'),
  terminal__alice_printer: setting('', 'terminalAlicePrinter'),
  terminal__alice_printer_address: setting('', 'terminalAlicePrinterAddress'),
  terminal__alice_printer_settings: setting(''),

  // Customer display
  terminal__use_customer_display: setting(false, 'terminalUseCustomerDisplay'),
  terminal__customer_display_is_digital: setting(false),
  terminal__customer_display_id: setting(0, 'terminalCustomerDisplayId'),
  terminal__customer_display: setting('', 'terminalCustomerDisplay'),
  terminal__customer_display_address: setting('', 'terminalCustomerDisplayAddress'),
  terminal__customer_display_settings: setting('', 'terminalCustomerDisplaySettings'),
  terminal__customer_display_line1: setting(''),
  terminal__customer_display_line2: setting(''),
  terminal__customer_display_digital: setting(''),

  // Cash drawer and weight scale
  terminal__use_cash_drawer: setting(false, 'terminalUseCashDrawer'),
  terminal__use_weight_scale: setting(false, 'terminalUseWeightScale'),
  terminal__cash_drawer_id: setting(0, 'terminalCashDrawerId'),
  terminal__weight_scale_id: setting(0, 'terminalWeightScaleId'),
  terminal__cash_drawer: setting('', 'terminalCashDrawer'),
  terminal__cash_drawer_address: setting('', 'terminalCashDrawerAddress'),
  terminal__cash_drawer_settings: setting('', 'terminalCashDrawerSettings'),
  terminal__weight_scale: setting('', 'terminalWeightScale'),
  terminal__weight_scale_address: setting('', 'terminalWeightScaleAddress'),
  terminal__weight_scale_settings: setting('', 'terminalWeightScaleSettings'),

  // Card terminal
  terminal__use_tpa_payment_system: setting(false, 'terminalUseTpaPaymentSystem'),
  terminal__tpa_payment_system_id: setting(0, 'terminalTpaPaymentSystemId'),
  terminal__tpa_payment_system: setting('', 'terminalTpaPaymentSystem'),
  terminal__tpa_payment_system_address: setting('', 'terminalTpaPaymentSystemAddress'),
  terminal__tpa_payment_system_settings: setting(''),

  // Mobile printers
  terminal__mobile_printer_copy_by_copy: setting(false, 'terminalMobilePrinterCopyByCopy'),
  terminal__mobile_printer_confirm_next_copy: setting(false),
  terminal__mobile_printer_use_ble: setting(false, 'terminalPosTerminalMobilePrinterUseBle'),
  terminal__mobile_label_printer_use_ble: setting(false, 'terminalPosTerminalMobileLabelPrinterUseBle'),
  terminal__mobile_printer_timeout_between_actions: setting(0, 'terminalMobilePrinterTimeoutBetweenActions'),
  terminal__mobile_label_printer_label_num: setting(0),
  terminal__mobile_label_printer_label_density: setting(0),
  terminal__mobile_printer_name: setting('', 'terminalPosTerminalMobilePrinterName'),
  terminal__mobile_printer_address: setting('', 'terminalPosTerminalMobilePrinterAddress'),
  terminal__mobile_printer_model: setting('', 'terminalPosTerminalMobilePrinterModel'),
  terminal__mobile_printer_font: setting('', 'terminalPosTerminalMobilePrinterFont'),
  terminal__mobile_printer_columns: setting('', 'terminalPosTerminalMobilePrinterColumns'),
  terminal__mobile_printer_ble_service: setting('', 'terminalPosTerminalMobilePrinterBleService'),
  terminal__mobile_printer_ble_feature: setting('', 'terminalPosTerminalMobilePrinterBleFeature'),
  terminal__mobile_label_printer_name: setting(''),
  terminal__mobile_label_printer_address: setting('', 'terminalPosTerminalMobileLabelPrinterAddress'),
  terminal__mobile_label_printer_ble_service: setting('', 'terminalPosTerminalMobileLabelPrinterBleService'),
  terminal__mobile_label_printer_ble_feature: setting('', 'terminalPosTerminalMobileLabelPrinterBleFeature'),
  terminal__mobile_printer_timeout_to_disconnect: setting(4000, 'terminalMobilePrinterTimeoutToDisconnect'),
};

export const terminalHasReceiptPrinter = ({ record }: Facts) =>
  record.terminal__use_receipt_printer && record.terminal__receipt_printer_id !== 0;
export const terminalHasStubPrinter = ({ record }: Facts) =>
  record.terminal__use_stub_printer && record.terminal__stub_printer_id !== 0;
export const terminalHasCustomerDisplay = ({ record }: Facts) =>
  record.terminal__use_customer_display && record.terminal__customer_display_id !== 0;
export const terminalHasWeightScale = ({ record }: Facts) =>
  record.terminal__use_weight_scale && record.terminal__weight_scale_id !== 0;
export const terminalHasCashDrawer = ({ record }: Facts) =>
  record.terminal__use_cash_drawer && record.terminal__cash_drawer_id !== 0;
export const terminalHasTpaPaymentSystem = ({ record }: Facts) =>
  record.terminal__use_tpa_payment_system && record.terminal__tpa_payment_system_id !== 0;
export const terminalPosTerminalHasMobilePrinter = ({ record }: Facts) =>
  record.terminal__mobile_printer_name !== '' && record.terminal__mobile_printer_address !== '';

/** Documents are printed by the browser, or by a station of the location, not by the device's own printer. */
export const useWebPrint = (facts: Facts) =>
  facts.device.isWeb ||
  (facts.record.location__pos_use_multi_station && !terminalPosTerminalHasMobilePrinter(facts));

export const terminalReceiptPrinterSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__receipt_printer_settings);
export const terminalStubPrinterSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__stub_printer_settings);
export const terminalAlicePrinterSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__alice_printer_settings);
export const terminalCustomerDisplaySettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__customer_display_settings);
export const terminalWeightScaleSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__weight_scale_settings);
export const terminalCashDrawerSettingsJson = ({ record }: Facts) =>
  parseDeviceSettings(record.terminal__cash_drawer_settings);

export const terminalReceiptPrinterPrintEscPos = (facts: Facts) =>
  terminalReceiptPrinterSettingsJson(facts).print_escpos ?? false;
export const terminalStubPrinterPrintEscPos = (facts: Facts) =>
  terminalStubPrinterSettingsJson(facts).print_escpos ?? false;

/** The cash drawer hangs on the receipt printer. */
export const terminalReceiptPrinterUseCashDrawer = (facts: Facts) =>
  terminalHasReceiptPrinter(facts) && (terminalReceiptPrinterSettingsJson(facts).use_cash_drawer ?? false);
export const terminalReceiptPrinterUseCashDrawerAtEnd = (facts: Facts) =>
  terminalReceiptPrinterUseCashDrawer(facts) &&
  (terminalReceiptPrinterSettingsJson(facts).open_cash_drawer_at_end ?? false);

export const terminalCustomerDisplayIsDigital = ({ record }: Facts) =>
  record.terminal__use_customer_display && record.terminal__customer_display_is_digital;
export const terminalCustomerDisplayDigital = (facts: Facts) =>
  terminalCustomerDisplayIsDigital(facts) ? facts.record.terminal__customer_display_digital : '';
export const terminalCustomerDisplayDigitalJson = (facts: Facts) =>
  parseDeviceSettings(terminalCustomerDisplayDigital(facts));
