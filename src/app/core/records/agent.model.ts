import type { DeviceSettings } from './device-settings.model';
import type { PrintItem } from './print-reply.model';

/** What a station's device agent says about itself. */
export interface AgentStatus {
  computerName?: string;
  isWin?: boolean;
  /** It keeps the company's own look. */
  useBranding?: boolean;
  /** It keeps the databases of synchronisation and of offline sales. */
  useSync?: boolean;
  /** Offline documents take their date from its clock. */
  useSyncServerDate?: boolean;
  useSyncServerOffline?: boolean;
  /** It stores an offline sale and its number in one step. */
  useSyncServerMultiOffline?: boolean;
}

/** The network addresses of a station; empty where they are not known. */
export interface StationAddresses {
  mac: string;
  ip: string;
}

export interface StoredCredentials {
  username: string;
  password: string;
}

/** The look that a company has given its stations. */
export type Branding = Partial<Record<`brand_${string}`, string | number | boolean | null>>;
export type BrandingPicture = 'brand_intro_image' | 'brand_screensaver_image';

/** What the agent is told about a printer, and what it prints there. */
export interface PrinterJob {
  /** As the agent lists the printer. */
  printerName: string;
  /** Its port. */
  printerAddress: string;
  printerSettings: DeviceSettings;
  /** The printer hangs on this station's own computer. */
  printerIsLocalDevice?: boolean;
  data?: readonly PrintItem[];
}

/** A customer display of two lines. */
export interface DisplayTarget {
  displayName: string;
  displayAddress: string;
  displaySettings: DeviceSettings;
  displayLine1?: string;
  displayLine2?: string;
}

export interface WeightScaleTarget {
  weightScaleName: string;
  weightScaleAddress: string;
  weightScaleSettings: DeviceSettings;
}

/** What the screen that faces the customer shows. Amounts come as texts without currency symbol. */
export interface DigitalDisplayPayload {
  items: readonly DigitalDisplayItem[];
  total: string;
  totalBackground?: false;
  /** `value` is markup. */
  totalExtra?: { title: string; value: string };
  keep_split_screen: boolean;
  hide_items: boolean;
  hide_items_prices: boolean;
  onfinalize?: true;
  party_name?: string;
  party_fiscal_number?: string;
  received?: string;
  change?: string;
}

export interface DigitalDisplayItem {
  base_qty: number;
  /** Markup, as `extras` is. */
  description: string;
  line_unit_value: string;
  line_total_value: string;
  line_discount1: string;
  /** Rows under the line. */
  extras?: string;
}
